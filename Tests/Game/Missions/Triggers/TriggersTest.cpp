/*
 * Checks how the trigger components react to the visitors of a TriggerYard. Each test adds
 * components to the yard's volume, sets their fields, moves the visitor and then reads the called
 * flags, the event counts or the state of the car or body. Delayed events do not come with the
 * move itself, so tests that expect them run the world on for a while.
 */
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Triggers/TriggerEvent.h"
#include "Game/Missions/Triggers/TriggerGame.h"
#include "Game/Missions/Triggers/TriggerReset.h"
#include "Game/Missions/Triggers/TriggerSave.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "TriggerYard.h"

namespace {

MissionController& AddController()
{
    return SceneObject::Create("Missions").AddComponent<MissionController>();
}

} // namespace

TEST(Triggers, EachHasItsOwnIdeaOfThePlayer)
{
    struct Case {
        Visitor visitor;
        bool isPlayer;
        bool isPlayerInCar;
        bool isOnFootOrInMachine;
    };
    // The rows show where the ideas differ. The driver of a car counts as the player, but not for
    // a reset with usedVehicleDriver. The driver of a machine counts for that reset alone, and an
    // empty car or a pedestrian counts for none of them.
    for (const auto [visitor, isPlayer, isPlayerInCar, isOnFootOrInMachine] : {
             Case{Visitor::Walker, true, false, true},
             Case{Visitor::Motorist, true, true, false},
             Case{Visitor::Machinist, false, false, true},
             Case{Visitor::EmptyCar, false, false, false},
             Case{Visitor::Pedestrian, false, false, false},
         }) {
        SCOPED_TRACE(static_cast<int>(visitor));
        TriggerYard yard(visitor);
        // The yard has to exist first, as it makes the world in which the controller is created.
        const MissionController& controller = AddController();
        auto& forAnything = yard.volume.AddComponent<TriggerGame>();
        // With isPlayer left off the mask alone decides, so even the empty car and the pedestrian
        // set this one off.
        forAnything.layerMask = LayerMask::Everything();
        auto& forPlayer = yard.volume.AddComponent<TriggerGame>();
        forPlayer.layerMask = LayerMask::Everything();
        forPlayer.isPlayer = true;
        auto& forCar = yard.volume.AddComponent<TriggerGame>();
        forCar.checkIfPlayerInVehicle = true;
        auto& forOtherLayers = yard.volume.AddComponent<TriggerGame>();
        forOtherLayers.layerMask = LayerMask::Of({GameLayers::Billboard});
        auto& carEvent = yard.volume.AddComponent<TriggerEvent>();
        carEvent.checkIfPlayerInVehicle = true;
        const int& carEntries = yard.Count(carEvent.EnterEvent);
        const auto& reset = yard.volume.AddComponent<TriggerReset>();
        auto& machineReset = yard.volume.AddComponent<TriggerReset>();
        machineReset.usedVehicleDriver = true;
        // Not kept in a variable, because its work shows in the controller: it saves the name of
        // the object that it sits on, here Volume.
        yard.volume.AddComponent<TriggerSave>();

        yard.Enter();

        EXPECT_TRUE(forAnything.called);
        EXPECT_FALSE(forOtherLayers.called);
        EXPECT_EQ(forPlayer.called, isPlayer);
        EXPECT_EQ(forCar.called, isPlayerInCar);
        EXPECT_EQ(carEntries > 0, isPlayerInCar);
        EXPECT_EQ(reset.called, isPlayer);
        EXPECT_EQ(machineReset.called, isOnFootOrInMachine);
        EXPECT_EQ(controller.MissionSave(), isPlayer ? "Volume" : "");
    }
}

