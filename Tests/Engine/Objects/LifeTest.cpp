/*
 * Checks which calls a component receives, and in what order, as objects are activated, run,
 * disabled, moved and destroyed. Probe writes each call as "name.call" into one static list, which
 * the fixture clears before each test and TakeCalls empties again. A test can hang its own code on
 * a call through Probe's inside map. The expected lists depend on the order in which objects are
 * made and on how many frames are run.
 */
#include "Engine/Objects/Scene.h"
#include "Probe.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <stdexcept>

using testing::ElementsAre;

namespace {

struct Life : testing::Test {
    TestWorld world;
    Life() { Probe::calls.clear(); }

    // Not active yet, so that a test can prepare it.
    static Probe& Sleeping(const std::string& name, SceneObject* parent = nullptr)
    {
        SceneObject& object = SceneObject::Create(name, parent);
        object.SetActive(false);
        return object.AddComponent<Probe>();
    }
};

// Its CallOrder of -1 puts it ahead of the Probes in each phase of a frame, although the test adds
// it last.
struct First : Component {
    static constexpr int CallOrder = -1;
    void OnPhysicsStep() override { Probe::calls.push_back("first.step"); }
    void OnUpdate() override { Probe::calls.push_back("first.update"); }
};

} // namespace

TEST_F(Life, CallsComeInTheirOrder)
{
    Probe& parent = Sleeping("Parent");
    SceneObject::Create("Child", &parent.Object()).AddComponent<Probe>();
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre());

    parent.Object().SetActive(true);
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre("Parent.wake", "Parent.enabled", "Child.wake", "Child.enabled"));
    SceneObject::Create("Late").AddComponent<First>();

    // Each phase runs through all objects before the next one begins, so both starts come before
    // the first step.
    world.RunFrames(1);
    EXPECT_THAT(Probe::TakeCalls(),
        ElementsAre("Parent.start", "Child.start", "first.step", "Parent.step", "Child.step", "first.update",
            "Parent.update", "Child.update", "Parent.late", "Child.late"));

    // The parent's component is disabled first, so switching the object off and on afterwards
    // reaches only the child. Neither wakes a second time.
    parent.SetEnabled(false);
    parent.Object().SetActive(false);
    parent.Object().SetActive(true);
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre("Parent.disabled", "Child.disabled", "Child.enabled"));

    // Nothing is called right away. The frame is still played in full for the child, and the end
    // follows: first the disabling, then the destruction from parent to child. Parent.disabled is
    // absent because that component was already disabled.
    Destroy(&parent.Object());
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre());
    world.RunFrames(1);
    EXPECT_THAT(Probe::TakeCalls(),
        ElementsAre("first.step", "Child.step", "first.update", "Child.update", "Child.late", "Child.disabled",
            "Parent.destroyed", "Child.destroyed"));
}

TEST_F(Life, DisabledComponentWakesButStartsOnlyOnceEnabled)
{
    Probe& probe = Sleeping("Thing");
    probe.SetEnabled(false);
    probe.Object().SetActive(true);
    world.RunFrames(2);
    // Waking needs only an active object. The start waits until the component is enabled as well,
    // however many frames pass.
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre("Thing.wake"));
    probe.SetEnabled(true);
    world.RunFrames(1);
    EXPECT_THAT(
        Probe::TakeCalls(), ElementsAre("Thing.enabled", "Thing.start", "Thing.step", "Thing.update", "Thing.late"));
}

TEST_F(Life, ComponentsFindEachOtherWhileTheyWake)
{
    Probe& parent = Sleeping("Parent");
    SceneObject& child = SceneObject::Create("Child", &parent.Object());
    child.AddComponent<First>();
    parent.inside["wake"] = [&] {
        EXPECT_TRUE(parent.Object().GetComponentInChildren<First>());
        EXPECT_TRUE(Engine::Scenes::FindFirst<First>());
        // What is added below an object that still sleeps waits for its parent.
        SceneObject::Create("Grandchild", &child).AddComponent<Probe>();
        child.AddComponent<Probe>();
        // Only Parent.wake has been noted so far, so the two Probes just added have not been
        // called yet. Later they follow the tree, with Child before Grandchild, although
        // Grandchild's was added first.
        EXPECT_EQ(Probe::calls.size(), 1u);
    };
    parent.Object().SetActive(true);
    EXPECT_THAT(Probe::TakeCalls(),
        ElementsAre(
            "Parent.wake", "Parent.enabled", "Child.wake", "Child.enabled", "Grandchild.wake", "Grandchild.enabled"));
}

