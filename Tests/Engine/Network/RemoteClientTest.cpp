/*
 * Checks what a client apart from the server receives, may send and is refused. Guests join over
 * loopback and their copies live in the same world as the server's objects, so a test changes one
 * side and runs frames until the other shows it. Elsewhere frames are delivered straight to a
 * connection, replayed from RecordBeach or damaged by Mutated. RecordBeach has to be called before
 * the test makes its own SessionWorld, because it builds and ends a world itself.
 */
#include "Engine/Network/InterestManagement.h"
#include "SessionWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

using namespace Engine;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Others see a kite only while it is above 20 metres.
struct HighFliers : InterestManagement {
    // Both overrides must apply the same strict test, so that a kite at exactly 20 is hidden
    // either way. KiteOf is dereferenced unchecked, so every object spawned under this rule needs
    // a Kite.
    bool OnCheckObserver(NetworkIdentity& identity, NetworkConnection&) override
    {
        return KiteOf(&identity)->height > 20;
    }
    void OnRebuildObservers(NetworkIdentity& identity, std::vector<NetworkConnection*>& observers) override
    {
        if (KiteOf(&identity)->height > 20)
            observers = NetworkManager::singleton->Server().Connections();
    }
};

// Damages a copy of a frame: about a quarter are cut short, a quarter grow by 1 to 300 bytes, and
// half get 1 to 3 bytes overwritten. The frame must not be empty, since its size is used as a
// divisor. One of 10 bytes is cut to between 0 and 9.
Frame Mutated(Frame frame, std::mt19937& random)
{
    switch (random() % 4) {
    case 0:
        frame.resize(random() % frame.size());
        break;
    case 1:
        frame.resize(frame.size() + 1 + random() % 300, static_cast<std::uint8_t>(random()));
        break;
    default:
        for (auto left = 1 + random() % 3; left > 0; left--)
            frame[random() % frame.size()] = static_cast<std::uint8_t>(random() % 2 ? random() : random() % 4);
    }
    return frame;
}

} // namespace

TEST(RemoteClient, GetsStateBeforeWakingThenChangesAndTheEnd)
{
    SessionWorld world;
    NetworkManager& host = world.StartHost(true);
    Kite& kite = world.SpawnKite();
    Kite& later = world.SpawnKite();
    kite.height = 40;
    kite.tiedTo = later.Object();
    kite.Object().SetPosition({1, 2, 3});

    NetworkManager& guest = world.Join(host);
    const Ref<Kite> copy = CopyOf(kite, guest);
    ASSERT_TRUE(copy);
    // 40 was set before the guest joined, so the copy's OnWake must see it, and neither the
    // template's 10 nor the default 7.
    EXPECT_EQ(copy->heightAtWake, 40);
    EXPECT_EQ(copy->tiedTo.Get(), &CopyOf(later, guest)->Object());
    EXPECT_EQ(copy->Object().Position(), (Vector3{1, 2, 3}));
    EXPECT_TRUE(copy->IsClient() && !copy->IsServer() && !copy->HasAuthority());

    copy->Object().SetPosition({50, 0, 0});
    kite.motto = "Up";
    kite.Object().SetPose({4, 5, 6}, Quaternion::Euler(0, 90, 0));
    EXPECT_TRUE(world.RunUntil([&] { return Distance(copy->Object().Position(), {4, 5, 6}) < 0.01f; }));
    EXPECT_NEAR(copy->Object().EulerAngles().y, 90, 1);
    EXPECT_EQ(copy->motto.Get(), "Up");
    EXPECT_EQ(kite.Object().Position(), (Vector3{4, 5, 6}));

    Destroy(&kite.Object());
    EXPECT_TRUE(world.RunUntil([&] { return !copy; }));

    // What was spawned for a guest leaves with him, and his copies go too.
    world.SpawnKite(host.Server().Connections().back());
    guest.StopClient();
    // Copies and server objects are counted together; the two left are the host's player and
    // later.
    EXPECT_TRUE(world.RunUntil([&] { return Scenes::FindAll<Kite>(true).size() == 2; }));
    EXPECT_TRUE(Network::LocalPlayer());
}

