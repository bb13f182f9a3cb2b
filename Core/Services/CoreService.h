#pragma once

#include "Core/Services/ICoreService.h"

#include <concepts>
#include <functional>
#include <memory>
#include <utility>

namespace Halvern {

// Warns that a service is started or stopped twice, by the name of its class.
void WarnAlreadyInitialized(const ICoreService& service);
void WarnNotInitialized(const ICoreService& service);

// A service that is ready when Initialize returns. It takes over the interface by which others know it:
//
//     class InputService final : public CoreService<IInputService> { ... };
template<std::derived_from<ICoreService> Interface = ICoreService>
class CoreService : public Interface {
public:
    bool IsInitialized() const final { return isInitialized; }

    void StartService() final
    {
        if (isInitialized)
            return WarnAlreadyInitialized(*this);
        Initialize();
        isInitialized = true;
    }
    void StopService() final
    {
        if (!isInitialized)
            return WarnNotInitialized(*this);
        Deinitialize();
        isInitialized = false;
    }

protected:
    // An exception makes the start fail.
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;

private:
    bool isInitialized = false;
};

// A service that tells through a callback when it is ready, or that it failed, and when it has stopped. Only the first
// answer counts.
template<std::derived_from<IAsyncCoreService> Interface = IAsyncCoreService>
class AsyncCoreService : public Interface {
public:
    bool IsInitialized() const final { return isInitialized; }

    void StartService() final
    {
        if (isInitialized)
            return WarnAlreadyInitialized(*this);
        willInitialize.Raise();
        Initialize(Once<bool>([this](bool result) {
            isInitialized = result;
            (result ? initializationSucceeded : initializationFailed).Raise();
        }));
    }
    void StopService() final
    {
        if (isInitialized) {
            willDeinitialize.Raise();
            return Deinitialize(Once<>([this] { OnDeinitialized(); }));
        }
        WarnNotInitialized(*this);
        OnDeinitialized();
    }

    Engine::Event<>& WillInitialize() final { return willInitialize; }
    Engine::Event<>& InitializationSucceeded() final { return initializationSucceeded; }
    Engine::Event<>& InitializationFailed() final { return initializationFailed; }
    Engine::Event<>& WillDeinitialize() final { return willDeinitialize; }
    Engine::Event<>& Deinitialized() final { return deinitialized; }

protected:
    // The callbacks belong on the main thread, at any time.
    virtual void Initialize(std::function<void(bool)> callback) = 0;
    virtual void Deinitialize(std::function<void()> callback) = 0;

private:
    void OnDeinitialized()
    {
        isInitialized = false;
        deinitialized.Raise();
    }

    // Does nothing the second time, after a newer start or stop, and once the service is gone.
    template<class... Args, class Handler>
    std::function<void(Args...)> Once(Handler handler)
    {
        awaited = std::make_shared<int>();
        return [this, handler, own = std::weak_ptr(awaited)](Args... args) {
            if (own.expired())
                return;
            awaited.reset();
            handler(args...);
        };
    }

    bool isInitialized = false;
    std::shared_ptr<int> awaited; // Lives until the answer that is waited for.
    Engine::Event<> willInitialize;
    Engine::Event<> initializationSucceeded;
    Engine::Event<> initializationFailed;
    Engine::Event<> willDeinitialize;
    Engine::Event<> deinitialized;
};

} // namespace Halvern
