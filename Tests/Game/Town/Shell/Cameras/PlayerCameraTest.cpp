/*
 * Drives the camera on foot and the one behind a car through small scenes, then checks where they
 * end up, what they show and how smoothly they get there. On-foot tests spawn a stage or a small
 * game, place the player by hand, feed the input and read Camera::Main(). Several chase tests take
 * a bare CameraFollow from ChaseACar instead and move only its car. The cameras ease towards their
 * place, so time has to run between a change and the measurement, except where the first frames
 * are themselves the subject.
 */
#include "Engine/Input/Input.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Renderer.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Grounds/Building.h"
#include "Game/Town/Grounds/Buildings/Facade.h"
#include "Game/Town/Shell/Cameras/CameraAvoidance.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Cameras/SeeThrough.h"
#include "Game/Town/Shell/Props/HeldBody.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// Backs into whatever is there and looks about, from many places.
void ExpectFreeCamera(const char* ground, Vector2 least, Vector2 most, int places)
{
    GameWorld world;
    world.Spawn(ground);
    world.Spawn("Samples/Stage");
    world.Run(0.6s);
    SceneObject& body = Player::Instance->Object();
    const LayerMask solid = LayerMask::Of({Engine::Layers::Default});
    // Only accepted places are counted; a rejected one is drawn again. The loop therefore ends
    // only if the rectangle holds enough places that pass both checks.
    for (int place = 0; place < places;) {
        const Vector3 start{Random::Range(least.x, most.x), 0.2f, Random::Range(least.y, most.y)};
        const Vector3 chest = start + Vector3::Up() * 1.1f;
        // The first sphere keeps a metre free around the chest, so that he does not start inside
        // something. The second has to touch something: its centre is 3.3 m up and its radius 3 m,
        // so it ends 0.3 m above level ground at height 0, and such ground alone does not count.
        // What is left are places close to walls, trees and the like.
        if (Physics::CheckSphere(chest, 1, solid, Engine::Triggers::Ignore)
            || !Physics::CheckSphere(chest + Vector3::Up() * 2, 3, solid, Engine::Triggers::Ignore))
            continue;
        place++;
        body.SetPose(start, Quaternion::Euler(0, Random::Range(0.0f, 360.0f), 0));
        for (int frame = 0; frame < 150; frame++) {
            GameInput::Ins->ChangelMoveInput({0, frame < 80 ? -1.0f : 0});
            // For 80 frames he walks backwards with the view at rest, then he stands for 70 while
            // the view turns. Odd and even places tilt it in opposite directions, so both are
            // tried on each ground.
            GameInput::Ins->ChangeFullScreenLookInput(
                frame < 80 ? Vector2() : Vector2{170, place % 2 ? 40.0f : -40.0f});
            world.RunFrames(1);
            const Vector3 eye = Camera::Main()->Object().Position();
            const auto touched = Physics::OverlapSphere(eye, 0.02f, solid, Engine::Triggers::Ignore);
            // The first 20 frames are let off because the body has just been moved there at one
            // stroke and the camera has to catch up. The message is built only on failure, when
            // touched has at least one entry, so front() is valid there.
            ASSERT_TRUE(frame < 20 || touched.empty()) << touched.front()->Object().Path() << " from place " << place;
            ASSERT_TRUE(frame < 20 || Distance(eye, body.ToWorld({0, 1.62f, 0})) > 0.5f)
                << "In the head, at " << eye.x << ", " << eye.y << ", " << eye.z;
            // Where he stands below height 0, as in a pit, his own feet are the limit; elsewhere
            // it is 0. This holds from the first frame on, without the grace of the other two
            // checks.
            ASSERT_GT(eye.y, std::min(body.Position().y, 0.0f)) << place;
        }
    }
}

// From nine metres behind and so many above.
CameraFollow& ChaseACar(float height)
{
    // The scene holds the object, so the reference stays good for the caller while the world
    // lives. No SeeThrough or CameraAvoidance is added; a test that needs one adds it itself.
    auto& chase = SceneObject::Create("Chase").AddComponent<CameraFollow>();
    chase.walls = LayerMask::Of({Engine::Layers::Default, GameLayers::StopsCamera});
    SceneObject& car = SceneObject::Create("Car");
    // With the car at height 2, the wanted place is (0, 2 + height, -9).
    car.SetPosition({0, 2, 0});
    chase.SetTarget(&car);
    chase.distance = 9;
    chase.height = height;
    return chase;
}

} // namespace

