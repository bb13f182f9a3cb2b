/*
 * Runs reliable connections over ENet behind a Socket that lives from Start or Listen until Stop.
 * Send appends to a peer's batch; Poll takes in the library's events, hands out datagrams from
 * strangers, moves the peers through their stages and then sends the batches. A client's peer is
 * looked up, connects and shows its key first; a server's peer waits until its key has matched.
 * Handlers run in the middle of this and may close the socket, so the loops look up their peer or
 * check the host again.
 */
#include "Engine/Network/Transport/UdpEndpoint.h"

#include "Engine/Network/Transport/Wire.h"

#include <enet/enet.h>
#include <fmt/format.h>
#include <openssl/crypto.h>

#include <cerrno>
#include <future>
#include <map>
#include <optional>
#include <thread>

namespace Engine {
namespace {

using namespace std::chrono_literals;
using Duration = std::chrono::duration<double>;

// A client has room for connections that are still closing.
constexpr int ClientPeers = 8;
// A flood must not hold up the frame.
constexpr int MostEventsInAPoll = 4096;
// While this process stands still, as when a scene loads, the other end is not to blame.
constexpr Duration LongestCountedPause = 0.3s;
constexpr enet_uint32 ShortestTimeoutMilliseconds = 15'000;
constexpr std::size_t LargestBatch = UdpEndpoint::LargestPacket + sizeof(std::uint32_t);
// Of datagrams' worth for one peer, some 5 MB. The library walks through all of them whenever it sends one.
constexpr std::size_t MostWaiting = 4096;

// The number that goes with a disconnection.
enum Farewell : enet_uint32 { Silence, Closed, Rejected };

bool IsPort(int port)
{
    return port >= 0 && port <= UINT16_MAX;
}

std::string TextOf(const ENetAddress& address)
{
    char host[16] = {};
    enet_address_get_host_ip(&address, host, sizeof host);
    return fmt::format("{}:{}", host, address.port);
}

std::future<std::optional<ENetAddress>> LookUp(const std::string& name, int port)
{
    std::promise<std::optional<ENetAddress>> promise;
    auto result = promise.get_future();
    ENetAddress address{.port = enet_uint16(port)};
    // A bad port or an empty name is answered at once with no address, which Advance turns into
    // ConnectionFailed.
    if (name.empty() || port == 0 || !IsPort(port))
        promise.set_value({});
    else if (enet_address_set_host_ip(&address, name.c_str()) == 0)
        promise.set_value(address);
    else {
        // The look-up cannot be cancelled, so nobody waits for its thread.
        std::thread([name, address, promise = std::move(promise)]() mutable {
            // The thread has its own name, address and promise, so it may outlive the endpoint. A
            // future that comes from a promise does not wait in its destructor, as one from
            // std::async would.
            promise.set_value(
                enet_address_set_host(&address, name.c_str()) == 0 ? std::optional(address) : std::nullopt);
        }).detach();
    }
    return result;
}

bool SendReliably(ENetPeer& wire, const void* bytes, std::size_t size)
{
    ENetPacket* packet = enet_packet_create(bytes, size, ENET_PACKET_FLAG_RELIABLE);
    if (packet && enet_peer_send(&wire, 0, packet) == 0)
        return true;
    // The library takes over a packet only when the send succeeds; until then it is ours to free.
    enet_packet_destroy(packet);
    return false;
}

} // namespace

std::string_view NameOf(DisconnectReason reason)
{
    // In the order of the enumerators, whose number is the index.
    constexpr std::string_view Names[] = {
        "ConnectionFailed", "Timeout", "ConnectionRejected", "RemoteConnectionClose", "DisconnectPeerCalled"};
    return Names[int(reason)];
}

// One run of the endpoint. A poll holds on to it, and touches the endpoint only while the host is there.
struct UdpEndpoint::Socket {
    // A peer made by Connect goes through LookingUp and Connecting to Connected; one that came to
    // a server goes from AwaitingKey to Connected. Closing has let go of its wire and waits for a
    // Poll to report its end.
    enum class Stage { LookingUp, Connecting, AwaitingKey, Connected, Closing };
    struct Peer {
        Stage stage;
        // Owned by the host. Null until the look-up has ended, and again once the connection was
        // let go.
        ENetPeer* wire = nullptr;
        std::future<std::optional<ENetAddress>> address;
        std::string key;
        Duration waited{};
        // No real ping is -1, so the first one is announced even when it is 0.
        int toldPing = -1;
        ByteWriter batch; // The packets that leave next, each behind its length.

