/*
 * Drives UdpEndpoint over real loopback sockets and compares the events that each side noted as
 * strings. Nothing moves unless Poll is called, so PollUntil polls server, client and the optional
 * BareClient in turn until a condition holds. Recorded turns connections, farewells and packets
 * into those strings. BareClient uses ENet directly, which lets it withhold the key, send
 * unreliably or knock at a client.
 */
#include "Engine/Network/Transport/UdpEndpoint.h"
#include "TestSupport/WaitFor.h"

#include <enet/enet.h>
#include <gmock/gmock.h>

using namespace Engine;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto Loopback = "127.0.0.1";

struct Recorded : UdpEndpoint {
    Recorded()
    {
        // An hour keeps a slow run from failing a handshake; tests about the time limit shorten
        // it.
        handshakeTime = 1h;
        onConnected.Subscribe(subscriptions, [this](PeerId) { heard.emplace_back("connected"); });
        onDisconnected.Subscribe(
            subscriptions, [this](PeerId, DisconnectReason reason) { heard.emplace_back(NameOf(reason)); });
        onReceived.Subscribe(
            subscriptions, [this](PeerId, Packet packet) { heard.emplace_back(packet.begin(), packet.end()); });
    }

    bool Say(std::string_view text) { return Send(Peers().at(0), std::vector<std::uint8_t>(text.begin(), text.end())); }

    std::vector<std::string> heard;
    Subscriptions subscriptions;
};

// A client that keeps to no rule of ours.
struct BareClient {
    explicit BareClient(int port)
    {
        ENetAddress address{.port = enet_uint16(port)};
        enet_address_set_host_ip(&address, Loopback);
        peer = enet_host_connect(host, &address, 1, 0);
    }
    ~BareClient() { enet_host_destroy(host); }

    void Poll() const
    {
        // A timeout of 0 returns at once. Connect and disconnect events carry a null packet, which
        // enet_packet_destroy ignores.
        for (ENetEvent event; enet_host_service(host, &event, 0) > 0;)
            enet_packet_destroy(event.packet);
    }
    void Say(std::string_view text, enet_uint32 flags) const
    {
        enet_peer_send(peer, 0, enet_packet_create(text.data(), text.size(), flags));
    }

    ENetHost* host = enet_host_create(nullptr, 1, 1, 0, 0);
    ENetPeer* peer;
};

struct UdpEndpoints : testing::Test {
    void SetUp() override
    {
        // Port 0 lets the system choose a free one, which the tests read back with Port().
        ASSERT_TRUE(server.Listen(0, "key", 4, Loopback));
        ASSERT_TRUE(client.Start());
    }

    bool PollUntil(auto condition)
    {
        return WaitFor(condition, [&] {
            server.Poll();
            client.Poll();
            if (bare)
                bare->Poll();
        });
    }
    bool HaveHeard(std::size_t byServer, std::size_t byClient)
    {
        return PollUntil([&] { return server.heard.size() >= byServer && client.heard.size() >= byClient; });
    }
    bool Join(const std::string& address = Loopback)
    {
        client.Connect(address, server.Port(), "key");
        return PollUntil([&] { return !server.Peers().empty() && !client.Peers().empty(); });
    }

    Recorded server;
    Recorded client;
    std::optional<BareClient> bare;
};

} // namespace

