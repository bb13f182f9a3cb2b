/*
 * Runs the master server client against a local server over a real connection. Online joins the
 * two and writes down what the client raises, as plain strings, so that a test can compare the
 * whole sequence of states, codes and lists. The tests follow the path of a login from its exact
 * bytes to acceptance, refusal or failure, then the traffic after it. The last ones feed the
 * client broken, cut and randomly changed frames, of which it must take nothing or everything.
 * Much of the client's state is static and read through MSClient itself.
 */
#include "Game/Front/Multiplayer/MasterServer/MSClient.h"
#include "Engine/Application/Application.h"
#include "Game/Front/Multiplayer/Host/CustomNetAuthenticator.h"
#include "Game/Front/Multiplayer/TemplateSettings.h"
#include "GameWorld.h"
#include "LocalMasterServer.h"

#include <gmock/gmock.h>

#include <random>

#include <sys/resource.h>

using namespace MasterServer;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;
using Frame = LocalMasterServer::Frame;

namespace {

// The login frame carries this text where one might expect the password. It counts as a secret as
// well, so the log must not contain it.
constexpr std::string_view HashOfPassword = "3755B23E7FC89D79F60F057004FAE78715F2864A";

MSClient& AddClient()
{
    return SceneObject::Create("MasterServer").AddComponent<MSClient>();
}

// A client, its server, and a record of what the client raises.
struct Online {
    explicit Online(std::string version = "1.2.3", std::string serversKey = "QuartzDoorPin")
        : application({.isHeadless = true, .version = std::move(version)})
        , server(world, client, std::move(serversKey))
    {
        // The state's value is the index into these names, so their order must follow that of
        // NetworkState. A new state in the middle would shift the names after it.
        MSClient::OnStateChanged().Subscribe(subscriptions,
            [this] { raised.emplace_back(std::array{"Idle", "Pending", "Lobby", "InGame"}[int(MSClient::State())]); });
        MSClient::OnAuthResponse().Subscribe(
            subscriptions, [this](int code, const Text&) { raised.push_back(std::to_string(code)); });
        MSClient::OnConnectionFailed().Subscribe(subscriptions, [this] { raised.emplace_back("failed"); });
        MSClient::OnInstancesAction().Subscribe(subscriptions, [this] { raised.emplace_back("instances"); });
        MSClient::OnConnectionInfoAction().Subscribe(subscriptions,
            [this] { raised.push_back(MSClient::lastConnectionInfoPacket().Address.value_or("no address")); });
    }

    // What the client raises for this frame. A second one behind it tells when it has arrived.
    std::vector<std::string> Hear(const Frame& frame)
    {
        // Hear can't wait for silence, since a frame that is dropped raises nothing. The address
        // in the second frame serves as the mark that the first has been dealt with.
        constexpr auto End = "the end of the frame";
        raised.clear();
        server.Send(frame);
        server.Send(LocalMasterServer::FrameOf(ConnectionInfoPacket{End}));
        // Idle ends the wait too: a client that has left the connection will never hear the second
        // frame.
        EXPECT_TRUE(
            server.RunUntil([&] { return !raised.empty() && (raised.back() == End || raised.back() == "Idle"); }));
        // The mark is taken out, so callers see what their own frame caused and get an empty list
        // if it was dropped.
        std::erase(raised, End);
        return raised;
    }

    // Members are built in this order: the server takes the world and the client in its
    // constructor, and so must come after both.
    Engine::Application application;
    GameWorld world;
    MSClient& client = AddClient();
    LocalMasterServer server;
    std::vector<std::string> raised;
    // Declared last and so destroyed first, before the list that the callbacks write to.
    Subscriptions subscriptions;
};

Frame ListOf(Text json)
{
    return LocalMasterServer::FrameOf(InstancesPacket{std::move(json)});
}

} // namespace

