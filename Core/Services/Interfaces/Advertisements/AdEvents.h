#pragma once

#include <concepts>

namespace Halvern::Advertisements::Events {

// What one ad unit tells the others through the service.
class IAdEvent {
public:
    virtual ~IAdEvent() = default;
};

// An interstitial or rewarded advertisement covers the screen, or has gone.
class FullscreenAdShownEvent final : public IAdEvent { };
class FullscreenAdHiddenEvent final : public IAdEvent { };

// A unit's controller that derives from this hears of each such event.
template<std::derived_from<IAdEvent> TEvent>
class IAdEventHandler {
public:
    virtual ~IAdEventHandler() = default;
    virtual void OnAdEvent(const TEvent& adEvent) = 0;
};

} // namespace Halvern::Advertisements::Events
