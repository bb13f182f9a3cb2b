/*
 * Checks the pads beside vehicles, which take a player's time or money while he stands on them.
 * The tests teleport the player onto a pad and let the yard run just short of or just past the
 * moment when he should be seated, charged or counted. Expected times build on a hold of two
 * unbroken seconds, after which a pad acts. Stepping out has rules of its own, so that nobody is
 * pulled straight back in.
 */
#include "Game/Town/Vehicles/Pads/TriggerInGameButton.h"

#include "../Machines/MachineYard.h"
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"
#include "Game/Town/Vehicles/Pads/TriggerPassing.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// The pads belong to the vehicle, so the place is read afresh on each call; a position kept from
// before a drive would be out of date.
Vector3 PadOf(const VehicleDriver& vehicle)
{
    return vehicle.vehicleStats->vehicleButtons->Position();
}

// Returns the label as the player sees it, so larger amounts carry a comma, as in "2,000".
std::string PriceOn(const VehicleDriver& vehicle)
{
    return vehicle.vehicleStats->buyButton->GetComponent<TriggerInGameButton>()->remainingPrice->text;
}

} // namespace

TEST(TriggerInGameButton, TwoUnbrokenSecondsSeatThePlayer)
{
    MachineYard yard;
    const VehicleDriver& vehicle = yard.Park("SkidSteer");
    yard.Run(1s);
    Player::Instance->Teleport(PadOf(vehicle));
    yard.Run(1.5s);
    // 1.5 of the two seconds have passed, which makes 0.75.
    EXPECT_NEAR(HoldProgress::Current().GetInVehicleProgressValue, 0.75f, 0.03f);
    // A tenth of a second away must reset the hold. He spends 1.5 and then 1.9 seconds on the pad,
    // more than two in all, and is still not seated; only the next 0.2 seconds complete an
    // unbroken hold.
    Player::Instance->Teleport({-10, 0, 0});
    yard.Run(0.1s);
    Player::Instance->Teleport(PadOf(vehicle));
    yard.Run(1.9s);
    EXPECT_FALSE(vehicle.isDriverInside());
    yard.Run(0.2s);
    EXPECT_TRUE(vehicle.isDriverInside());
    EXPECT_FALSE(vehicle.vehicleStats->usageIcons->IsActive());

    // Who steps out does not land on the pad, and can use it at once.
    yard.Hold({Key::G}, 0.5s);
    EXPECT_EQ(HoldProgress::Current().GetInVehicleProgressValue, 0);
    Player::Instance->Teleport(PadOf(vehicle));
    yard.Run(2.1s);
    EXPECT_TRUE(vehicle.isDriverInside());
}

TEST(TriggerInGameButton, APadThatRollsUnderOneWhoSteppedOutWaitsUntilHeMoves)
{
    // Different driving times leave the vehicle with different motion when the player gets out. G
    // is held for five seconds, far longer than a hold needs, and he must still be outside. The
    // teleport then counts as his move, and the usual hold seats him.
    for (const auto driving : {0.5s, 0.7s, 0.9s, 1.1s, 1.4s, 3.0s}) {
        SCOPED_TRACE(driving.count());
        MachineYard yard;
        const VehicleDriver& vehicle = yard.Board("SkidSteer");
        yard.Hold({Key::W}, driving);
        yard.Hold({Key::G}, 5s);
        ASSERT_FALSE(vehicle.isDriverInside());
        Player::Instance->Teleport(PadOf(vehicle));
        yard.Run(2.1s);
        EXPECT_TRUE(vehicle.isDriverInside());
    }
}

TEST(TriggerInGameButton, LetsHimPassWhoHasJustSteppedOutAndWalksOn)
{
    MachineYard yard;
    const VehicleDriver& vehicle = yard.Board("SkidSteer");
    // Keeps A pressed so that the player is already moving when he is put on the pad and goes on
    // moving there. The 2.5 seconds would be enough for a hold, so a false result means that the
    // pad ignored him.
    const auto isTakenWhoTurnsOnThePad = [&] {
        Input::Press(Key::A);
        yard.RunFrames(2);
        Player::Instance->Teleport(PadOf(vehicle));
        yard.Run(2.5s);
        Input::Release(Key::A);
        return vehicle.isDriverInside();
    };
    yard.Run(1s);
    yard.Hold({Key::G}, 0.1s);
    EXPECT_FALSE(isTakenWhoTurnsOnThePad());
    // A has been released, so he now stands still and the pad begins to count.
    yard.Run(2.1s);
    EXPECT_TRUE(vehicle.isDriverInside()) << "He has stopped there.";

    yard.Hold({Key::G}, 0.1s);
    // Going well away ends his time as one who has just stepped out. The same movement on the pad
    // must now seat him.
    Player::Instance->Teleport({-10, 0, 0});
    EXPECT_TRUE(isTakenWhoTurnsOnThePad()) << "He comes back.";
}

