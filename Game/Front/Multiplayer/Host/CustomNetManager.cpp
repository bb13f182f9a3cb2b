/*
 * Reports the instances of this server to the master server, and sets a client's state back to the
 * lobby when it stops. The report is built anew from the list on each call, with the number of
 * players at that moment.
 */
#include "Game/Front/Multiplayer/Host/CustomNetManager.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Host/Instance.h"
#include "Game/Front/Multiplayer/MasterServer/MSClient.h"

using MasterServer::MSClient;

void CustomNetManager::SendInstances()
{
    std::vector<MasterServer::InstanceInfo> infos;
    for (const auto& [name, instance] : Instance::instances()) {
        // A listed name whose reference is empty is passed over.
        if (instance)
            infos.push_back({instance->uniqueName, static_cast<int>(instance->players.size()), MSClient::Ping()});
    }
    MSClient::SendInstances(infos);
}

void CustomNetManager::OnStopClient()
{
    MSClient::SetState(MasterServer::NetworkState::Lobby);
}

void DescribeCustomNetManager(Engine::Types& types)
{
    types.Add<CustomNetManager>("CustomNetManager")
        .Base<Engine::NetworkManager>()
        .Field("instanceTemplate", &CustomNetManager::instanceTemplate)
        .Operation("SendInstances", &CustomNetManager::SendInstances);
}
