/*
 * Puts the town's small scene helpers through their work in a simulated world and looks at what
 * they leave in the scene. Most checks are rows of one table, and a single test walks it, building
 * a new Place for every row, so each helper gets its own player and thing. A row adds the
 * component, sets its fields, lets frames or seconds pass and then compares positions, children or
 * flags. Picture sequences, chains of held stones and number formatting have tests of their own,
 * because they need other set-ups or many inputs.
 */
#include "Engine/Animation/ClipPlayer.h"
#include "Engine/CameraRig/CameraBrain.h"
#include "Engine/CameraRig/OffsetCamera.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/Economy/KiloFormat.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Cameras/CameraOrbital.h"
#include "Game/Town/Shell/Chance/RandomChildActivator.h"
#include "Game/Town/Shell/Chance/RandomListVector3.h"
#include "Game/Town/Shell/Chance/RandomMaterial.h"
#include "Game/Town/Shell/Chance/RandomStartAnimation.h"
#include "Game/Town/Shell/Debug/ObjectCounter.h"
#include "Game/Town/Shell/Debug/TestGoogleDoc.h"
#include "Game/Town/Shell/Effects/ImageAnimator.h"
#include "Game/Town/Shell/Placement/FollowTarget.h"
#include "Game/Town/Shell/Placement/LookAt.h"
#include "Game/Town/Shell/Placement/OffsetPositionController.h"
#include "Game/Town/Shell/Placement/SkinnedSurfaceScatter.h"
#include "Game/Town/Shell/Placement/SnapToGround.h"
#include "Game/Town/Shell/Placement/TemplateInstancer.h"
#include "Game/Town/Shell/Placement/TemplatePlacer.h"
#include "Game/Town/Shell/Props/DisableAfter.h"
#include "Game/Town/Shell/Props/KinematicRigidbodyActivator.h"
#include "Game/Town/Shell/Props/KinematicRigidbodyController.h"
#include "Game/Town/Shell/Props/SetLayer.h"
#include "Game/Town/Shell/Proximity/DestroyByDistance.h"
#include "Game/Town/Shell/Proximity/DynamicActivator.h"
#include "Game/Town/Shell/Proximity/ScaleOnProximity.h"
#include "Game/Town/Shell/World/DisableOnChineseBuild.h"
#include "GameWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// A player at the origin of a flat ground, and a thing that carries the helper, 10 m ahead and 2 m up.
struct Place {
    // The world comes first because members are built in the order of declaration, and both
    // objects below need a world to be created in.
    GameWorld world{"FlatGround"};
    SceneObject& player = world.Spawn("Characters/Player");
    SceneObject& thing = SceneObject::Create("Thing");

    Place() { thing.SetPosition({0, 2, 10}); }
    SceneObject& AddChild(const char* name) { return SceneObject::Create(name, &thing); }
};

// Compares by distance, within 1 cm, since positions that went through float arithmetic rarely
// match exactly. It also serves for directions, where 0.01 bounds the length of the difference
// between two unit vectors.
MATCHER_P3(IsAt, x, y, z, "")
{
    *result_listener << "which is at " << arg.x << ", " << arg.y << ", " << arg.z;
    return Distance(arg, Vector3(x, y, z)) < 0.01f;
}

struct Case {
    const char* helper;
    // A plain function pointer, so the lambdas in the table can capture nothing. Whatever a check
    // needs must come through the Place.
    void (*check)(Place&);
};

