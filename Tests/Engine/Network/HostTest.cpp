/*
 * Runs a host, server and client in one process, and checks that its player acts on the server's
 * own objects rather than on copies. Commands and messages wait until a frame runs, so the tests
 * call, run a frame or two, then compare what each Kite has noted. Stopping or destroying the
 * manager in between shows what holds at once and what holds only a frame later.
 */
#include "SessionWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace Engine;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(Host, PlaysOnTheServersOwnObjectsWithoutASocket)
{
    SessionWorld world;
    NetworkManager& host = world.StartHost(false);
    // The session already runs, so this second call must not add a player.
    host.StartHost();
    world.RunFrames(2);
    EXPECT_EQ(host.Server().Port(), 0);
    ASSERT_EQ(Scenes::FindAll<Kite>(true).size(), 1u);
    Kite& player = *Network::LocalPlayer()->GetComponent<Kite>();
    EXPECT_TRUE(player.IsServer() && player.IsClient() && player.IsLocalPlayer() && player.HasAuthority());

    const Ref<Kite> owned = world.SpawnKite(player.Identity()->Owner());
    Kite& loose = world.SpawnKite();
    EXPECT_TRUE(owned->HasAuthority() && !owned->IsLocalPlayer());
    EXPECT_TRUE(loose.IsClient() && !loose.HasAuthority());

    loose.Object().SetName("Loose");
    player.CmdPull(2, "ho", loose.Object());
    EXPECT_THAT(player.heard, IsEmpty());
    world.RunFrames(1);
    // The template's height of 10 plus 2 gives 12, and 3 is the z of the wind that Pull sends.
    EXPECT_THAT(player.heard, ElementsAre("Pull 2 ho Loose", "Flutter self 3 at 12"));

    loose.CmdPull(1, "", nullptr);
    EXPECT_TRUE(world.HasLogged("only its owner may send it"));
    owned->CmdPull(1, "", nullptr);
    // The command is still waiting when its object goes, so the next frames must cope with a
    // missing target.
    DestroyNow(&owned->Object());
    world.RunFrames(2);
    EXPECT_THAT(loose.heard, IsEmpty());

    // The server hears of it only in the next frame.
    host.StopClient();
    EXPECT_FALSE(world.SpawnKite(player.Identity()->Owner()).HasAuthority());

    host.StopServer();
    // player may still be read here: its flags clear at once, but the object stays until a frame
    // has run.
    EXPECT_FALSE(Network::IsServerActive() || Network::LocalPlayer() || player.IsServer() || player.IsClient());
    world.RunFrames(1);
    EXPECT_THAT(Scenes::FindAll<Kite>(true), IsEmpty());
    EXPECT_FALSE(Network::Spawn(world.Spawn("Kite")));
    EXPECT_TRUE(world.HasLogged("no server is active"));
}

TEST(Host, PlacedObjectsJoinWithTheirSceneAndOutlastTheSession)
{
    SessionWorld world;
    Scenes::Load("Beach");
    NetworkManager& host = SessionWorld::MakeManager();
    const auto countJoined = [] {
        return std::ranges::count_if(
            Scenes::FindAll<Kite>(true), [](const Kite* kite) { return kite->IsServer() && kite->IsClient(); });
    };
    host.StartHost();
    world.RunFrames(1);
    // No player template is set, so the three are Red, Blue and the inactive Spare.
    EXPECT_EQ(countJoined(), 3);

    const std::uint32_t earlier = Scenes::FindFirst<NetworkIdentity>()->NetId();
    Scenes::Load("Beach");
    EXPECT_EQ(countJoined(), 3);
    EXPECT_FALSE(host.Server().Find(earlier));

    host.StopHost();
    world.RunFrames(1);
    EXPECT_EQ(countJoined(), 0);
    host.StartHost();
    world.RunFrames(1);
    EXPECT_EQ(countJoined(), 3);
}

TEST(Host, OwnMessagesReachTheirHandlerWhichMayEndTheSession)
{
    SessionWorld world;
    NetworkManager& host = world.StartHost(false);
    std::vector<int> heard;
    host.Server().RegisterHandler<Whistle>([&](NetworkConnection& sender, const Whistle& whistle) {
        EXPECT_EQ(&sender.Player()->Object(), Network::LocalPlayer());
        heard.push_back(whistle.pitch);
        if (whistle.pitch == 2)
            DestroyNow(&host.Object());
    });
    for (const int pitch : {1, 2, 3})
        host.Client().Connection()->Send(Whistle{pitch});
    // The handler destroys the manager at pitch 2, so 3 is not delivered and host must not be used
    // from here on.
    world.RunFrames(2);
    EXPECT_THAT(heard, ElementsAre(1, 2));
    EXPECT_FALSE(Network::IsServerActive());
}