TEST(RemoteClient, CommandsItsOwnObjectAndNoOther)
{
    SessionWorld world;
    NetworkManager& host = world.StartHost(true);
    NetworkManager& guest = world.Join(host);
    NetworkManager& other = world.Join(host);
    Kite& mine = *KiteOf(guest.Client().LocalPlayer());
    Kite& onHost = *KiteOf(host.Server().Find(mine.Identity()->NetId()));
    onHost.Object().SetName("OnHost");
    Kite& seenByOther = *CopyOf(onHost, other);

    // The target is named by the guest's copy but arrives as the server's object, hence the name
    // OnHost. The guest already reads 10 + 2 = 12 when Flutter runs, so the new height must get
    // there before the call.
    mine.CmdPull(2, "ho", mine.Object());
    ASSERT_TRUE(world.RunUntil([&] { return !mine.heard.empty() && !seenByOther.heard.empty(); }));
    EXPECT_THAT(onHost.heard, ElementsAre("Pull 2 ho OnHost", "Flutter self 3 at 12"));
    EXPECT_THAT(mine.heard, ElementsAre("Flutter self 3 at 12"));
    EXPECT_EQ(seenByOther.heard, mine.heard);

    // A command for somebody else's object is refused, yet its sender stays connected, as the last
    // checks show.
    other.Client().Connection()->SendFrame(PullFrame(onHost));
    EXPECT_TRUE(world.RunUntil([&] { return world.HasLogged("connection 2 does not own"); }));

    // Not even the owner may send what only a server sends.
    ByteWriter flutter = FrameOf(SessionMessages::Call{mine.Identity()->NetId(), 0, WireId("RpcFlutter")});
    flutter.Write(Ref(mine), Vector3{});
    guest.Client().Connection()->SendFrame(flutter);
    EXPECT_TRUE(world.RunUntil([&] { return !guest.Client().IsActive(); }));
    EXPECT_TRUE(world.HasLogged("connection 1 was dropped"));
    EXPECT_TRUE(other.Client().IsActive());
    // The refused pull would have added 5 to 12, so a kite at 17 would mean that it ran.
    EXPECT_EQ(std::ranges::count_if(Scenes::FindAll<Kite>(), [](const Kite* kite) { return kite->height == 17; }), 0);
}

TEST(RemoteClient, HearsOnlyOfWhatItObserves)
{
    SessionWorld world;
    NetworkManager& host = SessionWorld::MakeManager();
    host.Object().AddComponent<HighFliers>();
    host.playerTemplate = Resources::Load<SceneObject>("Kite");
    host.StartServer();
    Kite& low = world.SpawnKite();
    Kite& high = world.SpawnKite();
    high.height = 30;
    // The guest's own player flies at 10, under the limit, and Join still waits for it, so an
    // owner must get its object whatever HighFliers says.
    NetworkManager& guest = world.Join(host);
    EXPECT_FALSE(CopyOf(low, guest));
    const Ref<Kite> highCopy = CopyOf(high, guest);
    EXPECT_TRUE(highCopy);

    // The kites swap sides of the limit, from 10 to 25 and from 30 to 5, and RebuildObservers has
    // HighFliers judge both anew.
    low.height = 25;
    high.height = 5;
    host.Server().RebuildObservers(*low.Identity());
    host.Server().RebuildObservers(*high.Identity());
    ASSERT_TRUE(world.RunUntil([&] { return !highCopy && CopyOf(low, guest); }));
    EXPECT_EQ(CopyOf(low, guest)->height.Get(), 25);
}

TEST(RemoteClient, FindsPlacedObjectsInItsOwnScene)
{
    const std::vector<Frame> frames = RecordBeach();
    SessionWorld world;
    // This world has no server to answer the knock, so the test calls Accept itself and hands the
    // frames to the connection.
    NetworkManager& guest = SessionWorld::Knock(9);
    guest.Client().Accept();
    Scenes::Load("Beach");
    const std::vector<Kite*> placed = Scenes::FindAll<Kite>(true);
    for (const Frame& frame : frames)
        guest.Client().Connection()->Deliver(frame);
    world.RunFrames(1);
    // A placed object that the server destroys is switched off here rather than deleted, so the
    // pointer is still good.
    EXPECT_FALSE(placed[0]->Object().IsActive() || placed[0]->IsClient());
    EXPECT_THAT(placed[1]->heard, ElementsAre("Flutter self 0 at 33"));
    EXPECT_TRUE(placed[2]->IsClient() && !placed[2]->Object().IsActive());
    EXPECT_EQ(Scenes::FindAll<Kite>(true).size(), 5u); // With the two players.
}

TEST(RemoteClient, GivesNobodyTheBodyThatItsPlayerHas)
{
    const std::vector<Frame> frames = RecordBeach();
    SessionWorld world;
    NetworkManager& guest = SessionWorld::Knock(9);
    Scenes::Load("Beach");
    guest.Client().Accept();
    const Kite& own = *Scenes::FindAll<Kite>()[1];
    // Blue becomes the local body first, so the recorded changes must pass it by: its height stays
    // at the template's 10 and does not become 33.
    Network::SetLocalBody(own.Object());
    for (const Frame& frame : frames)
        guest.Client().Connection()->Deliver(frame);
    world.RunFrames(1);
    EXPECT_FALSE(own.IsClient());
    EXPECT_EQ(own.height.Get(), 10);
}

TEST(RemoteClient, LoadsNoTemplateThatMayNotBeSpawned)
{
    SessionWorld world;
    TestFolders::Write(
        world.folders.content / "Templates/Ground.json", R"({ "components": [ { "type": "Unknown" } ] })");
    NetworkManager& guest = SessionWorld::Knock(9);
    guest.Client().Accept();
    // Kite may be spawned, but only under its exact name, so ./Kite is refused just like Ground.
    // Each name may cause one problem and no more.
    for (const char* name : {"Ground", ".//Ground", "./Kite"}) {
        guest.Client().Connection()->Deliver(FrameOf(SessionMessages::Spawn{.netId = 1, .templateId = name}).Bytes());
        world.RunFrames(1);
        EXPECT_THAT(world.TakeProblems(), ElementsAre(testing::HasSubstr("is not here"))) << name;
    }
}

