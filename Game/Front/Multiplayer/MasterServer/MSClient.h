#pragma once

#include "Game/Front/Multiplayer/MasterServer/InstanceInfo.h"
#include "Game/Front/Multiplayer/MasterServer/MSManager.h"
#include "Game/Front/Multiplayer/MasterServer/Packets.h"

#include <chrono>
#include <optional>

namespace MasterServer {

enum class NetworkState { Idle, Pending, Lobby, InGame };

// Logs in at the master server, and hears from it which instances run and where to join one. Until the login is
// accepted it hears nothing but the answer to that.
class MSClient final : public MSManager {
public:
    std::string _address = "127.0.0.1";

    static NetworkState State();
    // Raises OnStateChanged, also for the state that it has.
    static void SetState(NetworkState state);
    static bool isAuthenticated();
    // Milliseconds; 0 without a connection.
    static int Ping();

    // To be filled before Connect. The password is wiped as soon as its hash is made.
    static AuthRequestType& localAuthRequestType();
    static Text& localUsername();
    static Text& localEmail();
    static Text& localPassword();

    static const std::vector<InstanceInfo>& last_instances();
    static const ConnectionInfoPacket& lastConnectionInfoPacket();

    static Event<>& OnStateChanged();
    // Nobody answered, or not the login, or that could not be sent.
    static Event<>& OnConnectionFailed();
    // The code and the token, before the client acts on them.
    static Event<std::uint8_t, const Text&>& OnAuthResponse();
    static Event<>& OnInstancesAction();
    static Event<>& OnConnectionInfoAction();

    // Does nothing while there is a connection, or one is being made.
    void Connect();
    static void SendInstances(const std::vector<InstanceInfo>& instances);

    void OnWake() override;
    void OnUpdate() override;
    void Stop() override;

private:
    void Subscribe() override;
    void OnPeerConnected(PeerId peer) override;
    void OnPeerDisconnected(PeerId peer, Engine::DisconnectReason reason) override;
    void OnAuthResponsePacket(const AuthResponsePacket& packet, PeerId peer);
    static void OnInstances(const InstancesPacket& packet, PeerId peer);
    static void OnConnectionInfo(const ConnectionInfoPacket& packet, PeerId peer);
    void BecomeIdle();

    bool isInUse = false; // From Connect until the connection has ended.
    bool hasRequestFailed = false;
    std::optional<std::chrono::steady_clock::time_point> loginSent; // While it waits for the answer.
};

} // namespace MasterServer
