/*
 * Makes itself reachable through Instance on waking, where the last to wake wins, and tells
 * listeners of a player after the base class has handled it.
 */
#include "Game/Front/Multiplayer/Host/CustomNetworkManager.h"

#include "Engine/Types/Types.h"

void CustomNetworkManager::OnWake()
{
    NetworkManager::OnWake();
    Instance = this;
}

void CustomNetworkManager::OnServerAddPlayer(Engine::NetworkConnection& connection)
{
    NetworkManager::OnServerAddPlayer(connection);
    NetworkManagerEvent_OnPlayerConnected.Raise(connection);
}

void DescribeCustomNetworkManager(Engine::Types& types)
{
    types.Add<CustomNetworkManager>("CustomNetworkManager").Base<Engine::NetworkManager>();
}
