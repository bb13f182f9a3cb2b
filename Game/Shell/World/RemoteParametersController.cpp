/*
 * Keeps the pedestrian density in the current world, 10 until a caller writes through the
 * reference.
 */
#include "Game/Shell/World/RemoteParametersController.h"

#include "Engine/Objects/World.h"

namespace {

struct Statics {
    int pedestriansDensity = 10;
};

} // namespace

int& RemoteParametersController::PedestriansDensity()
{
    return Engine::World::Current().Room<Statics>().pedestriansDensity;
}
