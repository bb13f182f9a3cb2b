/*
 * Puts a typed face on the untyped machinery of AdUnitControllerBase. Calls from outside pass
 * through here to the base, which works with IAdResult alone, and results come back through
 * RaiseFinished and the wrapped callbacks, where they are cast to T. A derived controller supplies
 * the default result, and the type T tells the base which providers and settings belong to the
 * unit.
 */
#pragma once

#include "Core/Advertisements/AdUnitControllerBase.h"
#include "Engine/Types/TypeOf.h"

#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Advertisements {

// The controller of one ad unit. It takes over the interface by which others know it, and needs only a result:
//
//     class MoreGamesController final
//         : public AdUnitController<IMoreGamesAdResult, ICrossPromoMoreGamesController> {
//         std::shared_ptr<IMoreGamesAdResult> GetDefaultResult() override
//         {
//             return std::make_shared<MoreGamesResult>(currentPlacement);
//         }
//     };
template<std::derived_from<IAdResult> T, std::derived_from<IAdUnitController<T>> Interface = IAdUnitController<T>>
class AdUnitController : public Interface, public AdUnitControllerBase {
public:
    AdState State() const final { return CurrentState(); }
    Engine::Event<AdState>& StateChanged() final { return stateChanged; }
    bool IsReady() final { return IsCurrentProviderReady(); }
    bool IsShowing() const final { return isCurrentlyShowing; }
    Engine::Event<bool>& AvailabilityChanged() final { return availabilityChanged; }
    IAdUnitProviderBase* CurrentProvider() const final { return currentProvider; }
    const AdProviders& Providers() const final { return providers; }

    Engine::Event<>& Preparing() { return preparing; }
    Engine::Event<>& Ready() final { return ready; }
    Engine::Event<>& PrepareFailed() final { return prepareFailed; }
    Engine::Event<>& WillShow() final { return willShow; }
    Engine::Event<>& Showing() final { return showing; }
    Engine::Event<>& ShowFailed() final { return showFailed; }
    Engine::Event<>& Clicked() final { return clicked; }
    Engine::Event<T&>& Finished() final { return finished; }

    void Initialize() final { InitializeProviders(); }
    // For providers and a selector chosen by the caller. Unlike the other overload it reads no
    // settings, does not initialize the providers and starts no preparation.
    void Initialize(
        std::vector<std::unique_ptr<IAdUnitProvider<T>>> suppliedProviders, std::unique_ptr<ISelector> selector) final
    {
        // Moving the elements one by one turns pointers to the typed provider into pointers to its
        // base, and ownership goes with them.
        UseProviders(
            {std::make_move_iterator(suppliedProviders.begin()), std::make_move_iterator(suppliedProviders.end())});
        UseSelector(std::move(selector));
    }
    void Deinitialize() override { DeinitializeProviders(); }

    // The qualified name matters: a plain Prepare(placement) would call this very method again.
    void Prepare(const std::string& placement = DefaultPlacement) override { AdUnitControllerBase::Prepare(placement); }
    void Prepare(std::function<void(bool)> callback, const std::string& placement = DefaultPlacement) final
    {
        PrepareWithCallback(std::move(callback), placement);
    }
    // An empty callback is not stored by the base, so only the events tell of the end.
    void Show(const std::string& placement = DefaultPlacement) final { ShowForAnyResult({}, placement); }
    void Show(std::function<void(T&)> callback, const std::string& placement = DefaultPlacement) final
    {
        // The cast is unchecked. It holds as long as the providers of this unit return results of
        // type T, as the default result does.
        ShowForAnyResult(
            [callback = std::move(callback)](IAdResult& result) { callback(static_cast<T&>(result)); }, placement);
    }
    void ShowForAnyResult(std::function<void(IAdResult&)> callback, const std::string& placement) final
    {
        ShowWithCallback(std::move(callback), placement);
    }

protected:
    // This type is the base's key for finding the unit's configuration, its providers and its
    // selector.
    AdUnitController()
        : AdUnitControllerBase(Engine::TypeOf<T>())
    {
    }

    // A new one for the current placement: for a show that ends without a result of its provider.
    virtual std::shared_ptr<T> GetDefaultResult() = 0;

private:
    // The base cannot name T, so this bridge passes the typed result on as a plain IAdResult.
    std::shared_ptr<IAdResult> MakeDefaultResult() final { return GetDefaultResult(); }
    void RaiseFinished(IAdResult& result) final { finished.Raise(static_cast<T&>(result)); }

    Engine::Event<T&> finished;
};

} // namespace Halvern::Advertisements