TEST(PlayerCamera, IsNeverInAHeadAWallOrTheGround)
{
    // A failed ASSERT inside the helper leaves only the helper, so the second ground is still
    // tried after a failure on the first.
    ExpectFreeCamera("Grounds/Town", {-99, -75}, {199, 89}, 150);
    ExpectFreeCamera("Grounds/Quarry", {-79, -49}, {79, 49}, 50);
}

TEST(PlayerCamera, RisesAtAWallAndStaysOutOfCrowns)
{
    GameWorld world("FlatGround");
    world.Spawn("Town/Buildings/Townhouse", {0, 0, -9});
    world.Spawn("Town/Plants/Maple", {30.5f, 0, -5});
    world.Spawn("Samples/Stage");
    world.Run(0.6s);
    SceneObject& body = Player::Instance->Object();
    const SceneObject& eye = Camera::Main()->Object();
    GameInput::Ins->ChangelMoveInput({0, -1});
    world.Run(3s);
    EXPECT_GT(Distance(eye.Position(), body.ToWorld({0, 1.5f, 0})), 0.75f);
    // The house stands right behind him, so the camera cannot keep its distance backwards. It may
    // be at most 0.3 m behind him and yet has to be over 0.75 m from his head, which leaves mainly
    // the way up.
    EXPECT_GT(eye.Position().z, body.Position().z - 0.3f);

    GameInput::Ins->ChangelMoveInput({});
    body.SetPosition({30, 0, 0});
    world.Run(2s);
    // The trunk is at z = -5 and he is at 0. A camera at about -3.5 has come forward, out of the
    // crown, without closing right up to him.
    EXPECT_NEAR(eye.Position().z, -3.5f, 0.8f);
}

TEST(PlayerCamera, GoesToHisSideWhenHisBackIsAgainstATruck)
{
    GameWorld world("FlatGround");
    world.Spawn("Samples/Stage");
    const SceneObject& truck = world.Spawn("Vehicles/Machines/Tipper", {30, 0, 0});
    SceneObject& body = Player::Instance->Object();
    const auto seesHim = [&] {
        world.Run(1s);
        const Vector3 onScreen = Camera::Main()->WorldToScreen(body.ToWorld({0, 1, 0}));
        // The z of a screen point is its depth, so he has to be over 2.5 m before the lens; a
        // point behind the camera fails too. The check on y rejects a body that has slipped off
        // that edge of the picture.
        return onScreen.z > 2.5f && onScreen.y > 0;
    };
    // He stands 1.8 m to the side of the truck's middle and faces away from it, so the usual place
    // of the camera is inside the truck.
    body.SetPosition(truck.ToWorld({1.8f, 0, 0}));
    body.SetEulerAngles({0, 90, 0});
    EXPECT_TRUE(seesHim());
    EXPECT_GT(Angle(Camera::Main()->Object().Forward().Flat(), body.Forward()), 30);
    // In the open, with the same heading, the view has to come back to within 5 degrees of his
    // own. The turn to the side thus lasts only as long as the obstacle.
    body.SetPosition({0, 0, 0});
    EXPECT_TRUE(seesHim());
    EXPECT_LT(Angle(Camera::Main()->Object().Forward().Flat(), body.Forward()), 5);

    GameInput::Ins->ChangeFullScreenLookInput({170, 0});
    world.Run(0.5s);
    GameInput::Ins->ChangeFullScreenLookInput({});
    GameInput::Ins->ChangelMoveInput({0, 1});
    world.Run(1s);
    GameInput::Ins->ChangelMoveInput({});
    body.SetPosition(truck.ToWorld({1.8f, 0, 0}));
    // The fence closes off his left at about two metres, so the camera cannot simply take either
    // side as before.
    SceneObject& fence = SceneObject::Create("Fence");
    fence.SetPosition(body.ToWorld({-2.1f, 1, 0}));
    fence.AddComponent<Engine::BoxCollider>().SetSize({9, 2, 0.1f});
    EXPECT_TRUE(seesHim()) << "Also once he has looked about.";
    for (int frame = 0; frame < 20; frame++) {
        const Vector3 before = Camera::Main()->Object().Forward();
        world.RunFrames(1);
        // seesHim() has already let a second pass. A view that still turns half a degree or more
        // in one frame is swinging between two places instead of resting in one.
        EXPECT_LT(Angle(Camera::Main()->Object().Forward(), before), 0.5f) << "It sways.";
    }
}