TEST(MSClient, TheBytesOfALogin)
{
    Online online;
    ASSERT_TRUE(online.server.LogIn());

    // The version "1.2.3" travels as the number 123 in four bytes, lowest first. A text is
    // preceded by its length plus one in two bytes, so two zeros can mean that there is none.
    Frame expected = {100, 0x0D, 0x61, 0xCB, 0x90, 0xAF, 0xE9, 0x62, 0x7A, /* version */ 123, 0, 0, 0, /* type */ 1,
        /* no name */ 0, 0};
    for (const std::string_view text : {std::string_view("ada@mail.org"), HashOfPassword}) {
        // The twelve characters of the address give 13, 0. Writing the high byte as 0 is enough
        // for texts this short.
        expected.insert(expected.end(), {std::uint8_t(text.size() + 1), 0});
        expected.insert(expected.end(), text.begin(), text.end());
    }
    EXPECT_THAT(online.server.received, ElementsAre(expected));
}

TEST(MSClient, OnlyTwoCodesLogInAndNoSecretIsLogged)
{
    for (const int code : {100, 101, 0, 99, 102, 203, 255}) {
        SCOPED_TRACE(code);
        Online online;
        online.server.code = code;
        const bool isAccepted = code == 100 || code == 101;
        EXPECT_EQ(online.server.LogIn(), isAccepted);
        EXPECT_EQ(MSClient::isAuthenticated(), isAccepted);
        // The token from the server is kept for the host's authenticator if the login succeeds.
        // After a refusal there must be none, not an empty one.
        EXPECT_EQ(CustomNetAuthenticator::local_token(), isAccepted ? Text(online.server.token) : Text());
        // The code is raised before the state changes, so a listener to the answer still sees
        // Pending.
        EXPECT_THAT(online.raised, ElementsAre("Pending", std::to_string(code), isAccepted ? "Lobby" : "Idle"));
        // A refused client closes the connection itself; the server learns of it some frames
        // later.
        if (!isAccepted)
            EXPECT_TRUE(online.server.RunUntil([&] { return online.server.endpoint.Peers().empty(); }));

        // The password is dropped whatever the answer, so another login needs it to be set again.
        EXPECT_FALSE(MSClient::localPassword());
        EXPECT_TRUE(online.world.HasLogged("[MS] Connected"));
        EXPECT_TRUE(online.world.HasLogged("OnAuthResponsePacket: " + std::to_string(code)));
        for (const std::string_view secret : std::initializer_list<std::string_view>{
                 online.server.password, online.server.token, HashOfPassword, "QuartzDoorPin", "Pq7~mw2"})
            EXPECT_FALSE(online.world.HasLogged(secret)) << secret;
    }
}

TEST(MSClient, EveryEndOfTheConnectionLeadsToIdle)
{
    Online online;
    ASSERT_TRUE(online.server.LogIn());
    // Connecting while already logged in does nothing. The list at the end confirms it, as it has
    // no extra Pending here.
    online.client.Connect();
    EXPECT_EQ(MSClient::State(), NetworkState::Lobby);

    online.server.endpoint.Disconnect(online.server.endpoint.Peers().at(0));
    ASSERT_TRUE(online.server.RunUntil([] { return !MSClient::isAuthenticated(); }));
    EXPECT_TRUE(online.world.HasLogged("[MS] Disconnected: RemoteConnectionClose"));
    EXPECT_EQ(MSClient::Ping(), 0);

    ASSERT_TRUE(online.server.LogIn());
    Destroy(&online.client.Object());
    ASSERT_TRUE(online.server.RunUntil([&] { return online.server.endpoint.Peers().empty(); }));
    EXPECT_FALSE(MSClient::IsRunning() || MSClient::isAuthenticated());
    // The client is gone by now, but these static calls must still be harmless. The state call is
    // still reported to listeners, and so the list ends with two Idles.
    MSClient::SendInstances({});
    MSClient::SetState(NetworkState::Idle);
    EXPECT_THAT(
        online.raised, ElementsAre("Pending", "100", "Lobby", "Idle", "Pending", "100", "Lobby", "Idle", "Idle"));
}

