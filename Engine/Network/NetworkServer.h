#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Network/NetworkPeer.h"
#include "Engine/Network/SessionMessages.h"

#include <string>
#include <vector>

namespace Engine {

class InterestManagement;
class Scene;
class SceneObject;

// The side of a session that holds the truth about its objects. A NetworkManager runs it.
class NetworkServer final : public NetworkPeer {
public:
    NetworkServer();

    // Without a socket. The objects of the loaded scenes join, and later those of every scene that loads.
    void Start();
    // Port 0 takes any free one, an empty address all of this machine's. False when there is no such socket to be had.
    bool Listen(int port, int mostConnections, const std::string& localAddress);
    // What was spawned is destroyed; the other objects go on by themselves.
    void Stop();
    int Port() const { return endpoint.Port(); } // 0 while it does not listen.

    // For the client of a host, which works on the server's own objects.
    NetworkConnection& ConnectLocal(NetworkClient& client, NetworkConnection::Line line);
    void Accept(NetworkConnection& connection) { connection.isAuthenticated = true; }
    std::vector<NetworkConnection*> Connections() const;

    // See Network::Spawn.
    bool Spawn(SceneObject& object, NetworkConnection* owner = nullptr);
    // The connection owns the object from now on, and goes on owning the one that it played before. False as for Spawn.
    bool SetPlayer(NetworkConnection& connection, SceneObject& object);
    // Asks the interest management anew who observes the object. Its owner always does.
    void RebuildObservers(NetworkIdentity& identity);

    // Tells the clients what has changed and what was destroyed.
    void SendChanges();

    Ref<InterestManagement> interest;            // None: everybody observes everything.
    Event<NetworkConnection&> onConnected;       // It is yet to be accepted.
    Event<NetworkConnection&> onPlayerRequested; // Once for each connection.
    Event<NetworkConnection&> onDisconnected;

private:
    friend class NetworkBehaviour;

    void OnClosed(NetworkConnection& connection) override;
    void OnReady(NetworkConnection& sender);
    void OnCommand(NetworkConnection& sender, const SessionMessages::Call& call, ByteReader& arguments);

    NetworkIdentity* Join(SceneObject& object);
    void Join(const Scene& scene);
    void SetOwner(NetworkIdentity& identity, NetworkConnection* owner);
    void Show(const std::vector<NetworkIdentity*>& identities, NetworkConnection& connection);
    void Hide(std::uint32_t netId, NetworkConnection& connection);
    void SendRole(NetworkIdentity& identity, NetworkConnection& connection);
    void SendChanges(NetworkIdentity& identity);
    void SendCall(NetworkIdentity& identity, const ByteWriter& frame);

    Ref<NetworkClient> localClient;
    Subscription sceneLoaded;
    std::uint32_t lastNetId = 0;
    int lastConnectionId = 0;
};

} // namespace Engine
