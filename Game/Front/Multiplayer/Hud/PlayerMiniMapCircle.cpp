/*
 * Colours the circle and shows or hides the map object by whether the character is the local
 * player, then disables itself, so that OnUpdate does this once.
 */
#include "Game/Front/Multiplayer/Hud/PlayerMiniMapCircle.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Town/People/PlayerAI.h"

void PlayerMiniMapCircle::SetCircleColor(bool isLocal)
{
    MiniMap->SetActive(isLocal);
    PlayerCicle->color = isLocal ? PlayerCircleColor : EnemyCircleColor;
    const auto* bot = Object().GetComponentInParents<PlayerAI>();
    // Only the circle's object goes; the character above it stays.
    if (!isLocal && bot && bot->isSetAsAi)
        Engine::Destroy(&PlayerCicle->Object());
    // Ends the updates, so isPlayer must be set before the first one to have an effect.
    SetEnabled(false);
}

void DescribePlayerMiniMapCircle(Engine::Types& types)
{
    types.Add<PlayerMiniMapCircle>("PlayerMiniMapCircle")
        .Base<Component>()
        .Field("PlayerCicle", &PlayerMiniMapCircle::PlayerCicle)
        .Field("PlayerCircleColor", &PlayerMiniMapCircle::PlayerCircleColor)
        .Field("EnemyCircleColor", &PlayerMiniMapCircle::EnemyCircleColor)
        .Field("MiniMap", &PlayerMiniMapCircle::MiniMap)
        .Field("isPlayer", &PlayerMiniMapCircle::isPlayer);
}
