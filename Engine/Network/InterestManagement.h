#pragma once

#include "Engine/Network/NetworkIdentity.h"

#include <vector>

namespace Engine {

// Decides which clients hear of which objects. It stands on the object of the NetworkManager.
class InterestManagement : public Component {
public:
    // For each object, when a client has come in.
    virtual bool OnCheckObserver(NetworkIdentity& identity, NetworkConnection& connection) = 0;
    // Adds all who shall observe it: when it joins, and for NetworkServer::RebuildObservers.
    virtual void OnRebuildObservers(NetworkIdentity& identity, std::vector<NetworkConnection*>& observers) = 0;
};

} // namespace Engine
