#include "Game/Shell/Character/PlayerInteraction.h"

#include "Engine/Types/Types.h"

void DescribePlayerInteraction(Engine::Types& types)
{
    types.Add<PlayerInteraction>("PlayerInteraction")
        .Base<Component>()
        .Field("HandcuffedEvent", &PlayerInteraction::HandcuffedEvent)
        .Field("OnPlayerImmobilized", &PlayerInteraction::OnPlayerImmobilized);
}