TEST(PlayerCamera, StaysOutOfTheCanopyOfADoorAndPassesItCalmly)
{
    GameWorld world("FlatGround");
    const SceneObject& house = world.Spawn("Town/Buildings/Townhouse", {0, 0, 30});
    world.Spawn("Samples/Stage");
    const auto& plan = *house.GetComponent<Building>();
    const Vector3 door = house.ToWorld({Facade::DoorPlace(plan), 0, -plan.size.y / 2});
    // Yaw 180 turns his back to the door, with the front of the house 5.4 m behind him, so the
    // camera is pushed towards the canopy.
    Player::Instance->Object().SetPose(door - Vector3::Forward() * 5.4f, Quaternion::Euler(0, 180, 0));
    world.Run(1s);
    const SceneObject& eye = Camera::Main()->Object();
    EXPECT_LT(eye.Position().z, door.z - 1);

    SceneObject& body = Player::Instance->Object();
    // Now he walks along the front, half a metre from it, from four metres before the door to
    // beyond it.
    body.SetPose(door + Vector3(-4, 0, -0.5f), Quaternion::Euler(0, 90, 0));
    world.Run(1s);
    GameInput::Ins->ChangelMoveInput({0, 1});
    float nearest = 9;
    for (int frame = 0; frame < 100; frame++) {
        const float before = Distance(eye.Position(), body.Position());
        world.RunFrames(1);
        const float now = Distance(eye.Position(), body.Position());
        // Only a sudden approach is an error: the camera may lose up to 0.5 m in one frame and may
        // move away at any speed.
        EXPECT_GT(now, before - 0.5f) << frame;
        nearest = std::min(nearest, now);
    }
    // Guards against an empty success. If the distance had stayed at 4.5 m or more, the camera
    // would not have given way to the canopy at all, and the smoothness above would prove nothing.
    EXPECT_LT(nearest, 4.5f) << "It was in the canopy.";
}

TEST(PlayerCamera, KeepsItsDistanceUnderARoofThatOnlyHisStepsReachFor)
{
    GameWorld world("FlatGround");
    SceneObject& roof = SceneObject::Create("Roof");
    // The slab is 0.1 m thick around 2.65 m, so its underside is at 2.6 m.
    roof.SetPosition({0, 2.65f, 0});
    roof.AddComponent<Engine::BoxCollider>().SetSize({60, 0.1f, 60});
    world.Spawn("Samples/Stage");
    const SceneObject& body = Player::Instance->Object();
    const SceneObject& eye = Camera::Main()->Object();
    world.Run(1s);
    const float usual = Distance(eye.Position(), body.Position());
    GameInput::Ins->ChangelMoveInput({0, 1});
    for (int frame = 0; frame < 150; frame++) {
        world.RunFrames(1);
        // The distance measured while standing is the yardstick. A camera that ducks under the
        // roof with single steps leaves the 0.2 m band in some frame, which a check at the end
        // alone could miss.
        ASSERT_NEAR(Distance(eye.Position(), body.Position()), usual, 0.2f) << frame;
    }
}

TEST(PlayerCamera, HasNoRoofOfWhatIsParkedBehindHimInThePicture)
{
    for (const auto& [vehicle, metres] : {std::pair{"Machines/SkidSteer", 4.1f}, {"Cars/Van", 5.3f}}) {
        SCOPED_TRACE(vehicle);
        GameWorld world("FlatGround");
        world.Spawn("Samples/Stage");
        const SceneObject& parked = world.Spawn(std::string("Vehicles/") + vehicle, {30, 0, 0});
        // He gets the vehicle's own heading and stands in front of it, so it is between him and
        // the usual place of the camera. The metres differ by vehicle because they are measured
        // from its middle.
        Player::Instance->Object().SetPose(parked.ToWorld({0, 0, metres}), parked.Rotation());
        world.Run(1s);
        const auto [eye, way] = Camera::Main()->ScreenRay({640, 100});
        const auto seen = Physics::Raycast(eye, way, 10, Engine::Physics::QueryLayers, Engine::Triggers::Ignore);
        ASSERT_TRUE(seen);
        // The parked vehicle would be reported with its rigid body. A hit without one is ground or
        // another fixed thing, so the vehicle does not fill this part of the picture.
        EXPECT_FALSE(seen->body) << seen->object->Path();
    }
}