// Whatever a call does to its own surroundings, the others go on and nothing is called after its end.
TEST_F(Life, ThingsEndInsideTheirOwnCalls)
{
    world.ExpectProblem("on purpose");
    using Act = std::function<void(Probe&)>;
    const std::pair<const char*, Act> acts[] = {
        {"destroys its component now", [](Probe& self) { DestroyNow(&self); }},
        {"destroys its object now", [](Probe& self) { DestroyNow(&self.Object()); }},
        {"destroys its object", [](Probe& self) { Destroy(&self.Object()); }},
        {"destroys its parent now", [](Probe& self) { DestroyNow(self.Object().Parent()); }},
        {"destroys the component before it now", [](Probe& self) { DestroyNow(self.Object().GetComponent<Probe>()); }},
        {"switches its object off", [](Probe& self) { self.Object().SetActive(false); }},
        {"switches its object off and on",
            [](Probe& self) {
                // Switching causes further calls on this same Probe. Without the clearing, an act
                // in "enabled" would switch the object on again and so call itself without end.
                self.inside.clear();
                self.Object().SetActive(false);
                self.Object().SetActive(true);
            }},
        {"leaves its parent", [](Probe& self) { self.Object().SetParent(nullptr); }},
        {"throws", [](Probe&) { throw std::runtime_error("on purpose"); }},
    };
    // Nine acts in eight calls make 72 rounds. Each round builds its own objects and removes them
    // at the end, since the lookups by name must not find those of an earlier round.
    for (const auto& [what, act] : acts) {
        for (const std::string call : {"wake", "enabled", "start", "step", "update", "late", "disabled", "destroyed"}) {
            SCOPED_TRACE("A component " + std::string(what) + " in its call \"" + call + "\"");
            Probe::calls.clear();
            SceneObject& root = SceneObject::Create("Root");
            root.SetActive(false);
            Ref<SceneObject> object = SceneObject::Create("Object", &root);
            object->AddComponent<Probe>();
            // The acting Probe is the middle one of three, so it has a neighbour on either side
            // that may be skipped or called wrongly when it goes.
            Ref<Probe> self = object->AddComponent<Probe>();
            object->AddComponent<Probe>();
            SceneObject::Create("Sibling", &root).AddComponent<Probe>();
            SceneObject& bystander = SceneObject::Create("Bystander");
            bystander.AddComponent<Probe>();
            // A call such as "update" comes again in later frames, so the act runs only while the
            // component exists and still has a parent. Some acts use that parent, and one removes
            // it.
            self->inside[call] = [&, act = act] {
                if (self && self->Object().Parent())
                    act(*self);
            };

            root.SetActive(true);
            world.RunFrames(2);
            // Brings about the "disabled" and "destroyed" calls in rounds where the act has not
            // ended the component already, so that acts hung on those calls get their turn.
            if (self)
                self->SetEnabled(false);
            if (object)
                DestroyNow(object.Get());
            world.RunFrames(2);
            EXPECT_FALSE(object);
            EXPECT_FALSE(self);
            // Two runs of two frames give 4 updates, whatever happened in the other tree.
            EXPECT_EQ(Probe::Count("Bystander.update"), 4);
            // Whatever has woken must be destroyed exactly once, and each enabling needs its
            // disabling, even when an act cut the sequence short.
            EXPECT_EQ(Probe::Count("Object.wake"), Probe::Count("Object.destroyed"));
            EXPECT_EQ(Probe::Count("Object.enabled"), Probe::Count("Object.disabled"));
            // The sibling is gone when the act destroyed their common parent. Otherwise it must
            // not have missed a frame.
            if (Engine::Scenes::FindObject("Sibling"))
                EXPECT_EQ(Probe::Count("Sibling.update"), 4);
            DestroyNow(Engine::Scenes::FindObject("Root"));
            DestroyNow(&bystander);
        }
    }
}