        void SendBatch()
        {
            if (wire && !batch.Bytes().empty())
                SendReliably(*wire, batch.Bytes().data(), batch.Bytes().size());
            batch.Reset();
        }
    };
    struct Datagram {
        std::string sender;
        std::vector<std::uint8_t> bytes;
    };

    static std::shared_ptr<Socket> Open(UdpEndpoint& endpoint, const ENetAddress* address, int mostPeers)
    {
        static const bool isReady = enet_initialize() == 0;
        // A single channel keeps all packets in one order. The zeroes set no limit on bandwidth.
        ENetHost* host = isReady ? enet_host_create(address, std::size_t(mostPeers), 1, 0, 0) : nullptr;
        if (!host)
            return nullptr;
        // These two bound what a peer can make this side hold: one full batch as a packet, and 4
        // MiB that wait for delivery.
        host->maximumPacketSize = LargestBatch;
        host->maximumWaitingData = 4 * LargestPacket;
        // A server must let strangers through to the library, since new peers arrive that way.
        host->intercept = address ? nullptr : KeepStrangersOut;
        return std::make_shared<Socket>(endpoint, host);
    }

    void Close()
    {
        // Goes first, because disconnecting at once throws away what is still queued.
        SendBatches();
        for (ENetPeer& wire : std::span(host->peers, host->peerCount))
            enet_peer_disconnect_now(&wire, Closed);
        // The null host tells a Poll that is still running further up the stack to stop.
        enet_host_destroy(std::exchange(host, nullptr));
        peers.clear();
    }

    void SendBatches()
    {
        for (auto& [id, peer] : peers)
            peer.SendBatch();
        enet_host_flush(host);
    }

    // A client's socket has a port too, once it has sent something.
    static int KeepStrangersOut(ENetHost* host, ENetEvent*)
    {
        const ENetAddress& sender = host->receivedAddress;
        for (const ENetPeer& wire : std::span(host->peers, host->peerCount)) {
            // Returning 0 leaves the datagram to the library, and 1 keeps it from it.
            if (wire.state != ENET_PEER_STATE_DISCONNECTED && wire.address.host == sender.host
                && wire.address.port == sender.port)
                return 0;
        }
        // Copied, since the library reuses its buffer, and raised later by Poll, since a handler
        // could destroy the host while the library is still at work in it. Beyond 4096 they are
        // dropped.
        if (served->unconnected.size() < MostEventsInAPoll)
            served->unconnected.push_back(
                {TextOf(sender), {host->receivedData, host->receivedData + host->receivedDataLength}});
        return 1;
    }

    Peer* Find(PeerId id)
    {
        const auto found = peers.find(id);
        return found != peers.end() ? &found->second : nullptr;
    }

    Peer* FindConnected(PeerId id)
    {
        Peer* peer = Find(id);
        return peer && peer->stage == Stage::Connected ? peer : nullptr;
    }

    PeerId IdOf(const ENetPeer* wire) const
    {
        // Release takes the wire out of the entry, so late packets and farewells of a closing
        // connection find None and are ignored.
        const auto found = std::ranges::find(peers, wire, [](const auto& entry) { return entry.second.wire; });
        return found != peers.end() ? found->first : PeerId::None;
    }

    // The counter belongs to the endpoint, so numbers go on rising after a restart. Counting up
    // first leaves 0 to None, and the map's order is the order of age.
    PeerId Add(Peer peer) { return peers.emplace(PeerId(++endpoint.lastPeer), std::move(peer)).first->first; }

