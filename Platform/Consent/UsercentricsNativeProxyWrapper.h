#pragma once

#include "Core/Services/Interfaces/Consent.h"

#include <functional>

namespace Halvern::Privacy::Usercentrics {

// The consent manager of a platform. The first described type that implements this is used.
class UsercentricsNativeProxyWrapper {
public:
    using Callback = std::function<void(const ConsentViewResult&)>; // On the main thread.

    virtual ~UsercentricsNativeProxyWrapper() = default;

    // The question for consent, where the manager thinks that it must be asked.
    virtual void ShowFirstLayerIfNeeded(Callback callback) = 0;
    // All settings.
    virtual void ShowSecondLayer(Callback callback) = 0;
    virtual void ReinitializeConsent() = 0;
};

} // namespace Halvern::Privacy::Usercentrics
