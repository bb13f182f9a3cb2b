/*
 * Builds small physics worlds, lets things touch, part or vanish, and checks which contact and
 * trigger calls reach the components on either side. Make gives each thing it builds a Recorder,
 * which turns the calls into strings; the tests move or change things, run the world and compare
 * the strings through CallsOf. As the strings stay in order of arrival, a test can check the order
 * and the number of calls as well. The calls come while the world runs, so a change shows up in
 * the lists after the next frames.
 */
#include "Things.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Physics/Colliders/SphereCollider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsLayers.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>

#include <functional>

using namespace Engine;
using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Writes down what it is told: "Begin Ground", "Exit Crate/Arm".
struct Recorder : Component {
    std::vector<std::string> calls;
    // Counts stays of contacts and of triggers together, so a test that wants one sort sets up a
    // thing that gets no others, or resets the count first.
    int stays = 0;
    // A copy of the first contact, so that its numbers can be read after the run; later contacts
    // leave it as it is.
    std::optional<Contact> first;

    void OnContactBegin(const Contact& contact) override
    {
        // The path is that of the collider's own object, so a child collider shows up as
        // "Truck/Arm" and not as the body it belongs to.
        calls.push_back("Begin " + contact.other->Object().Path());
        if (!first)
            first = contact;
    }
    void OnContactStay(const Contact&) override { stays++; }
    void OnContactEnd(const Contact& contact) override { calls.push_back("End " + contact.other->Object().Path()); }
    void OnTriggerEnter(Collider& other) override { calls.push_back("Enter " + other.Object().Path()); }
    void OnTriggerStay(Collider&) override { stays++; }
    void OnTriggerExit(Collider& other) override { calls.push_back("Exit " + other.Object().Path()); }
};

enum class Kind { Standing, Kinematic, Dynamic, Walking };

const char* Name(Kind kind)
{
    // Indexed by the value of the enumerator, so the order here must be that of Kind.
    constexpr const char* names[] = {"Standing", "Kinematic", "Dynamic", "Walking"};
    return names[static_cast<int>(kind)];
}

// A cube of 1 m without gravity, in one of the ways in which things can move.
SceneObject& Make(Kind kind, std::string name, Vector3 position, bool isTrigger)
{
    SceneObject& object = SceneObject::Create(std::move(name));
    object.SetPosition(position);
    object.AddComponent<Recorder>();
    // A walking thing gets its controller instead of a box and a body, and the controller itself
    // takes the trigger flag.
    if (kind == Kind::Walking) {
        object.AddComponent<CharacterController>().SetTrigger(isTrigger);
        return object;
    }
    object.AddComponent<BoxCollider>().SetTrigger(isTrigger);
    // A standing thing has a collider but no body; this is what sets it apart from a kinematic
    // one, which has a body that forces do not move.
    if (kind != Kind::Standing) {
        auto& body = object.AddComponent<RigidBody>();
        body.SetKinematic(kind == Kind::Kinematic);
        body.SetUsesGravity(false);
    }
    return object;
}

// Returns the live list, not a copy, so it grows with later runs. The object must have a Recorder,
// since the pointer is not checked.
const std::vector<std::string>& CallsOf(SceneObject& object)
{
    return object.GetComponent<Recorder>()->calls;
}

} // namespace

// Goes through all 4 x 4 kinds, each with the first thing solid and as a trigger, which makes 32
// worlds. The second thing is never a trigger, yet it must be told "Enter" too when the first one
// is.
TEST(Contacts, EveryPairThatCanMoveReportsToBothSides)
{
    constexpr Kind kinds[] = {Kind::Standing, Kind::Kinematic, Kind::Dynamic, Kind::Walking};
    for (const Kind own : kinds) {
        for (const Kind other : kinds) {
            for (const bool isTrigger : {false, true}) {
                SCOPED_TRACE(std::string(Name(own)) + (isTrigger ? " as a trigger with " : " with ") + Name(other));
                TestWorld world;
                SceneObject& one = Make(own, "One", {}, isTrigger);
                SceneObject& two = Make(other, "Two", {0, 0, 5}, false);
                // A whole second at 5 m apart shows that nothing is reported without a touch.
                world.Run(1s);
                EXPECT_THAT(CallsOf(one), IsEmpty());
                // Two boxes reach 0.5 m from their centres, so at 0.9 m they overlap by 0.1 m. One
                // frame has to be enough for the call.
                two.SetPosition({0, 0, 0.9f});
                world.RunFrames(1);
                // Two things without a body or controller form no pair, even when one is a trigger
                // and they overlap.
                if (own == Kind::Standing && other == Kind::Standing) {
                    EXPECT_THAT(CallsOf(one), IsEmpty());
                    continue;
                }
                const std::string call = isTrigger ? "Enter " : "Begin ";
                EXPECT_THAT(CallsOf(one), ElementsAre(call + "Two"));
                EXPECT_THAT(CallsOf(two), ElementsAre(call + "One"));
            }
        }
    }
}