    // The library finishes the closing by itself.
    static void Release(Peer& peer, Farewell farewell)
    {
        // Must come before the disconnection, after which the library takes no more packets for
        // this peer.
        peer.SendBatch();
        if (peer.wire)
            enet_peer_disconnect_later(std::exchange(peer.wire, nullptr), farewell);
    }

    void End(PeerId id, DisconnectReason reason)
    {
        // Read before the entry goes. A peer that never showed its key ends without an event, as
        // its id was given to nobody.
        const bool isKnown = peers.at(id).stage != Stage::AwaitingKey;
        Release(peers.at(id), reason == DisconnectReason::ConnectionRejected ? Rejected : Closed);
        // Erased before the event, so that a handler finds the peer gone already.
        peers.erase(id);
        if (isKnown)
            endpoint.onDisconnected.Raise(id, reason);
    }

    void Poll()
    {
        const auto now = std::chrono::steady_clock::now();
        const Duration passed = std::min<Duration>(now - std::exchange(lastPoll, now), LongestCountedPause);
        // A handler may have closed the host in the round before.
        for (int count = 0; host && count < MostEventsInAPoll && Serve();)
            ++count;

        // Taken out of the member first, so that a handler that polls again neither repeats them
        // nor disturbs this loop.
        for (const Datagram& datagram : std::exchange(unconnected, {})) {
            if (host)
                endpoint.onReceivedUnconnected.Raise(datagram.sender, datagram.bytes);
        }
        // Handlers add and remove peers.
        for (auto next = peers.begin(); next != peers.end();) {
            const PeerId id = next->first;
            Advance(id, next->second, passed);
            // Searching by id works even when this entry was erased, where an iterator would
            // dangle. Peers that a handler adds have higher ids and get their turn in the same
            // pass.
            next = peers.upper_bound(id);
        }
        if (host)
            SendBatches();
    }

    // False when there is nothing more for now.
    bool Serve()
    {
        ENetEvent event;
        // Set at each call, since a handler may have polled another endpoint on this thread in
        // between.
        served = this;
        // Cleared so that an old error is not taken for one of this call; a negative result
        // without an error does not count as a failed socket.
        errno = 0;
        const int result = enet_host_service(host, &event, 0);
        if (const int error = errno; result < 0 && error != 0 && error != EAGAIN) {
            endpoint.onError.Raise(TextOf(host->address), error);
            return false;
        }
        // The library stops reading at a datagram that is empty or too large, which anybody can send.
        if (result <= 0)
            return HasDatagram();

        const PeerId id = IdOf(event.peer);
        if (event.type == ENET_EVENT_TYPE_CONNECT)
            Greet(id, *event.peer);
        else if (event.type == ENET_EVENT_TYPE_DISCONNECT && id != PeerId::None)
            Lose(id, event.data);
        else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
            // Only reliable packets keep the promised order, so others are dropped.
            if (id != PeerId::None && (event.packet->flags & ENET_PACKET_FLAG_RELIABLE))
                Receive(id, {event.packet->data, event.packet->dataLength});
            // Freed only now, since handlers read its bytes. A received packet belongs to the
            // caller, even when a handler has closed the host.
            enet_packet_destroy(event.packet);
        }
        return true;
    }

    bool HasDatagram() const
    {
        // Holds what to wait for, then what was met. With a time of 0 the call does not block. A
        // true answer makes Poll serve again, so what lies behind an odd datagram is still read in
        // this frame.
        enet_uint32 condition = ENET_SOCKET_WAIT_RECEIVE;
        return enet_socket_wait(host->socket, &condition, 0) == 0 && (condition & ENET_SOCKET_WAIT_RECEIVE);
    }

