#include "Engine/Types/Types.h"
#include "Probe.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <memory>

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
    EXPECT_EQ(door.note->about, &gate);
}

TEST(Clone, OfAnInactiveObjectSleepsUntilItIsSwitchedOn)
{
    TestWorld world;
    Probe::calls.clear();
    SceneObject& original = SceneObject::Create("Lamp");
    original.SetActive(false);
    original.AddComponent<Probe>();
    SceneObject& copy = Clone(original);
    world.RunFrames(1);
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre());
    copy.SetActive(true);
    EXPECT_THAT(Probe::TakeCalls(), ElementsAre("Lamp.wake", "Lamp.enabled"));
}