TEST(Contacts, TriggersReportEachOther)
{
    TestWorld world;
    SceneObject& one = Make(Kind::Standing, "One", {}, true);
    SceneObject& two = Make(Kind::Kinematic, "Two", {0, 0, 0.5f}, true);
    // The first of the ten frames gives the enter and the other nine a stay each, hence the 9
    // below.
    world.RunFrames(10);
    EXPECT_THAT(CallsOf(one), ElementsAre("Enter Two"));
    EXPECT_EQ(one.GetComponent<Recorder>()->stays, 9);
    // The boxes now end at 0.5 and begin at 2.5, so they are clearly apart and the exit must come
    // in the very next frame.
    two.SetPosition({0, 0, 3});
    world.RunFrames(1);
    EXPECT_THAT(CallsOf(one), ElementsAre("Enter Two", "Exit Two"));
}

// A truck with an arm and a sensor drives into a wall. Each side must be told which collider it
// met, while the truck, which has the body, also gets the calls for its children. The second round
// gives the wall a child collider too, so that both sides are compounds.
TEST(Contacts, ACompoundNamesItsColliderAndCallsItsBodyOnce)
{
    for (const bool isOtherCompound : {false, true}) {
        TestWorld world;
        SceneObject& truck = Make(Kind::Dynamic, "Truck", {}, false);
        SceneObject& arm = MakeBox("Arm", {0, 0, 2}, Vector3::One(), &truck);
        arm.AddComponent<Recorder>();
        // The sensor spans z 2 to 4 and the arm 1.5 to 2.5, so they overlap from the start, and
        // the sensor reaches the wall first.
        MakeBox("Sensor", {0, 0, 3}, {2, 2, 2}, &truck).GetComponent<BoxCollider>()->SetTrigger(true);
        SceneObject& wall = Make(Kind::Kinematic, "Wall", {0, 0, 10}, false);
        if (isOtherCompound)
            MakeBox("Post", {0, 5, 10}, Vector3::One(), &wall);
        world.RunFrames(2);
        EXPECT_THAT(CallsOf(truck), IsEmpty()); // Its own sensor overlaps the arm.

        truck.GetComponent<RigidBody>()->SetVelocity({0, 0, 10});
        // The wall begins at z 9.5. At 10 m/s the sensor gets there after 5.5 m or 0.55 s and the
        // arm after 7 m or 0.7 s, so 800 ms covers both.
        world.Run(800ms);
        ASSERT_FALSE(CallsOf(wall).empty());
        // Contains with Times(1) lets other calls be in the list but demands exactly one of this
        // text.
        EXPECT_THAT(CallsOf(wall), testing::Contains("Begin Truck/Arm").Times(1));
        EXPECT_THAT(CallsOf(arm), testing::Contains("Begin Wall").Times(1));
        EXPECT_THAT(CallsOf(truck), testing::Contains("Begin Wall").Times(1));
        EXPECT_THAT(CallsOf(truck), testing::Contains("Enter Wall").Times(1));

        // Seen from the wall, so the other side is the truck and the velocity and normal point
        // along +z, the way it drives. An impulse of 10 is what it takes to stop 1 kg at 10 m/s,
        // and the point lies on the near face of the wall, 10 - 0.5 = 9.5.
        const Contact& contact = *wall.GetComponent<Recorder>()->first;
        EXPECT_EQ(contact.otherBody, truck.GetComponent<RigidBody>());
        EXPECT_EQ(contact.otherObject, &truck);
        EXPECT_NEAR(contact.relativeVelocity.z, 10, 0.1f);
        EXPECT_NEAR(contact.impulse.z, 10, 0.2f); // Of 1 kg.
        ASSERT_FALSE(contact.points.empty());
        EXPECT_NEAR(contact.points[0].normal.z, 1, 0.01f);
        EXPECT_NEAR(contact.points[0].point.z, 9.5f, 0.05f);
    }
}