const Case cases[] = {
    {"ScaleOnProximity",
        [](Place& place) {
            // Put on the ground so that the distance to the player is exactly 10. From the usual
            // height of 2 it would be about 10.2.
            place.thing.SetPosition({0, 0, 10});
            place.thing.AddComponent<ScaleOnProximity>();
            place.world.RunFrames(2);
            EXPECT_NEAR(place.thing.LocalScale().x, 0.75f, 0.01f);
        }},
    {"DynamicActivator",
        [](Place& place) {
            SceneObject& near = place.AddChild("Near");
            SceneObject& far = place.AddChild("Far");
            // The children start in the opposite state to the one expected: the near one must be
            // switched on and the far one, 150 m from the player, switched off.
            near.SetActive(false);
            far.SetPosition({0, 0, 150});
            place.thing.AddComponent<DynamicActivator>().getAllChildren = true;
            place.world.Run(1.1s);
            EXPECT_TRUE(near.IsActive());
            EXPECT_FALSE(far.IsActive());
        }},
    {"DestroyByDistance",
        [](Place& place) {
            // The Ref turns false once the object is destroyed, whereas the plain reference in
            // Place would then point to nothing.
            const Ref<SceneObject> thing = place.thing;
            place.thing.AddComponent<DestroyByDistance>();
            place.world.Run(1.1s);
            // An assert, because the next line uses the plain reference: if the thing were already
            // gone, the check has to end here. Together the two halves place the default limit
            // between about 10.2 m and 101 m.
            ASSERT_TRUE(thing);
            place.thing.SetPosition({0, 0, 101});
            place.world.Run(1.1s);
            EXPECT_FALSE(thing);
        }},
    {"DisableAfter",
        [](Place& place) {
            place.thing.AddComponent<DisableAfter>();
            // The two looks, at 19 s and at 20.1 s, enclose the default delay.
            place.world.Run(19s);
            EXPECT_TRUE(place.thing.IsActive());
            place.world.Run(1.1s);
            EXPECT_FALSE(place.thing.IsActive());
        }},
    {"OffsetPositionController",
        [](Place& place) {
            auto& goal = SceneObject::Create("Goal");
            goal.SetPosition({3, 4, 5});
            place.thing.AddComponent<OffsetPositionController>().targetTransform = goal;
            place.world.RunFrames(1);
            // x and z come from the goal, while the height stays at the thing's own 2 instead of
            // the goal's 4.
            EXPECT_THAT(place.thing.Position(), IsAt(3, 2, 5));
        }},
    {"FollowTarget",
        [](Place& place) {
            auto& goal = SceneObject::Create("Goal");
            // A quarter turn about the vertical axis takes forward from +z to +x, so the last
            // check shows that the rotation is followed as well as the position.
            goal.SetPose({3, 4, 5}, Quaternion::Euler(0, 90, 0));
            place.thing.AddComponent<FollowTarget>().target = goal;
            place.world.RunFrames(1);
            EXPECT_THAT(place.thing.Position(), IsAt(3, 4, 5));
            EXPECT_THAT(place.thing.Forward(), IsAt(1, 0, 0));
        }},
    {"LookAt",
        [](Place& place) {
            auto& camera = SceneObject::Create("Camera").AddComponent<Engine::Camera>();
            SceneObject::Create("Cameras").AddComponent<CameraManager>().playerCamera = camera;
            place.thing.AddComponent<LookAt>();
            // The brain is added after LookAt and only one frame is run. The thing must therefore
            // turn to where the camera stands once the brain has moved it to the view at (5, 2,
            // 10), straight along +x from the thing.
            camera.Object().AddComponent<Engine::CameraBrain>();
            auto& view = SceneObject::Create("View").AddComponent<Engine::VirtualCamera>();
            view.Object().SetPosition({5, 2, 10});
            place.world.RunFrames(1);
            EXPECT_THAT(place.thing.Forward(), IsAt(1, 0, 0));
        }},
    {"CameraOrbital",
        [](Place& place) {
            auto& camera = place.thing.AddComponent<Engine::OffsetCamera>();
            place.thing.AddComponent<CameraOrbital>().vcam = camera;
            place.world.Run(1s);
            EXPECT_NEAR(camera.angle, 50, 0.1f);
        }},
    {"SnapToGround",
        [](Place& place) {
            // The ground is at height 0, so the thing drops from 2 to 0 + 0.5, and x and z stay as
            // they were.
            place.thing.AddComponent<SnapToGround>().hitPointOffset = {0, 0.5f, 0};
            place.world.Run(0.6s);
            EXPECT_THAT(place.thing.Position(), IsAt(0, 0.5f, 10));
        }},
    {"TemplatePlacer",
        [](Place& place) {
            // Kept off while the fields are filled in, so that the placer first wakes with its id,
            // its original and the stored number in place. The child is then expected straight
            // after activation, without a frame in between.
            place.thing.SetActive(false);
            auto& placer = place.thing.AddComponent<TemplatePlacer>();
            placer.uniqueId = "Statue";
            placer.original = SceneObject::Create("Statue");
            Engine::Preferences::SetInt("Statue", 1);
            place.thing.SetActive(true);
            ASSERT_EQ(place.thing.ChildCount(), 1);
            EXPECT_EQ(place.thing.Child(0).Name(), "Statue");
            // Placing a second time must not add a second copy.
            placer.PlaceTemplate();
            EXPECT_EQ(place.thing.ChildCount(), 1);
            placer.RemoveTemplate();
            // The removed child is counted only after a frame has passed, so that its destruction
            // can take effect.
            place.world.RunFrames(1);
            EXPECT_EQ(place.thing.ChildCount(), 0);
            EXPECT_FALSE(placer.TemplatePlaced());
        }},
    {"TemplateInstancer",
        [](Place& place) {
            SceneObject& original = SceneObject::Create("Pile");
            original.SetPosition({1, 0, 0});
            place.thing.AddComponent<TemplateInstancer>().templateToInstance = original;
            place.world.RunFrames(1);
            ASSERT_EQ(place.thing.ChildCount(), 1);
            // The original's position is kept as an offset from the new parent: (0, 2, 10) + (1,
            // 0, 0) gives (1, 2, 10).
            EXPECT_THAT(place.thing.Child(0).Position(), IsAt(1, 2, 10));
        }},
    {"SkinnedSurfaceScatter",
        [](Place& place) {
            auto* skin = place.player.GetComponentInChildren<Engine::SkinnedMeshRenderer>();
            auto& scatter = place.thing.AddComponent<SkinnedSurfaceScatter>();
            scatter.skinned = skin;
            scatter.original = SceneObject::Create("Flake");
            // Counted after the original is created, so that it is not taken for one of the
            // copies. The loop below relies on new roots being appended, which makes index
            // "before" the first copy.
            const std::size_t before = place.thing.Scene()->Roots().size();
            scatter.ScatterNow();
            const auto& roots = place.thing.Scene()->Roots();
            ASSERT_EQ(roots.size(), before + 50);
            for (std::size_t i = before; i < roots.size(); i++) {
                // The player stands at the origin and the thing that carries the helper is 10 m
                // away. These bounds therefore hold only if the copies lie on the player's body.
                EXPECT_GT(roots[i]->Position().y, -0.1f);
                EXPECT_LT(roots[i]->Position().Length(), 2.2f);
            }
        }},
    {"RandomChildActivator",
        [](Place& place) {
            for (const char* name : {"One", "Two", "Three"})
                place.AddChild(name);
            place.thing.AddComponent<RandomChildActivator>();
            const SceneObject& thing = place.thing;
            // The flags are added up as numbers, so the check holds whichever child is chosen and
            // fails if none or several are active.
            EXPECT_EQ(thing.Child(0).IsActive() + thing.Child(1).IsActive() + thing.Child(2).IsActive(), 1);
        }},
    {"RandomMaterial",
        [](Place& place) {
            using Engine::Material;
            auto& plain = Engine::Resources::Keep(Material::Make("Wheel", {}));
            auto& red = Engine::Resources::Keep(Material::Make("Red", {1, 0, 0, 1}));
            auto& renderer = place.AddChild("Car").AddComponent<Engine::MeshRenderer>();
            // Of the two slots only the one named Car_COLOR may change; the wheel keeps its
            // material. With a single candidate in the helper's list the random choice has just
            // one outcome.
            renderer.materials = {plain, Engine::Resources::Keep(Material::Make("Car_COLOR", {}))};
            place.thing.AddComponent<RandomMaterial>().materials = {red};
            place.world.RunFrames(1);
            EXPECT_THAT(renderer.materials, testing::ElementsAre(&plain, &red));
        }},
    {"RandomStartAnimation",
        [](Place& place) {
            auto* clip = Engine::Resources::Load<Engine::AnimationClip>("Animations/Idle");
            place.player.AddComponent<Engine::ClipPlayer>().clips = {clip};
            place.player.AddComponent<RandomStartAnimation>().animationName = "Idle";
            // The start comes at a random moment, so only its limits are checked: nothing plays
            // after 1.9 s, and the clip is running by 5.1 s.
            place.world.Run(1.9s);
            EXPECT_FALSE(place.player.GetComponent<Engine::ClipPlayer>()->IsPlaying());
            place.world.Run(3.2s);
            EXPECT_TRUE(place.player.GetComponent<Engine::ClipPlayer>()->IsPlaying());
        }},
    {"SetLayer",
        [](Place& place) {
            // Added before SetLayer, to show that a collider which already exists takes over the
            // new layer along with its object.
            auto& collider = place.thing.AddComponent<Engine::BoxCollider>();
            place.thing.AddComponent<SetLayer>().layerName = "Vehicle";
            place.world.RunFrames(1);
            EXPECT_EQ(place.thing.Layer(), GameLayers::Vehicle);
            EXPECT_EQ(collider.Layer(), GameLayers::Vehicle);
        }},
    {"DisableOnChineseBuild",
        [](Place& place) {
            // Off until both lists are filled, since the helper makes its choice when the object
            // is activated. In this build the shop stays and the notice is switched off.
            place.thing.SetActive(false);
            auto& choice = place.thing.AddComponent<DisableOnChineseBuild>();
            choice.disableObjects = {SceneObject::Create("Shop")};
            choice.enableObjects = {SceneObject::Create("Notice")};
            place.thing.SetActive(true);
            EXPECT_TRUE(choice.disableObjects[0]->IsActive());
            EXPECT_FALSE(choice.enableObjects[0]->IsActive());
        }},
    {"TestGoogleDoc",
        [](Place& place) {
            auto& form = place.thing.AddComponent<TestGoogleDoc>();
            for (const std::string address : {"", "http://127.0.0.1/exec"}) {
                form.url = address;
                // No frame is run here, so the routine must already have ended when StartRoutine
                // returns. Each address has to leave exactly one problem, and taking the problems
                // keeps those of the first round out of the second.
                EXPECT_FALSE(form.StartRoutine(form.PostToGoogleSheets(form.addTest)).IsRunning()) << address;
                EXPECT_THAT(
                    place.world.TakeProblems(), testing::ElementsAre(testing::HasSubstr("Error: \"" + address + "\"")));
            }
        }},
    {"ObjectCounter",
        [](Place& place) {
            place.thing.AddComponent<ObjectCounter>();
            place.world.Run(3.1s);
            // Only the fixed beginning of each message is looked for, as the number after it
            // depends on what the world contains.
            EXPECT_TRUE(place.world.HasLogged("Objects in the scene: "));
            EXPECT_TRUE(place.world.HasLogged("Active objects in the scene: "));
        }},
};

} // namespace

