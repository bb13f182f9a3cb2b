/*
 * Clones objects whose components hold references, owned notes and containers, and checks where
 * the copies point. Types registered with Engine::Types tell Clone which fields to carry over, so
 * each test describes its types before cloning. References into the cloned tree must move to the
 * copy, and references out of it must stay as they are.
 */
#include "Engine/Types/Types.h"
#include "Probe.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <optional>

using testing::ElementsAre;

namespace {

struct Note {
    Ref<SceneObject> about;
};

struct Door : Probe {
    std::vector<Ref<SceneObject>> hinges;
    Ref<Door> twin;
    Ref<SceneObject> house;
    std::unique_ptr<Note> note;
    std::vector<std::unique_ptr<Note>> notes;
    int knocks = 0;
};

// Component is named as the base although Door derives from Probe, so nothing that Probe itself
// holds is described here. NotAuthored keeps knocks out of the clone, which starts at its initial
// 0 instead of the original's 3.
void DescribeDoor(Engine::Types& types)
{
    types.Add<Note>("TestNote").Field("about", &Note::about);
    types.Add<Door>("TestDoor")
        .Base<Component>()
        .Field("hinges", &Door::hinges)
        .Field("twin", &Door::twin)
        .Field("house", &Door::house)
        .Field("note", &Door::note)
        .Field("notes", &Door::notes)
        .Field("knocks", &Door::knocks, Engine::NotAuthored());
}

} // namespace

TEST(Clone, PointsInsideToTheCopiesAndKeepsWhatLeadsOutside)
{
    TestWorld world;
    DescribeDoor(Engine::Types::Registry());
    SceneObject& house = SceneObject::Create("House");
    SceneObject& gate = SceneObject::Create("Gate");
    SceneObject& hinge = SceneObject::Create("Hinge", &gate);
    Door& door = gate.AddComponent<Door>();
    Door& twin = hinge.AddComponent<Door>();
    // One reference of each kind: into the cloned tree, out of it, and empty.
    door.hinges = {hinge, house, nullptr};
    door.twin = twin;
    door.house = house;
    door.note = std::make_unique<Note>(Note{gate});
    door.notes.push_back(std::make_unique<Note>(Note{hinge}));
    door.knocks = 3;
    twin.SetEnabled(false);
    hinge.SetLocalPosition({0, 1, 0});

    SceneObject& copy = Clone(gate, {.nameSuffix = " (2)"});
    const Door& copied = *copy.GetComponent<Door>();
    SceneObject* copiedHinge = copy.Find("Hinge");
    EXPECT_EQ(copy.Name(), "Gate (2)");
    EXPECT_THAT(copied.hinges, ElementsAre(copiedHinge, &house, nullptr));
    EXPECT_EQ(copied.twin, copiedHinge->GetComponent<Door>());
    EXPECT_FALSE(copied.twin->IsEnabled());
    EXPECT_EQ(copied.house, &house);
    EXPECT_EQ(copied.note->about, &copy);
    EXPECT_EQ(copied.notes[0]->about, copiedHinge);
    EXPECT_EQ(copied.knocks, 0);
    // The original's note must not be redirected along with the copy's.
    EXPECT_EQ(door.note->about, &gate);
}

TEST(Clone, OfAnInactiveObjectSleepsUntilItIsSwitchedOn)
{
    TestWorld world;
    // Probe has no description in this test, so cloning it logs a problem, yet the copy still gets
    // its component, as the calls at the end show.
    world.ExpectProblem("is not described");
    Probe::calls.clear();
    SceneObject& original = SceneObject::Create("Lamp");
    original.SetActive(false);
    original.AddComponent<Probe>();
    SceneObject& copy = Clone(original);
    world.RunFrames(1);
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre());
    copy.SetActive(true);
    // Both calls come from SetActive itself, without another frame.
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre("Lamp.wake", "Lamp.enabled"));
}

TEST(Clone, CopiesWhatPointersHoldAtAnyDepth)
{
    // A plain copy of this struct would leave the original and the clone with one common Note.
    struct SharingStep {
        std::shared_ptr<Note> note;
    };
    // The unique_ptr makes this struct impossible to copy, so a clone needs a newly made Note.
    struct OwningStep {
        std::unique_ptr<Note> note;
    };
    struct Plan : Component {
        std::vector<SharingStep> shared;
        std::map<int, OwningStep> owned;
        std::optional<SharingStep> last;
        // Described like the other fields, but Clone can only report it. The remaining fields must
        // still arrive.
        Engine::Event<> uncopyable;
    };
    TestWorld world;
    Engine::Types& types = Engine::Types::Registry();
    DescribeDoor(types);
    types.Add<SharingStep>("TestSharingStep").Field("note", &SharingStep::note);
    types.Add<OwningStep>("TestOwningStep").Field("note", &OwningStep::note);
    types.Add<Plan>("TestPlan")
        .Base<Component>()
        .Field("shared", &Plan::shared)
        .Field("owned", &Plan::owned)
        .Field("last", &Plan::last)
        .Field("uncopyable", &Plan::uncopyable);
    SceneObject& original = SceneObject::Create("Plan");
    Plan& plan = original.AddComponent<Plan>();
    plan.shared.push_back({std::make_shared<Note>(Note{original})});
    plan.owned[7].note = std::make_unique<Note>(Note{original});
    plan.last = SharingStep{std::make_shared<Note>(Note{original})};

    // Checking the original too proves that the notes are separate: in a common Note, about could
    // match only one of the two objects.
    for (SceneObject* object : {&Clone(original), &original}) {
        const Plan& own = *object->GetComponent<Plan>();
        EXPECT_EQ(own.shared.at(0).note->about, object);
        EXPECT_EQ(own.owned.at(7).note->about, object);
        EXPECT_EQ(own.last.value().note->about, object);
    }
    EXPECT_THAT(world.TakeProblems(), ElementsAre("The field \"uncopyable\" of TestPlan cannot be cloned."));
}
