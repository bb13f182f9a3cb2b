/*
 * Keeps the event in a room of the current world, where callers share it.
 */
#include "Game/Base/Absorbed.h"

#include "Engine/Objects/World.h"

namespace {

struct Shared {
    Event<> absorbed;
};

} // namespace

Event<>& OnPlayerAbsorbedEvent()
{
    return World::Current().Room<Shared>().absorbed;
}
