/*
 * Declares the service that keeps the ad unit controllers and passes events among them. RaiseEvent
 * first tells the controllers that handle the event's type, then turns the two fullscreen events
 * into true or false on FullscreenAdShown for outside listeners. It does not fill the list of
 * units itself, so before Initialize has run it reaches no controller.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/Advertisements/AdEvents.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Engine/Objects/World.h"

#include <concepts>
#include <memory>
#include <type_traits>
#include <vector>

namespace Halvern::Advertisements {

// Makes one controller for each ad unit that is described with one.
class AdvertisementsService final : public CoreService<IAdvertisementsService> {
public:
    IAdUnitControllerBase* FindController(const Engine::Type& resultType) override;
    std::unique_ptr<ISelector> GetSelector(const Engine::Type& resultType) override;
    Engine::Event<const IAdImpressionInfo&>& AdImpression() override { return adImpression; }
    Engine::Event<bool>& FullscreenAdShown() override { return fullscreenAdShown; }

    // Tells each controller that handles such events.
    template<std::derived_from<Events::IAdEvent> TEvent>
    void RaiseEvent()
    {
        for (const Unit& unit : units) {
            // The cast picks handlers by event type: a controller may derive from several
            // IAdEventHandler bases, and one without a base for TEvent is passed over.
            if (auto* handler = dynamic_cast<Events::IAdEventHandler<TEvent>*>(unit.controller.get()))
                Engine::World::Guard(nullptr, "a controller's OnAdEvent", [&] { handler->OnAdEvent(TEvent()); });
        }
        if constexpr (std::is_same_v<TEvent, Events::FullscreenAdShownEvent>)
            fullscreenAdShown.Raise(true);
        else if constexpr (std::is_same_v<TEvent, Events::FullscreenAdHiddenEvent>)
            fullscreenAdShown.Raise(false);
    }

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    struct Unit {
        // Key of the lookup in FindController; not owned.
        const Engine::Type* resultType;
        std::unique_ptr<IAdUnitControllerBase> controller;
    };

    bool areUnitsMade = false;
    std::vector<Unit> units;
    Engine::Event<const IAdImpressionInfo&> adImpression;
    Engine::Event<bool> fullscreenAdShown;
    // Holds the subscription to the host's quit event, whose handler captures this.
    Engine::Subscription quitting;
};

} // namespace Halvern::Advertisements