// Three children share one mesh under one kinematic body, so neither the mesh nor the body tells
// them apart; the contact must find the very collider that was hit.
TEST(Contacts, TheMeshesOfAKinematicBodyAreToldApart)
{
    TestWorld world;
    auto floor = std::make_unique<Mesh>();
    // A square of 2 x 2 m made of two triangles. At x 0, 3 and 6 the squares leave gaps of 1 m, so
    // a crate lands on just one.
    floor->vertices = {{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}};
    floor->parts = {{0, 1, 2, 0, 2, 3}};
    Mesh& mesh = Resources::Keep(std::move(floor));
    SceneObject& house = SceneObject::Create("House");
    house.AddComponent<RigidBody>().SetKinematic(true);
    for (const float x : {0.0f, 3.0f, 6.0f}) {
        // The cast to int makes the name "At 3" and not "At 3.000000"; the expected path below is
        // built in the same way.
        SceneObject& storey = SceneObject::Create("At " + std::to_string(static_cast<int>(x)), &house);
        storey.SetPosition({x, 0, 0});
        storey.AddComponent<MeshCollider>().SetSharedMesh(&mesh);
    }
    // Another order than the one in which the storeys were made, so that a mix-up of indices can't
    // pass by chance.
    for (const float x : {6.0f, 0.0f, 3.0f}) {
        SceneObject& crate = MakeCrate({x, 1, 0}).Object();
        crate.AddComponent<Recorder>();
        world.Run(1s);
        EXPECT_THAT(CallsOf(crate), ElementsAre("Begin House/At " + std::to_string(static_cast<int>(x))));
    }
}

// An end or exit is reported when two things move apart, but not when one of them is switched off,
// deactivated or destroyed while they touch.
TEST(Contacts, OnlyPartingIsAnEnd)
{
    struct Case {
        const char* name;
        std::function<void(SceneObject&)> act;
        bool isEnd;
    };
    const Case cases[] = {
        {"moved away", [](SceneObject& object) { object.SetPosition({0, 0, 5}); }, true},
        {"switched off", [](SceneObject& object) { object.GetComponent<Collider>()->SetEnabled(false); }, false},
        {"deactivated", [](SceneObject& object) { object.SetActive(false); }, false},
        {"destroyed", [](SceneObject& object) { DestroyNow(&object); }, false},
    };
    for (const bool isTrigger : {false, true}) {
        for (const auto& [name, act, isEnd] : cases) {
            SCOPED_TRACE(name);
            TestWorld world;
            SceneObject& one = Make(Kind::Standing, "One", {}, isTrigger);
            SceneObject& two = Make(Kind::Kinematic, "Two", {0, 0, 0.9f}, false);
            // The touch must have begun before act, or there would be nothing to end. Its begin is
            // then cleared, so that what is left in the list comes from act alone.
            world.RunFrames(2);
            one.GetComponent<Recorder>()->calls.clear();
            // The second thing may be gone after this, so the checks read the list of the first
            // one only.
            act(two);
            world.RunFrames(5);
            if (isEnd)
                EXPECT_THAT(CallsOf(one), ElementsAre(isTrigger ? "Exit Two" : "End Two"));
            else
                EXPECT_THAT(CallsOf(one), IsEmpty());
        }
    }
}

TEST(Contacts, AColliderThatWasOffTouchesAnew)
{
    TestWorld world;
    SceneObject& pad = Make(Kind::Standing, "Pad", {}, true);
    SceneObject& crate = Make(Kind::Kinematic, "Crate", {0, 0, 0.5f}, false);
    world.RunFrames(2);
    // No frame runs between off and on, yet the pair counts as new: the pad gets a second enter
    // without an exit in between.
    crate.SetActive(false);
    crate.SetActive(true);
    world.RunFrames(1);
    EXPECT_THAT(CallsOf(pad), ElementsAre("Enter Crate", "Enter Crate"));
}

