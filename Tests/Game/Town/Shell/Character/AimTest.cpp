/*
 * Checks aiming from the crosshair to the hit, and what aiming does to the view, the legs and the
 * weapon. Range builds the scene, and its PutCrosshairOn() steers the view by look input, as a
 * player does. The tests switch aiming on and off through GameInput, let frames run and read the
 * player, the animator or the weapon. Player, camera and input are reached through global access
 * points, so a Range has to exist before they are used.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Render/Camera.h"
#include "Game/Base/Economy/EquippedWeapons.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <vector>

using namespace std::chrono_literals;

namespace {

// The player stands at the origin and looks along z.
class Range : public GameWorld {
public:
    explicit Range(const char* gun = "pistol")
    {
        // Chosen before the stage is spawned, so that the player already comes with this gun.
        EquippedWeapons::SetEquipedGunName(gun);
        SceneObject& ground = SceneObject::Create("Ground");
        // A slab one metre thick with its middle at -0.5 has its top at height 0. It reaches 60 m
        // each way, enough for the person at 40 m.
        ground.SetPosition({0, -0.5f, 0});
        ground.AddComponent<Engine::BoxCollider>().SetSize({120, 1, 120});
        Spawn("Samples/Stage");
        Run(0.6s);
    }

    // As a thumb would: by the look input.
    void PutCrosshairOn(Vector3 point)
    {
        for (int frame = 0; frame < 50; frame++) {
            // In the camera's space x and y are how far the point is off the middle of the view.
            // Feeding them back as look input turns the view towards it, more slowly the closer it
            // gets. Normalizing makes this depend on direction alone, so that one factor serves at
            // 1 m and at 40 m.
            const Vector3 seen = Camera::Main()->Object().ToLocal(point).Normalized();
            GameInput::Ins->ChangeFullScreenLookInput(Vector2{seen.x, -seen.y} * 500);
            RunFrames(1);
        }
        // The last input would otherwise stay in force and keep turning the view.
        GameInput::Ins->ChangeFullScreenLookInput({});
    }
};

float ShownSpeed()
{
    return Player::Instance->animator->GetFloat("Speed");
}

} // namespace

TEST(Aim, CrosshairOnAChestFellsAPersonAtEveryDistance)
{
    for (const char* gun : {"pistol", "rifle"}) {
        for (const float distance : {1.0f, 2.0f, 3.0f, 4.0f, 6.0f, 8.0f, 12.0f, 20.0f, 40.0f}) {
            Range range(gun);
            SceneObject& person = range.Spawn("Characters/Pedestrian", {0, 0, distance});
            person.GetComponent<PlayerAI>()->ForceIdle();
            auto& health = *person.GetComponent<Health>();
            // Plenty of health for the time in which the crosshair is still on its way, so that
            // early hits do not decide the test. The amount that counts is set afterwards.
            health.UpdateHealth(1e4f);
            GameInput::Ins->ChangelAimInput(true);
            range.PutCrosshairOn({0, 1.3f, distance});
            // Seven hits, of the ten shots that a pistol fires meanwhile.
            health.UpdateHealth(7 * 10 * Player::PowerMultiplier());
            range.Run(3s);
            EXPECT_TRUE(health.isDeath) << gun << " at " << distance << " m";
        }
    }
}

TEST(Aim, ViewNeitherNodsNorRearsOnItsWay)
{
    Range range;
    // As a signed angle around 0, since a view slightly upwards may be given as nearly 360 and
    // would spoil the comparison of least and most.
    const auto down = [] { return Engine::DeltaAngle(0, Camera::Main()->Object().EulerAngles().x); };
    for (const bool aims : {true, false}) {
        const float before = down();
        std::vector<float> way;
        GameInput::Ins->ChangelAimInput(aims);
        for (int frame = 0; frame < 50; frame++) {
            range.RunFrames(1);
            way.push_back(down());
        }
        // minmax returns references to before and to the last element of way. They stay valid
        // because way does not grow after this.
        const auto [least, most] = std::minmax(before, way.back());
        EXPECT_GT(most - least, 5);
        // The view may pass either end by less than one degree. On a way from 10 to 20, for
        // instance, each frame has to lie between 9 and 21.
        EXPECT_GT(*std::ranges::min_element(way), least - 1) << aims;
        EXPECT_LT(*std::ranges::max_element(way), most + 1) << aims;
    }
}

TEST(Aim, LegsGoAsFastAsTheBody)
{
    Range range;
    GameInput& input = *GameInput::Ins;
    input.ChangelMoveInput({0, 1});
    range.Run(1s);
    input.ChangelAimInput(true);
    input.ChangelMoveInput({});
    range.Run(3s);
    EXPECT_NEAR(ShownSpeed(), 0, 0.05f);
    input.ChangelMoveInput({1, 0});
    range.Run(1s);
    EXPECT_NEAR(ShownSpeed(), 1.47f, 0.1f);
    input.ChangelAimInput(false);
    input.ChangelMoveInput({0, 1});
    SceneObject& wall = SceneObject::Create("Wall");
    // The near face of the wall is 1.5 m ahead of him. He reaches it with the input still held, so
    // the shown speed has to follow the body and not the input.
    wall.SetPosition(Player::Instance->Object().ToWorld({0, 0, 2}));
    wall.AddComponent<Engine::BoxCollider>().SetSize({10, 4, 1});
    range.Run(1.5s);
    EXPECT_NEAR(ShownSpeed(), 0, 0.2f) << "He runs on the spot.";
}

TEST(Aim, LeavesNothingBehind)
{
    Range range("rifle");
    Player& player = *Player::Instance;
    Weapon& rifle =
        *player.Object().Find("Hips/Spine/Chest/RightArm/RightForearm/RightHand/Weapons/rifle")->GetComponent<Weapon>();
    rifle.Crosshair = SceneObject::Create("Crosshair");
    rifle.aimParentLocalTarget = SceneObject::Create("Tilt");
    // The tilt differs from the 90 degrees of the gun at rest, so the check below can tell the two
    // poses apart.
    rifle.aimParentLocalTarget->SetLocalEulerAngles({80, 0, 0});
    player.thirdPersonController->Sensitivity = 2;
    for (const bool aims : {true, false}) {
        GameInput::Ins->ChangelAimInput(aims);
        range.Run(0.5s);
        EXPECT_EQ(player.thirdPersonController->Sensitivity, aims ? 0.5f : 2);
        EXPECT_EQ(rifle.Crosshair->IsActive(), aims);
        EXPECT_LT(Angle(rifle.Object().Parent()->LocalRotation(), Quaternion::Euler(aims ? 80 : 90, 0, 0)), 1);
        const Vector3 hand = player.Object().Find("Hips/Spine/Chest/LeftArm/LeftForearm/LeftHand")->Position();
        // Compares two truths: the left hand is on the rifle while he aims, and at least 6 cm off
        // it when he does not.
        EXPECT_EQ(Distance(hand, rifle.LeftHandPosition->Position()) < 0.06f, aims);
    }
}

TEST(Aim, DeadManDoesNotTurn)
{
    Range range;
    // He aims once while alive, so that whatever aiming sets up has been in use before he dies.
    GameInput::Ins->ChangelAimInput(true);
    range.Run(0.5s);
    GameInput::Ins->ChangelAimInput(false);
    SceneObject& body = Player::Instance->Object();
    body.SetEulerAngles({0, 200, 0});
    Player::Instance->healthModule->Death();
    range.Run(0.5s);
    GameInput::Ins->ChangelAimInput(true);
    range.Run(0.5s);
    EXPECT_NEAR(body.EulerAngles().y, 200, 1);
}
