/*
 * Runs the client's end of a session, over a network endpoint or joined directly to a server in
 * the same process. Connect opens the connection, Accept marks it authenticated and asks for
 * objects and a player, and the server's messages then create, update and remove objects by
 * number. Spawn has to come before the other messages about an object, since those are skipped
 * while its number is unknown. Placed objects are matched by sceneId in a table that Accept fills
 * on a remote line; others are cloned from templates.
 */
#include "Engine/Network/NetworkClient.h"

#include "Engine/Base/PlainLog.h"
#include "Engine/Network/Network.h"
#include "Engine/Network/NetworkBehaviour.h"
#include "Engine/Network/NetworkServer.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/Scene.h"

#include <utility>

namespace Engine {

namespace Messages = SessionMessages;

namespace {

// A server can ask only for a template that calls itself so. Others are not even loaded, since they would stay.
const SceneObject* SpawnableTemplate(const std::string& templateId)
{
    const auto content = Resources::Read("Templates/" + templateId, {".json"});
    if (!content || content->find('"' + templateId + '"') == std::string::npos)
        return nullptr;
    const auto* original = Resources::Load<SceneObject>(templateId);
    const auto* identity = original ? original->GetComponent<NetworkIdentity>() : nullptr;
    // The text search may have matched the id in some other field, so the templateId of the loaded
    // identity decides.
    return identity && identity->templateId == templateId ? original : nullptr;
}

// Asks for the other end at each use, because the two ends are made one after the other and either
// may be gone by then. A frame only lands in the other end's inbox, and closing only sets a flag
// there, so neither runs the receiver's handlers at once.
NetworkConnection::Line LocalLine(const std::function<NetworkConnection*()>& otherEnd)
{
    const auto send = [otherEnd](const NetworkConnection::Frame& frame) {
        if (otherEnd())
            otherEnd()->Deliver(frame);
    };
    const auto close = [otherEnd] {
        if (otherEnd())
            otherEnd()->OnOtherEndLeft();
    };
    return {.send = send, .close = close, .isLocal = true};
}

} // namespace

NetworkClient::NetworkClient()
{
    RegisterHandler<Messages::Spawn>([this](NetworkConnection&, const auto& spawn) { OnSpawn(spawn); });
    RegisterHandler<Messages::Role>([this](NetworkConnection&, const auto& role) { OnRole(role); });
    RegisterHandler<Messages::Despawn>([this](NetworkConnection&, const auto& despawn) { OnDespawn(despawn.netId); });
    // These three also take the reader, since values or arguments follow the record in the same
    // frame.
    RegisterOwn(&NetworkClient::OnState);
    RegisterOwn(&NetworkClient::OnChanges);
    RegisterOwn(&NetworkClient::OnCall);
    endpoint.onConnected.Subscribe(subscriptions, [this](PeerId) { onConnected.Raise(); });
}

bool NetworkClient::Connect(const std::string& address, int port)
{
    Stop();
    if (!endpoint.Start())
        return false;
    Open(0, endpoint.Connect(address, port, Messages::ConnectionKey));
    isActive = true;
    onStarted.Raise();
    return true;
}

void NetworkClient::Connect(NetworkServer& server)
{
    Stop();
    // The lambda reads serversEnd at the time of sending, so this end can be opened before
    // ConnectLocal has made the server's.
    const Ref<NetworkConnection> ownEnd = Open(0, LocalLine([this] { return serversEnd.Get(); }));
    isActive = true;
    onStarted.Raise();
    serversEnd = server.ConnectLocal(*this, LocalLine([ownEnd] { return ownEnd.Get(); }));
    onConnected.Raise();
}

void NetworkClient::Accept()
{
    NetworkConnection* connection = Connection();
    // The exchange sets the flag and gives its old value, so a second call sends no second Ready
    // or AddPlayer.
    if (!connection || std::exchange(connection->isAuthenticated, true))
        return;
    if (!connection->IsLocal()) {
        for (const Scene* scene : Scenes::All())
            Offer(*scene);
        Offer(Scenes::Lasting());
        // Ready is repeated for each later scene, because a Spawn for its objects was passed over
        // while it was not loaded. OnClosed ends this subscription, since the handler relies on a
        // connection.
        sceneLoaded = Scenes::Loaded().Subscribe([this](const Scene& scene) {
            Offer(scene);
            Connection()->Send(Messages::Ready{});
        });
    }
    connection->Send(Messages::Ready{});
    connection->Send(Messages::AddPlayer{});
}

void NetworkClient::Offer(const Scene& scene)
{
    for (NetworkIdentity* identity : NetworkIdentity::PlacedIn(scene))
        placed[identity->sceneId] = identity;
}

NetworkIdentity* NetworkClient::LocalPlayer() const
{
    // The reference can outlast the role: OnRole may withdraw it and Release clears it, so the
    // flag is checked as well.
    return player && player->IsLocalPlayer() ? player.Get() : nullptr;
}

void NetworkClient::OnClosed(NetworkConnection& connection)
{
    isActive = false;
    endpoint.Stop();
    sceneLoaded.End();
    placed.clear();
    // Release erases the entry, so each round takes the first one anew instead of advancing an
    // iterator. The pair is a copy and stays valid after that.
    while (!objects.empty()) {
        const auto [netId, identity] = *objects.begin();
        Release(netId);
        // On a local line the objects are the server's own, so only the copies of a remote client
        // are destroyed.
        if (identity && identity->isSpawned && !connection.IsLocal())
            Destroy(&identity->Object());
    }
    onStopped.Raise();
}

void NetworkClient::OnSpawn(const Messages::Spawn& spawn)
{
    // A number that is already known is ignored, so a repeated Spawn makes no second copy.
    if (Find(spawn.netId))
        return;
    if (spawn.sceneId != 0) {
        // Its scene may not be loaded here yet: the client asks again when it is.
        const auto found = placed.find(spawn.sceneId);
        if (found == placed.end() || !found->second || found->second->IsClient())
            return;
        if (&found->second->Object() == Network::LocalBody())
            return; // The server's player has one that stands at the same place of the scene.
        found->second->Object().SetPose(spawn.position, spawn.rotation);
        return Take(*found->second, spawn.netId);
    }
    const SceneObject* original = SpawnableTemplate(spawn.templateId);
    if (!original)
        return PlainLog::Warning("The server spawned an object from a template that is not here.");
    // The copy stays inactive until OnState has read its values and applies the server's isActive.
    SceneObject& copy = Clone(*original, {.position = &spawn.position, .rotation = &spawn.rotation, .isActive = false});
    auto& identity = *copy.GetComponent<NetworkIdentity>();
    identity.isSpawned = true;
    Take(identity, spawn.netId);
}

void NetworkClient::OnRole(const Messages::Role& role)
{
    NetworkIdentity* identity = Find(role.netId);
    if (!identity)
        return;
    identity->isLocalPlayer = role.isLocalPlayer;
    identity->hasAuthority = role.hasAuthority;
    if (role.isLocalPlayer)
        player = identity;
}

void NetworkClient::OnState(NetworkConnection&, const Messages::State& state, ByteReader& reader)
{
    NetworkIdentity* identity = FindOrSkip(state.netId, reader);
    if (!identity)
        return;
    // The values carry no lengths, so each behaviour must read exactly its own share, in the order
    // in which the server wrote them.
    for (NetworkBehaviour* behaviour : identity->Behaviours())
        behaviour->ReadState(reader);
    if (reader.IsDone())
        identity->Object().SetActive(state.isActive);
}

void NetworkClient::OnChanges(NetworkConnection&, const Messages::Changes& changes, ByteReader& reader)
{
    const NetworkIdentity* identity = FindOrSkip(changes.netId, reader);
    if (!identity)
        return;
    if (NetworkBehaviour* behaviour = identity->BehaviourAt(changes.behaviour))
        behaviour->ReadChanges(reader);
    else
        reader.Fail();
}

void NetworkClient::OnCall(NetworkConnection&, const Messages::Call& call, ByteReader& arguments)
{
    if (NetworkIdentity* identity = FindOrSkip(call.netId, arguments))
        identity->ReceiveCall(CallDirection::ToClients, call, arguments);
}

// A placed object cannot be made anew, so it only sleeps until the server shows it again.
void NetworkClient::OnDespawn(std::uint32_t netId)
{
    // Looked up first, because Release erases the entry for this number.
    NetworkIdentity* identity = Find(netId);
    Release(netId);
    if (identity && identity->isSpawned)
        Destroy(&identity->Object());
    else if (identity)
        identity->Object().SetActive(false);
}

// For an unknown number the rest of the frame is read away, so that it counts as handled and not
// as malformed. This is normal for an object whose scene is not loaded here.
NetworkIdentity* NetworkClient::FindOrSkip(std::uint32_t netId, ByteReader& rest) const
{
    NetworkIdentity* identity = Find(netId);
    if (!identity)
        rest.ReadBytes(rest.Remaining());
    return identity;
}

void NetworkClient::Take(NetworkIdentity& identity, std::uint32_t netId)
{
    identity.client = this;
    identity.netId = netId;
    objects[netId] = identity;
}

// The entry goes even when its object is already destroyed and Find gives none. The identity keeps
// its netId, which a host's server still uses; without a server, NetId gives 0 once client is
// null.
void NetworkClient::Release(std::uint32_t netId)
{
    if (NetworkIdentity* identity = Find(netId)) {
        identity->client = nullptr;
        identity->isLocalPlayer = identity->hasAuthority = false;
    }
    objects.erase(netId);
}

} // namespace Engine
