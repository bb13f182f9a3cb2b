/*
 * Plays arrests through to their end: a boxer in a fight, a driver who is still being dragged out,
 * and an arrest cut short by a change of character. The request comes from the H key or straight
 * from GameInput, and the outcome is read from PlayerInteraction and from who can still move. The
 * steps depend on timing, so the run times between them belong to what is tested.
 */
#include "Engine/Input/Input.h"
#include "Engine/Physics/Colliders/CapsuleCollider.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(Handcuffs, StopABoxerForGoodAndKeepThePolicemanForSixSeconds)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    SceneObject& policeman = Player::Instance->Object();
    SceneObject& boxer = world.Spawn("Characters/Boxer", policeman.ToWorld({0, 0, 6}));
    auto& arrested = *boxer.GetComponent<PlayerInteraction>();
    int events = 0;
    // Kept in a variable for the whole test. It is declared after the counter, so it goes first
    // and the callback cannot outlive what it refers to.
    const Subscription counting = arrested.HandcuffedEvent.Subscribe([&] { events++; });
    Input::Press(Key::H);
    world.Run(0.3s);
    EXPECT_FALSE(arrested.isHandcuffed) << "He is out of reach.";
    Input::Release(Key::H);
    boxer.GetComponent<PlayerAI>()->SetEnemyTarget(&policeman);
    world.Run(4s);
    const Health& health = *Player::Instance->healthModule;
    // Without a blow received, the later check that his health no longer falls would say nothing.
    ASSERT_LT(health.normalizedCurrentHealth(), 1);

    Input::Press(Key::H);
    world.RunFrames(3);
    Input::Release(Key::H);
    const float healthLeft = health.currentHealth;
    const Vector3 place = policeman.Position();
    // S is held from here on, so he walks off as soon as he is let go. After 5.8 s he still has to
    // be in place, and after 7 s over two metres away, which puts the release at about six
    // seconds.
    Input::Press(Key::S);
    world.Run(5.8s);
    EXPECT_LT(Distance(policeman.Position(), place), 0.05f);
    world.Run(1.2s);
    Input::Release(Key::S);
    EXPECT_GT(Distance(policeman.Position(), place), 2);
    // The boxer is measured against the policeman's place: the arrest brings both to one spot, and
    // the boxer has to remain there.
    EXPECT_LT(Distance(boxer.Position(), place), 0.05f);
    EXPECT_GE(health.currentHealth, healthLeft);
    EXPECT_EQ(events, 1);

    // A car and a blast would knock a free man over. Eight seconds leave time for getting up,
    // which must not undo the cuffs.
    boxer.GetComponent<Health>()->TakeDamage(1, AttackType::Car, {}, false);
    boxer.GetComponent<Health>()->BombExplosionAnimation();
    world.Run(8s);
    EXPECT_TRUE(arrested.isHandcuffed && arrested.IsBlocked());
    EXPECT_FALSE(boxer.GetComponent<CapsuleCollider>()->IsEnabled());
}

TEST(Handcuffs, AskedForWhileHeDragsADriverOutTheyWaitForHim)
{
    GameWorld world("SmallGame");
    MultiProjectTypeConfig::ChooseTitle("Farrowind");
    world.Run(2s);
    const Vector3 aside = Player::Instance->Object().ToWorld({3, 0, 0});
    auto& car = *world.Spawn("Vehicles/Cars/Coupe", aside).GetComponent<VehicleSync>();
    auto& suspect = *world.Spawn("Characters/Pedestrian", aside).GetComponent<PlayerInteraction>();
    world.Run(0.5s);
    car.RequestEntering(0, suspect, false, true);
    world.Run(0.5s);
    // The seat is taken by the suspect, so entering it means dragging him out first.
    car.RequestEntering(0, *Player::Instance->playerInteraction);
    world.Run(2s);
    Input::Press(Key::H);
    world.Run(0.1s);
    // The key is up again after 0.1 s, long before the driver is out. The request has to be
    // remembered until he can be cuffed.
    Input::Release(Key::H);
    world.Run(3.5s);
    EXPECT_TRUE(suspect.isHandcuffed);
    const Vector3 place = suspect.Object().Position();
    world.Run(3s);
    EXPECT_LT(Distance(suspect.Object().Position(), place), 0.1f);
}

TEST(Handcuffs, BodyThatWasPutAwayMeanwhileIsFree)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    world.Spawn("Characters/Boxer", Player::Instance->Object().ToWorld({0, 0, 2}));
    GameInput::Ins->ChangeHandcuffInput(true);
    world.Run(0.5s);
    ASSERT_TRUE(Player::Instance->playerInteraction->isPuttingHandcuff);
    // The switch to another character and back comes half a second into the arrest, far from its
    // end. The flag has to be cleared by the change itself, or the body would come back still
    // bound to an arrest.
    CharactersController::Ins->SelectCharacter(1);
    CharactersController::Ins->SelectCharacter(0);
    EXPECT_FALSE(Player::Instance->playerInteraction->isPuttingHandcuff);
}
