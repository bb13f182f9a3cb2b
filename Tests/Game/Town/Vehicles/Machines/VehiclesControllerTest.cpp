/*
 * Checks which vehicle the controller offers for each job and when a vehicle shows its pads for
 * buying and boarding. Each test builds its own yard, parks vehicles in it and then changes what
 * they depend on: ownership in the shared catalogue records, the current mission, a pause or the
 * activity of an object. The controller is asked straight after such a change, while the pads are
 * given a little over a second of yard time before they are read.
 */
#include "MachineYard.h"

#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

TEST(VehiclesController, PicksTheBestOwnedVehicleForEachJob)
{
    MachineYard yard;
    auto& level = SceneObject::Create("Level").AddComponent<VehiclesController>();
    EXPECT_FALSE(level.GetUnlockedDemolitionVehicle());
    float x = 0;
    // The first vehicle stands at x = 10, the next at 20 and so on, so none overlaps another.
    const auto park = [&](const char* name) { return &yard.Park(name, {x += 10, 0, 0}); };
    VehicleDriver* crawler = park("Crawler");
    VehicleDriver* excavator = park("Excavator");
    park("SkidSteer");
    VehicleDriver* secondSkidSteer = park("SkidSteer");
    VehicleDriver* hauler = park("Hauler");
    VehicleDriver* tipper = park("Tipper");
    VehicleDriver* roller = park("RoadRoller");
    yard.RunFrames(1);
    // The test has marked nothing as bought yet, so the larger machines are passed over although
    // they are parked too. Of two equal vehicles the one parked later is expected.
    EXPECT_EQ(level.GetUnlockedDemolitionVehicle(), secondSkidSteer);
    EXPECT_EQ(level.GetUnlockedTransportVehicle(), tipper);

    // The roller's record is the one set to not bought, yet the roller is still expected below.
    // Its name is spelt differently in each place: "Road Roller" in the record, "RoadRoller" for
    // parking and "Roller" for the lookup.
    for (const VehicleParameter* record : VehicleCatalogue::GetAllVehicles())
        record->SetIsBought(record->keyHashName != "Road Roller");
    EXPECT_EQ(level.GetUnlockedDemolitionVehicle(), excavator);
    EXPECT_EQ(level.GetUnlockedMiningVehicle(), excavator);
    EXPECT_EQ(level.GetUnlockedBulldozerVehicle(), crawler);
    EXPECT_EQ(level.GetUnlockedTransportVehicle(), hauler);
    EXPECT_EQ(level.GetUnlockedRoadrollerVehicle(), roller);

    // The inactive hauler gives way to the tipper. The crawler is inactive too, but once the
    // excavator is gone it is still expected ahead of the active skid steers.
    hauler->Object().SetActive(false);
    crawler->Object().SetActive(false);
    DestroyNow(&excavator->Object());
    EXPECT_EQ(level.GetUnlockedTransportVehicle(), tipper);
    EXPECT_EQ(level.GetUnlockedDemolitionVehicle(), crawler);
    EXPECT_FALSE(level.GetCurrentVehicle());
    Player::Instance->SetInsideVehicle(*level.GetVehicleDriver("Roller"));
    EXPECT_EQ(level.GetCurrentVehicle(), roller);
}

TEST(VehicleStats, ShowsItsPadsWhenTheirTimeHasCome)
{
    MachineYard yard;
    auto& missions = SceneObject::Create("Missions").AddComponent<MissionController>();
    VehicleStats& crawler = *yard.Park("Crawler").vehicleStats;
    VehicleStats& hauler = *yard.Park("Hauler", {10, 0, 0}).vehicleStats;
    hauler.allowBuyUntilOtherBought = crawler;
    // Joins the names of the visible pads, so comparing with "get in" also proves that the buy pad
    // is hidden.
    const auto shown = [&](const VehicleStats& stats) {
        yard.Run(1.1s);
        return std::string(stats.buyButton->IsActiveInTree() ? "buy" : "")
            + (stats.getInButton->IsActiveInTree() ? "get in" : "");
    };
    // Missions 2 and 3 test the border from both sides: the crawler's buy pad must be absent in
    // one and present in the other.
    missions.SetCurrentMission(2);
    EXPECT_EQ(shown(crawler), "");
    missions.SetCurrentMission(3);
    EXPECT_EQ(shown(crawler), "buy");
    // The hauler waits for the crawler's purchase, not only for the mission.
    EXPECT_EQ(shown(hauler), "");
    EXPECT_TRUE(crawler.usageIcons->IsActive() && !hauler.usageIcons->IsActive());
    crawler.vehicleParameter->SetIsBought(true);
    EXPECT_EQ(shown(crawler), "get in");
    EXPECT_EQ(shown(hauler), "buy");
    EXPECT_TRUE(hauler.usageIcons->IsActive());
    Engine::Hold pause;
    pause.Take(GameManager::Pause());
    EXPECT_EQ(shown(crawler), "");
    pause.LetGo();
    // Switching the vehicle off and on must not lose the pad it had earned.
    crawler.Object().SetActive(false);
    crawler.Object().SetActive(true);
    EXPECT_EQ(shown(crawler), "get in");
}

TEST(VehicleStats, WhatWasPaidForCanBeBoardedBeforeItsTime)
{
    MachineYard yard;
    SceneObject::Create("Missions").AddComponent<MissionController>();
    VehicleStats& tipper = *yard.Park("Tipper").vehicleStats;
    VehicleStats& excavator = *yard.Park("Excavator", {10, 0, 0}).vehicleStats;
    VehicleStats& hauler = *yard.Park("Hauler", {20, 0, 0}).vehicleStats;
    hauler.allowBuyUntilOtherBought = excavator;
    // The excavator stays unbought throughout the loop, so the hauler's own purchase alone must
    // bring its pad.
    for (const bool isBought : {false, true}) {
        hauler.vehicleParameter->SetIsBought(isBought);
        yard.Run(1.1s);
        EXPECT_EQ(hauler.getInButton->IsActiveInTree(), isBought);
        EXPECT_EQ(hauler.usageIcons->IsActive(), isBought);
    }
    excavator.vehicleParameter->SetIsBought(true);
    yard.Run(1.1s);
    EXPECT_TRUE(excavator.getInButton->IsActiveInTree());
    // Being unlocked is not enough here: the tipper was never bought in this test, and its pads
    // stay hidden.
    EXPECT_TRUE(tipper.IsUnlocked());
    EXPECT_FALSE(tipper.vehicleButtons->IsActive()) << "What is free waits for its mission.";
}
