/*
 * Turns received packets into calls of the registered message handlers, and owns the connections
 * on which they come. The endpoint's events only hand packets to a connection or tell it that the
 * other end left; Receive then works through the inboxes, one connection after the other, and
 * closes those that are over. A frame starts with a 64-bit message id, which picks the handler. A
 * closed connection leaves the list at once but lives until the next Receive, since its own
 * handler may still be running.
 */
#include "Engine/Network/NetworkPeer.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Objects/World.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

namespace Engine {
namespace {

void Refuse(NetworkConnection& sender, std::string_view reason)
{
    PlainLog::Warning(fmt::format("A frame from connection {} was dropped: {}.", sender.Id(), reason));
    if (!sender.IsLocal())
        sender.Disconnect();
}

} // namespace

NetworkPeer::NetworkPeer()
{
    endpoint.onReceived.Subscribe(subscriptions, [this](PeerId remote, UdpEndpoint::Packet packet) {
        if (NetworkConnection* connection = ConnectionTo(remote))
            connection->Deliver({packet.begin(), packet.end()});
    });
    endpoint.onDisconnected.Subscribe(subscriptions, [this](PeerId remote, DisconnectReason) {
        // The connection is not closed here: Serve first handles the frames that came before the
        // loss.
        if (NetworkConnection* connection = ConnectionTo(remote))
            connection->OnOtherEndLeft();
        remotes.erase(remote);
    });
}

NetworkIdentity* NetworkPeer::Find(std::uint32_t netId) const
{
    const auto found = objects.find(netId);
    // None also when the id is known but its object has been destroyed, as an entry can outlast
    // its object.
    return found == objects.end() ? nullptr : found->second.Get();
}

NetworkConnection* NetworkPeer::ConnectionTo(PeerId remote) const
{
    const auto found = remotes.find(remote);
    return found == remotes.end() ? nullptr : found->second.Get();
}

NetworkConnection& NetworkPeer::Open(int id, NetworkConnection::Line line)
{
    return *connections.emplace_back(std::make_unique<NetworkConnection>(id, std::move(line)));
}

NetworkConnection& NetworkPeer::Open(int id, PeerId remote)
{
    const auto send = [this, remote](const NetworkConnection::Frame& frame) {
        if (frame.size() > UdpEndpoint::LargestPacket)
            PlainLog::Error("A frame is too large to be sent.");
        else
            endpoint.Send(remote, frame);
    };
    NetworkConnection& connection = Open(id, {.send = send, .close = [this, remote] { endpoint.Disconnect(remote); }});
    remotes[remote] = connection;
    return connection;
}

void NetworkPeer::Receive()
{
    // Freed here and not in Close, which may run inside a handler of that very connection.
    closed.clear();
    endpoint.Poll();
    // Handlers may open and close connections.
    std::vector<Ref<NetworkConnection>> standing;
    // Copied as references, since a new connection could move the list's storage during the walk.
    // One that is closed before its turn reads as none and is skipped.
    for (const auto& connection : connections)
        standing.emplace_back(connection.get());
    for (const Ref<NetworkConnection>& connection : standing) {
        if (connection)
            Serve(*connection);
    }
}

void NetworkPeer::Serve(NetworkConnection& connection)
{
    // The inbox is taken as a whole, so frames delivered while these are handled wait for the next
    // Receive.
    for (const NetworkConnection::Frame& frame : std::exchange(connection.inbox, {})) {
        if (!connection.isClosed)
            World::Guard(nullptr, "the handler of a message", [&] { Handle(connection, frame); });
    }
    // With a timeout of 10, a connection opened at second 100 and not accepted by then is closed
    // by the first Receive after second 110.
    const bool isLate = !connection.isAuthenticated && Clock::RealTime() - connection.openedAt > authenticationTimeout;
    if (connection.isClosed || connection.hasOtherEndLeft || isLate)
        Close(connection);
}

void NetworkPeer::Handle(NetworkConnection& sender, const NetworkConnection::Frame& frame)
{
    ByteReader reader(frame, this);
    const auto found = handlers.find(reader.Read<std::uint64_t>());
    if (found == handlers.end())
        return Refuse(sender, "it has no handler");
    const Handler handler = found->second; // It may unregister itself.
    if (handler.allowed == Allowed::AfterAuthentication && !sender.isAuthenticated)
        return Refuse(sender, "it came before authentication");
    handler.run(sender, reader);
    // Bytes left over count as malformed too, so a handler has to read even the arguments that it
    // does not want.
    if (!reader.IsDone())
        Refuse(sender, "it is malformed");
}

void NetworkPeer::Close(NetworkConnection& connection)
{
    const auto place = std::ranges::find(connections, &connection, &std::unique_ptr<NetworkConnection>::get);
    if (place == connections.end())
        return;
    // Taken out of the list before the calls below, so that a handler of OnClosed which closes
    // connections does not meet this one again.
    closed.push_back(std::move(*place));
    connections.erase(place);
    connection.Disconnect();
    OnClosed(connection);
    // Last, because OnClosed still compares references, such as the owner of an object, with this
    // connection.
    connection.Forget();
}

void NetworkPeer::CloseAll()
{
    endpoint.Stop();
    remotes.clear();
    // Reads the end of the list anew each time, as OnClosed may have closed further connections.
    while (!connections.empty())
        Close(*connections.back());
}

} // namespace Engine
