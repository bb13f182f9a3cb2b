#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Ref.h"

namespace Halvern::Advertisements {

// What a tester page hears of outside the console. Ends with the element that keeps it.
struct Listening : Engine::Tracked {
    Engine::Subscriptions subscriptions;
};

} // namespace Halvern::Advertisements
