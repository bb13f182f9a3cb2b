/*
 * Keeps the networked objects under their net ids and tells each connection about those that it
 * observes. Objects enter through Join, be it from a scene, Spawn or SetPlayer. RebuildObservers
 * and OnReady choose who sees them; Show and Hide carry that out and maintain each connection's
 * observed set, which roles, changes and calls consult before they are sent. Show sends an
 * object's full state, and SendChanges afterwards only what differs. A host's local client gets no
 * copies: it works on the same objects and is told of them by direct calls.
 */
#include "Engine/Network/NetworkServer.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Network/InterestManagement.h"
#include "Engine/Network/NetworkBehaviour.h"
#include "Engine/Network/NetworkClient.h"
#include "Engine/Objects/Scene.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace Engine {

namespace Messages = SessionMessages;

NetworkServer::NetworkServer()
{
    RegisterHandler<Messages::Ready>([this](NetworkConnection& sender, const auto&) { OnReady(sender); });
    RegisterHandler<Messages::AddPlayer>([this](NetworkConnection& sender, const auto&) {
        // A request that comes before Ready is ignored without being used up, because the exchange
        // does not run then. After that the first one counts, and repeats do nothing.
        if (sender.isReady && !std::exchange(sender.hasAskedForPlayer, true))
            onPlayerRequested.Raise(sender);
    });
    RegisterOwn(&NetworkServer::OnCommand);
    // Remote connections count from 1, as 0 is the id of the local one.
    endpoint.onConnected.Subscribe(
        subscriptions, [this](PeerId remote) { onConnected.Raise(Open(++lastConnectionId, remote)); });
}

void NetworkServer::Start()
{
    // Set before the scenes join, since Join turns every object away while this is false.
    isActive = true;
    for (const Scene* scene : Scenes::All())
        Join(*scene);
    Join(Scenes::Lasting());
    sceneLoaded = Scenes::Loaded().Subscribe([this](const Scene& scene) { Join(scene); });
}

bool NetworkServer::Listen(int port, int mostConnections, const std::string& localAddress)
{
    return endpoint.Listen(port, Messages::ConnectionKey, mostConnections, localAddress);
}

void NetworkServer::Stop()
{
    // From here on Spawn and SetPlayer fail, so handlers that run during CloseAll can add nothing.
    // The scene subscription has to end as well, because joining a scene relies on an active
    // server.
    isActive = false;
    sceneLoaded.End();
    CloseAll();
    // The map is emptied before the walk, so that nothing set off by Destroy can alter what is
    // being iterated.
    for (const auto& [netId, identity] : std::exchange(objects, {})) {
        if (!identity)
            continue;
        // An object that stays is free to join again: Join gives a new id only to an identity
        // whose server is not this one.
        identity->server = nullptr;
        if (identity->isSpawned)
            Destroy(&identity->Object());
    }
}

NetworkConnection& NetworkServer::ConnectLocal(NetworkClient& client, NetworkConnection::Line line)
{
    // Set before the event is raised, since Show, Hide and SendRole call the local client
    // directly.
    localClient = client;
    NetworkConnection& connection = Open(0, std::move(line));
    onConnected.Raise(connection);
    return connection;
}

std::vector<NetworkConnection*> NetworkServer::Connections() const
{
    std::vector<NetworkConnection*> all;
    for (const auto& connection : connections)
        all.push_back(connection.get());
    return all;
}

void NetworkServer::OnClosed(NetworkConnection& connection)
{
    onDisconnected.Raise(connection);
    for (const auto& [netId, identity] : objects) {
        // An owned object that was not spawned, such as one placed in a scene, stays and merely
        // loses its owner.
        if (identity && identity->owner == &connection && identity->isSpawned)
            Destroy(&identity->Object());
    }
}

// Shows all that the sender may observe, even what it observes already, because a client that has
// loaded a scene needs its objects described again. A second Ready in the same frame is dropped:
// the exchange returns the frame number that the first one stored.
void NetworkServer::OnReady(NetworkConnection& sender)
{
    // The question is eight bytes, and the answer the whole world.
    if (std::exchange(sender.answeredFrame, Clock::FrameCount()) == Clock::FrameCount())
        return;
    sender.isReady = true;
    std::vector<NetworkIdentity*> observed;
    for (const auto& [netId, identity] : objects) {
        if (identity && (!interest || identity->owner == &sender || interest->OnCheckObserver(*identity, sender)))
            observed.push_back(identity.Get());
    }
    Show(observed, sender);
}

