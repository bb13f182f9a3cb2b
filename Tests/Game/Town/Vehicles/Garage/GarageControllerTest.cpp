/*
 * Buys and recalls cars through the static calls and events of VehicleCatalogue and checks where
 * the player and the parked cars end up in a spawned garage. A test starts from a Dealer, which
 * fills the wallet, and then reads the outcome from the garage's indexed lists. Index 0 stands for
 * the Hatchback and index 1 for the Coupe in all of those lists. A car in a bay can be replaced by
 * a new instance, so Car looks it up afresh, and a test that must follow one particular instance
 * keeps a Ref to it.
 */
#include "Game/Town/Vehicles/Garage/GarageController.h"

#include "../Machines/MachineYard.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Render/Renderer.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Skins/VehicleSkinsManager.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

struct Dealer : MachineYard {
    Dealer()
    {
        Wallet::SetMoneyAmount(9000);
        Wallet::SetRedDiamondsAmount(90);
        // The garage is a member with its own initialiser, so it is spawned after the MachineYard
        // base and before this body. The two frames give it time to start before a test reads its
        // bays.
        RunFrames(2);
    }
    static void Buy(const char* key) { VehicleCatalogue::TryBuy(*VehicleCatalogue::GetVehicleParameters(key)); }
    static Vector3 PlayerPosition() { return Player::Instance->Object().Position(); }
    // The at() call throws for a bay that does not exist. Do not keep the returned reference
    // across a purchase or a recall, which may destroy the car.
    VehicleSync& Car(std::size_t bay) const { return *garage.vehclesInstance.at(bay)->GetComponent<VehicleSync>(); }

    GarageController& garage = *Spawn("Vehicles/Garage").GetComponent<GarageController>();
};

} // namespace

TEST(GarageController, APurchaseUnlocksTheCarBringsThePlayerAndSparesWhatHeHasDriven)
{
    Dealer dealer;
    EXPECT_TRUE(dealer.Car(0).isLockedNoBought && dealer.Car(1).isLockedNoBought);
    Dealer::Buy("Hatchback");
    EXPECT_FALSE(dealer.Car(0).isLockedNoBought);
    EXPECT_TRUE(dealer.Car(1).isLockedNoBought);
    EXPECT_EQ(Dealer::PlayerPosition(), dealer.garage.playerTeleportPosition[0]->Position());

    // A Ref turns false once its object is destroyed. That is how the second purchase below shows
    // that the driven car was kept and the one left in its bay was replaced.
    const Ref<VehicleSync> driven = dealer.Car(0);
    const Ref<VehicleSync> untouched = dealer.Car(1);
    dealer.Run(0.2s);
    EXPECT_TRUE(Player::Instance->playerInteraction->NearestOffer()); // He need not walk to it.
    EXPECT_TRUE(dealer.garage.confetti->GetComponentInChildren<ParticleEmitter>()->IsPlaying());
    EXPECT_EQ(dealer.garage.confetti->Position(), dealer.garage.vehicles[0]->Position());
    Player::Instance->playerInteraction->GetInVehicle(*driven);
    dealer.Run(4s);
    dealer.Hold({Key::W}, 2s);
    Dealer::Buy("Coupe");
    ASSERT_TRUE(driven);
    // He drove off along z, so a car put back in its bay would fail here.
    EXPECT_GT(driven->Object().Position().z, 4);
    EXPECT_FALSE(untouched || PlayerInteraction::PlayerInVehicle());
    EXPECT_EQ(Dealer::PlayerPosition(), dealer.garage.playerTeleportPosition[1]->Position());
}

TEST(GarageController, TheCarThatHeWantsToDriveComesHome)
{
    Dealer dealer;
    Dealer::Buy("Hatchback");
    // The second round shows that a car which has been brought home can be entered, driven away
    // and called back again.
    for (int drive = 0; drive < 2; drive++) {
        dealer.Run(0.2s);
        ASSERT_TRUE(Player::Instance->playerInteraction->NearestOffer());
        Player::Instance->playerInteraction->GetInVehicle(dealer.Car(0));
        dealer.Run(4s);
        dealer.Hold({Key::W}, 2s);
        VehicleCatalogue::OnUseVehicleEvent().Raise(*VehicleCatalogue::GetVehicleParameters("Hatchback"));
        EXPECT_FALSE(PlayerInteraction::PlayerInVehicle());
        EXPECT_EQ(Dealer::PlayerPosition(), dealer.garage.playerTeleportPosition[0]->Position());
        EXPECT_EQ(dealer.Car(0).Object().Position(), dealer.garage.vehicles[0]->Position());
        // One car for each bay means that the recall neither leaves the old car out on the road
        // nor adds a second one.
        EXPECT_EQ(Scenes::FindAll<VehicleSync>().size(), dealer.garage.vehicles.size());
    }
}

TEST(GarageController, LeavesTheBuyerOfAJobVehicleWhereHeIs)
{
    Dealer dealer;
    dealer.Park("Crawler", {30, 0, 0});
    SceneObject::Create("Level").AddComponent<VehiclesController>();
    const Vector3 before = Dealer::PlayerPosition();
    Dealer::Buy("Bulldozer Caterpillar");
    EXPECT_EQ(Dealer::PlayerPosition(), before);
    // For this name the player lands on the garage's own position, not on the marker of a bay.
    dealer.garage.MovePlayerToGarage("Submarine");
    EXPECT_EQ(Dealer::PlayerPosition(), dealer.garage.Object().Position());
}

TEST(GarageController, HidesFarCarsAndNeverBringsAWreckBack)
{
    Dealer dealer;
    const SceneObject& whole = dealer.Car(0).Object();
    const Ref<SceneObject> wrecked = dealer.Car(1).Object();
    // At 110 the car is hidden and at 90 it is shown again, so the limit lies between the two. The
    // waits exceed a second because the change need not come in the next frame.
    Player::Instance->Teleport({0, 0, 110});
    dealer.Run(1.1s);
    EXPECT_FALSE(whole.IsActive());
    Player::Instance->Teleport({0, 0, 90});
    dealer.Run(1.1s);
    EXPECT_TRUE(whole.IsActive());
    wrecked->GetComponent<VehicleHealth>()->DestroyVehicle();
    dealer.Run(2.1s);
    // Either outcome will do, destroyed or inactive. The player is still near enough for the whole
    // car to show, so distance cannot be what hides the wreck.
    EXPECT_FALSE(wrecked && wrecked->IsActive());
}

TEST(GarageController, ACarKeepsItsSkin)
{
    Dealer dealer;
    VehicleSkinsManager::UnlockSkin("Vehicles/Coupe", "1");
    EXPECT_TRUE(VehicleSkinsManager::TryLoadSkin("Vehicles/Coupe", "1"));
    // The old garage goes at once, so the choice of skin has to outlive it elsewhere. From here on
    // dealer.garage and dealer.Car() refer to a destroyed object and must not be used.
    DestroyNow(&dealer.garage.Object());
    const auto& afterRestart = *dealer.Spawn("Vehicles/Garage").GetComponent<GarageController>();
    dealer.RunFrames(2);
    for (const char* piece : {"Body", "LeftDoor"}) {
        const auto& renderer = *afterRestart.vehclesInstance.at(1)->Find(piece)->GetComponent<MeshRenderer>();
        EXPECT_EQ(renderer.materials[0]->Path(), "Vehicles/Coupe/Skins/1/Materials/Paint");
    }
}