    void Greet(PeerId id, ENetPeer& wire)
    {
        // A zero selects the library's default.
        enet_peer_timeout(&wire, 0, ShortestTimeoutMilliseconds, 0);
        // Otherwise it sends ever less to a peer that answers slowly, though all of it must arrive.
        enet_peer_throttle_configure(&wire, ENET_PEER_PACKET_THROTTLE_INTERVAL, ENET_PEER_PACKET_THROTTLE_SCALE, 0);
        // A known id is a connection that this side began. Its key goes straight to the wire,
        // before the stage lets Send accept anything, because the server takes the first packet
        // for the key.
        if (Peer* peer = Find(id)) {
            SendReliably(wire, peer->key.data(), peer->key.size());
            // The server has not compared the key yet: a refusal comes later, as a Rejected
            // farewell.
            peer->stage = Stage::Connected;
            endpoint.onConnected.Raise(id);
        } else if (key) {
            Add({.stage = Stage::AwaitingKey, .wire = &wire});
            endpoint.onConnectionRequest.Raise(TextOf(wire.address));
        } else
            enet_peer_disconnect_now(&wire, Rejected);
    }

    void Lose(PeerId id, enet_uint32 farewell)
    {
        using enum DisconnectReason;
        Peer& peer = peers.at(id);
        // The library has ended this connection already, so End must find no wire to say farewell
        // on. A time-out carries 0, which is Silence.
        peer.wire = nullptr;
        if (peer.stage == Stage::Connecting)
            End(id, ConnectionFailed);
        else if (farewell == Silence)
            End(id, Timeout);
        else
            End(id, farewell == Rejected ? ConnectionRejected : RemoteConnectionClose);
    }

    void Receive(PeerId id, Packet packet)
    {
        Peer& peer = peers.at(id);
        // Until a peer is connected, its packet is the bare key, with no length in front.
        if (peer.stage == Stage::Connected)
            Unpack(id, ByteReader(packet));
        else if (key && packet.size() == key->size() && CRYPTO_memcmp(packet.data(), key->data(), packet.size()) == 0) {
            peer.stage = Stage::Connected;
            endpoint.onConnected.Raise(id);
        } else
            End(id, DisconnectReason::ConnectionRejected);
    }

    void Unpack(PeerId id, ByteReader batch)
    {
        // Looked up for each packet, since a handler may disconnect the peer or stop the endpoint.
        // Packets of 3 and 5 bytes make a batch of 4 + 3 + 4 + 5 = 16.
        while (FindConnected(id) && !batch.IsDone()) {
            const Packet packet = batch.ReadBytes(batch.Read<std::uint32_t>());
            // The packets before the broken one have been handed out by now.
            if (batch.HasFailed())
                return End(id, DisconnectReason::ConnectionRejected);
            endpoint.onReceived.Raise(id, packet);
        }
    }

    void Advance(PeerId id, Peer& peer, Duration passed)
    {
        if (peer.stage == Stage::Closing)
            return End(id, DisconnectReason::DisconnectPeerCalled);
        if (peer.stage == Stage::Connected) {
            // A peer that acknowledges too slowly lets this queue grow. It is cut off at once,
            // since a gentle farewell would wait for that same queue.
            if (enet_list_size(&peer.wire->outgoingCommands) > MostWaiting) {
                enet_peer_disconnect_now(std::exchange(peer.wire, nullptr), Closed);
                return End(id, DisconnectReason::Timeout);
            }
            // Stored before the event, after which the peer may be gone.
            if (const int ping = endpoint.Ping(id); std::exchange(peer.toldPing, ping) != ping)
                endpoint.onPingChanged.Raise(id, ping);
            return;
        }
        // Waiting for no time merely asks, so the frame goes on. The result can be taken once, and
        // leaving this stage prevents a second try.
        if (peer.stage == Stage::LookingUp && peer.address.wait_for(0s) == std::future_status::ready) {
            const auto address = peer.address.get();
            // Also null when all places of the host are taken.
            peer.wire = address ? enet_host_connect(host, &*address, 1, 0) : nullptr;
            if (!peer.wire)
                return End(id, DisconnectReason::ConnectionFailed);
            peer.stage = Stage::Connecting;
            return;
        }
        // Not reset between stages: with 5 s in all, a look-up of 3 s leaves 2 s for connecting.
        peer.waited += passed;
        if (peer.waited > endpoint.handshakeTime)
            End(id,
                peer.stage == Stage::AwaitingKey ? DisconnectReason::ConnectionRejected
                                                 : DisconnectReason::ConnectionFailed);
    }

