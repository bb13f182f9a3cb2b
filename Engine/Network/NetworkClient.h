#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Network/NetworkPeer.h"
#include "Engine/Network/SessionMessages.h"

#include <string>

namespace Engine {

class NetworkServer;

// The side of a session that a person plays. A NetworkManager runs it.
class NetworkClient final : public NetworkPeer {
public:
    NetworkClient();

    // To a host name or an IP address. False without a socket.
    bool Connect(const std::string& address, int port);
    // To the server of its own process: without a socket, and on the same objects.
    void Connect(NetworkServer& server);
    // The copies of spawned objects are destroyed.
    void Stop() { CloseAll(); }

    // To the server; none while it is not active.
    NetworkConnection* Connection() const { return connections.empty() ? nullptr : connections.front().get(); }
    // The server has let it in: it asks for the objects, and for a player.
    void Accept();
    NetworkIdentity* LocalPlayer() const;

    Event<> onStarted;
    Event<> onConnected; // It is yet to be accepted.
    Event<> onStopped;   // For whatever reason.

private:
    friend class NetworkServer;

    void OnClosed(NetworkConnection& connection) override;
    void OnSpawn(const SessionMessages::Spawn& spawn);
    void OnRole(const SessionMessages::Role& role);
    void OnState(NetworkConnection&, const SessionMessages::State& state, ByteReader& reader);
    void OnChanges(NetworkConnection&, const SessionMessages::Changes& changes, ByteReader& reader);
    void OnCall(NetworkConnection&, const SessionMessages::Call& call, ByteReader& arguments);
    void OnDespawn(std::uint32_t netId);

    void Offer(const Scene& scene);
    NetworkIdentity* FindOrSkip(std::uint32_t netId, ByteReader& rest) const;
    void Take(NetworkIdentity& identity, std::uint32_t netId);
    void Release(std::uint32_t netId);

    Ref<NetworkConnection> serversEnd; // Of a local connection.
    Ref<NetworkIdentity> player;
    std::map<std::uint64_t, Ref<NetworkIdentity>> placed; // By sceneId.
    Subscription sceneLoaded;
};

} // namespace Engine
