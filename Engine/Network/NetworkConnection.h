#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Network/Transport/Wire.h"

#include <cstdint>
#include <functional>
#include <set>
#include <vector>

namespace Engine {

class NetworkIdentity;

// A message is a record with a WireForm and a `static constexpr std::string_view Name`. Its frame is the WireId of that
// name, then the record.
template<class Message>
ByteWriter FrameOf(const Message& message)
{
    ByteWriter writer;
    writer.Write(WireId(Message::Name), message);
    return writer;
}

// One end of the line between a client and its server. What is sent arrives whole and in order, at the start of a later
// frame.
class NetworkConnection final : public Tracked {
public:
    using Frame = std::vector<std::uint8_t>;
    // How frames reach the other end.
    struct Line {
        std::function<void(const Frame&)> send;
        std::function<void()> close; // What was sent before still arrives.
        bool isLocal = false;
    };

    NetworkConnection(int id, Line line);

    // On a server, 0 is its own player's.
    int Id() const { return id; }
    // Both ends are in this process.
    bool IsLocal() const { return line.isLocal; }
    bool IsAuthenticated() const { return isAuthenticated; }
    // The player object of its client; none while it has none.
    NetworkIdentity* Player() const { return player.Get(); }

    template<class Message>
    void Send(const Message& message)
    {
        SendFrame(FrameOf(message));
    }
    void SendFrame(const ByteWriter& frame);
    // Nothing more is handled or sent.
    void Disconnect();

    // For the line.
    void Deliver(Frame frame) { inbox.push_back(std::move(frame)); }
    void OnOtherEndLeft() { hasOtherEndLeft = true; }

private:
    friend class NetworkClient;
    friend class NetworkPeer;
    friend class NetworkServer;

    int id;
    Line line;
    double openedAt; // In real time.
    std::vector<Frame> inbox;
    Ref<NetworkIdentity> player;
    std::set<std::uint32_t> observed; // The numbers of the objects that its client was told of.
    int answeredFrame = -1;           // In which its client was last told of all objects.
    bool isAuthenticated = false;
    bool isReady = false; // Its client wants to hear of objects.
    bool hasAskedForPlayer = false;
    bool hasOtherEndLeft = false;
    bool isClosed = false;
};

} // namespace Engine
