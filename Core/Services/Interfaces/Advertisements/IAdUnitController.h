#pragma once

#include "Core/Services/Interfaces/Advertisements/IAdUnitProvider.h"
#include "Core/Services/Interfaces/Advertisements/ISelector.h"

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::Advertisements {

inline const std::string DefaultPlacement = "default";

// One kind of advertisement. Requests never wait and never throw: events and callbacks tell what came of them. Whoever
// hears these may ask again: what is not refused begins in the next frame.
class IAdUnitControllerBase : public IAdState {
public:
    virtual bool IsReady() = 0; // It can show at once.
    virtual bool IsShowing() const = 0;
    virtual Engine::Event<bool>& AvailabilityChanged() = 0; // After each preparation, with its outcome.

    // Called by the service alone.
    virtual void Initialize() = 0;
    virtual void Deinitialize() = 0;

    // Ignored while an advertisement shows. The callback is called once: is one ready?
    virtual void Prepare(const std::string& placement = DefaultPlacement) = 0;
    virtual void Prepare(std::function<void(bool)> callback, const std::string& placement = DefaultPlacement) = 0;
    // Loads first when nothing is ready. Ignored while an advertisement shows: the callback is called once, with the
    // result of this show, or of the present one when this is ignored.
    virtual void Show(const std::string& placement = DefaultPlacement) = 0;
    virtual void ShowForAnyResult(std::function<void(IAdResult&)> callback, const std::string& placement) = 0;

    // Of the last advertisement or the next one; none before the first.
    virtual IAdUnitProviderBase* CurrentProvider() const = 0;
    virtual const AdProviders& Providers() const = 0;
};

// The life of a unit as events.
template<std::derived_from<IAdResult> T>
class IAdStateChangeEvents {
public:
    virtual ~IAdStateChangeEvents() = default;

    virtual Engine::Event<>& Ready() = 0;
    virtual Engine::Event<>& PrepareFailed() = 0;
    virtual Engine::Event<>& WillShow() = 0;
    virtual Engine::Event<>& Showing() = 0;
    virtual Engine::Event<>& ShowFailed() = 0; // Finished follows.
    virtual Engine::Event<>& Clicked() = 0;
    virtual Engine::Event<T&>& Finished() = 0; // Each show ends with this one.
};

template<std::derived_from<IAdResult> T>
class IAdUnitController : public IAdUnitControllerBase, public IAdStateChangeEvents<T> {
public:
    using IAdUnitControllerBase::Initialize;
    using IAdUnitControllerBase::Show;

    virtual void Show(std::function<void(T&)> callback, const std::string& placement = DefaultPlacement) = 0;

    // In place of those that it finds by itself.
    virtual void Initialize(
        std::vector<std::unique_ptr<IAdUnitProvider<T>>> providers, std::unique_ptr<ISelector> selector) = 0;
};

class IInterstitialController : public IAdUnitController<IInterstitialAdResult> { };

class IRewardedController : public IAdUnitController<IRewardedAdResult> { };

class IBannerController : public IAdUnitController<IBannerAdResult> {
public:
    virtual void Hide() = 0;
    virtual void Destroy() = 0; // Lets go of what is loaded.
};

} // namespace Halvern::Advertisements
