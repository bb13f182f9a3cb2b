#include "Game/Shell/World/ChangeSceneStartingPosition.h"

#include "Engine/Types/Types.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/World/PersistObject.h"

void ChangeSceneStartingPosition::OnStart()
{
    if (startingPositionIndex != CurrentSceneStartingPositionIndex || !Player::Instance)
        return;
    Player::Instance->SetPositionAndRotation(Object().Position(), Object().Rotation());
    CurrentSceneStartingPositionIndex = -1;
}

void DescribeSceneMarkers(Engine::Types& types)
{
    types.Add<PersistObject>("PersistObject").Base<Component>();
    types.Add<ChangeSceneStartingPosition>("ChangeSceneStartingPosition")
        .Base<Component>()
        .Field("startingPositionIndex", &ChangeSceneStartingPosition::startingPositionIndex);
}
