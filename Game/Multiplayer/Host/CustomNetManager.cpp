/*
 * Describes the network manager to the engine, adding instanceTemplate to what its base describes.
 */
#include "Game/Multiplayer/Host/CustomNetManager.h"

#include "Engine/Types/Types.h"

void DescribeCustomNetManager(Engine::Types& types)
{
    types.Add<CustomNetManager>("CustomNetManager")
        .Base<Engine::NetworkManager>()
        .Field("instanceTemplate", &CustomNetManager::instanceTemplate);
}