TEST(MSClient, FailsOnceWhenNobodyAnswers)
{
    Online online;
    // Nobody listens at this address. The short handshake time ends the attempt quickly, and the
    // failure must be raised once, after the state is Idle again.
    online.client._address = "127.0.0.2";
    MSClient::NetManager()->handshakeTime = 50ms;
    EXPECT_FALSE(online.server.LogIn());
    EXPECT_THAT(online.raised, ElementsAre("Pending", "Idle", "failed"));
    EXPECT_TRUE(online.world.HasLogged("[MS] Disconnected: ConnectionFailed"));
}

TEST(MSClient, FailsOnceWhenTheLoginIsNotAnswered)
{
    Online online;
    // With no code set the server receives the login but sends no answer, so the client stays in
    // Pending until its time is up.
    online.server.code.reset();
    MSClient::localPassword() = "secret";
    online.client.Connect();
    ASSERT_TRUE(online.server.RunUntil([&] { return !online.server.received.empty(); }));
    EXPECT_EQ(MSClient::State(), NetworkState::Pending);
    // Changing the time while the client waits makes the wait overdue at once. It shows that the
    // limit covers the answer to the login and not just the connection.
    MSClient::NetManager()->handshakeTime = 0ms;
    ASSERT_TRUE(online.server.RunUntil([] { return MSClient::State() == NetworkState::Idle; }));
    EXPECT_THAT(online.raised, ElementsAre("Pending", "Idle", "failed"));

    online.server.code = 100;
    // The zero from above would cut off the next attempt too, so it is replaced before the client
    // tries again.
    MSClient::NetManager()->handshakeTime = 1h;
    EXPECT_TRUE(online.server.LogIn());
}

TEST(MSClient, AServerWithAnotherKeyHearsNothing)
{
    Online online("1.0", "AnotherKey");
    EXPECT_FALSE(online.server.LogIn());
    // No "failed" here, unlike the cases without an answer: the client is turned away and simply
    // returns to Idle.
    EXPECT_THAT(online.raised, ElementsAre("Pending", "Idle"));
    EXPECT_THAT(online.server.received, IsEmpty());
}