TEST(PlayerCamera, LooksThroughAPostRightBeforeTheLens)
{
    GameWorld world("FlatGround");
    const auto opacity = [](const SceneObject& thing) { return thing.GetComponent<MeshRenderer>()->tint.a; };
    // Post and stump are both four metres behind him, close to the line of sight; the other lamp
    // is in front of him. Only the full-height post has to fade. The stump, cut to 0.4 of its
    // height, and the farther lamp keep an opacity of exactly 1.
    const SceneObject& post = world.Spawn("Town/Street/Lamp", {0.4f, 0, -4});
    const SceneObject& farther = world.Spawn("Town/Street/Lamp", {-1, 0, 1});
    SceneObject& stump = world.Spawn("Town/Street/Lamp", {-0.6f, 0, -4});
    stump.SetLocalScale({1, 0.4f, 1});
    world.Spawn("Samples/Stage");
    world.Run(2s);
    EXPECT_LT(opacity(post), 0.5f);
    EXPECT_EQ(opacity(farther), 1);
    EXPECT_EQ(opacity(stump), 1);
}

TEST(PlayerCamera, HoldsStillWhileAVanDrivesPastBehindHim)
{
    GameWorld world("FlatGround");
    world.Spawn("Samples/Stage");
    SceneObject& van = SceneObject::Create("Van");
    van.SetLayer(GameLayers::Vehicles);
    van.AddComponent<Engine::BoxCollider>().SetSize({5, 4, 2});
    auto& body = van.AddComponent<Engine::RigidBody>();
    // Without gravity the box keeps its height: 2.1 m less half of 4 m leaves 0.1 m of air below
    // it, so it does not rub on the ground.
    body.SetUsesGravity(false);
    Player::Instance->Object().SetPose({}, {});
    van.SetPosition({-12, 2.1f, -2});
    world.Run(1s);
    const SceneObject& eye = Camera::Main()->Object();
    const Vector3 place = eye.Position();
    const Vector3 view = eye.Forward();
    body.SetVelocity({10, 0, 0});
    for (int frame = 0; frame < 100; frame++) {
        world.RunFrames(1);
        ASSERT_LT(Distance(eye.Position(), place), 0.1f) << frame;
        ASSERT_LT(Angle(eye.Forward(), view), 1) << frame;
    }
    // Shows that the van really went by: from x = -12 to beyond 5 it has passed behind him, who
    // stands at 0. Had it got stuck, the camera would have held still for nothing.
    EXPECT_GT(van.Position().x, 5);
}

TEST(PlayerCamera, FollowsAFlickOfTheMouseAtOnce)
{
    GameWorld world("SmallGame");
    world.Run(2s);
    const float before = Camera::Main()->Object().EulerAngles().y;
    Input::Press(MouseButton::Left);
    world.RunFrames(2);
    for (int frame = 0; frame < 4; frame++) {
        Input::MoveMouseBy({250, 0});
        world.RunFrames(1);
    }
    // Four moves of 250 make 1000, which turn the view by 150 degrees, or 0.15 for each unit. No
    // frames run between the last move and the check, so a view that lags behind fails. DeltaAngle
    // keeps the result right when the yaw passes 360.
    EXPECT_NEAR(Engine::DeltaAngle(before, Camera::Main()->Object().EulerAngles().y), 150, 2);
    Input::Release(MouseButton::Left);
}

TEST(ChaseCamera, BeginsWithTheLensOfThePlayersCamera)
{
    GameWorld world("FlatGround");
    world.Spawn("Samples/Stage");
    world.Run(0.5s);
    const float onFoot = Camera::Main()->fieldOfView;
    CameraFollow& chase = *CameraManager::Ins->ShowVehicle();
    chase.SetTarget(&Player::Instance->Object());
    world.RunFrames(1);
    // After one frame the lens still has to be that of the camera on foot, and two seconds later
    // its own default. The picture therefore does not jump when he gets in.
    EXPECT_NEAR(chase.Object().GetComponent<Camera>()->fieldOfView, onFoot, 1);
    world.Run(2s);
    EXPECT_NEAR(chase.Object().GetComponent<Camera>()->fieldOfView, chase.defaultFOV, 0.1f);
}

TEST(ChaseCamera, StaysBeforeARoof)
{
    GameWorld world("FlatGround");
    world.Spawn("Town/Buildings/Cottage", {0, 0, -9});
    CameraFollow& chase = ChaseACar(5);
    // This is the very place that the camera wants, 2 + 5 up and 9 back, above the middle of the
    // cottage. It has to leave it and come forward by at least 2.5 m.
    chase.Object().SetPosition({0, 7, -9});
    world.Run(2s);
    EXPECT_GT(chase.Object().Position().z, -6.5f);
}

