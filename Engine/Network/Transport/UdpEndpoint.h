#pragma once

#include "Engine/Base/Event.h"

#include <chrono>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// The other end of one connection. An endpoint never gives out the same one twice.
enum class PeerId : std::uint32_t { None };

enum class DisconnectReason {
    ConnectionFailed,   // Nobody answered, or there is no such address.
    Timeout,            // Nothing was heard of it for long, or it takes less than it is sent.
    ConnectionRejected, // For its key.
    RemoteConnectionClose,
    DisconnectPeerCalled,
};
std::string_view NameOf(DisconnectReason reason);

// Connections over UDP (IPv4) whose packets arrive whole, once and in order. The first packet of a connection is its
// key, which the listening side compares; a peer without it is never heard of. Nothing is encrypted.
//
// Packets leave and events are raised only inside Poll. What was sent since the last one travels together, each packet
// behind its length in 32 bits. A handler may do anything, also stop or destroy the endpoint. Time-outs follow the
// system's clock, since the other end knows nothing of ours.
class UdpEndpoint {
public:
    using Packet = std::span<const std::uint8_t>;
    static constexpr std::size_t LargestPacket = 1 << 20; // Bytes.

    UdpEndpoint() = default;
    ~UdpEndpoint();

    // As a client, to which nobody can connect. Both stop what ran before, and are false without a socket.
    bool Start();
    // As a server. Port 0 takes any free one; an empty address stands for all of this machine's.
    bool Listen(int port, std::string connectionKey, int mostPeers = 32, const std::string& localAddress = {});
    // Tells the peers, and raises nothing. Packets that are still on their way may be lost.
    void Stop();
    bool IsRunning() const { return socket != nullptr; }
    // 0 for a client that has sent nothing yet.
    int Port() const;

    // To a host name or an IP address; a name is looked up in the background. Ends in onConnected or in onDisconnected.
    // None while the endpoint does not run.
    PeerId Connect(const std::string& address, int port, std::string connectionKey);
    // What was sent before still arrives. Nothing more is heard of the peer but onDisconnected.
    void Disconnect(PeerId peer);
    // False when the peer is not connected or the packet is too large.
    bool Send(PeerId peer, Packet packet);
    void Poll();

    // Those that are connected, the oldest first.
    std::vector<PeerId> Peers() const;
    // Half the round trip, in milliseconds; 0 for a peer that is not connected.
    int Ping(PeerId peer) const;

    // How long a server may take to answer, and a client to show its key.
    std::chrono::duration<double> handshakeTime = std::chrono::seconds(5);

    Event<PeerId> onConnected;
    Event<PeerId, DisconnectReason> onDisconnected;
    // The bytes last as long as the call.
    Event<PeerId, Packet> onReceived;
    Event<PeerId, int> onPingChanged;
    // These three tell an address as "10.0.0.1:25500". Somebody knocks at a server, and has yet to show the key.
    Event<const std::string&> onConnectionRequest;
    // A client got a datagram from somebody to whom it has no connection.
    Event<const std::string&, Packet> onReceivedUnconnected;
    // The socket failed with this error number of the system; the address is its own.
    Event<const std::string&, int> onError;

private:
    struct Socket;
    std::shared_ptr<Socket> socket;
    std::uint32_t lastPeer = 0;
};

} // namespace Engine
