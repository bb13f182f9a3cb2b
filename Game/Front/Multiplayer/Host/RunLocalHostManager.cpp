/*
 * Starts the network manager as host when the component starts, taking the one on its own object
 * if no reference was set.
 */
#include "Game/Front/Multiplayer/Host/RunLocalHostManager.h"

#include "Engine/Network/NetworkManager.h"
#include "Engine/Types/Types.h"

void RunLocalHostManager::HostServer()
{
    NetworkManager->StartHost();
}

void RunLocalHostManager::OnStart()
{
    // A reference that is already set wins over the manager on the object.
    if (!NetworkManager)
        NetworkManager = Object().GetComponent<Engine::NetworkManager>();
    HostServer();
}

void DescribeRunLocalHostManager(Engine::Types& types)
{
    types.Add<RunLocalHostManager>("RunLocalHostManager")
        .Base<Component>()
        .Field("NetworkManager", &RunLocalHostManager::NetworkManager)
        .Operation("HostServer", &RunLocalHostManager::HostServer);
}