TEST(ChaseCamera, LooksThroughACrownAndAMastAndGivesThemBack)
{
    GameWorld world("FlatGround");
    const SceneObject& tree = world.Spawn("Town/Plants/Maple", {1.5f, 0, -5});
    const SceneObject& crane = world.Spawn("Town/Yard/Crane", {-1, 0, -5});
    const SceneObject& bystander = world.Spawn("Town/Plants/Maple", {15, 0, -5});
    SceneObject& felled = world.Spawn("Town/Plants/Maple", {0, 0, -5}); // By a machine, later.
    // The felled tree gets another layer and a held body, so fading may not depend on how a
    // standing tree is set up.
    felled.SetLayer(GameLayers::Demolition);
    HeldBodyOf(felled);
    const CameraFollow& camera = ChaseACar(3);
    camera.Object().AddComponent<SeeThrough>();
    SceneObject& car = *camera.car;
    const auto opacity = [](const SceneObject& thing) { return thing.GetComponent<MeshRenderer>()->tint.a; };
    // Taken before the first frame, while nothing has faded yet, so that the end of the test can
    // tell whether the very same material is back and not just one that looks alike.
    const Ref<Material> usual = tree.GetComponent<MeshRenderer>()->materials.front();

    world.Run(2s);
    // The camera has kept its full nine metres: crown and mast are faded instead of being avoided
    // like a wall.
    EXPECT_NEAR(camera.Object().Position().z, -9, 0.3f);
    EXPECT_LT(opacity(tree), 0.5f);
    EXPECT_LT(opacity(crane), 0.5f);
    EXPECT_LT(opacity(felled), 0.5f);
    EXPECT_EQ(opacity(bystander), 1);
    car.SetPosition({0, 2, 40});
    world.Run(2s);
    EXPECT_EQ(opacity(tree), 1);
    EXPECT_EQ(tree.GetComponent<MeshRenderer>()->materials.front(), usual);
}

TEST(ChaseCamera, RisesOverTheNextCarInAQueue)
{
    GameWorld world("FlatGround");
    SceneObject& next = world.Spawn("Vehicles/Cars/Hatchback", {0, 0, -5});
    const CameraFollow& camera = ChaseACar(1);
    camera.car->SetPosition({0, 0.8f, 0});
    world.Run(3s);
    // Alone, the camera would be at 0.8 + 1 = 1.8 m. The car behind lifts it by at least half a
    // metre, and once that car is gone it has to sink back below 1.9 m.
    EXPECT_GT(camera.Object().Position().y, 2.3f);
    next.SetPosition({20, 0, -5});
    world.Run(3s);
    EXPECT_LT(camera.Object().Position().y, 1.9f);
}

TEST(CameraAvoidance, EasesTheHeightThatACarHasSet)
{
    GameWorld world;
    SceneObject& camera = SceneObject::Create("Chase");
    auto& chase = camera.AddComponent<CameraFollow>();
    camera.AddComponent<CameraAvoidance>();
    world.RunFrames(2);
    chase.height = 4;
    world.RunFrames(1);
    // One frame after the height was set from outside it is still close to 4, so the component
    // starts from the new value and eases on to 9 rather than jumping there.
    EXPECT_NEAR(chase.height, 4, 0.2f);
    world.Run(3s);
    EXPECT_NEAR(chase.height, 9, 0.1f);
}

TEST(ChaseCamera, ComesRoundAlikeAtAnyFrameRate)
{
    for (const double framesASecond : {30, 60, 144}) {
        GameWorld world;
        world.SetFrameSeconds(1 / framesASecond);
        auto& chase = SceneObject::Create("Chase").AddComponent<CameraFollow>();
        SceneObject& car = SceneObject::Create("Car");
        chase.SetTarget(&car);
        world.Run(2s);
        car.SetRotation(Quaternion::Euler(0, 90, 0));
        world.Run(0.5s);
        // 64 fits an approach of 2.5 a second: 90 * (1 - e^(-2.5 * 0.5)) is about 64. A fixed
        // share for each frame would be much farther round at 144 frames a second than at 30.
        EXPECT_NEAR(chase.Object().EulerAngles().y, 64, 4) << framesASecond;
        world.Run(1.5s);
        EXPECT_NEAR(chase.Object().EulerAngles().y, 90, 2) << framesASecond;
    }
}
