#pragma once

#include "Engine/Network/NetworkClient.h"
#include "Engine/Network/NetworkServer.h"

#include <string>

namespace Engine {

class NetworkAuthenticator;

// Runs a session as server, as client, or as host: both in one. The session ends with it. A NetworkAuthenticator and an
// InterestManagement on its object take part; without an authenticator a server lets nobody in but its own player.
class NetworkManager : public Component {
public:
    // The first that woke.
    static inline Ref<NetworkManager> singleton;

    std::string networkAddress = "localhost"; // Of the server to join: a host name or an IP address.
    int port = 25600;                         // To join, and to listen on; 0 listens on any free one.
    bool hostListens = false;                 // A host opens a socket, so that others can join it.
    std::string listenAddress;                // Empty: all of this machine's.
    int maxConnections = 16;
    float authenticationTimeout = 10; // Seconds of real time.
    Ref<SceneObject> playerTemplate;  // None: the host plays Network::LocalBody, and others get no player.

    // They do nothing about a side that runs already. A socket that cannot be had is logged; a host goes on without.
    void StartHost();
    void StartServer();
    void StartClient();
    void StopHost();
    void StopServer();
    void StopClient() { client.Stop(); }

    NetworkServer& Server() { return server; }
    NetworkClient& Client() { return client; }

    void OnWake() override;
    void OnDestroyed() override { StopHost(); }

protected:
    virtual void OnStartServer() { }
    virtual void OnStopServer() { }
    // A client asks for its player object. Makes and registers it.
    virtual void OnServerAddPlayer(NetworkConnection& connection);
    // Afterwards, what was spawned for it is destroyed.
    virtual void OnServerDisconnect(NetworkConnection&) { }
    // Also when the client was rejected, or its connection failed or was lost.
    virtual void OnStopClient() { }

private:
    NetworkAuthenticator* Authenticator() const;
    bool OpenSocket();
    void BeginServing();
    void Authenticate(NetworkConnection& connection);
    void PlayLocalBody();

    NetworkServer server;
    NetworkClient client;
    Ref<NetworkConnection> playsLocalBody;
};

} // namespace Engine
