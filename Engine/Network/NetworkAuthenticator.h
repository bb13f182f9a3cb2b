#pragma once

#include "Engine/Network/NetworkClient.h"
#include "Engine/Network/NetworkServer.h"

namespace Engine {

// Decides who may come in. It stands on the object of the NetworkManager, and talks in messages that are allowed before
// authentication. A connection that is neither accepted nor rejected ends with the manager's time-out.
class NetworkAuthenticator : public Component {
public:
    virtual void OnStartServer() { }
    virtual void OnStopServer() { }
    // A client has connected, perhaps the host's own.
    virtual void OnServerAuthenticate(NetworkConnection& connection) = 0;

    virtual void OnStartClient() { }
    virtual void OnStopClient() { }
    // The line to the server is up.
    virtual void OnClientAuthenticate() = 0;

protected:
    NetworkServer& Server() const;
    NetworkClient& Client() const;

    void ServerAccept(NetworkConnection& connection) const { Server().Accept(connection); }
    // What was sent to it before still arrives.
    static void ServerReject(NetworkConnection& connection) { connection.Disconnect(); }
    void ClientAccept() const { Client().Accept(); }
    void ClientReject() const;
};

} // namespace Engine
