/*
 * Ties one server and one client to the frame loop and to an optional authenticator, so that a
 * single component can run either side or both. OnWake makes the subscriptions; from then on both
 * peers receive when the world raises Reading, and the server's changes go out at FrameEnded. A
 * start opens the socket, then begins serving, and a host's client connects last, straight to the
 * server object. A new connection passes through Authenticate, and its later request for a player
 * ends in SetPlayer.
 */
#include "Engine/Network/NetworkManager.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Network/InterestManagement.h"
#include "Engine/Network/Network.h"
#include "Engine/Network/NetworkAuthenticator.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Engine {

void NetworkManager::OnWake()
{
    if (!singleton)
        singleton = this;
    // The server first, so that a host's client hears the answer to a command in the frame in which that ran.
    Listen(World::Current().Reading, [this] {
        // Copied at every reading, so that a change of the field during a session reaches both
        // peers before they look for late connections.
        server.authenticationTimeout = client.authenticationTimeout = authenticationTimeout;
        server.Receive();
        client.Receive();
    });
    Listen(World::Current().FrameEnded, [this] { server.SendChanges(); });
    Listen(Network::OnLocalBodyChanged(), [this] { PlayLocalBody(); });

    Listen(server.onConnected, [this](NetworkConnection& connection) { Authenticate(connection); });
    Listen(server.onPlayerRequested, [this](NetworkConnection& connection) { OnServerAddPlayer(connection); });
    Listen(server.onDisconnected, [this](NetworkConnection& connection) { OnServerDisconnect(connection); });
    Listen(client.onStarted, [this] {
        if (Authenticator())
            Authenticator()->OnStartClient();
    });
    Listen(client.onConnected, [this] {
        if (Authenticator())
            Authenticator()->OnClientAuthenticate();
        else
            client.Accept();
    });
    Listen(client.onStopped, [this] {
        if (Authenticator())
            Authenticator()->OnStopClient();
        OnStopClient();
    });
}

void NetworkManager::StartHost()
{
    if (client.IsActive())
        return;
    if (!server.IsActive()) {
        if (hostListens)
            OpenSocket();
        BeginServing();
    }
    client.Connect(server);
}

void NetworkManager::StartServer()
{
    // Without a socket nobody could reach a server alone, so it does not begin. A host still has
    // its own client to serve.
    if (!server.IsActive() && OpenSocket())
        BeginServing();
}

void NetworkManager::StartClient()
{
    if (!client.IsActive() && !client.Connect(networkAddress, port))
        PlainLog::Error("The client cannot start: there is no socket.");
}

void NetworkManager::StopHost()
{
    StopClient();
    StopServer();
}

void NetworkManager::StopServer()
{
    // OnDestroyed comes here through StopHost even when no server ran, and the stop hooks must not
    // run then.
    if (!server.IsActive())
        return;
    server.Stop();
    if (Authenticator())
        Authenticator()->OnStopServer();
    OnStopServer();
}

NetworkAuthenticator* NetworkManager::Authenticator() const
{
    return Object().GetComponent<NetworkAuthenticator>();
}

bool NetworkManager::OpenSocket()
{
    if (server.Listen(port, maxConnections, listenAddress))
        return true;
    PlainLog::Error("The server cannot listen on port " + std::to_string(port) + ".");
    return false;
}

void NetworkManager::BeginServing()
{
    // Set before Start, which joins the objects of the loaded scenes and already asks the interest
    // management who observes them.
    server.interest = Object().GetComponent<InterestManagement>();
    server.Start();
    if (Authenticator())
        Authenticator()->OnStartServer();
    OnStartServer();
}

void NetworkManager::Authenticate(NetworkConnection& connection)
{
    // An authenticator decides about the local connection too. It may take its time, but Receive
    // closes a connection that is not accepted within authenticationTimeout.
    if (Authenticator())
        Authenticator()->OnServerAuthenticate(connection);
    else if (connection.IsLocal())
        server.Accept(connection);
    else
        connection.Disconnect();
}

void NetworkManager::OnServerAddPlayer(NetworkConnection& connection)
{
    if (playerTemplate) {
        SceneObject& player = Clone(*playerTemplate, {.scene = Object().Scene()});
        // SetPlayer goes first: it sets connection.player before the object is shown, so that the
        // first Role the client hears already names its local player. Spawn then marks the object
        // as spawned, which has the server destroy it when the connection closes.
        if (server.SetPlayer(connection, player))
            server.Spawn(player, &connection);
    } else if (connection.IsLocal()) {
        // Kept, because the local body may appear or change later; OnLocalBodyChanged then runs
        // PlayLocalBody again.
        playsLocalBody = connection;
        PlayLocalBody();
    }
}

void NetworkManager::PlayLocalBody()
{
    // SetPlayer alone does not mark the body as spawned, so the end of the connection does not
    // destroy it.
    if (playsLocalBody && Network::LocalBody())
        server.SetPlayer(*playsLocalBody, *Network::LocalBody());
}

void DescribeNetworkManager(Types& types)
{
    types.Add<NetworkManager>("NetworkManager")
        .Base<Component>()
        .Field("networkAddress", &NetworkManager::networkAddress)
        .Field("port", &NetworkManager::port)
        .Field("hostListens", &NetworkManager::hostListens)
        .Field("listenAddress", &NetworkManager::listenAddress)
        .Field("maxConnections", &NetworkManager::maxConnections)
        .Field("authenticationTimeout", &NetworkManager::authenticationTimeout)
        .Field("playerTemplate", &NetworkManager::playerTemplate);
}

} // namespace Engine