TEST_F(UdpEndpoints, PacketsArriveWholeInOrderAndBeforeTheFarewell)
{
    ASSERT_TRUE(Join("localhost"));
    const std::string large(100'000, 'x');
    client.Say("question");
    ASSERT_TRUE(HaveHeard(2, 1));
    EXPECT_FALSE(server.Say(std::string(UdpEndpoint::LargestPacket + 1, 'x')));
    // No poll comes between these and the Disconnect below, so they must still go out ahead of the
    // farewell.
    EXPECT_TRUE(server.Say(large) && server.Say("") && server.Say("last"));
    const PeerId peer = server.Peers().at(0);
    server.Disconnect(peer);
    EXPECT_FALSE(server.Send(peer, {}));
    EXPECT_EQ(server.heard.size(), 2u) << "Only a poll raises events.";

    ASSERT_TRUE(HaveHeard(3, 5));
    EXPECT_THAT(server.heard, ElementsAre("connected", "question", "DisconnectPeerCalled"));
    EXPECT_THAT(client.heard, ElementsAre("connected", large, "", "last", "RemoteConnectionClose"));

    ASSERT_TRUE(Join());
    // Even the same client gets a new id, so that an old one cannot reach the new connection by
    // mistake.
    EXPECT_NE(server.Peers().at(0), peer);
}

TEST_F(UdpEndpoints, NothingIsHeardOfAPeerWithAnotherKey)
{
    // The client counts as connected before its key is judged, so it can even send the right key
    // as a packet, and that must not save it.
    const Subscription eager = client.onConnected.Subscribe([&](PeerId) { client.Say("key"); });
    for (const char* key : {"kez", "ke", "keys", ""}) {
        client.heard.clear();
        client.Connect(Loopback, server.Port(), key);
        ASSERT_TRUE(HaveHeard(0, 2));
        EXPECT_EQ(client.heard.back(), "ConnectionRejected") << key;
    }
    EXPECT_THAT(server.heard, IsEmpty());
}

TEST_F(UdpEndpoints, APeerThatShowsNoKeyIsDropped)
{
    bool hasKnocked = false;
    const Subscription knock = server.onConnectionRequest.Subscribe([&](const std::string&) { hasKnocked = true; });
    server.handshakeTime = 50ms;
    bare.emplace(server.Port());
    // The peer starts out as connecting, so this state shows that the attempt was ended.
    ASSERT_TRUE(PollUntil([&] { return bare->peer->state == ENET_PEER_STATE_DISCONNECTED; }));
    EXPECT_TRUE(hasKnocked);
    EXPECT_THAT(server.heard, IsEmpty());
}

// The others would wait with it: the library looks through all that waits for it whenever it sends something.
TEST_F(UdpEndpoints, APeerThatTakesTooLittleIsDropped)
{
    ASSERT_TRUE(Join());
    const std::string large(UdpEndpoint::LargestPacket, 'x');
    // The client is not polled here and so acknowledges nothing. Peers() is checked before each
    // Say, which would throw once the server has dropped its peer.
    for (int i = 0; i < 10 && !server.Peers().empty(); i++) {
        server.Say(large);
        server.Poll();
    }
    EXPECT_THAT(server.heard, ElementsAre("connected", "Timeout"));
    ASSERT_TRUE(PollUntil([&] { return client.Peers().empty(); }));
    EXPECT_TRUE(Join());
}

TEST_F(UdpEndpoints, UnreliablePacketsAreDropped)
{
    bare.emplace(server.Port());
    ASSERT_TRUE(PollUntil([&] { return bare->peer->state == ENET_PEER_STATE_CONNECTED; }));
    bare->Say("key", ENET_PACKET_FLAG_RELIABLE);
    bare->Say("loose", 0);
    // The length is given because the text holds zero bytes. The first four bytes are not part of
    // what the server hears.
    bare->Say({"\4\0\0\0firm", 8}, ENET_PACKET_FLAG_RELIABLE);
    ASSERT_TRUE(HaveHeard(2, 0));
    EXPECT_THAT(server.heard, ElementsAre("connected", "firm"));
}

TEST_F(UdpEndpoints, NobodyConnectsToAClient)
{
    ASSERT_TRUE(Join());
    int strangers = 0;
    const Subscription count =
        client.onReceivedUnconnected.Subscribe([&](const std::string&, UdpEndpoint::Packet) { ++strangers; });
    bare.emplace(client.Port());
    // The second datagram is the knock repeated for want of an answer.
    ASSERT_TRUE(PollUntil([&] { return strangers >= 2; }));
    EXPECT_NE(bare->peer->state, ENET_PEER_STATE_CONNECTED);
    EXPECT_THAT(client.heard, ElementsAre("connected"));
}

TEST_F(UdpEndpoints, ConnectingFailsWithoutAnAnswerOrAnAddress)
{
    Recorded neverPolled;
    EXPECT_FALSE(neverPolled.Listen(server.Port(), "key", 1, Loopback)) << "The port is taken.";
    EXPECT_EQ(neverPolled.Connect(Loopback, server.Port(), "key"), PeerId::None);
    ASSERT_TRUE(neverPolled.Listen(0, "key", 1, Loopback));

    // neverPolled has a socket but does not answer, so this limit is what ends the first attempt.
    client.handshakeTime = 50ms;
    client.Connect(Loopback, neverPolled.Port(), "key");
    client.Connect("", server.Port(), "key");
    // Cut to 16 bits this would be the server's real port, as 50000 + 65536 = 115536 turns back
    // into 50000. It has to fail and not connect there.
    client.Connect(Loopback, server.Port() + 65536, "key");
    EXPECT_THAT(client.heard, IsEmpty());
    ASSERT_TRUE(HaveHeard(0, 3));
    EXPECT_THAT(client.heard, testing::Each("ConnectionFailed"));
}

TEST_F(UdpEndpoints, AHandlerMayDestroyTheEndpoint)
{
    auto doomed = std::make_unique<Recorded>();
    int received = 0;
    // The endpoint goes while its own Poll is still running, so the second packet must not be
    // handed on.
    const Subscription end = doomed->onReceived.Subscribe([&](PeerId, UdpEndpoint::Packet) {
        ++received;
        doomed.reset();
    });
    const Subscription greet = server.onConnected.Subscribe([&](PeerId) {
        server.Say("one");
        server.Say("two");
    });
    ASSERT_TRUE(doomed->Start());
    doomed->Connect(Loopback, server.Port(), "key");
    ASSERT_TRUE(PollUntil([&] {
        // PollUntil does not know of doomed, so it is polled here for as long as it exists.
        if (doomed)
            doomed->Poll();
        return server.heard.size() == 2;
    }));
    EXPECT_EQ(received, 1);
    EXPECT_THAT(server.heard, ElementsAre("connected", "RemoteConnectionClose"));
}

// Otherwise a stranger who sends a few of them in every frame would fill the socket.
TEST_F(UdpEndpoints, EmptyAndOversizedDatagramsDoNotHoldUpTheOthers)
{
    ASSERT_TRUE(Join());
    // Wanted for its socket, which sends raw datagrams below. It knocks at the client, so that the
    // server gets nothing but junk from it.
    bare.emplace(client.Port());
    ENetAddress address{.port = enet_uint16(server.Port())};
    enet_address_set_host_ip(&address, Loopback);
    for (const std::size_t size : {0, 5000}) {
        std::string junk(size, 'x');
        const ENetBuffer buffer{junk.data(), junk.size()};
        for (int i = 0; i < 30; i++)
            enet_socket_send(bare->host->socket, &address, &buffer, 1);
        server.heard.clear();
        client.Say("behind the junk");
        client.Poll();
        // Counts the checks of the condition, with a round of polling between them. At one
        // datagram a poll the 30 pieces of junk alone would take 30 rounds, so fewer than 10 shows
        // that a poll gets through several.
        int polls = 0;
        ASSERT_TRUE(PollUntil([&] { return ++polls, !server.heard.empty(); }));
        EXPECT_LT(polls, 10) << size;
    }
}
