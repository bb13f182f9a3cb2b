/*
 * Starts the real game and checks that the player has ground under him while the town loads, and
 * that a death puts everything back. CountObjects gives one number for all open scenes, and the
 * second test compares it before and after each death, so whatever is left behind or lost shows
 * up.
 */
#include "Engine/Objects/Scene.h"
#include "Engine/Sound/AudioSource.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Weapons/DecalDestroyer.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

int CountObjects()
{
    int count = 0;
    // A std::function is used because the lambda has to call itself. Returning early leaves out
    // the object together with everything below it.
    const std::function<void(const SceneObject&)> add = [&](const SceneObject& object) {
        // Who is on the streets, whose step sounds just now, and whom a car has hit, is a matter of chance.
        if (object.Name() == "Lanes" || object.Name() == "Footpaths" || object.GetComponent<AudioSource>()
            || object.GetComponent<DecalDestroyer>())
            return;
        count++;
        for (int i = 0; i < object.ChildCount(); i++)
            add(object.Child(i));
    };
    for (const Engine::Scene* scene : Engine::Scenes::All()) {
        for (const SceneObject* root : scene->Roots())
            add(*root);
    }
    return count;
}

} // namespace

TEST(Town, StandsFirmWhileTheWorldComes)
{
    GameWorld world("Game");
    for (int i = 0; i < 100; i++) {
        world.RunFrames(1);
        // Checked after each frame, because a floor that came a little late would let him drop
        // before the town is there.
        EXPECT_GT(Player::Instance->Object().Position().y, -0.05f) << i;
    }
    EXPECT_FALSE(SceneLoader::IsChangingScene());
    EXPECT_TRUE(Engine::Scenes::Find("Town"));
    EXPECT_EQ(world.problems, std::vector<std::string>());
}

TEST(Town, BeginsAgainAfterEveryDeath)
{
    GameWorld world("Game");
    world.Run(2s);
    const Vector3 start = Player::Instance->Object().Position();
    const int objects = CountObjects();
    const int money = Wallet::MoneyAmount();
    // Three deaths in a row show what piles up, or what works only the first time.
    for (int death = 0; death < 3; death++) {
        // He walks off first, so that being back at the start later is the work of the new
        // beginning.
        GameInput::Ins->ChangelMoveInput({0, 1});
        world.Run(1s);
        GameInput::Ins->ChangelMoveInput({});
        // The Ref does not keep him alive: it turns false once he is destroyed, which is expected
        // eight seconds after his death.
        Ref<Player> dead = Player::Instance;
        dead->healthModule->TakeDamage(1000, AttackType::Gun, {}, false);
        world.Run(1s);
        // Nobody else steps in meanwhile.
        CharactersController::Ins->SelectCharacter(1);
        EXPECT_EQ(Player::Instance, dead);
        world.Run(3s);
        // No job was lost.
        EXPECT_TRUE(IsWindowHidden<ResultsWindow>());
        world.Run(4s);
        EXPECT_EQ(Wallet::MoneyAmount(), money);
        EXPECT_EQ(MissionController::PlayerMissionsAttempts(), 0);
        EXPECT_FALSE(dead);
        ASSERT_TRUE(Player::Instance);
        EXPECT_EQ(Player::Instance->playerID, 1);
        EXPECT_EQ(Player::Instance->healthModule->normalizedCurrentHealth(), 1);
        EXPECT_LT(Distance(Player::Instance->Object().Position(), start), 0.1f);
        EXPECT_EQ(CountObjects(), objects);
        // Beginning again must not leave a second copy of a scene open.
        EXPECT_EQ(Engine::Scenes::All().size(), 2u);
    }
}