TEST(SceneHelpers, EachDoesItsOneThing)
{
    for (const Case& test : cases) {
        // All rows share one test, so a failure has to carry the name of the helper it belongs to.
        SCOPED_TRACE(test.helper);
        Place place;
        test.check(place);
    }
}

TEST(SceneHelpers, PicturesRunOnceAndStayAtTheLast)
{
    GameWorld world;
    const std::vector<Ref<Engine::Texture>> frames = [] {
        std::vector<Ref<Engine::Texture>> made;
        // The textures stay empty because only their identity is compared. Keep takes over
        // ownership, and the Refs merely point to them.
        for (int i = 0; i < 3; i++)
            made.emplace_back(Engine::Resources::Keep(std::make_unique<Engine::Texture>()));
        return made;
    }();
    SceneObject& sign = SceneObject::Create("Sign");
    auto& picture = sign.AddComponent<Engine::Picture>();
    auto& animator = sign.AddComponent<ImageAnimator>();
    // Declared before the subscriptions, whose lambdas write to the counters by reference, so that
    // the counters outlive them.
    int firstPasses = 0;
    int passes = 0;
    const Subscription first = animator.OnAnimationLoopedFirstTime.Subscribe([&] { firstPasses++; });
    const Subscription each = animator.OnAnimationLooped.Subscribe([&] { passes++; });
    animator.PlayAnimation(frames, 0.1f);
    // Half a picture's time, so that the looks fall at 0.05, 0.15 and 0.25 s, in the middle of
    // each picture and away from the changes.
    world.Run(0.05s);
    for (int i = 0; i < 3; i++) {
        EXPECT_EQ(picture.texture, frames[static_cast<std::size_t>(i)]);
        world.Run(0.1s);
    }
    // Long enough for three more passes of 0.3 s, which would show in the counts if the sequence
    // started over.
    world.Run(1s);
    EXPECT_EQ(picture.texture, frames.back());
    EXPECT_EQ(firstPasses, 1);
    EXPECT_EQ(passes, 1);
}

