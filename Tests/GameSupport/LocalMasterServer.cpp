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
    if (!endpoint.Listen(0, std::move(connectionKey), 8, "127.0.0.1"))
        throw std::runtime_error("The master server has no socket.");
    endpoint.handshakeTime = MSClient::NetManager()->handshakeTime = std::chrono::hours(1);
    client._port = endpoint.Port();
    MSClient::localAuthRequestType() = AuthRequestType::Authorization;
    MSClient::localEmail() = "ada@mail.org";

    processor.Subscribe<AuthRequestPacket>([this](const auto&, PeerId peer) {
        if (code)
            endpoint.Send(peer, FrameOf(AuthResponsePacket{*code, token}));
    });
    processor.Subscribe<GetInstancesPacket>(
        [this](const auto&, PeerId peer) { endpoint.Send(peer, FrameOf(InstancesPacket{JSON::ToJson(instances)})); });
    processor.Subscribe<InstancesPacket>(
        [this](const auto& packet, PeerId) { instances = ReadInstanceList(packet.JSON.value()).value(); });
    processor.Subscribe<GetConnectionInfoPacket>(
        [this](const auto&, PeerId peer) { endpoint.Send(peer, FrameOf(ConnectionInfoPacket{address})); });
}

bool LocalMasterServer::RunUntil(const std::function<bool()>& condition)
{
    return WaitFor(condition, [this] {
        endpoint.Poll();
        world.RunFrames(1);
    });
}

bool LocalMasterServer::LogIn()
{
    MSClient::localPassword() = password;
    client->Connect();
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
    received.emplace_back(frame.begin(), frame.end());
    if (frame.empty() || frame.front() != MSManager::ProcessorMarker)
        return;
    const auto deliveries = processor.ReadAll(frame.subspan(1));
    for (const auto& deliver : deliveries.value())
        deliver(peer);
}
