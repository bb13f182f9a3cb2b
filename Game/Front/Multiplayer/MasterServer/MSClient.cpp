/*
 * Runs one login session with the master server. Connect moves the state from Idle to Pending;
 * when the peer is connected the login goes out, and OnUpdate limits the wait for its answer. An
 * accepted answer stores the token and moves on to Lobby, after which lists and connection data
 * are let through. The end of the connection leads back to Idle through BecomeIdle. The state, the
 * login fields and the events belong to the current world, while the progress of the attempt is
 * kept in the component.
 */
#include "Game/Front/Multiplayer/MasterServer/MSClient.h"

#include "Core/Text/CryptographyUtility.h"
#include "Engine/Application/Application.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Host/CustomNetAuthenticator.h"
#include "Game/Front/Multiplayer/MasterServer/Tools.h"
#include "Game/Town/Shell/Extensions/JSON.h"

#include <charconv>
#include <stdexcept>
#include <utility>

namespace MasterServer {
namespace {

struct ClientStatics {
    NetworkState _state = NetworkState::Idle;
    bool isAuthenticated = false;
    AuthRequestType authRequestType = AuthRequestType::AccountCreation;
    Text username;
    Text email;
    Text password;
    std::vector<InstanceInfo> instances;
    ConnectionInfoPacket connectionInfo;
    Event<> onStateChanged;
    Event<> onConnectionFailed;
    Event<std::uint8_t, const Text&> onAuthResponse;
    Event<> onInstances;
    Event<> onConnectionInfo;
};

ClientStatics& Statics()
{
    return World::Current().Room<ClientStatics>();
}

// Any other code makes OnAuthResponsePacket hang up.
bool IsAccepted(std::uint8_t code)
{
    return code == 100 || code == 101;
}

// 123 for the version 1.2.3.
int ClientVersion()
{
    std::string digits = Engine::Application::Version();
    std::erase(digits, '.');
    int number = 0;
    const char* end = digits.data() + digits.size();
    // Both tests are needed: 1.2b becomes 12b, which reads as 12 but stops before the b, while too
    // many digits give an error. OnPeerConnected catches the exception and ends the attempt.
    if (const auto [stop, error] = std::from_chars(digits.data(), end, number); error != std::errc() || stop != end)
        throw std::runtime_error(Format("The version \"{0}\" is no number.", Engine::Application::Version()));
    return number;
}

// Uses the password up: the next login needs localPassword filled again, or this throws.
std::string TakePasswordHash()
{
    Text& password = Statics().password;
    if (!password)
        throw std::runtime_error("There is no password.");
    std::string hash = Tools::PBKDF2Hash(*password);
    // Wiped before the reset, which would release the text without clearing its characters.
    Halvern::Utility::CryptographyUtility::Wipe(*password);
    password.reset();
    return hash;
}

} // namespace

NetworkState MSClient::State()
{
    return Statics()._state;
}

void MSClient::SetState(NetworkState state)
{
    Statics()._state = state;
    // Raised after the state is stored, so that handlers asking State see the new one.
    OnStateChanged().Raise();
}

bool MSClient::isAuthenticated()
{
    return Statics().isAuthenticated;
}

int MSClient::Ping()
{
    return NetManager() ? NetManager()->Ping(FirstPeer()) : 0;
}

AuthRequestType& MSClient::localAuthRequestType()
{
    return Statics().authRequestType;
}

Text& MSClient::localUsername()
{
    return Statics().username;
}

Text& MSClient::localEmail()
{
    return Statics().email;
}

Text& MSClient::localPassword()
{
    return Statics().password;
}

const std::vector<InstanceInfo>& MSClient::last_instances()
{
    return Statics().instances;
}

const ConnectionInfoPacket& MSClient::lastConnectionInfoPacket()
{
    return Statics().connectionInfo;
}

Event<>& MSClient::OnStateChanged()
{
    return Statics().onStateChanged;
}

Event<>& MSClient::OnConnectionFailed()
{
    return Statics().onConnectionFailed;
}

Event<std::uint8_t, const Text&>& MSClient::OnAuthResponse()
{
    return Statics().onAuthResponse;
}

Event<>& MSClient::OnInstancesAction()
{
    return Statics().onInstances;
}

Event<>& MSClient::OnConnectionInfoAction()
{
    return Statics().onConnectionInfo;
}

void MSClient::OnWake()
{
    // The base attaches the handlers and calls Subscribe, so all are in place before the socket
    // opens.
    MSManager::OnWake();
    if (!_netManager.Start())
        Log::Error("[MS] There is no UDP socket; the master server cannot be reached.");
}

void MSClient::OnUpdate()
{
    // Polled first, so that an answer that has already arrived clears loginSent before the time is
    // judged.
    MSManager::OnUpdate();
    if (!loginSent || std::chrono::steady_clock::now() - *loginSent < _netManager.handshakeTime)
        return;
    loginSent.reset();
    // Set before Disconnect, because OnPeerDisconnected reads it to tell a failed login from an
    // ordinary end.
    hasRequestFailed = true;
    _netManager.Disconnect(FirstPeer());
}

void MSClient::Subscribe()
{
    // Only this handler needs the instance; the other two are static and touch just the world's
    // data.
    _netPacketProcessor.Subscribe<AuthResponsePacket>(std::bind_front(&MSClient::OnAuthResponsePacket, this));
    _netPacketProcessor.Subscribe<InstancesPacket>(OnInstances);
    _netPacketProcessor.Subscribe<ConnectionInfoPacket>(OnConnectionInfo);
}

void MSClient::Stop()
{
    MSManager::Stop();
    // Stop runs on quitting and on destruction; the test keeps the second call from raising the
    // state change again.
    if (isInUse)
        BecomeIdle();
}

void MSClient::Connect()
{
    if (isInUse)
        return;
    // On failure isInUse stays false, so Connect can be tried again.
    if (_netManager.Connect(_address, _port, _connectionKey) == PeerId::None) {
        OnConnectionFailed().Raise();
        return;
    }
    isInUse = true;
    // A mark left from an earlier attempt would turn the next ordinary disconnect into a failure.
    hasRequestFailed = false;
    SetState(NetworkState::Pending);
}

void MSClient::SendInstances(const std::vector<InstanceInfo>& instances)
{
    SendPacket(InstancesPacket{.JSON = JSON::ToJson(instances)});
}

void MSClient::OnPeerConnected(PeerId peer)
{
    Log::Info("[MS] Connected");
    try {
        // Taken before the packet is built, so the password is already wiped if the version or the
        // sending throws.
        const std::string hash = TakePasswordHash();
        SendPacket(
            peer, AuthRequestPacket{ClientVersion(), localAuthRequestType(), localUsername(), localEmail(), hash});
        loginSent = std::chrono::steady_clock::now();
    } catch (const std::exception& error) {
        Log::ErrorFormat("[MS] The login cannot be sent. {0}", error.what());
        hasRequestFailed = true;
        _netManager.Disconnect(peer);
    }
    MSManager::OnPeerConnected(peer);
}

void MSClient::OnPeerDisconnected(PeerId peer, Engine::DisconnectReason reason)
{
    using enum Engine::DisconnectReason;
    // Read before BecomeIdle clears loginSent. A close by the server counts as a failure while the
    // login waits, but not once it has been answered.
    const bool hasHungUp = loginSent && reason == RemoteConnectionClose;
    const bool hasFailed = hasRequestFailed || hasHungUp || reason == ConnectionFailed;
    BecomeIdle();
    // Raised when isInUse is already false, so a handler that calls Connect is not turned away.
    if (hasFailed)
        OnConnectionFailed().Raise();
    Log::InfoFormat("[MS] Disconnected: {0}", NameOf(reason));
    MSManager::OnPeerDisconnected(peer, reason);
}

// Undoes the login only; the last instances and connection info stay readable.
void MSClient::BecomeIdle()
{
    isInUse = false;
    loginSent.reset();
    Statics().isAuthenticated = false;
    SetState(NetworkState::Idle);
}

void MSClient::OnAuthResponsePacket(const AuthResponsePacket& packet, PeerId peer)
{
    loginSent.reset();
    Log::InfoFormat("OnAuthResponsePacket: {0}", int{packet.Code});
    // A handler may stop the client here, so isInUse is tested below before the login is recorded.
    OnAuthResponse().Raise(packet.Code, packet.Token);
    if (!IsAccepted(packet.Code)) {
        // loginSent is already cleared and hasRequestFailed is not set, so a refusal is told
        // through OnAuthResponse.
        _netManager.Disconnect(peer);
    } else if (isInUse) {
        // Token and flag come before the state, so that whoever hears of Lobby finds both in
        // place.
        CustomNetAuthenticator::local_token() = packet.Token;
        Statics().isAuthenticated = true;
        SetState(NetworkState::Lobby);
    }
}

void MSClient::OnInstances(const InstancesPacket& packet, PeerId)
{
    if (!isAuthenticated())
        return;
    auto instances = ReadInstanceList(packet.JSON.value_or(""));
    // The previous list stays in place, and no event is raised.
    if (!instances) {
        Log::Warning("[MS] Dropped a list of instances that cannot be read.");
        return;
    }
    Statics().instances = std::move(*instances);
    OnInstancesAction().Raise();
}

void MSClient::OnConnectionInfo(const ConnectionInfoPacket& packet, PeerId)
{
    if (!isAuthenticated())
        return;
    // Stored first, because the event carries nothing and its handlers fetch the packet through
    // lastConnectionInfoPacket.
    Statics().connectionInfo = packet;
    OnConnectionInfoAction().Raise();
}

} // namespace MasterServer

void DescribeMSClient(Engine::Types& types)
{
    using MasterServer::MSClient;
    // The port is registered with the base type.
    types.Add<MSClient>("MasterServer.MSClient").Base<MasterServer::MSManager>().Field("_address", &MSClient::_address);
}