TEST(TriggerInGameButton, PaysThePriceInSixSecondsAtAnyFrameRate)
{
    // A coarse and a fine frame rate must charge the same, so payment has to follow time and not
    // the number of frames.
    for (const double framesASecond : {20, 144}) {
        SCOPED_TRACE(framesASecond);
        MachineYard yard;
        yard.SetFrameSeconds(1 / framesASecond);
        const VehicleDriver& vehicle = yard.Park("Excavator");
        Wallet::SetMoneyAmount(1000);
        yard.Run(1s);
        EXPECT_EQ(PriceOn(vehicle), "900");
        Player::Instance->Teleport(PadOf(vehicle));
        yard.Run(5s);
        // After two seconds of waiting, 900 paid over six seconds is 150 a second. Three seconds
        // of paying take 450 and leave 550.
        EXPECT_NEAR(Wallet::MoneyAmount(), 550, 15);
        // The wallet began with 100 more than the price, and both fall together: with 550 left in
        // it, the label says 450.
        EXPECT_EQ(PriceOn(vehicle), std::to_string(Wallet::MoneyAmount() - 100));
        EXPECT_FALSE(vehicle.vehicleStats->IsUnlocked());
        // This reaches 8.7 seconds, past the end of the payment at about 8. Boarding then needs a
        // fresh hold of two seconds, so he is still outside here and seated by 10.3.
        yard.Run(3.7s);
        EXPECT_EQ(Wallet::MoneyAmount(), 100);
        EXPECT_TRUE(vehicle.vehicleStats->IsUnlocked());
        EXPECT_TRUE(vehicle.Object().Find("Sold")->GetComponent<ParticleEmitter>()->IsPlaying()) << "Confetti.";
        EXPECT_FALSE(vehicle.isDriverInside()) << "He may want to step off first.";
        yard.Run(1.6s);
        EXPECT_TRUE(vehicle.isDriverInside());
    }
}

TEST(TriggerInGameButton, TakesWhatThereIsAndOnlyFromThePlayer)
{
    MachineYard yard;
    const VehicleDriver& vehicle = yard.Park("Hauler");
    Wallet::SetMoneyAmount(100);
    // With all layers let through, the layer mask cannot be what keeps the stranger from paying.
    vehicle.vehicleStats->buyButton->GetComponent<TriggerInGameButton>()->triggerLayer = LayerMask::Everything();
    SceneObject& stranger = yard.Spawn("Characters/Fighter", PadOf(vehicle));
    yard.Run(4s);
    EXPECT_EQ(PriceOn(vehicle), "2,000");
    Destroy(&stranger);

    VehicleParameter& record = *vehicle.vehicleStats->vehicleParameter;
    // 100 does not cover the price of 2,000. Without partial payment nothing may be taken; once it
    // is allowed, the pad takes the whole 100 from the player, who has not moved in between.
    record.allowPartialPayment = false;
    Player::Instance->Teleport(PadOf(vehicle));
    yard.Run(3s);
    EXPECT_EQ(Wallet::MoneyAmount(), 100);
    record.allowPartialPayment = true;
    yard.Run(3s);
    EXPECT_EQ(Wallet::MoneyAmount(), 0);
    EXPECT_EQ(PriceOn(vehicle), "1,900");
}

TEST(TriggerInGameButton, SwapsVehiclesAndSendsTheOldOneHome)
{
    // In the first pass driving up to the tipper must be enough for the swap; in the second its
    // record is also picked through the store's event.
    for (const bool isPickedInStore : {false, true}) {
        SCOPED_TRACE(isPickedInStore);
        MachineYard yard;
        const VehicleDriver& tipper = yard.Park("Tipper", {2.4f, 0, 10});
        const VehicleDriver& skidSteer = yard.Board("SkidSteer");
        yard.Hold({Key::W}, 1.6s);
        if (isPickedInStore)
            VehicleCatalogue::OnUseVehicleEvent().Raise(*tipper.vehicleStats->vehicleParameter);
        yard.Run(3s);
        EXPECT_TRUE(tipper.isDriverInside());
        EXPECT_FALSE(skidSteer.isDriverInside());
        EXPECT_EQ(VehicleDriver::CurrentVehicleDriver(), &tipper);
        // The vehicle that was left must be back at the origin, although it was driven away from
        // there.
        EXPECT_LT(skidSteer.Object().Position().Length(), 0.05f);
        // Another of its kind is no reason to leave it.
        yard.Park("Tipper", {20, 0, 10});
        VehicleCatalogue::OnUseVehicleEvent().Raise(*tipper.vehicleStats->vehicleParameter);
        EXPECT_TRUE(tipper.isDriverInside());
    }
}

TEST(TriggerInGameButton, RaisesItsEventOnceInFiveSecondsAlsoThroughAnotherTrigger)
{
    MachineYard yard;
    auto& pad = SceneObject::Create("Pad").AddComponent<TriggerInGameButton>();
    pad.buttonType = TriggerInGameButton::ButtonType::ButtonPressEvent;
    pad.triggerLayer = LayerMask::Of({GameLayers::Player});
    int presses = 0;
    const Subscription counting = pad.OnButtonPressed.Subscribe([&] { presses++; });
    SceneObject& floor = SceneObject::Create("Floor");
    floor.AddComponent<BoxCollider>().SetTrigger(true);
    // The null entry comes first, so it must be skipped without keeping the pad behind it from
    // being reached. The test gives the pad no collider; the player touches the floor's trigger,
    // which passes him on.
    floor.AddComponent<TriggerPassing>().passingObjects = {nullptr, pad.Object()};
    Player::Instance->Teleport({});
    // The first press comes after the two-second hold and the next five seconds later, at about 7.
    // So 6.8 seconds must show one press and 7.2 seconds two.
    yard.Run(6.8s);
    EXPECT_EQ(presses, 1);
    yard.Run(0.4s);
    EXPECT_EQ(presses, 2);
    pad.ButtonState(false);
    // Six seconds are longer than the pause between presses, so a pad that was still switched on
    // would have raised its event again.
    yard.Run(6s);
    EXPECT_EQ(presses, 2);
}
