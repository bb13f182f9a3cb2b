#include "Game/Shell/World/ChangeSceneStartingPosition.h"

#include "Engine/Types/Types.h"
#include "Game/Shell/Character/Player.h"

void ChangeSceneStartingPosition::OnStart()
{
    if (startingPositionIndex != CurrentSceneStartingPositionIndex || !Player::Instance)
        return;
    Player::Instance->SetPositionAndRotation(Object().Position(), Object().Rotation());
    CurrentSceneStartingPositionIndex = -1;
}

void DescribeChangeSceneStartingPosition(Engine::Types& types)
{
    types.Add<ChangeSceneStartingPosition>("ChangeSceneStartingPosition")
        .Base<Component>()
        .Field("startingPositionIndex", &ChangeSceneStartingPosition::startingPositionIndex);
}