    // The library's callback carries nothing of ours.
    static inline thread_local Socket* served = nullptr;

    UdpEndpoint& endpoint;
    ENetHost* host;
    std::optional<std::string> key; // Of a server.
    std::map<PeerId, Peer> peers;
    std::vector<Datagram> unconnected;
    std::chrono::steady_clock::time_point lastPoll = std::chrono::steady_clock::now();
};

UdpEndpoint::~UdpEndpoint()
{
    Stop();
}

bool UdpEndpoint::Start()
{
    Stop();
    socket = Socket::Open(*this, nullptr, ClientPeers);
    return IsRunning();
}

bool UdpEndpoint::Listen(int port, std::string connectionKey, int mostPeers, const std::string& localAddress)
{
    Stop();
    ENetAddress address{.host = ENET_HOST_ANY, .port = enet_uint16(port)};
    if (!IsPort(port) || mostPeers < 1
        || (!localAddress.empty() && enet_address_set_host_ip(&address, localAddress.c_str()) != 0))
        return false;
    socket = Socket::Open(*this, &address, mostPeers);
    if (socket)
        socket->key = std::move(connectionKey);
    return IsRunning();
}

void UdpEndpoint::Stop()
{
    if (socket)
        std::exchange(socket, nullptr)->Close();
}

int UdpEndpoint::Port() const
{
    ENetAddress address{};
    // Asked of the system, which picks the number when Listen was given 0.
    return socket && enet_socket_get_address(socket->host->socket, &address) == 0 ? address.port : 0;
}

PeerId UdpEndpoint::Connect(const std::string& address, int port, std::string connectionKey)
{
    if (!socket)
        return PeerId::None;
    return socket->Add(
        {.stage = Socket::Stage::LookingUp, .address = LookUp(address, port), .key = std::move(connectionKey)});
}

void UdpEndpoint::Disconnect(PeerId id)
{
    if (Socket::Peer* peer = socket ? socket->Find(id) : nullptr) {
        Socket::Release(*peer, Closed);
        // The entry stays until a Poll raises onDisconnected for it.
        peer->stage = Socket::Stage::Closing;
    }
}

bool UdpEndpoint::Send(PeerId id, Packet packet)
{
    Socket::Peer* peer = socket ? socket->FindConnected(id) : nullptr;
    if (!peer || packet.size() > LargestPacket)
        return false;
    // Keeps a batch within LargestBatch: at most 1048576 bytes before the new length, and 4 for
    // that length.
    if (peer->batch.Bytes().size() + packet.size() > LargestPacket)
        peer->SendBatch();
    peer->batch.Write(std::uint32_t(packet.size()));
    peer->batch.WriteBytes(packet);
    return true;
}

void UdpEndpoint::Poll()
{
    // Without this copy, a handler that calls Stop would destroy the Socket whose Poll is still
    // running.
    if (const auto held = socket)
        held->Poll();
}

std::vector<PeerId> UdpEndpoint::Peers() const
{
    std::vector<PeerId> connected;
    if (!socket)
        return connected;
    for (const auto& [id, peer] : socket->peers) {
        if (peer.stage == Socket::Stage::Connected)
            connected.push_back(id);
    }
    return connected;
}

int UdpEndpoint::Ping(PeerId id) const
{
    const Socket::Peer* peer = socket ? socket->FindConnected(id) : nullptr;
    // A connected peer has a wire, since it loses both together. A round trip of 51 ms gives 25.
    return peer ? int(peer->wire->roundTripTime / 2) : 0;
}

} // namespace Engine