// A wall of held stones that hang on each other: only the first one is hit.
TEST(SceneHelpers, HitPartsFallWithEverythingThatHangsOnThem)
{
    // Describes the ball that strikes the first stone and says whether the stones are expected to
    // come loose.
    struct Hit {
        const char* tag;
        int layer;
        bool carriesActivator;
        float mass;
        bool falls;
    };
    // Each of the first three rows has one property that suffices at mass 1: the tag, the vehicle
    // layer or a layer in the mask. An activator suffices at mass 10 but not at 1, and without one
    // even a mass of 100 does nothing.
    for (const Hit& hit : {Hit{"Vehicle", 0, false, 1, true}, {"", GameLayers::Vehicle, false, 1, true},
             {"", GameLayers::Demolition, false, 1, true}, {"", 0, true, 10, true}, {"", 0, true, 1, false},
             {"", 0, false, 100, false}}) {
        GameWorld world;
        std::vector<KinematicRigidbodyController*> stones;
        // The last stone lies 598 m from the first, out of the ball's reach, so it can only be
        // freed through the 299 links between them.
        for (int i = 0; i < 300; i++) {
            SceneObject& stone = SceneObject::Create("Stone");
            stone.SetPosition({static_cast<float>(i) * 2, 0, 0});
            stone.AddComponent<Engine::BoxCollider>();
            stones.push_back(&stone.AddComponent<KinematicRigidbodyController>());
            stones.back()->addRigidbody = true;
            stones.back()->AddRigidbody();
            // Only Demolition is in the mask, so the rows with a vehicle have to work without its
            // help.
            stones.back()->activateLayerMask = LayerMask::Of({GameLayers::Demolition});
            // The links run one way, from each stone to the next, so the first stone is the only
            // one from which the whole chain can be reached.
            if (i > 0)
                stones[static_cast<std::size_t>(i) - 1]->relatedKinematics = {stones.back()};
        }
        SceneObject& ball = SceneObject::Create("Ball");
        ball.SetPosition({0, 2, 0});
        ball.SetTag(hit.tag);
        ball.SetLayer(hit.layer);
        ball.AddComponent<Engine::BoxCollider>();
        ball.AddComponent<RigidBody>().SetMass(hit.mass);
        if (hit.carriesActivator)
            ball.AddComponent<KinematicRigidbodyActivator>();
        world.Run(1s);
        EXPECT_EQ(stones.front()->Rigid()->IsKinematic(), !hit.falls) << hit.tag << hit.layer << hit.mass;
        EXPECT_EQ(stones.back()->Rigid()->IsKinematic(), !hit.falls);
    }
}

TEST(SceneHelpers, NumbersStayShort)
{
    // Numbers below ten thousand are written out with a comma. Above that, two decimals are kept
    // up to 100 of a unit and one from there on, and trailing zeros are dropped. Halves round up:
    // 10005 is 10.005K and becomes 10.01K, and 100250 is 100.25K and becomes 100.3K.
    GameWorld world;
    for (const auto& [number, text] :
        {std::pair{9999, "9,999"}, {12340, "12.34K"}, {123456, "123.5K"}, {1234567, "1.23M"}, {123456789, "123.5M"},
            {999, "999"}, {-1234, "-1,234"}, {20000, "20K"}, {100250, "100.3K"}, {10005, "10.01K"}})
        EXPECT_EQ(KiloFormat(number), text);
    // A list that was given no entries must answer with the default vector.
    EXPECT_EQ(RandomListVector3().Random(), Vector3());
}
