#pragma once

#include "Engine/Bridge/Conduct.h"
#include "Game/Front/Multiplayer/MasterServer/MSClient.h"
#include "TestSupport/TestWorld.h"

#include <chrono>
#include <deque>
#include <functional>

// A small master server on this machine's loopback address, for one test. It answers only inside RunUntil.
class LocalMasterServer {
public:
    using Frame = std::vector<std::uint8_t>;
    static constexpr std::chrono::milliseconds Lateness{1000}; // Of the system's time.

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
    // From the next request on, whatever its answer would be. A failing server refuses, one that throws hangs up.
    void SetConduct(Engine::Bridge::Conduct newConduct) { conduct = newConduct; }

    std::string password = "hunter22";
    // Its answers. Without a code it leaves a login unanswered.
    std::optional<std::uint8_t> code = 100;
    std::string token = "2TOKEN3456789QWERTYUPASDFGHKZXCV";
    std::vector<MasterServer::InstanceInfo> instances; // Also set by a client's list.
    MasterServer::Text address;

    std::vector<Frame> received;
    Engine::UdpEndpoint endpoint;

private:
    struct LateAnswer {
        std::chrono::steady_clock::time_point due;
        Engine::PeerId peer;
        Frame frame;
    };

    void Receive(Engine::PeerId peer, Engine::UdpEndpoint::Packet frame);
    void Answer(Engine::PeerId peer, Frame good, const Frame& refusal);
    void SendLateAnswers();

    TestWorld& world;
    Ref<MasterServer::MSClient> client;
    MasterServer::PacketProcessor processor;
    Engine::Bridge::Conduct conduct = Engine::Bridge::Conduct::Good;
    std::deque<LateAnswer> lateAnswers;
    Subscription receiving;
};
