/*
 * Puts the player on the marker whose index matches the one asked for. That index lives in the
 * current world's storage and is shared by all markers there; whoever changes the place writes it
 * through the returned reference.
 */
#include "Game/Shell/World/ChangeSceneStartingPosition.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Shell/Character/Player.h"

namespace {

struct Statics {
    int currentSceneStartingPositionIndex = -1;
};

} // namespace

int& ChangeSceneStartingPosition::CurrentSceneStartingPositionIndex()
{
    return World::Current().Room<Statics>().currentSceneStartingPositionIndex;
}

void ChangeSceneStartingPosition::OnStart()
{
    // Without a player the index stays as it is, because the return comes before it is written.
    if (startingPositionIndex != CurrentSceneStartingPositionIndex() || !Player::Instance)
        return;
    Player::Instance->SetPositionAndRotation(Object().Position(), Object().Rotation());
    CurrentSceneStartingPositionIndex() = -1;
}

void DescribeChangeSceneStartingPosition(Engine::Types& types)
{
    types.Add<ChangeSceneStartingPosition>("ChangeSceneStartingPosition")
        .Base<Component>()
        .Field("startingPositionIndex", &ChangeSceneStartingPosition::startingPositionIndex);
}