// Only a command from the object's present owner reaches it. The arguments of any other are still
// read to the end, as Handle would take the rest for a malformed frame and disconnect the sender.
void NetworkServer::OnCommand(NetworkConnection& sender, const Messages::Call& call, ByteReader& arguments)
{
    NetworkIdentity* identity = Find(call.netId);
    if (identity && identity->owner == &sender)
        return identity->ReceiveCall(CallDirection::ToServer, call, arguments);
    // An object may be destroyed, or change hands, while a command is on its way.
    arguments.ReadBytes(arguments.Remaining());
    if (identity)
        PlainLog::Warning(fmt::format(
            "A command was refused: connection {} does not own \"{}\".", sender.Id(), identity->Object().Path()));
}

NetworkIdentity* NetworkServer::Join(SceneObject& object)
{
    auto* identity = object.GetComponent<NetworkIdentity>();
    if (!isActive || !identity) {
        PlainLog::Warning(fmt::format(
            "\"{}\" cannot be spawned: {}.", object.Path(), identity ? "no server is active" : "it has no identity"));
        return nullptr;
    }
    // An object that has joined keeps its id, so SetPlayer followed by Spawn does not renumber it.
    // Ids start at 1 and go on counting through stops and starts.
    if (identity->server != this) {
        identity->server = this;
        identity->netId = ++lastNetId;
        objects[identity->netId] = identity;
    }
    return identity;
}

void NetworkServer::Join(const Scene& scene)
{
    // The result of Join is used unchecked: the objects have an identity, and this runs only while
    // the server is active.
    for (NetworkIdentity* identity : NetworkIdentity::PlacedIn(scene))
        RebuildObservers(*Join(identity->Object()));
}

bool NetworkServer::Spawn(SceneObject& object, NetworkConnection* owner)
{
    NetworkIdentity* identity = Join(object);
    if (!identity)
        return false;
    // Marks the object as the server's to destroy, in Stop or when its owner's connection closes.
    identity->isSpawned = true;
    SetOwner(*identity, owner);
    return true;
}

bool NetworkServer::SetPlayer(NetworkConnection& connection, SceneObject& object)
{
    NetworkIdentity* identity = Join(object);
    if (!identity)
        return false;
    // The player is exchanged before any role is sent, because SendRole reads it. If object 7
    // gives way to object 9, the client hears that 7 is no longer its local player but still under
    // its authority, and then that 9 is both.
    if (const Ref<NetworkIdentity> previous = std::exchange(connection.player, identity))
        SendRole(*previous, connection);
    SetOwner(*identity, &connection);
    return true;
}

void NetworkServer::SetOwner(NetworkIdentity& identity, NetworkConnection* owner)
{
    // The new owner is stored first, so that the role sent to the previous one already denies it
    // authority. A new owner that does not observe the object yet is passed over by SendRole and
    // gets its role from Show.
    if (const Ref<NetworkConnection> previous = std::exchange(identity.owner, owner))
        SendRole(identity, *previous);
    if (owner)
        SendRole(identity, *owner);
    RebuildObservers(identity);
}

void NetworkServer::RebuildObservers(NetworkIdentity& identity)
{
    std::vector<NetworkConnection*> observers;
    if (interest)
        interest->OnRebuildObservers(identity, observers);
    else
        observers = Connections();
    // Without an owner this adds a null, which matches no connection.
    observers.push_back(identity.Owner());
    for (NetworkConnection* connection : Connections()) {
        // A connection that is not ready is left out and gets the object from OnReady. One that
        // observes it already is not sent a second copy.
        if (std::ranges::find(observers, connection) == observers.end())
            Hide(identity.netId, *connection);
        else if (connection->isReady && !connection->observed.contains(identity.netId))
            Show({&identity}, *connection);
    }
}