TEST(TriggerEvent, ReactsEveryTimeAndKeepsItsDelayWhenSwitchedOff)
{
    TriggerYard yard;
    auto& trigger = yard.volume.AddComponent<TriggerEvent>();
    trigger.layerMask = LayerMask::Of({GameLayers::Player});
    const int& entries = yard.Count(trigger.EnterEvent);
    const int& lateEntries = yard.Count(trigger.EnterEventWithDelay);
    const int& exits = yard.Count(trigger.ExitEvent);
    yard.Enter();
    yard.Leave();
    yard.Enter();
    // Each move takes 0.1 seconds, so about 0.3 have passed since the first entry and neither
    // delayed event has come yet. Both must still arrive after the volume is off, which means that
    // the delay cannot hang on the volume being active.
    yard.volume.SetActive(false);
    EXPECT_EQ(entries, 2);
    EXPECT_EQ(exits, 1);
    EXPECT_EQ(lateEntries, 0);
    yard.Run(1s);
    EXPECT_EQ(lateEntries, 2);
}

TEST(TriggerGame, RaisesItsEventsOnceOrAlwaysAndTheDelayedOnesOnlyForThePlayer)
{
    struct Case {
        bool isPlayer;
        bool onlyOnce;
        std::array<int, 4> raised; // Enter, exit, and the two with delay.
    };
    // The visitor enters, leaves and enters again. With onlyOnce nothing follows the first entry,
    // not even the exit, which gives 1, 0, 1, 0. Without it there are two entries and one exit,
    // and the delayed pair repeats these numbers for the player. Without isPlayer the delayed pair
    // stays at 0, although the same walker sets it off.
    for (const auto [isPlayer, onlyOnce, raised] :
        {Case{true, true, {1, 0, 1, 0}}, Case{true, false, {2, 1, 2, 1}}, Case{false, false, {2, 1, 0, 0}}}) {
        TriggerYard yard;
        const MissionController& controller = AddController();
        auto& trigger = yard.volume.AddComponent<TriggerGame>();
        trigger.isPlayer = isPlayer;
        trigger.onlyOnce = onlyOnce;
        trigger.saveNameObject = SceneObject::Create("Gate");
        const int& entries = yard.Count(trigger.EnterEvent);
        const int& exits = yard.Count(trigger.ExitEvent);
        const int& lateEntries = yard.Count(trigger.EnterEventWithDelay);
        const int& lateExits = yard.Count(trigger.ExitEventWithDelay);
        yard.Enter();
        yard.Leave();
        yard.Enter();
        // The three moves together are shorter than the delay, so a late event here would mean
        // that it was raised at once.
        EXPECT_EQ(lateEntries + lateExits, 0);
        yard.Run(1s);
        EXPECT_EQ((std::array{entries, exits, lateEntries, lateExits}), raised);
        // The save takes the name of saveNameObject and not that of the volume, and does so in all
        // three cases, with or without isPlayer.
        EXPECT_EQ(controller.MissionSave(), "Gate");
    }
}

TEST(TriggerGame, RetunesTheCarAndPointsAtTheWayOutWhileItIsOn)
{
    TriggerYard yard(Visitor::Motorist);
    // Marked as shown beforehand, so that the false further down can only come from the trigger
    // clearing it.
    GameplayWindow::SetTutorialHandMovingOutVehicleButtonShowed(true);
    auto& trigger = yard.volume.AddComponent<TriggerGame>();
    trigger.checkIfPlayerInVehicle = trigger.changeCar = true;
    trigger.showTutorialHandMovingOutVehicleButton = trigger.forceTutorialOutVehicleButton = true;
    trigger.maxKmh = 12;
    UpgradeController::Instance->IncreaseUpgrade(0, 150); // It raises the cap of other cars every few seconds.
    yard.Enter();
    // Gives the periodic raise of the cap time to come round. The 12 below then shows that the
    // trigger's own limit holds against it.
    yard.Run(3.1s);
    EXPECT_EQ(yard.visitor->GetComponent<CarController>()->maxSpeedKMH, 12);
    EXPECT_EQ(yard.visitor->GetComponent<CarController>()->motorForce, 500);
    EXPECT_TRUE(GameplayWindow::showTutorialHandMovingOutVehicleButton());
    EXPECT_FALSE(GameplayWindow::TutorialHandMovingOutVehicleButtonShowed());
    // The car is still inside, so the hint must go out because the trigger is switched off, not
    // because somebody left.
    yard.volume.SetActive(false);
    EXPECT_FALSE(GameplayWindow::showTutorialHandMovingOutVehicleButton());
}

