#pragma once

#include "Engine/Base/Event.h"

#include <cstdint>

namespace Halvern::Advertisements {

// The life of whatever loads or shows advertisements.
enum class AdState : std::int32_t {
    PreInitialization, // Nothing was asked for yet.
    Preparing,
    PrepareFailed,
    Ready,
    WillShow, // A show was accepted, and the advertisement is about to appear.
    Showing,
    ShowFailed, // It did not appear, or broke off.
    Clicked,    // May come several times while it shows.
    Hidden,     // Taken off the screen without being over, as banners are.
    Finished,   // Closed; the result tells how it went.
    Default,    // Tells nothing; whoever waits goes on waiting.
};

class IAdState {
public:
    virtual ~IAdState() = default;

    virtual AdState State() const = 0;
    // Raised for each report, also when it repeats the state.
    virtual Engine::Event<AdState>& StateChanged() = 0;
};

} // namespace Halvern::Advertisements
