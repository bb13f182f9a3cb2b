/*
 * Lets a building or the parts of a job appear where the player or a vehicle stands, and checks
 * that they are set down beside it. The usual course is to place somebody in the middle, run two
 * frames, let the shed appear through Appear, and run on until everything has settled. IsOutside
 * then judges the place. The last test does not call for room itself but expects it when a mission
 * starts or a building is finished.
 */
#include "Game/Town/Shell/Placement/MakeRoom.h"

#include "Engine/Objects/Scene.h"
#include "Game/Missions/Construction/ConstructionBuildingController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Damage/ExplodedVehicle.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Town/Vehicles/Machines/MachineYard.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// A shed that appears round whoever stands in the middle.
SceneObject& Appear(MachineYard& yard)
{
    // The shed has to be in the world first, as room is made around the object that is passed in.
    SceneObject& shed = yard.Spawn("Sites/Shed");
    MakeRoomFor(shed);
    return shed;
}

bool IsOutside(const SceneObject& object)
{
    const Vector3 place = object.Position();
    // More than 3 from the middle along x or z is beside the shed; the height rules out a place on
    // its roof.
    return std::max(std::abs(place.x), std::abs(place.z)) > 3 && std::abs(place.y) < 1;
}

} // namespace

TEST(MakeRoom, SetsDownBesideItWhoeverStoodThere)
{
    MachineYard yard;
    Player::Instance->Teleport({0.5f, 0.05f, 0});
    const VehicleDriver& left = yard.Park("Tipper", {0, 0, 1});
    yard.RunFrames(2);
    Appear(yard);
    yard.Run(1s);
    EXPECT_TRUE(IsOutside(Player::Instance->Object()));
    EXPECT_TRUE(IsOutside(left.Object()));
    // Both have to leave the same spot, and must not be put into one another.
    EXPECT_GT(Distance(left.Object().Position(), Player::Instance->Object().Position()), 1.5f);
}

TEST(MakeRoom, SetsAMachineDownOnTheGroundAndNotOnAContainer)
{
    MachineYard yard;
    SceneObject& container = SceneObject::Create("Container");
    // With its centre at 1.25 and a height of 2.5 the container stands on the ground, from z = 7
    // to 15, near the tipper's way out. A tipper set on top would be at 2.5 and not near 0.
    container.SetPosition({0, 1.25f, 11});
    container.AddComponent<BoxCollider>().SetSize({12, 2.5f, 8});
    const SceneObject& tipper = yard.Park("Tipper", {0, 0, 1}).Object();
    yard.RunFrames(2);
    Appear(yard);
    yard.Run(1s);
    EXPECT_TRUE(IsOutside(tipper));
    EXPECT_NEAR(tipper.Position().y, 0, 0.06f);
}

TEST(MakeRoom, SetsHimDownBesideTheBarrelsOfAJob)
{
    MachineYard yard;
    Player::Instance->Teleport({10, 0.05f, 0});
    yard.RunFrames(2);
    SceneObject& job = SceneObject::Create("Job");
    for (const float x : {10.0f, -10.0f})
        yard.Spawn("Props/ExplosiveBarrel", {x, 0, 0}).SetParent(&job);
    // The barrels are 20 apart and he stands at one of them. Room is made for each part, so he
    // ends up 0.9 to 2.1 from that barrel and not beyond the whole job.
    MakeRoomForPartsOf(job);
    yard.Run(0.5s);
    EXPECT_NEAR(Distance(Player::Instance->Object().Position(), {10, 0, 0}), 1.5f, 0.6f);
    EXPECT_FALSE(Player::Instance->healthModule->isDeath);
}

TEST(MakeRoom, TakesTheDriverAlong)
{
    MachineYard yard;
    const VehicleDriver& machine = yard.Board("SkidSteer");
    Appear(yard);
    yard.Run(1s);
    EXPECT_TRUE(IsOutside(machine.Object()));
    EXPECT_TRUE(machine.isDriverInside());
    const Vector3 before = machine.Object().Position();
    // Driving off shows that the machine still obeys its driver after the move.
    yard.Hold({Key::S}, 2s);
    EXPECT_GT(Distance(machine.Object().Position(), before), 1);
}

TEST(MakeRoom, TakesAwayTheWreckThatLiesThereAndNoOther)
{
    MachineYard yard;
    for (const float x : {0.0f, 20.0f})
        yard.Spawn("Vehicles/Cars/Hatchback", {x, 0, 0}).GetComponent<VehicleHealth>()->DestroyVehicle();
    // Gives both cars time to turn into wrecks before the shed appears over the first.
    yard.Run(3s);
    Appear(yard);
    yard.RunFrames(1);
    const auto left = Scenes::FindAll<ExplodedVehicle>();
    // Stops the test here if the count is wrong, because front() of an empty list is undefined.
    ASSERT_EQ(left.size(), 1);
    EXPECT_EQ(left.front()->Object().Position().x, 20);
}

TEST(MakeRoom, SetsHimDownBesideAHouseThatComesWithItsMissionOrIsFinishedByItsScene)
{
    for (const bool isFinished : {false, true}) {
        SCOPED_TRACE(isFinished);
        MachineYard yard;
        auto& missions = SceneObject::Create("Missions").AddComponent<MissionController>();
        const SceneObject& place = yard.Spawn(isFinished ? "Sites/BuildEdnasHouse" : "Sites/Shed");
        // Null for the shed, which decides both branches below: a construction site is finished by
        // a call, a shed comes with the mission's event.
        auto* site = place.GetComponentInChildren<ConstructionBuildingController>(true);
        if (site)
            site->EnableConstruction();
        else
            place.GetComponent<DemolitionBuilding>()->disableGOUntilMission = 0;
        yard.RunFrames(2);
        // He steps into the middle before the building is there, so that its appearance has to
        // move him.
        Player::Instance->Teleport({0.5f, 0.05f, 0});
        yard.RunFrames(2);
        missions.SetCurrentMission(1);
        if (site)
            site->CompleteBuilding();
        else
            MissionController::OnMissionActivatedEvent().Raise(1);
        yard.Run(1s);
        EXPECT_TRUE(IsOutside(Player::Instance->Object()));
    }
}