TEST(RemoteClient, StaysOutsideUnlessAnAuthenticatorLetsItIn)
{
    SessionWorld world;
    NetworkManager& host = world.StartHost(true);
    host.Object().GetComponent<Doorman>()->letsIn = false;
    Stranger waiting(world, host);
    ASSERT_TRUE(world.RunUntil([&] { return host.Server().Connections().size() == 2; }));
    host.authenticationTimeout = 10;
    // A connection that waits for its answer counts as one until the limit: 9 s stays under 10,
    // and 9 + 1.1 = 10.1 s goes past it.
    world.Run(9s);
    EXPECT_EQ(host.Server().Connections().size(), 2u);
    world.Run(1.1s);
    EXPECT_EQ(host.Server().Connections().size(), 1u);

    // With the limit out of reach, unasked must be dropped for want of an authenticator and not by
    // the clock.
    host.authenticationTimeout = 1e9f;
    DestroyNow(host.Object().GetComponent<Doorman>());
    Stranger unasked(world, host);
    EXPECT_TRUE(world.RunUntil([&] { return waiting.wasDropped && unasked.wasDropped; }));
    EXPECT_THAT(waiting.heard, IsEmpty());
    EXPECT_THAT(unasked.heard, IsEmpty());
}

TEST(RemoteClient, NoFrameReachesAHandlerBeforeAuthentication)
{
    SessionWorld world;
    NetworkManager& host = world.StartHost(true);
    host.Object().GetComponent<Doorman>()->letsIn = false;
    host.Server().RegisterHandler<Whistle>([](NetworkConnection&, const Whistle&) { ADD_FAILURE(); });
    const Kite& kite = *Network::LocalPlayer()->GetComponent<Kite>();
    std::vector<Frame> frames{FrameOf(Whistle{}).Bytes(), FrameOf(SessionMessages::Ready{}).Bytes(),
        FrameOf(SessionMessages::AddPlayer{}).Bytes(), PullFrame(kite).Bytes(), {}, Frame(100'000, 255)};
    std::mt19937 random(1);
    // i % 4 keeps to the first four frames, because Mutated cannot take the empty one.
    for (std::size_t i = 0; i < 20; i++)
        frames.push_back(Mutated(frames[i % 4], random));
    for (const Frame& frame : frames) {
        Stranger stranger(world, host);
        stranger.Say(frame);
        stranger.Say(frame);
        ASSERT_TRUE(world.RunUntil([&] { return stranger.wasDropped; }));
        EXPECT_THAT(stranger.heard, IsEmpty());
        EXPECT_THAT(world.TakeProblems(), ElementsAre(testing::HasSubstr("was dropped")));
    }
    EXPECT_THAT(kite.heard, IsEmpty());
}

TEST(RemoteClient, AskingAgainAndAgainGetsOneAnswerInAFrame)
{
    SessionWorld world;
    NetworkManager& host = world.StartHost(true);
    Stranger greedy(world, host);
    ASSERT_TRUE(world.RunUntil([&] { return host.Server().Connections().size() == 2; }));
    NetworkConnection& connection = *host.Server().Connections().back();
    for (int frame = 0; frame < 2; frame++) {
        // Delivered directly, all 100 requests fall in a single frame. Two such frames must give
        // two spawns, not 200.
        for (int i = 0; i < 100; i++)
            connection.Deliver(FrameOf(SessionMessages::Ready{}).Bytes());
        world.RunFrames(1);
    }
    // Packets arrive in order, so once the whistle is heard, the spawns sent before it are there
    // to be counted.
    connection.Send(Whistle{});
    ASSERT_TRUE(world.RunUntil([&] { return greedy.HasHeard<Whistle>(); }));
    EXPECT_EQ(greedy.CountOf<SessionMessages::Spawn>(), 2); // The host's kite.
}

// On a host's own connection, which a bad frame does not end.
TEST(RemoteClient, MutatedFramesHarmNeitherSide)
{
    const std::vector<Frame> toClient = RecordBeach();
    SessionWorld world;
    Scenes::Load("Beach");
    NetworkManager& host = world.StartHost(false);
    const Kite& kite = *Network::LocalPlayer()->GetComponent<Kite>();
    const std::vector<Frame> toServer{PullFrame(kite).Bytes(), FrameOf(SessionMessages::Ready{}).Bytes()};
    // The fixed seed repeats the same damage on each run, so that a failure can be reproduced.
    std::mt19937 random(1);
    for (std::size_t i = 0; i < 5000; i++) {
        host.Server().Connections().front()->Deliver(Mutated(toServer[i % toServer.size()], random));
        host.Client().Connection()->Deliver(Mutated(toClient[i % toClient.size()], random));
        world.RunFrames(1);
    }
    EXPECT_THAT(kite.heard, testing::Not(IsEmpty())); // Some changes leave a frame well-formed.
    EXPECT_THAT(world.TakeProblems(), testing::Each(testing::ContainsRegex("was dropped|was refused|is not here")));
}
