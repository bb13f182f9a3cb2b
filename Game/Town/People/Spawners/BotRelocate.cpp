/*
 * Each time it is enabled, it either destroys its bot's object or has the PlayerAIWrapper put the
 * bot at a randomly picked waypoint among its own children.
 */
#include "Game/Town/People/Spawners/BotRelocate.h"

#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/Spawners/PlayerAIWrapper.h"
#include "Game/Town/Shell/Character/Health.h"

void BotRelocate::OnEnabled()
{
    const auto* health = playerAI ? playerAI->Object().GetComponent<Health>() : nullptr;
    // Tested before the waypoints are looked up, so that such a bot goes even where there are
    // none.
    if (health && (health->isDeath || health->IsHandcuffed()))
        return Destroy(&playerAI->Object());
    const auto waypoints = Object().GetComponentsInChildren<AIWaypointSystem>();
    if (playerAI && !waypoints.empty())
        playerAI->MoveToAIWaypoint(Random::Pick(waypoints));
}

void DescribeBotRelocate(Engine::Types& types)
{
    types.Add<BotRelocate>("BotRelocate").Base<Component>().Field("playerAI", &BotRelocate::playerAI);
}
