#pragma once

#include "Core/Services/Interfaces/IFirebaseService.h"

#include <cstdint>

namespace Halvern::Firebase {

// What speaks to the platform's side.
class IFirebase : public IAnalytics {
public:
    virtual void SetSessionTimeoutDuration(std::int64_t seconds) = 0;

    virtual bool IsInitialized() const = 0;
    virtual void Initialize() = 0; // Does nothing while it is initialized.
    virtual void Deinitialize() = 0;
};

// The platform's one, shared with whoever needs analytics before the services start.
class FirebaseWrapper {
public:
    static IFirebase& Firebase();
};

} // namespace Halvern::Firebase
