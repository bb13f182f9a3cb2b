/*
 * Plays out fights between the player, guards, gunmen, boxers and pedestrians, and judges them by
 * health, position and the bullets in the scene. Each test builds its own world, spawns the bodies
 * at chosen distances, gives them a few frames to settle, and then presses an input or calls a
 * weapon or a brain directly. Time is run in the world before the result is read, because bullets,
 * blows and steps need frames to happen. Where a test covers several distances, frame rates or
 * obstacles, it builds a new world for each, so damage from one case does not count in the next.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Weapons/DroppedMoney.h"
#include "Game/Town/Shell/Weapons/Projectile.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// The body must carry a Health, as the pointer is followed without a check.
Health& HealthOf(SceneObject& body)
{
    return *body.GetComponent<Health>();
}

// Forced to stay idle, so that the body is still where the test put it when the shot arrives.
SceneObject& Bystander(GameWorld& world, Vector3 position)
{
    SceneObject& body = world.Spawn("Characters/Pedestrian", position);
    body.GetComponent<PlayerAI>()->ForceIdle();
    return body;
}

// Aims from the muzzle and not from the shooter's feet, so the line really passes through the
// point. The shooter needs a current weapon. A test that depends on an exact hit also sets the
// spread to 0.
void ShootAt(SceneObject& shooter, Vector3 point)
{
    auto& weapons = *shooter.GetComponent<WeaponsController>();
    weapons.ShootBullet((point - weapons.currentWeapon->Muzzle()).Normalized());
}

} // namespace

TEST(Fight, HeldButtonBeatsAPedestrianBeforeHeBeatsThePlayer)
{
    GameWorld world("FlatGround");
    SceneObject& player = world.Spawn("Characters/Player");
    SceneObject& stranger = world.Spawn("Characters/Pedestrian", {0, 0, 1.2f});
    HealthOf(player).UpdateHealth(100);
    // Otherwise the player could heal before the end, and the last check could not tell that he
    // had been struck.
    HealthOf(player).regenerateHealth = false;
    // Turned round to face the player, who stands 1.2 m away.
    stranger.SetEulerAngles({0, 180, 0});
    stranger.GetComponent<PlayerAI>()->ForceIdleState(true);
    world.RunFrames(10);
    // Never released in this test, so the blows go on for the whole 20 seconds. The first ones
    // must turn the pedestrian into a boxer who hits back.
    GameInput::Ins->BeatButtonDown();
    world.Run(2s);
    EXPECT_EQ(stranger.GetComponent<PlayerAI>()->botType, PlayerAI::BotTypeEnum::Boxer);
    world.Run(18s);
    EXPECT_TRUE(HealthOf(stranger).isDeath);
    EXPECT_FALSE(HealthOf(player).isDeath);
    EXPECT_LT(HealthOf(player).currentHealth, 100);
}

TEST(Fight, TenBulletsFellAGuard)
{
    GameWorld world("FlatGround");
    SceneObject& shooter = world.Spawn("Characters/Guard");
    SceneObject& target = world.Spawn("Characters/Pedestrian", {0, 0, 10});
    target.GetComponent<PlayerAI>()->ForceIdle();
    auto& weapons = *shooter.GetComponent<WeaponsController>();
    weapons.currentWeapon->damage = 10;
    weapons.currentWeapon->BulletSpread = 0;
    world.RunFrames(5);
    // Ten shots of 10 use up exactly the 100 points of health. The look before each shot, the
    // tenth included, must still find the target alive.
    for (int shot = 1; shot <= 10; shot++) {
        EXPECT_FALSE(HealthOf(target).isDeath) << shot;
        weapons.ShootBullet((target.Position() + Vector3::Up() - weapons.currentWeapon->Muzzle()).Normalized());
        world.Run(0.3s);
    }
    EXPECT_TRUE(HealthOf(target).isDeath);
}

TEST(Fight, NoBulletPassesAWallAndTheRateOfFireKeepsTime)
{
    // At a lower frame rate a bullet covers more ground per frame and could skip a thin wall, and
    // a timer that counts frames would change the rate of fire.
    for (const double framesPerSecond : {30, 50, 144}) {
        GameWorld world("FlatGround");
        world.SetFrameSeconds(1 / framesPerSecond);
        EquippedWeapons::SetEquipedGunName("pistol");
        SceneObject& player = world.Spawn("Characters/Player");
        SceneObject& behind = world.Spawn("Characters/Pedestrian", {0, 0, 8});
        behind.GetComponent<PlayerAI>()->ForceIdle();
        SceneObject& wall = SceneObject::Create("Wall");
        wall.SetPosition({0, 2, 5});
        // Stands between the player at 0 and the pedestrian at 8, reaches from the ground up to 4
        // m and is only 20 cm thick.
        wall.AddComponent<Engine::BoxCollider>().SetSize({10, 4, 0.2f});
        world.Run(0.5s);
        GameInput::Ins->ChangelAimInput(true);
        world.Run(0.5s);
        int shots = 0;
        Ref<Projectile> last;
        const double end = Clock::Time() + 3;
        while (Clock::Time() < end) {
            world.RunFrames(1);
            const auto bullets = Engine::Scenes::FindAll<Projectile>();
            // Counts a shot whenever the newest bullet is another one than before. This relies on
            // at most one bullet being fired per frame. The Ref may outlive the bullet it points
            // to.
            if (!bullets.empty() && last != bullets.back()) {
                last = bullets.back();
                shots++;
            }
        }
        // Ten shots in three seconds, one about every 0.3 s, with one more or less allowed for
        // where the window begins and ends.
        EXPECT_NEAR(shots, 10, 1) << framesPerSecond;
        EXPECT_EQ(HealthOf(behind).currentHealth, 100);
        EXPECT_TRUE(player.IsActive());
    }
}

TEST(Fight, GuardReactsByDistance)
{
    struct Case {
        float distance;
        bool isHurt;
        bool isFollowed;
    };
    // Up close the guard shoots from where he stands, at middle distance he comes nearer without
    // having hit yet, and at 95 m he does neither.
    for (const auto& [distance, isHurt, isFollowed] : {Case{20, true, false}, {50, false, true}, {95, false, false}}) {
        GameWorld world("FlatGround");
        SceneObject& treasure = SceneObject::Create("Treasure");
        SceneObject& guard = world.Spawn("Characters/Guard");
        guard.GetComponent<PlayerAI>()->protectedObject = treasure;
        SceneObject& player = world.Spawn("Characters/Player", {0, 0, distance});
        // Plenty of health, so that the player is still alive when the three seconds are over.
        HealthOf(player).UpdateHealth(1000);
        world.Run(3s);
        EXPECT_EQ(HealthOf(player).currentHealth < 1000, isHurt) << distance;
        // The guard starts at 0, so more than 3 m towards the player counts as following, and
        // small shifts do not.
        EXPECT_EQ(guard.Position().z > 3, isFollowed) << distance;
    }
}

TEST(Fight, GunmanHoldsHisFireWhileAnybodyOrAnythingStandsInTheLine)
{
    for (const char* between :
        {"Characters/Gunman", "Characters/Pedestrian", "Props/ExplosiveBarrel", "Props/CoverWall", ""}) {
        GameWorld world("FlatGround");
        SceneObject& gunman = world.Spawn("Characters/Gunman");
        SceneObject& player = world.Spawn("Characters/Player", {0, 0, 20});
        if (*between)
            world.Spawn(between, {0, 0, 10});
        world.RunFrames(3);
        gunman.GetComponent<PlayerAI>()->StartKeepShooting();
        gunman.GetComponent<PlayerAI>()->SetEnemyTarget(&player);
        int shots = 0;
        // Adds up the frames in which a bullet is in flight, not the shots themselves. That is
        // enough, since only none or some matters below.
        for (int i = 0; i < 150; i++, world.RunFrames(1))
            shots += !Engine::Scenes::FindAll<Projectile>().empty();
        EXPECT_EQ(shots > 0, !*between) << between;
    }
}

TEST(Fight, BodiesCanStrikeAgainAfterAChangeInMidBlow)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    // Kept to compare with later, because Player::Instance changes with the selected character.
    const Ref<Player> first = Player::Instance;
    const auto isStriking = [] { return Player::Instance->mmaModule->IsHitting(); };
    GameInput::Ins->BeatButtonDown();
    world.RunFrames(5);
    EXPECT_TRUE(isStriking());
    // The change comes while the blow is under way and the button is still held, so the new body
    // has to begin striking by itself.
    CharactersController::Ins->SelectCharacter(1);
    EXPECT_NE(Player::Instance, first);
    world.Run(1s);
    bool strikes = false;
    // There are pauses between blows, so a single look could miss them. One striking frame out of
    // 50 is enough.
    for (int i = 0; i < 50; i++, world.RunFrames(1))
        strikes |= isStriking();
    EXPECT_TRUE(strikes);
    CharactersController::Ins->SelectCharacter(0);
    EXPECT_EQ(Player::Instance, first);
    // The blow that was cut short must not still be going on in the first body, which should be
    // back in its idle animation before it strikes anew.
    EXPECT_FALSE(isStriking());
    EXPECT_TRUE(first->animator->IsPlaying("Idle Walk Run Blend"));
    strikes = false;
    for (int i = 0; i < 50; i++, world.RunFrames(1))
        strikes |= isStriking();
    EXPECT_TRUE(strikes);
}

TEST(Fight, LootFliesToThePlayerAndCounts)
{
    GameWorld world("FlatGround");
    world.Spawn("Characters/Player");
    world.Spawn("DroppedMoney", {0, 1, 3});
    // Thirty metres away, out of reach, so it must not be counted, while the money at 3 m must be.
    world.Spawn("DroppedRubin", {30, 1, 0});
    world.Run(2s);
    EXPECT_EQ(Wallet::MoneyAmount(), 35);
    EXPECT_EQ(Wallet::RedDiamondsAmount(), 0);
}

TEST(Fight, EveryPelletCounts)
{
    for (const int pellets : {1, 2, 8}) {
        GameWorld world("FlatGround");
        SceneObject& shooter = world.Spawn("Characters/Guard");
        SceneObject& target = Bystander(world, {0, 0, 3});
        Weapon& gun = *shooter.GetComponent<WeaponsController>()->currentWeapon;
        // With one point of damage for each pellet, the health lost equals the number of hits: 8
        // pellets leave 92. The spread is left as it is, which is why the target stands only 3 m
        // away.
        gun.damage = 1;
        gun.bulletPerShot = pellets;
        world.RunFrames(5);
        ShootAt(shooter, {0, 1, 3});
        world.Run(0.3s);
        EXPECT_EQ(HealthOf(target).currentHealth, 100 - pellets);
    }
}

TEST(Fight, SecondBulletSetsOffABarrelWhichFellsThoseBesideIt)
{
    GameWorld world("FlatGround");
    SceneObject& shooter = world.Spawn("Characters/Guard");
    shooter.GetComponent<WeaponsController>()->currentWeapon->BulletSpread = 0;
    SceneObject& barrel = world.Spawn("Props/ExplosiveBarrel", {0, 0, 10});
    SceneObject& beside = Bystander(world, {2, 0, 10});
    world.RunFrames(5);
    // The first bullet must leave the barrel whole and the second must set it off. The same flag
    // tells whether the bystander 2 m beside it is dead.
    for (const bool explodes : {false, true}) {
        ShootAt(shooter, {0, 0.6f, 10});
        world.Run(0.3s);
        EXPECT_EQ(barrel.Find("Burst")->IsActive(), explodes);
        EXPECT_EQ(HealthOf(beside).isDeath, explodes);
    }
    // The shooter stands 10 m from the barrel, beyond the reach of the blast.
    EXPECT_EQ(HealthOf(shooter).currentHealth, 100);
}

TEST(Fight, RocketFellsThoseNearItsEnd)
{
    GameWorld world("FlatGround");
    // Chosen before the player is spawned, so that he appears with the launcher in hand.
    EquippedWeapons::SetEquipedGunName("launcher");
    SceneObject& player = world.Spawn("Characters/Player");
    SceneObject& struck = Bystander(world, {0.1f, 0, 15});
    // Out of the rocket's path, so only the blast can fell this one. With the one at 6 m unhurt,
    // the reach must end somewhere between the two.
    SceneObject& beside = Bystander(world, {2.5f, 0, 15});
    SceneObject& away = Bystander(world, {-6, 0, 15});
    world.RunFrames(5);
    GameInput::Ins->ChangelAimInput(true);
    world.Run(1.5s);
    EXPECT_TRUE(HealthOf(struck).isDeath);
    EXPECT_TRUE(HealthOf(beside).isDeath);
    EXPECT_EQ(HealthOf(away).currentHealth, 100);
    EXPECT_FALSE(HealthOf(player).isDeath);
}

TEST(Fight, MostBoxersComeArmedWithOneThing)
{
    GameWorld world("FlatGround");
    std::vector<Ref<SceneObject>> boxers;
    boxers.reserve(30);
    for (int i = 0; i < 30; i++)
        boxers.emplace_back(world.Spawn("Characters/Boxer", {static_cast<float>(i), 0, 0}));
    world.RunFrames(2);
    std::size_t armed = 0;
    for (const Ref<SceneObject>& boxer : boxers) {
        const std::size_t held = boxer->GetComponentsInChildren<Weapon>().size();
        EXPECT_LE(held, 1);
        armed += held;
    }
    // The choice is random, so the range is wide: 18 of 30 is a share of 0.6, and anything from 11
    // to 25 passes.
    EXPECT_NEAR(armed, 18, 7);
}

TEST(Fight, GunmanRunsToHisNextPlaceAndShootsFromThere)
{
    GameWorld world("SmallGame");
    world.Run(1s);
    SceneObject& gunman = world.Spawn("Characters/Gunman", {-30, 0, 3});
    gunman.GetComponent<PlayerAI>()->targetedWaypoint =
        Engine::Scenes::FindObject("Here")->GetComponent<AIWaypointSystem>();
    gunman.GetComponent<WeaponsController>()->currentWeapon->BulletSpread = 0;
    Engine::Destroy(Engine::Scenes::FindObject("Greta"));
    world.Run(4s);
    // He starts at z = 3, so he must have run at least 5 m towards his waypoint. The next check
    // shows that he also hit the player.
    EXPECT_LT(gunman.Position().z, -2);
    EXPECT_LT(Player::Instance->healthModule->normalizedCurrentHealth(), 1);
}

TEST(Fight, BoxerStandsAtArmsLength)
{
    // From too near as well as from far off, he must end at the same distance. At a top speed of 6
    // the longest way, about 14 m, takes some 2.3 of the 6 seconds.
    for (const float start : {2.0f, 4.0f, 6.0f, 15.0f}) {
        GameWorld world("FlatGround");
        SceneObject& player = world.Spawn("Characters/Player");
        HealthOf(player).UpdateHealth(1000);
        SceneObject& boxer = world.Spawn("Characters/Boxer", {0, 0, start});
        auto& brain = *boxer.GetComponent<PlayerAI>();
        brain.maxMoveSpeed = 6;
        world.RunFrames(3);
        brain.SetEnemyTarget(&player);
        world.Run(6s);
        // Between 1.0 and 1.3 m. The next check makes sure that his blows reach the player from
        // there.
        EXPECT_NEAR(Distance(boxer.Position(), player.Position()), 1.15f, 0.15f) << start;
        EXPECT_LT(HealthOf(player).currentHealth, 1000) << start;
    }
}
