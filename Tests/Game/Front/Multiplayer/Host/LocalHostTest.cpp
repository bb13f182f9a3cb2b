/*
 * Checks the host that runs inside the player's own game, so that single play goes through the
 * same network objects. The tests watch which body counts as the local player while characters are
 * switched, killed and reloaded, and require the connection to outlast all of it. Others check
 * that objects of a scene added later join the network, that a barrel's state can be carried to a
 * copy as bytes, and that template ids match the paths from which templates are loaded.
 */
#include "Engine/Network/Network.h"
#include "Engine/Objects/Resources.h"
#include "Game/Front/Multiplayer/Host/CustomNetworkManager.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Weapons/ExplosiveObject.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::NetworkIdentity;
namespace Network = Engine::Network;

namespace {

// Returns every match and not just the first, so that two bodies marked as local at once make the
// comparison with a single body fail.
std::vector<SceneObject*> LocalPlayers()
{
    std::vector<SceneObject*> objects;
    for (NetworkIdentity* identity : Scenes::FindAll<NetworkIdentity>(true)) {
        if (identity->IsLocalPlayer())
            objects.push_back(&identity->Object());
    }
    return objects;
}

} // namespace

TEST(LocalHost, AnnouncesThePlayerOnceItIsRegistered)
{
    GameWorld world("FlatGround");
    world.Spawn("Multiplayer/Host/LocalHost");
    SceneObject& body = world.Spawn("Characters/Player");
    world.Spawn("Characters/Guard", {10, 0, 0});
    std::vector<SceneObject*> announced;
    // Subscribed before the first frame runs, as the announcement comes during the frames.
    // Comparing whole lists requires exactly one announcement, and none for the guard.
    const Subscription subscription = CustomNetworkManager::Instance->NetworkManagerEvent_OnPlayerConnected.Subscribe(
        [&](Engine::NetworkConnection& connection) { announced.push_back(&connection.Player()->Object()); });
    world.RunFrames(5);
    EXPECT_EQ(announced, std::vector{&body});
    EXPECT_EQ(Network::LocalPlayer(), &body);
}

TEST(LocalHost, OutlivesReloadDeathAndChangeOfCharacterInEveryGameScene)
{
    for (const auto& [title, scene] :
        {std::pair{"Brevantor", "Game"}, {"Farrowind", "GameFarrowind"}, {"Glenmorvy", "GameGlenmorvy"}}) {
        SCOPED_TRACE(scene);
        GameWorld world;
        // The title is chosen before the launch, because the scene that follows belongs to it.
        MultiProjectTypeConfig::ChooseTitle(title);
        world.Launch(scene);
        world.Run(4s);
        // A Ref turns false once its object is destroyed. The last check of the loop uses that to
        // show that this same connection lived through the switches, the death and the reload.
        const Ref<Engine::NetworkConnection> connection = CustomNetworkManager::Instance->Client().Connection();
        ASSERT_TRUE(connection);
        EXPECT_EQ(CustomNetworkManager::Instance->Server().Port(), 0);
        const auto expectTheActiveBody = [] { EXPECT_EQ(LocalPlayers(), std::vector{&Player::Instance->Object()}); };
        expectTheActiveBody();

        const Ref<Player> first = Player::Instance;
        CharactersController::Ins->SelectCharacter(1);
        EXPECT_NE(Player::Instance, first);
        expectTheActiveBody();

        // The second body dies and the level is loaded again, which must destroy it. The first
        // body was put away at the time and has to survive, since selecting character 0 afterwards
        // makes it the local player again.
        const Ref<Player> second = Player::Instance;
        second->healthModule->TakeDamage(1e6f, AttackType::Gun, {}, false);
        world.RunFrames(2);
        SceneLoader::Ins->ReloadLevel();
        world.Run(2s);
        EXPECT_FALSE(second);
        expectTheActiveBody();

        CharactersController::Ins->SelectCharacter(0);
        world.RunFrames(2);
        EXPECT_EQ(Network::LocalPlayer(), &first->Object());
        EXPECT_TRUE(connection);
    }
}

TEST(LocalHost, BarrelsOfAWorldJoinAndTheirHealthTravels)
{
    GameWorld world;
    world.Spawn("Multiplayer/Host/LocalHost");
    // Lets the host start before the scene is added, so the barrels arrive in a world that is
    // already networked and must be registered on arrival.
    world.RunFrames(1);
    Scenes::Load("Samples/Fight", Engine::LoadMode::Added);
    auto& barrel = *Scenes::FindFirst<ExplosiveObject>();
    EXPECT_TRUE(barrel.IsServer() && barrel.IsClient());

    barrel.TakeDamage(100);
    Engine::ByteWriter changes;
    barrel.WriteChanges(changes);
    // The copy gets no call to TakeDamage; what it learns comes through the written bytes. Its
    // Burst must become active from the health it reads, as it would on another device.
    SceneObject& copy = world.Spawn("Props/ExplosiveBarrel", {100, 0, 100});
    Engine::ByteReader reader(changes.Bytes());
    copy.GetComponent<ExplosiveObject>()->ReadChanges(reader);
    world.RunFrames(2);
    EXPECT_TRUE(copy.Find("Burst")->IsActive());
}

// Other devices make their copies from that path.
TEST(LocalHost, EveryTemplateIdIsThePathOfItsTemplate)
{
    GameWorld world;
    for (const std::string& file : Resources::List("Templates", ".json")) {
        // Cuts the ten characters of "Templates/", so that "Templates/Props/..." becomes
        // "Props/...", the form that Load takes.
        const std::string path = file.substr(std::string_view("Templates/").size());
        const auto* identity = Resources::Load<SceneObject>(path)->GetComponent<NetworkIdentity>();
        // Templates without an identity, or with an empty id, are passed over.
        if (identity && !identity->templateId.empty())
            EXPECT_EQ(identity->templateId, path);
    }
}
