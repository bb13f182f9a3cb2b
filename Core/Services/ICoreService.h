#pragma once

#include "Engine/Base/Event.h"

namespace Halvern {

// What the locator starts and stops: it finds every described type that implements this. Derive from CoreService or
// AsyncCoreService.
class ICoreService {
public:
    virtual ~ICoreService() = default;

    virtual bool IsInitialized() const = 0;

    // Called by the locator alone.
    virtual void StartService() = 0;
    virtual void StopService() = 0;
};

// A service that may become ready later than its start returns.
class IAsyncCoreService : public ICoreService {
public:
    virtual Engine::Event<>& WillInitialize() = 0;
    virtual Engine::Event<>& InitializationSucceeded() = 0;
    virtual Engine::Event<>& InitializationFailed() = 0;
    virtual Engine::Event<>& WillDeinitialize() = 0;
    virtual Engine::Event<>& Deinitialized() = 0;
};

} // namespace Halvern