// Sends every Spawn before the first State. For objects 3 and 4 that gives Spawn 3, Spawn 4, State
// 3, State 4, so a state of 3 that refers to 4 finds it there.
void NetworkServer::Show(const std::vector<NetworkIdentity*>& identities, NetworkConnection& connection)
{
    if (connection.hasOtherEndLeft)
        return;
    std::vector<NetworkIdentity*> copied;
    for (NetworkIdentity* identity : identities) {
        if (connection.IsLocal()) {
            localClient->Take(*identity, identity->netId);
        } else if (identity->sceneId != 0 || !identity->templateId.empty()) {
            const SceneObject& object = identity->Object();
            connection.Send(Messages::Spawn{
                identity->netId, identity->sceneId, identity->templateId, object.Position(), object.Rotation()});
            copied.push_back(identity);
        } else {
            // With neither a scene id nor a template id there is nothing from which a remote
            // client could make a copy. The object does not count as observed, so no role, change
            // or call for it goes there.
            continue;
        }
        // Has to come before SendRole, which says nothing about an object that is not observed.
        connection.observed.insert(identity->netId);
        if (identity->owner == &connection)
            SendRole(*identity, connection);
    }
    for (const NetworkIdentity* identity : copied) {
        ByteWriter frame = FrameOf(Messages::State{identity->netId, identity->Object().IsActive()});
        for (const NetworkBehaviour* behaviour : identity->Behaviours())
            behaviour->WriteState(frame);
        connection.SendFrame(frame);
    }
}

void NetworkServer::Hide(std::uint32_t netId, NetworkConnection& connection)
{
    // Callers need not know whether the connection observed the object: if it did not, nothing is
    // sent.
    if (connection.observed.erase(netId) == 0)
        return;
    if (connection.IsLocal())
        localClient->Release(netId);
    else
        connection.Send(Messages::Despawn{netId});
}

void NetworkServer::SendRole(NetworkIdentity& identity, NetworkConnection& connection)
{
    if (!connection.observed.contains(identity.netId))
        return;
    const bool isOwner = identity.owner == &connection;
    const Messages::Role role{identity.netId, isOwner && connection.player == &identity, isOwner};
    if (connection.IsLocal())
        localClient->OnRole(role);
    else
        connection.Send(role);
}

void NetworkServer::SendChanges()
{
    // Destroyed objects are noticed here, by references that read as none. Only the net id is left
    // of them, which is why Hide takes an id. This must come before the loop below, which
    // dereferences every entry.
    std::erase_if(objects, [this](const auto& entry) {
        if (entry.second)
            return false;
        for (const auto& connection : connections)
            Hide(entry.first, *connection);
        return true;
    });
    // Without a socket there is at most the local client, which shares the objects and needs no
    // changes. It did need the releases above.
    if (!endpoint.IsRunning())
        return;
    for (const auto& [netId, identity] : objects)
        SendChanges(*identity);
    // What this poll brings in waits in the inboxes for the next Receive.
    endpoint.Poll();
}

void NetworkServer::SendChanges(NetworkIdentity& identity)
{
    for (NetworkBehaviour* behaviour : identity.Behaviours()) {
        if (behaviour->DirtyMask() == 0)
            continue;
        // Written once and sent to every remote observer. The dirty mask is cleared even if there
        // is none, since a later observer gets the full state from Show.
        ByteWriter frame = FrameOf(Messages::Changes{identity.netId, identity.PlaceOf(*behaviour)});
        behaviour->WriteChanges(frame);
        behaviour->ClearDirtyMask();
        for (const auto& connection : connections) {
            if (!connection->IsLocal() && connection->observed.contains(identity.netId))
                connection->SendFrame(frame);
        }
    }
}

// The changes go first, so that the call finds the state in which it was made.
void NetworkServer::SendCall(NetworkIdentity& identity, const ByteWriter& frame)
{
    SendChanges(identity);
    // Unlike changes, a call goes to the local connection too: sharing the objects gives it their
    // state, but not the call.
    for (const auto& connection : connections) {
        if (connection->observed.contains(identity.netId))
            connection->SendFrame(frame);
    }
}

} // namespace Engine