TEST(TriggerGame, WaitsForTheOneCarThatIsWanted)
{
    for (const bool isWanted : {true, false}) {
        TriggerYard yard(Visitor::Motorist);
        auto& trigger = yard.volume.AddComponent<TriggerGame>();
        trigger.checkIfPlayerInVehicle = true;
        // In the second round the driven car still meets checkIfPlayerInVehicle, so onlyCar alone
        // can keep the trigger quiet.
        trigger.onlyCar = isWanted ? *yard.visitor : SceneObject::Create("Van");
        yard.Enter();
        EXPECT_EQ(trigger.called, isWanted);
    }
}

TEST(TriggerGame, TakesThePlayerOutOfTheCarThatHeDeliversAndLocksIt)
{
    // He either drives in or boards a car that already stands in the volume. In the second case
    // the entry of the empty car must not count, and the delivery waits until he sits in it.
    for (const bool boardsInside : {false, true}) {
        SCOPED_TRACE(boardsInside);
        TriggerYard yard(boardsInside ? Visitor::EmptyCar : Visitor::Motorist);
        auto& trigger = yard.volume.AddComponent<TriggerGame>();
        trigger.checkIfPlayerInVehicle = trigger.getOutCarAndLock = true;
        const int& deliveries = yard.Count(trigger.EnterEvent);
        auto& car = *yard.visitor->GetComponent<VehicleSync>();
        yard.Enter();
        if (boardsInside) {
            EXPECT_EQ(deliveries, 0);
            car.RequestEntering(0, TriggerYard::Me());
        }
        yard.Run(4s);
        // Exactly one, so neither the ride in nor getting out inside the volume may count a second
        // time.
        EXPECT_EQ(deliveries, 1);
        EXPECT_FALSE(TriggerYard::Me().inVehicle());
        EXPECT_TRUE(car.IsLocked());
    }
}

TEST(TriggerReset, SlowsVehiclesDown)
{
    for (const Visitor visitor : {Visitor::Motorist, Visitor::Machinist}) {
        // Each call has a yard of its own, so two runs differ in increaseDrag alone. The speed is
        // set after the entry, when the drag is already on, and 0.6 seconds later it must be less
        // than half of what the run without drag has left.
        const auto speedAfterEntering = [visitor](bool increaseDrag) {
            TriggerYard yard(visitor);
            auto& trigger = yard.volume.AddComponent<TriggerReset>();
            // A plain reset does not react to the driver of a machine, so the tipper needs this
            // flag to set it off at all.
            trigger.usedVehicleDriver = visitor == Visitor::Machinist;
            trigger.increaseDrag = increaseDrag;
            yard.Enter();
            auto& body = *yard.visitor->GetComponent<RigidBody>();
            body.SetVelocity({0, 0, 10});
            yard.Run(0.6s);
            return body.Velocity().Length();
        };
        EXPECT_LT(speedAfterEntering(true), speedAfterEntering(false) / 2);
    }
}

TEST(TriggerReset, LetsGoOfAWalkerAndIsArmedAgainAfterItsDelay)
{
    TriggerYard yard;
    auto& trigger = yard.volume.AddComponent<TriggerReset>();
    trigger.increaseDrag = true;
    // The visitor is the walker by default, so this is the player's own body.
    const auto& body = *yard.visitor->GetComponent<RigidBody>();
    yard.Enter();
    EXPECT_EQ(body.Damping(), 5);
    // He stays inside all this time. The damping goes back to 0 and called is cleared by the delay
    // alone, without an exit.
    yard.Run(1s);
    EXPECT_EQ(body.Damping(), 0);
    EXPECT_FALSE(trigger.called);
}
