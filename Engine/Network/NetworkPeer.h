#pragma once

#include "Engine/Network/NetworkConnection.h"
#include "Engine/Network/NetworkIdentity.h"
#include "Engine/Network/Transport/UdpEndpoint.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string_view>
#include <vector>

namespace Engine {

enum class Allowed { AfterAuthentication, BeforeAuthentication };

// What a server and a client have in common: connections, the handlers of messages, and the objects that they know.
//
// A frame that is malformed, has no handler or comes too early reaches nothing. It is logged, and costs a remote sender
// its connection.
class NetworkPeer : public Tracked {
public:
    bool IsActive() const { return isActive; }
    NetworkIdentity* Find(std::uint32_t netId) const;

    // In place of the one that this kind of message had. It stays through stops and starts.
    template<class Message>
    void RegisterHandler(std::function<void(NetworkConnection& sender, const Message&)> handler,
        Allowed allowed = Allowed::AfterAuthentication)
    {
        handlers[WireId(Message::Name)] = {
            allowed, [handler = std::move(handler)](NetworkConnection& sender, ByteReader& reader) {
                const auto message = reader.Read<Message>();
                if (reader.IsDone())
                    handler(sender, message);
            }};
    }
    template<class Message>
    void UnregisterHandler()
    {
        handlers.erase(WireId(Message::Name));
    }

    // Handles what has come, and ends the connections that are over.
    void Receive();

    double authenticationTimeout = 10; // Seconds of real time in which a connection must be accepted.

protected:
    NetworkPeer();

    // For a message that more follows: the operation reads that to the end.
    template<class Message, class Peer>
    void RegisterOwn(void (Peer::*operation)(NetworkConnection&, const Message&, ByteReader&))
    {
        handlers[WireId(Message::Name)] = {
            Allowed::AfterAuthentication, [this, operation](NetworkConnection& sender, ByteReader& reader) {
                const auto message = reader.Read<Message>();
                if (!reader.HasFailed())
                    (static_cast<Peer*>(this)->*operation)(sender, message, reader);
            }};
    }

    NetworkConnection& Open(int id, NetworkConnection::Line line);
    NetworkConnection& Open(int id, PeerId remote);
    // Ends all connections and closes the socket.
    void CloseAll();
    // References to the connection read as none afterwards.
    virtual void OnClosed(NetworkConnection& connection) = 0;

    bool isActive = false;
    std::vector<std::unique_ptr<NetworkConnection>> connections;
    std::map<std::uint32_t, Ref<NetworkIdentity>> objects;
    UdpEndpoint endpoint;
    Subscriptions subscriptions;

private:
    struct Handler {
        Allowed allowed;
        std::function<void(NetworkConnection&, ByteReader&)> run;
    };

    void Serve(NetworkConnection& connection);
    void Handle(NetworkConnection& sender, const NetworkConnection::Frame& frame);
    void Close(NetworkConnection& connection);
    NetworkConnection* ConnectionTo(PeerId remote) const;

    std::map<std::uint64_t, Handler> handlers;
    std::map<PeerId, Ref<NetworkConnection>> remotes;
    std::vector<std::unique_ptr<NetworkConnection>> closed; // Perhaps still on the stack.
};

} // namespace Engine