TEST_F(Life, DestructionWaitsForTheEndOfTheFrame)
{
    Probe& probe = Sleeping("Thing");
    Ref<Probe> reference = probe;
    probe.Object().SetActive(true);
    // A frame lasts 0.02 seconds here, so the object goes at the end of the fourth, while the
    // component destroyed below already goes at the end of the third.
    Destroy(&probe.Object(), 0.08f);
    world.RunFrames(2);
    EXPECT_TRUE(reference);
    Destroy(&probe);
    // Asking twice must still give only one "destroyed" call.
    Destroy(&probe);
    EXPECT_TRUE(reference);
    world.RunFrames(1);
    EXPECT_FALSE(reference);
    EXPECT_EQ(Probe::Count("Thing.destroyed"), 1);
    EXPECT_TRUE(Engine::Scenes::FindObject("Thing"));
    world.RunFrames(1);
    EXPECT_FALSE(Engine::Scenes::FindObject("Thing"));
}

TEST_F(Life, DelayedCallsComeOnceRepeatedAndNotAtAll)
{
    struct Alarm : Component {
        int rings = 0;
        void Ring() { rings++; }
    };
    auto& alarm = SceneObject::Create("Alarm").AddComponent<Alarm>();
    alarm.CallLater(&Alarm::Ring, 0.1f);
    // Delayed calls go on for an inactive object. At 0.02 seconds a frame, 0.1 seconds are up in
    // the fifth frame and not in the fourth.
    alarm.Object().SetActive(false);
    world.RunFrames(4);
    EXPECT_EQ(alarm.rings, 0);
    EXPECT_TRUE(alarm.IsCallPending(&Alarm::Ring));
    world.RunFrames(1);
    EXPECT_EQ(alarm.rings, 1);
    EXPECT_FALSE(alarm.IsCallPending(&Alarm::Ring));

    // First after 0.02 seconds, then every 0.04: it rings in frames 1, 3 and 5, which brings the
    // count from 1 to 4.
    alarm.CallLater(&Alarm::Ring, 0.02f, 0.04f);
    world.RunFrames(5);
    EXPECT_EQ(alarm.rings, 4);
    alarm.CancelCall(&Alarm::Ring);
    world.RunFrames(5);
    EXPECT_EQ(alarm.rings, 4);

    alarm.CallLater(&Alarm::Ring, 0.02f);
    // The call is still pending when its component ends, and the frames after that must not make
    // it.
    DestroyNow(&alarm);
    world.RunFrames(2);
}

TEST_F(Life, ObjectsMoveBetweenParents)
{
    SceneObject& parent = SceneObject::Create("Parent");
    parent.SetPose({10, 0, 0}, Quaternion::Euler(0, 90, 0));
    parent.SetLocalScale({2, 2, 2});
    Probe& probe = Sleeping("Thing", &parent);
    SceneObject& thing = probe.Object();
    thing.SetActive(true);
    thing.SetLocalPosition({0, 0, 1});
    // The local (0, 0, 1) is doubled by the scale to (0, 0, 2), turned by 90 degrees to (2, 0, 0)
    // and added to the parent's (10, 0, 0).
    EXPECT_NEAR(Distance(thing.Position(), {12, 0, 0}), 0, 1e-5f);

    parent.SetActive(false);
    Probe::calls.clear();
    // Leaving the inactive parent makes the object active again. Its world pose must already be
    // restored when "enabled" is called.
    probe.inside["enabled"] = [&] { EXPECT_NEAR(Distance(thing.Position(), {12, 0, 0}), 0, 1e-5f); };
    thing.SetParent(nullptr);
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre("Thing.enabled"));
    EXPECT_NEAR(Distance(thing.LocalScale(), {2, 2, 2}), 0, 1e-5f);
    EXPECT_NEAR(thing.EulerAngles().y, 90, 1e-3f);

    // Keeps the local numbers instead of the world pose, so the former world position (12, 0, 0)
    // now counts from the parent.
    thing.SetParent(&parent, Engine::KeepPose::Local);
    EXPECT_NEAR(Distance(thing.LocalPosition(), {12, 0, 0}), 0, 1e-5f);
    // The thing is already a child of parent, so this would close a circle. It is logged and
    // refused.
    parent.SetParent(&thing);
    EXPECT_TRUE(world.HasLogged("cannot become a child"));
    EXPECT_EQ(parent.Parent(), nullptr);

    SceneObject::Create("Second", &parent);
    // There are only two children, so 5 is cut down to the last index, 1.
    thing.SetSiblingIndex(5);
    EXPECT_EQ(thing.SiblingIndex(), 1);
    EXPECT_EQ(parent.Find("Second")->SiblingIndex(), 0);
}