// The crate starts at rest on the ground, whose top is at y 0, and inside the pad, which spans y 0
// to 1. Once it sleeps, the ground hears no more stays, while the pad gets one in each frame.
TEST(Contacts, SleepersStayInTriggersButTheirContactsAreSilent)
{
    TestWorld world;
    SceneObject& ground = Make(Kind::Standing, "Ground", {0, -0.5f, 0}, false);
    SceneObject& pad = Make(Kind::Standing, "Pad", {0, 0.5f, 0}, true);
    RigidBody& crate = MakeCrate({0, 0.5f, 0});
    world.Run(3s);
    ASSERT_TRUE(crate.IsSleeping());
    ground.GetComponent<Recorder>()->stays = 0;
    pad.GetComponent<Recorder>()->stays = 0;
    world.RunFrames(10);
    EXPECT_EQ(ground.GetComponent<Recorder>()->stays, 0);
    EXPECT_EQ(pad.GetComponent<Recorder>()->stays, 10);
    // Falling asleep is neither an end nor a new begin, so each list still holds its first call
    // alone.
    EXPECT_THAT(CallsOf(ground), ElementsAre("Begin Crate"));
    EXPECT_THAT(CallsOf(pad), ElementsAre("Enter Crate"));
}

// Objects are destroyed from inside a contact call, while other contacts of the same step may
// still wait to be reported.
TEST(Contacts, ACallMayDestroyAnyone)
{
    struct Destroyer : Component {
        void OnContactBegin(const Contact& contact) override
        {
            // The contact is used before the component's own object goes, since the component goes
            // with it.
            DestroyNow(contact.otherObject);
            DestroyNow(&Object());
        }
    };
    TestWorld world;
    Make(Kind::Standing, "Ground", {0, -0.5f, 0}, false);
    for (const float y : {0.5f, 1.5f, 2.5f}) // The ground goes with the first, the second with the third.
        MakeCrate({0, y, 0}).Object().AddComponent<Destroyer>();
    world.Run(2s);
    // The ground and the three crates were all roots, so an empty list means that each has been
    // destroyed.
    EXPECT_TRUE(Scenes::Active().Roots().empty());
}

TEST(Contacts, PassThroughWhatTheyAreToldTo)
{
    enum class Way { None, Layers, Ignored, IgnoredUntilLater };
    for (const Way way : {Way::None, Way::Layers, Way::Ignored, Way::IgnoredUntilLater}) {
        SCOPED_TRACE(static_cast<int>(way));
        TestWorld world;
        SceneObject& ground = Make(Kind::Standing, "Ground", {0, -0.5f, 0}, false);
        SceneObject& crate = SceneObject::Create("Crate");
        crate.SetPosition({0, 1, 0});
        crate.SetLayer(way == Way::Layers ? 7 : 0);
        // Set in each round, but it matters just for Way::Layers, where the crate is on layer 7;
        // otherwise both things are on layer 0.
        PhysicsLayers::SetMeet(0, 7, false);
        auto& collider = crate.AddComponent<BoxCollider>();
        crate.AddComponent<RigidBody>();
        if (way == Way::Ignored || way == Way::IgnoredUntilLater)
            Physics::Ignore(*ground.GetComponent<Collider>(), collider);
        // The pair is named in the opposite order to Ignore, so this also shows that the order of
        // the two doesn't matter.
        if (way == Way::IgnoredUntilLater)
            Physics::StopIgnoring(collider, *ground.GetComponent<Collider>());
        world.Run(2s);
        // The table is reached through static calls and not through the world, so it is set back
        // before the next round or test.
        PhysicsLayers::SetMeet(0, 7, true);
        // A crate that passes falls about 19.6 m in 2 s, far below -5; one that is stopped rests
        // at y 0.5 and has reported its touch to the ground.
        const bool passes = way == Way::Layers || way == Way::Ignored;
        EXPECT_EQ(crate.Position().y < -5, passes);
        EXPECT_EQ(CallsOf(ground).empty(), passes);
    }
}
