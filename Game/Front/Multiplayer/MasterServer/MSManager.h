#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Multiplayer/MasterServer/PacketProcessor.h"

#include <string>

namespace MasterServer {

// Owns the endpoint that talks to the master server, and polls it every frame. A frame is one marker byte, then
// packets. What is static speaks of the manager that woke last.
class MSManager : public Component {
public:
    using PeerId = Engine::PeerId;
    using Bytes = Engine::UdpEndpoint::Packet;

    static constexpr std::uint8_t ProcessorMarker = 100;
    static constexpr std::uint8_t SerializableMarker = 50;

    int _port = 25500;

    // The endpoint's events, see there.
    static Event<const std::string&>& OnConnectionRequestAction();
    static Event<const std::string&, int>& OnNetworkErrorAction();
    static Event<PeerId, int>& OnNetworkLatencyUpdateAction();
    static Event<const std::string&, Bytes>& OnNetworkReceiveUnconnectedAction();
    static Event<PeerId>& OnPeerConnectedAction();
    static Event<PeerId, Engine::DisconnectReason>& OnPeerDisconnectedAction();

    // None without a manager.
    static Engine::UdpEndpoint* NetManager();
    static bool IsRunning();

    // To the first connected peer, if there is one.
    template<class T>
    static void SendPacket(const T& packet)
    {
        if (const PeerId peer = FirstPeer(); peer != PeerId::None)
            SendPacket(peer, packet);
    }
    // Throws std::length_error for a text that is too long for the wire.
    template<class T>
    static void SendPacket(PeerId peer, const T& packet)
    {
        PacketProcessor::Write(BeginFrame(ProcessorMarker), packet);
        SendFrame(peer);
    }
    // For a packet with `void Serialize(Engine::ByteWriter&) const`.
    template<class T>
    static void SendPacketSerializable(PeerId peer, const T& packet)
    {
        packet.Serialize(BeginFrame(SerializableMarker));
        SendFrame(peer);
    }

    virtual void Stop();

    void OnWake() override;
    void OnUpdate() override;
    void OnDestroyed() override { Stop(); }
    void OnApplicationQuit() override { Stop(); }

protected:
    MSManager() = default;

    virtual void OnPeerConnected(PeerId peer);
    virtual void OnPeerDisconnected(PeerId peer, Engine::DisconnectReason reason);
    virtual void OnNetworkError(const std::string& address, int error);
    virtual void OnNetworkReceive(PeerId peer, Bytes frame);
    virtual void OnNetworkReceiveUnconnected(const std::string& address, Bytes datagram);
    virtual void OnNetworkLatencyUpdate(PeerId peer, int milliseconds);
    virtual void OnConnectionRequest(const std::string& address);
    // The place to give the processor its handlers.
    virtual void Subscribe() { }

    static PeerId FirstPeer();

    std::string _connectionKey; // From the kit's settings.
    Engine::UdpEndpoint _netManager;
    PacketProcessor _netPacketProcessor;

private:
    static Engine::ByteWriter& BeginFrame(std::uint8_t marker);
    static void SendFrame(PeerId peer);

    static inline Ref<MSManager> current;
};

} // namespace MasterServer
