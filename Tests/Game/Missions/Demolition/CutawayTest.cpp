/*
 * Checks which parts of a building the camera hides to keep its target in view. A building has one
 * mesh for all its blocks and a renderer on each block; the tests look at which of them are
 * enabled after the camera has had time to settle. They cover a machine under a roof, an eye
 * inside the walls and a building stored as demolished.
 */
#include "Engine/Render/Renderer.h"
#include "Engine/Store/Preferences.h"
#include "Game/Missions/Demolition/DemolitionBuildingPart.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(Cutaway, OpensTheRoofOverAMachineAndClosesItAgain)
{
    GameWorld world("FlatGround");
    const SceneObject& shed = world.Spawn("Sites/Shed");
    SceneObject& machine = SceneObject::Create("Machine");
    auto& camera = SceneObject::Create("Camera").AddComponent<CameraFollow>();
    camera.SetTarget(&machine);
    camera.height = 8;
    // One mesh stands for all blocks while none is missing.
    const MeshRenderer& whole = *shed.Find("Blocks")->GetComponent<MeshRenderer>();
    // While the single mesh is on, the blocks' own renderers tell nothing about what is seen, so
    // the count is 0. Only once it is off do they decide.
    const auto blocksOutOfSight = [&] {
        return whole.IsEnabled()
            ? 0
            : std::ranges::count_if(shed.GetComponentsInChildren<DemolitionBuildingPart>(),
                  [](const auto* part) { return !part->Object().template GetComponent<MeshRenderer>()->IsEnabled(); });
    };

    world.Run(2s);
    EXPECT_GT(blocksOutOfSight(), 3);
    EXPECT_LT(blocksOutOfSight(), 100);
    machine.SetPosition({0, 0, -30});
    world.Run(2s);
    EXPECT_TRUE(whole.IsEnabled());
    // One loose block is enough to rule out the single mesh, even with the machine far away. The
    // blocks then show one by one, and none of them may be hidden.
    shed.GetComponentInChildren<DemolitionBuildingPart>()->Free();
    world.RunFrames(1);
    EXPECT_FALSE(whole.IsEnabled());
    EXPECT_EQ(blocksOutOfSight(), 0);
}

TEST(Cutaway, LeavesNothingBeforeAnEyeThatIsInTheBuilding)
{
    GameWorld world("FlatGround");
    const SceneObject& house = world.Spawn("Sites/HouseTall");
    auto& camera = SceneObject::Create("Camera").AddComponent<CameraFollow>();
    camera.SetTarget(&SceneObject::Create("Machine"));
    camera.distance = 3;
    camera.height = 7;
    world.Run(2s);
    const SceneObject& eye = camera.Object();
    for (const auto* part : house.GetComponentsInChildren<DemolitionBuildingPart>()) {
        const Vector3 place = eye.ToLocal(part->Object().Position());
        // Counts blocks ahead of the eye and nearer than three metres; those behind it or farther
        // off may stay visible.
        const bool fillsThePicture = place.z > 0.5f && place.Length() < 3;
        EXPECT_FALSE(fillsThePicture && part->Object().GetComponent<MeshRenderer>()->IsEnabled()) << place.Length();
    }
}

TEST(Cutaway, ShowsNothingOfAHouseThatHadFallenBefore)
{
    GameWorld world("FlatGround");
    // Stored before the shed is spawned, because it reads its step as it wakes.
    Preferences::SetText("DemolitionCurrentStep Shed", "demolished");
    const SceneObject& shed = world.Spawn("Sites/Shed");
    world.Run(1s);
    EXPECT_FALSE(shed.Find("Blocks")->GetComponent<MeshRenderer>()->IsEnabled());
}