TEST(MSClient, ALoginThatCannotBeSentFails)
{
    struct Case {
        std::string version;
        Text password;
        Text name;
    };
    // Three reasons to fail before sending: a version that isn't made of numbers, a missing
    // password, and a name of 70,000 characters, which is more than a two-byte length can express.
    for (const auto& [version, password, name] :
        {Case{"1.2-beta", "secret"}, {"1.2", {}}, {"1.2", "secret", std::string(70'000, 'a')}}) {
        Online online(version);
        online.world.ExpectProblem("The login cannot be sent");
        MSClient::localPassword() = password;
        MSClient::localUsername() = name;
        online.client.Connect();
        // Waits for both ends, so that a connection left open after the failure would be noticed.
        ASSERT_TRUE(online.server.RunUntil(
            [&] { return MSClient::State() == NetworkState::Idle && online.server.endpoint.Peers().empty(); }));
        EXPECT_THAT(online.raised, ElementsAre("Pending", "Idle", "failed"));
        EXPECT_THAT(online.server.received, IsEmpty());
        EXPECT_FALSE(MSClient::localPassword());
    }
}

TEST(MSClient, WithoutASocketTheGameGoesOn)
{
#if __has_feature(undefined_behavior_sanitizer)
    GTEST_SKIP() << "The sanitizer opens files of its own.";
#endif
    GameWorld world;
    world.ExpectProblem("no UDP socket");
    // Loaded while files can still be opened, since the limit set below applies to files as well
    // as sockets.
    ASSERT_TRUE(SaltmireStudio::Settings::TemplateSettings::Load());
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    // Lowers just the soft limit. The hard limit stays as it was, because an ordinary process
    // couldn't raise it again.
    const rlimit noFiles{0, files.rlim_max};
    setrlimit(RLIMIT_NOFILE, &noFiles);
    MSClient& client = AddClient();
    // Restored as soon as the client exists, so the lack of descriptors affects its socket and
    // nothing after it.
    setrlimit(RLIMIT_NOFILE, &files);

    int failures = 0;
    const Subscription count = MSClient::OnConnectionFailed().Subscribe([&] { failures++; });
    // A client without a socket still accepts the call and reports a single failure, as it does
    // when the server can't be reached.
    client.Connect();
    world.RunFrames(2);
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(MSClient::State(), NetworkState::Idle);
}

TEST(MSClient, HearsNothingElseBeforeItIsAcceptedOrAfterItIsRefused)
{
    Online online;
    online.server.code.reset();
    MSClient::localPassword() = "secret";
    online.client.Connect();
    ASSERT_TRUE(online.server.RunUntil([&] { return !online.server.received.empty(); }));

    const InstancesPacket list{R"({"Items":[]})"};
    const ConnectionInfoPacket address{"elsewhere"};
    // One frame with five packets. The list and the address come before any acceptance and are
    // ignored; 203 refuses the client; the 100 and the address behind it arrive too late to count.
    EXPECT_THAT(online.Hear(LocalMasterServer::FrameOf(
                    list, address, AuthResponsePacket{203}, AuthResponsePacket{100}, address)),
        ElementsAre("203", "Idle"));
}

TEST(MSClient, ListsGoThereAndBack)
{
    Online online;
    ASSERT_TRUE(online.server.LogIn());
    // The second name has a letter outside ASCII and quotation marks, so both the text encoding
    // and the escaping are tested on the way out and back.
    const std::vector<InstanceInfo> instances = {{"North", 3, 25}, {"Süd \"2\"", 0, 7}};
    MSClient::SendInstances(instances);
    MSClient::SendPacket(GetInstancesPacket{});
    ASSERT_TRUE(online.server.RunUntil([&] { return online.raised.back() == "instances"; }));
    EXPECT_EQ(MSClient::last_instances(), instances);
    // The login is at index 0, so the list is the second frame the server received.
    EXPECT_EQ(online.server.received.at(1),
        ListOf(
            R"({"Items":[{"uniqueName":"North","numberOfPlayers":3,"ping":25},{"uniqueName":"Süd \"2\"","numberOfPlayers":0,"ping":7}]})"));

    std::string crowd = R"({"Items":[)";
    // Runs one past the limit, so the list is well formed but has one entry too many. The last
    // comma is then turned into the closing bracket.
    for (std::size_t i = 0; i <= MostListedInstances; i++)
        crowd += R"({"uniqueName":"","numberOfPlayers":0,"ping":0},)";
    crowd.back() = ']';
    for (const Text& broken : std::vector<Text>{{}, "", "{}", R"({"Items":[)", R"({"Items":5})", R"({"Items":[null]})",
             R"({"Items":[{"uniqueName":"a","numberOfPlayers":1e99,"ping":0}]})", std::string(60'000, '['),
             crowd + "}"}) {
        // A list that can't be used raises nothing, logs one problem and leaves the previous list
        // in place.
        EXPECT_THAT(online.Hear(ListOf(broken)), IsEmpty());
        EXPECT_EQ(online.world.TakeProblems().size(), 1u);
        EXPECT_EQ(MSClient::last_instances(), instances);
    }

    // An empty list is valid, in contrast to a missing or broken one, and replaces the earlier
    // entries.
    EXPECT_THAT(online.Hear(ListOf(R"({"Items":[]})")), ElementsAre("instances"));
    EXPECT_THAT(MSClient::last_instances(), IsEmpty());
}

TEST(MSClient, APacketMaySerialiseItself)
{
    struct Seven {
        void Serialize(Engine::ByteWriter& writer) const { writer.Write(std::uint8_t{7}); }
    };
    Online online;
    ASSERT_TRUE(online.server.LogIn());
    MSClient::SendPacketSerializable(MSClient::NetManager()->Peers().at(0), Seven{});
    ASSERT_TRUE(online.server.RunUntil([&] { return online.server.received.size() == 2; }));
    // Such a packet goes out as the byte 50 followed by whatever its own Serialize wrote, without
    // the header of ordinary packets.
    EXPECT_THAT(online.server.received[1], ElementsAre(50, 7));
}

TEST(MSClient, AFrameIsTakenWholeOrNotAtAll)
{
    Online online;
    ASSERT_TRUE(online.server.LogIn());
    const std::size_t firstEnd = LocalMasterServer::FrameOf(ConnectionInfoPacket{"one"}).size();
    Frame two = LocalMasterServer::FrameOf(ConnectionInfoPacket{"one"}, ConnectionInfoPacket{"two"});
    EXPECT_THAT(online.Hear(two), ElementsAre("one", "two"));

    // Tries every shorter length. Where the first packet ends, the rest is a complete frame with
    // one address. At any other length nothing is raised, not even a first packet that arrived
    // whole. Lengths 0 and 1 are ignored without a problem; the others log one.
    for (std::size_t length = 0; length < two.size(); length++) {
        SCOPED_TRACE(length);
        EXPECT_EQ(online.Hear({two.data(), two.data() + length}).size(), length == firstEnd ? 1u : 0u);
        EXPECT_EQ(online.world.TakeProblems().size(), length <= 1 || length == firstEnd ? 0u : 1u);
    }
    // The address is sound, but the packet behind it can't be taken, so the whole frame is
    // dropped.
    EXPECT_THAT(online.Hear(LocalMasterServer::FrameOf(ConnectionInfoPacket{"one"}, InventoryPacket{})), IsEmpty());
    EXPECT_EQ(online.world.TakeProblems().size(), 1u);
    two[0] = MSManager::SerializableMarker;
    EXPECT_THAT(online.Hear(two), IsEmpty());
}

TEST(MSClient, SurvivesMutatedFrames)
{
    Online online;
    const Frame sound = LocalMasterServer::FrameOf(AuthResponsePacket{101, "token"},
        InstancesPacket{R"({"Items":[{"uniqueName":"North","numberOfPlayers":3,"ping":25}]})"},
        ConnectionInfoPacket{"10.0.0.1"});
    // A fixed seed gives the same changes on every run, so the round printed by a failure can be
    // reproduced.
    std::mt19937 random(1);
    int dropped = 0;
    constexpr int Rounds = 500;
    for (int round = 0; round < Rounds; round++) {
        // A changed code can refuse the client and end its connection, so it logs in again where
        // needed before the next round.
        ASSERT_TRUE(MSClient::isAuthenticated() || online.server.LogIn());
        Frame frame = sound;
        // Changes one to three bytes; the same position may be hit twice, and a byte may even get
        // its old value.
        for (auto changes = 1 + random() % 3; changes > 0; changes--)
            frame[random() % frame.size()] = std::uint8_t(random());
        // Every fifth frame also gets a new length, from 0 up to one less than twice its size.
        // Cutting tests missing data, and the 0xFF filling tests surplus data.
        if (round % 5 == 0)
            frame.resize(random() % (2 * frame.size()), 0xFF);

        dropped += online.Hear(frame).empty();
        const auto problems = online.world.TakeProblems();
        // However badly a frame is damaged, it may log at most one problem, and that must be the
        // client's own message about dropping it.
        ASSERT_LE(problems.size(), 1u) << round;
        ASSERT_THAT(problems, testing::Each(testing::HasSubstr("[MS] Dropped"))) << round;
    }
    // With 500 rounds, between 51 and 449 frames must raise nothing. Outside that range the
    // changes would be too mild or too harsh to test both the reading and the refusing.
    EXPECT_GT(dropped, Rounds / 10);
    EXPECT_LT(dropped, Rounds - Rounds / 10);
}
