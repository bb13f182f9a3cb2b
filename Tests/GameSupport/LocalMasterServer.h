#pragma once

#include "Game/Front/Multiplayer/MasterServer/MSClient.h"
#include "TestSupport/TestWorld.h"

#include <functional>

// A small master server on this machine's loopback address, for one test. It answers only inside RunUntil.
class LocalMasterServer {
public:
    using Frame = std::vector<std::uint8_t>;

    // Points the client at itself, and fills in a login. Throws without a socket.
    LocalMasterServer(TestWorld& world, MasterServer::MSClient& client, std::string connectionKey = "QuartzDoorPin");

    // Runs itself and the world's frames. False when the condition never comes true.
    [[nodiscard]] bool RunUntil(const std::function<bool()>& condition);
    // Connects the client with the password; true once it is in the lobby, false once it is idle again.
    bool LogIn();

    template<class... Packets>
    static Frame FrameOf(const Packets&... packets)
    {
        Engine::ByteWriter writer;
        writer.Write(MasterServer::MSManager::ProcessorMarker);
        (MasterServer::PacketProcessor::Write(writer, packets), ...);
        return writer.Bytes();
    }
    // To every client.
    void Send(const Frame& frame);

    std::string password = "hunter22";
    // Its answers. Without a code it leaves a login unanswered.
    std::optional<std::uint8_t> code = 100;
    std::string token = "2TOKEN3456789QWERTYUPASDFGHKZXCV";
    std::vector<MasterServer::InstanceInfo> instances; // Also set by a client's list.
    MasterServer::Text address;

    std::vector<Frame> received;
    Engine::UdpEndpoint endpoint;

private:
    void Receive(Engine::PeerId peer, Engine::UdpEndpoint::Packet frame);

    TestWorld& world;
    Ref<MasterServer::MSClient> client;
    MasterServer::PacketProcessor processor;
    Subscription receiving;
};
