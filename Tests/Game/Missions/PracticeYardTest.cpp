/*
 * Plays the sample yard by moving the tipper from place to place and waiting there: the player is
 * seated by standing on a pad, the hold fills at the destroyed shed, empties at the dump and fills
 * again at the warehouse. The steps build on each other, so a failed one spoils those after it.
 */
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/Ground/BulldozerGround.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(PracticeYard, APadSeatsThePlayerAndBothHaulsAreOpenWithoutAStory)
{
    GameWorld world("Samples/Jobs");
    world.Run(5s);
    EXPECT_TRUE(Scenes::FindObject("Heap Site")->GetComponent<BulldozerGround>()->IsBulldozerGroundActive());

    auto& tipper = *Scenes::FindObject("Tipper")->GetComponent<VehicleDriver>();
    // Standing there is enough: the ring shows after one second, and he sits inside after 2.5.
    Player::Instance->SetPositionAndRotation(tipper.Object().Find("Pads")->Position(), {});
    world.Run(1s);
    EXPECT_TRUE(Scenes::FindObject("GameplayWindow")->Find("Hold")->IsActiveInTree()) << "The ring fills.";
    world.Run(1.5s);
    ASSERT_TRUE(tipper.isDriverInside());

    TransportingVehicleController& hold = *tipper.transportingVehicleController;
    Scenes::FindObject("Shed")->GetComponent<DemolitionBuilding>()->DestroyAll();
    tipper.SetPositionAndRotation({-6, 0, 0}, {});
    world.Run(6s);
    EXPECT_TRUE(hold.IsFull());
    tipper.SetPositionAndRotation({-17.5f, 0, -38}, {});
    world.Run(7s);
    // An empty hold proves that the later load comes from the warehouse.
    EXPECT_TRUE(hold.IsEmpty());

    tipper.SetPositionAndRotation(WarehouseController::Ins->TargetPosition().Flat(), {});
    world.Run(6s);
    EXPECT_EQ(hold.currentCargoType, CargoKinds::BuildingMaterials);
    EXPECT_TRUE(hold.IsFull());
}
