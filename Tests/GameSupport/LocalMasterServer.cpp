/*
 * Plays the master server's part for one client in the same process. Frames from the client arrive
 * in Receive, which hands their packets to the handlers set up in the constructor; these pass a
 * good and a refusing frame to Answer, and the conduct decides what goes out. Nothing moves unless
 * RunUntil polls the endpoint, so a test must wait through it and not through the world alone.
 */
#include "LocalMasterServer.h"

#include "Game/Town/Shell/Extensions/JSON.h"
#include "TestSupport/WaitFor.h"

#include <stdexcept>

using namespace MasterServer;
using Engine::PeerId;

LocalMasterServer::LocalMasterServer(TestWorld& world, MSClient& client, std::string connectionKey)
    : world(world)
    , client(client)
    , receiving(endpoint.onReceived.Subscribe(std::bind_front(&LocalMasterServer::Receive, this)))
{
    // Port 0 lets the system pick a free one, so the client must be told below which it became.
    if (!endpoint.Listen(0, std::move(connectionKey), 8, "127.0.0.1"))
        throw std::runtime_error("The master server has no socket.");
    // Both ends wait equally long, so that a slow run does not break off a handshake.
    endpoint.handshakeTime = MSClient::NetManager()->handshakeTime = std::chrono::hours(1);
    client._port = endpoint.Port();
    MSClient::localAuthRequestType() = AuthRequestType::Authorization;
    MSClient::localEmail() = "ada@mail.org";

    processor.Subscribe<AuthRequestPacket>([this](const auto&, PeerId peer) {
        // The conduct plays no part without a code, because Answer is never reached.
        if (code)
            Answer(peer, FrameOf(AuthResponsePacket{*code, token}), FrameOf(AuthResponsePacket{203}));
    });
    processor.Subscribe<GetInstancesPacket>([this](const auto&, PeerId peer) {
        Answer(peer, FrameOf(InstancesPacket{JSON::ToJson(instances)}), FrameOf(InstancesPacket{}));
    });
    // What a client reports replaces the whole list, and the next request for instances returns
    // it.
    processor.Subscribe<InstancesPacket>(
        [this](const auto& packet, PeerId) { instances = ReadInstanceList(packet.JSON.value()).value(); });
    processor.Subscribe<GetConnectionInfoPacket>([this](const auto&, PeerId peer) {
        Answer(peer, FrameOf(ConnectionInfoPacket{address}), FrameOf(ConnectionInfoPacket{"full"}));
    });
}

bool LocalMasterServer::RunUntil(const std::function<bool()>& condition)
{
    // The endpoint comes before the frame, so the client can see an answer in the same round.
    return WaitFor(condition, [this] {
        endpoint.Poll();
        SendLateAnswers();
        world.RunFrames(1);
    });
}

bool LocalMasterServer::LogIn()
{
    MSClient::localPassword() = password;
    client->Connect();
    // Leaving the pending state ends the wait, whether the login succeeded or not; only the lobby
    // counts as success.
    if (!RunUntil([] { return MSClient::State() != NetworkState::Pending; }))
        throw std::runtime_error("The login has not ended.");
    return MSClient::State() == NetworkState::Lobby;
}

void LocalMasterServer::Send(const Frame& frame)
{
    for (const PeerId peer : endpoint.Peers())
        endpoint.Send(peer, frame);
}

void LocalMasterServer::Receive(PeerId peer, Engine::UdpEndpoint::Packet frame)
{
    // Kept before the marker is checked, so a test also finds the frames that hold no packets for
    // the processor.
    received.emplace_back(frame.begin(), frame.end());
    if (frame.empty() || frame.front() != MSManager::ProcessorMarker)
        return;
    // The marker is cut off first, as it is no part of the packets.
    const auto deliveries = processor.ReadAll(frame.subspan(1));
    for (const auto& deliver : deliveries.value())
        deliver(peer);
}

void LocalMasterServer::Answer(PeerId peer, Frame good, const Frame& refusal)
{
    using Engine::Bridge::Conduct;
    switch (conduct) {
    case Conduct::Good:
        endpoint.Send(peer, good);
        break;
    case Conduct::Late:
        lateAnswers.push_back({std::chrono::steady_clock::now() + Lateness, peer, std::move(good)});
        break;
    case Conduct::Silent:
        break;
    case Conduct::Failing:
        endpoint.Send(peer, refusal);
        break;
    case Conduct::Nonsense:
        // A good frame of 40 bytes goes out as its first 20.
        good.resize(good.size() / 2);
        endpoint.Send(peer, good);
        break;
    case Conduct::Throwing:
        endpoint.Disconnect(peer);
        break;
    }
}

void LocalMasterServer::SendLateAnswers()
{
    const auto now = std::chrono::steady_clock::now();
    // Each answer waits equally long and joins at the end, so the first is due first and the loop
    // may stop at one that is not.
    for (; !lateAnswers.empty() && lateAnswers.front().due <= now; lateAnswers.pop_front())
        endpoint.Send(lateAnswers.front().peer, lateAnswers.front().frame);
}
