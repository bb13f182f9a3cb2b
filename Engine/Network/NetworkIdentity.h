#pragma once

#include "Engine/Network/NetworkConnection.h"
#include "Engine/Network/SessionMessages.h"
#include "Engine/Objects/Component.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Engine {

class NetworkBehaviour;
class NetworkClient;
class NetworkServer;
class Scene;

enum class CallDirection { ToServer, ToClients };

// Makes its object known to all peers of a session. One that is placed in a scene joins with the scene; a copy made
// later joins by Network::Spawn. Destroying it on the server destroys it everywhere.
class NetworkIdentity final : public Component {
public:
    // The path of its own template, from which other devices make their copy. Empty: a spawned one stays on the server.
    std::string templateId;

    // The same on all peers; 0 outside a session.
    std::uint32_t NetId() const { return server || client ? netId : 0; }
    // It belongs to a server, or is seen by a client, in this process. On a host both hold.
    bool IsServer() const { return static_cast<bool>(server); }
    bool IsClient() const { return static_cast<bool>(client); }
    bool IsLocalPlayer() const { return client && isLocalPlayer; }
    // The client in this process owns it, and may send its commands.
    bool HasAuthority() const { return client && hasAuthority; }
    // Known only on the server. None when no client owns it.
    NetworkConnection* Owner() const { return owner.Get(); }

    // Among the networked behaviours of its object.
    std::uint8_t PlaceOf(const NetworkBehaviour& behaviour) const;
    NetworkBehaviour* BehaviourAt(std::uint8_t place) const;

private:
    friend class NetworkBehaviour;
    friend class NetworkClient;
    friend class NetworkServer;

    // Those of the scene that are in no session, each with its sceneId.
    static std::vector<NetworkIdentity*> PlacedIn(const Scene& scene);

    std::vector<NetworkBehaviour*> Behaviours() const;
    // The reader fails when there is no such call, or its arguments do not fit.
    void ReceiveCall(CallDirection direction, const SessionMessages::Call& call, ByteReader& arguments) const;

    Ref<NetworkServer> server;
    Ref<NetworkClient> client;
    Ref<NetworkConnection> owner;
    std::uint64_t sceneId = 0; // Tells a placed object from the others, alike on every device.
    std::uint32_t netId = 0;
    bool isSpawned = false; // It was made for the session, and ends with it and with its owner.
    bool isLocalPlayer = false;
    bool hasAuthority = false;
};

} // namespace Engine
