/*
 * Links a UDP endpoint to virtual handlers and static events. OnWake attaches the handlers,
 * OnUpdate polls, and most handlers only pass on what they get as an event; received frames go
 * through the packet processor instead. For sending, BeginFrame clears a shared writer and puts
 * the marker in, the caller appends its packet, and SendFrame gives the bytes to the current
 * manager's endpoint. An override must call the base version if the event is still to be raised.
 */
#include "Game/Front/Multiplayer/MasterServer/MSManager.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/TemplateSettings.h"

#include <algorithm>

namespace MasterServer {
namespace {

using Engine::DisconnectReason;
using Engine::PeerId;

struct ManagerStatics {
    Engine::ByteWriter _netDataWriter;
    Event<const std::string&> connectionRequest;
    Event<const std::string&, int> networkError;
    Event<PeerId, int> latencyUpdate;
    Event<const std::string&, MSManager::Bytes> receiveUnconnected;
    Event<PeerId> peerConnected;
    Event<PeerId, DisconnectReason> peerDisconnected;
};

ManagerStatics& Statics()
{
    return World::Current().Room<ManagerStatics>();
}

} // namespace

Event<const std::string&>& MSManager::OnConnectionRequestAction()
{
    return Statics().connectionRequest;
}

Event<const std::string&, int>& MSManager::OnNetworkErrorAction()
{
    return Statics().networkError;
}

Event<PeerId, int>& MSManager::OnNetworkLatencyUpdateAction()
{
    return Statics().latencyUpdate;
}

Event<const std::string&, MSManager::Bytes>& MSManager::OnNetworkReceiveUnconnectedAction()
{
    return Statics().receiveUnconnected;
}

Event<PeerId>& MSManager::OnPeerConnectedAction()
{
    return Statics().peerConnected;
}

Event<PeerId, DisconnectReason>& MSManager::OnPeerDisconnectedAction()
{
    return Statics().peerDisconnected;
}

// The endpoint is a member of the component, so the pointer must not be kept beyond the
// component's life.
Engine::UdpEndpoint* MSManager::NetManager()
{
    return current ? &current->_netManager : nullptr;
}

bool MSManager::IsRunning()
{
    return current && current->_netManager.IsRunning();
}

PeerId MSManager::FirstPeer()
{
    const std::vector<PeerId> peers = current ? current->_netManager.Peers() : std::vector<PeerId>();
    // No manager and no peers look the same to the caller, and SendPacket then sends nothing.
    return peers.empty() ? PeerId::None : peers.front();
}

// The writer is shared, so a frame must be sent before the next one is begun, which erases it.
Engine::ByteWriter& MSManager::BeginFrame(std::uint8_t marker)
{
    Engine::ByteWriter& writer = Statics()._netDataWriter;
    writer.Reset();
    writer.Write(marker);
    return writer;
}

void MSManager::SendFrame(PeerId peer)
{
    if (current)
        current->_netManager.Send(peer, Statics()._netDataWriter.Bytes());
}

void MSManager::OnWake()
{
    // Redirects the static functions to this manager; one that woke earlier still polls its own
    // endpoint.
    current = this;
    if (const auto* settings = SaltmireStudio::Settings::TemplateSettings::Load())
        _connectionKey = settings->connectionKey;
    // The handlers are virtual, so binding the base's member still calls an override in the
    // subclass.
    Listen(_netManager.onConnected, std::bind_front(&MSManager::OnPeerConnected, this));
    Listen(_netManager.onDisconnected, std::bind_front(&MSManager::OnPeerDisconnected, this));
    Listen(_netManager.onError, std::bind_front(&MSManager::OnNetworkError, this));
    Listen(_netManager.onReceived, std::bind_front(&MSManager::OnNetworkReceive, this));
    Listen(_netManager.onReceivedUnconnected, std::bind_front(&MSManager::OnNetworkReceiveUnconnected, this));
    Listen(_netManager.onPingChanged, std::bind_front(&MSManager::OnNetworkLatencyUpdate, this));
    Listen(_netManager.onConnectionRequest, std::bind_front(&MSManager::OnConnectionRequest, this));
    Subscribe();
}

void MSManager::OnUpdate()
{
    _netManager.Poll();
}

void MSManager::Stop()
{
    _netManager.Stop();
}

void MSManager::OnNetworkReceive(PeerId peer, Bytes frame)
{
    // Emptiness is tested first, since front needs a byte. Frames marked 50 are ignored here
    // without a warning.
    if (frame.empty() || frame.front() != ProcessorMarker)
        return;
    // The marker is cut off, and the whole frame is read before anything is delivered, so one bad
    // packet keeps the good ones before it from their handlers too.
    const auto deliveries = _netPacketProcessor.ReadAll(frame.subspan(1));
    if (!deliveries) {
        Log::WarningFormat("[MS] Dropped a frame of {0} bytes: a packet in it is unknown or cut short.", frame.size());
        return;
    }
    for (const PacketProcessor::Delivery& deliver : *deliveries) {
        // A handler may have ended the connection.
        if (std::ranges::count(_netManager.Peers(), peer) > 0)
            deliver(peer);
    }
}

void MSManager::OnPeerConnected(PeerId peer)
{
    OnPeerConnectedAction().Raise(peer);
}

// MSClient calls this after it has become idle, so listeners already find the state Idle.
void MSManager::OnPeerDisconnected(PeerId peer, DisconnectReason reason)
{
    OnPeerDisconnectedAction().Raise(peer, reason);
}

void MSManager::OnNetworkError(const std::string& address, int error)
{
    OnNetworkErrorAction().Raise(address, error);
}

// Passes the bytes on as they came, with no test for a marker.
void MSManager::OnNetworkReceiveUnconnected(const std::string& address, Bytes datagram)
{
    OnNetworkReceiveUnconnectedAction().Raise(address, datagram);
}

void MSManager::OnNetworkLatencyUpdate(PeerId peer, int milliseconds)
{
    OnNetworkLatencyUpdateAction().Raise(peer, milliseconds);
}

// Only reports the request; it neither accepts nor refuses.
void MSManager::OnConnectionRequest(const std::string& address)
{
    OnConnectionRequestAction().Raise(address);
}

} // namespace MasterServer

void DescribeMSManager(Engine::Types& types)
{
    using MasterServer::MSManager;
    // The connection key is not registered; OnWake takes it from the settings.
    types.Add<MSManager>("MasterServer.MSManager").Base<Component>().Field("_port", &MSManager::_port);
}
