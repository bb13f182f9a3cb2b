/*
 * Runs one race from the wait at the start to the clean-up. Enabling it lets the cars settle and
 * freezes them, and OnUpdate then watches for the player to take his seat near a rival, which
 * clears the traffic. StartRace tunes and releases the rivals, tunes the player's car and tells
 * the listeners. MissionCompleted or MissionFailed ends it, whichever comes first, and a delayed
 * routine switches off what is left. The flags raceStarded and raceFinished let each phase happen
 * once, and the stored number of wins decides how much turbo counts in the next race.
 */
#include "Game/Missions/Races/MissionGenericRacing.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Absorbed.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Damage/VehicleMeshesDeformation.h"
#include "Game/Town/Vehicles/Seats/IRide.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"
#include "Game/Town/Vehicles/Traffic/TrafficController.h"

#include <algorithm>

namespace {

const StoredValue<int> RacesWon{"ComplatedRacesCount"};

constexpr float TurboPerRace = 6;
constexpr float WinningSpeed = 10; // Kilometres an hour above the fastest rival.
constexpr float WinningTorque = 100;
constexpr float BrakesPerTorque = 10;
constexpr float SettlingSeconds = 0.4f;
constexpr float SecondsUntilCleanUp = 15;

struct Shared {
    Event<> raceStarted;
};

void KeepTrafficAway()
{
    if (TrafficController::Instance)
        TrafficController::Instance->DisableAllCars();
}

void LetTrafficReturn()
{
    if (TrafficController::Instance)
        TrafficController::Instance->EnableAllCars();
}

bool IsPlayerIn(const CarController& car)
{
    const PlayerInteraction* player = PlayerInteraction::OfThePlayer();
    // Compares addresses, so it is true for this very car and not for another of the same model.
    return player && player->Ride() && &player->Ride()->Body() == &car.Object();
}

// 0 to 1, where 1 is all that can help him in the next race.
float ShareOfTurbo()
{
    const Upgrade* turbo = UpgradeController::Instance ? UpgradeController::Instance->GetUpgrade("turbo") : nullptr;
    if (!turbo)
        return 0;
    // Who has won more races than the levels last for can buy no more.
    if (turbo->UpgradeLevel() >= Upgrade::TopLevel)
        return 1;
    // Each win uses up 6 of the turbo's value. With a value of 15 and one win it is 15 / 6 - 1 =
    // 1.5, clamped to 1; after two wins it is 0.5, and after three 0.
    return Clamp01(turbo->GetUpgradeValue() / TurboPerRace - static_cast<float>(RacesWon.Get()));
}

void Repair(const SceneObject& car)
{
    if (auto* health = car.GetComponent<VehicleHealth>())
        health->Repair();
    if (auto* dents = car.GetComponent<VehicleMeshesDeformation>())
        dents->Repair();
}

// A car that somebody has boarded no longer stands below the race, and would outlast it.
void Remove(const Ref<CarController>& car)
{
    if (!car)
        return;
    // He has to leave first, or the car would be destroyed with him still seated in it.
    if (IsPlayerIn(*car))
        PlayerInteraction::OfThePlayer()->InstantExitVehicle();
    Destroy(&car->Object());
}

} // namespace

int MissionGenericRacing::ComplatedRacesCount()
{
    return RacesWon.Get();
}

void MissionGenericRacing::SetComplatedRacesCount(int value)
{
    RacesWon.Set(value);
}

bool MissionGenericRacing::IsLive()
{
    const MissionController* controller = MissionController::Ins.Get();
    // The cast gives null both for no generic mission and for one of another kind, so either
    // counts as no race.
    return controller && controller->IsMissionInitialized()
        && dynamic_cast<const MissionGenericRacing*>(controller->currentGenericMission.Get());
}

Event<>& MissionGenericRacing::OnRaceStartedEvent()
{
    return World::Current().Room<Shared>().raceStarted;
}

void MissionGenericRacing::OnEnabled()
{
    StartRoutine(SettleCars());
}

void MissionGenericRacing::OnDestroyed()
{
    // A finished race has already let the traffic back. One that is destroyed earlier may still be
    // holding it off.
    if (!raceFinished)
        LetTrafficReturn();
    Remove(playerCar);
    for (const Ref<CarController>& rival : rivals)
        Remove(rival);
}

void MissionGenericRacing::OnUpdate()
{
    if (raceStarded || raceFinished)
        return;
    const bool isReady = IsPlayerAtStart();
    // Goes on only when the answer has changed since the last update, so traffic is switched and
    // the car repaired once for each time he gets in or out, not on every frame.
    if (std::exchange(isPlayerReady, isReady) == isReady)
        return;
    if (!isReady)
        return LetTrafficReturn();
    // While he reads about the turbo, it would squeeze in between the cars.
    KeepTrafficAway();
    // The arrow may have led him into it by truck.
    Repair(playerCar->Object());
}

// One rival within 60 metres is enough. Elsewhere in town the player's car does not hold back the
// traffic.
bool MissionGenericRacing::IsPlayerAtStart() const
{
    constexpr float reach = 60; // Metres.
    return playerCar && IsPlayerIn(*playerCar) && std::ranges::any_of(rivals, [&](const Ref<CarController>& rival) {
        return rival && Distance(rival->Object().Position(), playerCar->Object().Position()) < reach;
    });
}

void MissionGenericRacing::FreezeRivals(bool isFrozen) const
{
    for (const Ref<CarController>& rival : rivals) {
        if (rival && rival->Body())
            rival->Body()->SetKinematic(isFrozen);
    }
}

Routine MissionGenericRacing::SettleCars()
{
    // The cars need physics for a moment to drop onto their wheels; a kinematic body would stay
    // hanging where the scene placed it.
    FreezeRivals(false);
    co_await EndOfFrame();
    co_await Seconds(SettlingSeconds);
    // The race may have started during the wait. The rivals then have to stay free, or they would
    // be stuck at the start.
    FreezeRivals(!raceStarded);
    // The arrow leads who sits in a truck straight into it. As he takes its seat, it comes free.
    if (playerCar && playerCar->Body() && !IsPlayerIn(*playerCar))
        playerCar->Body()->SetKinematic(true);
}

void MissionGenericRacing::StartRace()
{
    // The trigger may be touched again during the race. A second start would tune the cars anew
    // and raise the events twice.
    if (std::exchange(raceStarded, true))
        return;
    KeepTrafficAway();
    // The cars are tuned before the events go out, so a listener already finds them with their
    // racing values.
    StartRivals();
    TunePlayerCar();
    OnRaceStarting.Raise();
    OnRaceStartedEvent().Raise();
    OnPlayerAbsorbedEvent().Raise();
}

void MissionGenericRacing::Tune(CarController& car, float share) const
{
    // With the default ranges a share of 0.5 gives a cap of 125 km/h, a torque of 650 and brakes
    // of 6500. Brakes follow the torque, so a stronger car also stops harder.
    car.SetSpeedCap(Lerp(minSpeedKMH, maxSpeedKMH, share));
    car.motorForce = Lerp(minTorque, maxTorque, share);
    car.brakingForce = BrakesPerTorque * car.motorForce;
}

void MissionGenericRacing::StartRivals() const
{
    FreezeRivals(false);
    for (std::size_t i = 0; i < rivals.size(); i++) {
        auto* driver = rivals[i] ? rivals[i]->Object().GetComponent<CarAI>() : nullptr;
        if (!driver)
            continue;
        // Spreads the rivals evenly by their place in the list: three get 0, 0.5 and 1. The first
        // is set to 0 outright, since a lone rival would otherwise divide 0 by 0.
        Tune(*rivals[i], i == 0 ? 0 : static_cast<float>(i) / static_cast<float>(rivals.size() - 1));
        // Read after Tune, so that the driver aims for the new top speed and not for the one the
        // car had before.
        driver->desiredSpeed = rivals[i]->maxSpeedKMH;
        driver->AllowDriving();
    }
}

void MissionGenericRacing::TunePlayerCar()
{
    if (!playerCar)
        return;
    const float share = ShareOfTurbo();
    Tune(*playerCar, share);
    // The turbo's value comes from a curve, and may miss a whole number by a hair.
    constexpr float enough = 0.999f;
    if (share < enough)
        return;
    // The extra comes on top of the fastest rival's share of 1. With the default maxTorque of 800
    // the motor gets 900, and the brakes have to be worked out again, to 9000, because Tune set
    // them from the lower torque.
    playerCar->maxSpeedKMH += WinningSpeed;
    playerCar->motorForce += WinningTorque;
    playerCar->brakingForce = BrakesPerTorque * playerCar->motorForce;
    if (!failTextKeyWithTurbo.empty())
        missionDetails.failTextKey = failTextKeyWithTurbo;
}

void MissionGenericRacing::MissionCompleted()
{
    // Shared with MissionFailed: the first outcome counts, and a later win or loss is ignored.
    if (std::exchange(raceFinished, true))
        return;
    // Counted before the base class completes the mission, so whatever that sets off already reads
    // the new number.
    SetComplatedRacesCount(ComplatedRacesCount() + 1);
    MissionGenericBase::MissionCompleted();
    LetTrafficReturn();
    StopRivalsBehind();
    StartRoutine(CleanUp());
}

void MissionGenericRacing::MissionFailed()
{
    if (std::exchange(raceFinished, true))
        return;
    // Traffic and rivals are dealt with at once, while the loss itself is reported only after
    // missionFailDelay.
    LetTrafficReturn();
    StopRivalsBehind();
    StartRoutine(FailAfterDelay());
}

// They would push his car down the street while he reads his page. Those ahead would be in his way.
void MissionGenericRacing::StopRivalsBehind() const
{
    for (const Ref<CarController>& rival : rivals) {
        auto* driver = rival ? rival->Object().GetComponent<CarAI>() : nullptr;
        // In the car's own space z points forward, so a negative z means that the rival is behind
        // him.
        if (driver && playerCar && playerCar->Object().ToLocal(rival->Object().Position()).z < 0)
            driver->StopDriving();
    }
}

Routine MissionGenericRacing::FailAfterDelay()
{
    co_await Seconds(missionFailDelay);
    // Started before the loss is reported, so the clean-up is already under way by then. With the
    // default delay of 2 seconds, the rivals go 17 seconds after the loss.
    StartRoutine(CleanUp());
    MissionGenericBase::MissionFailed();
}

Routine MissionGenericRacing::CleanUp()
{
    co_await Seconds(SecondsUntilCleanUp);
    for (const Ref<CarController>& rival : rivals) {
        if (rival)
            rival->Object().SetActive(false);
    }
    // The player's car is not switched off here, as he may still be driving it; OnDestroyed
    // removes it.
    SetActive(metaOBJ, false);
    Object().SetActive(false);
}

void DescribeMissionGenericRacing(Engine::Types& types)
{
    types.Add<MissionGenericRacing>("MissionGenericRacing")
        .Base<MissionGenericBase>()
        .Field("OnRaceStarting", &MissionGenericRacing::OnRaceStarting)
        .Field("playerCar", &MissionGenericRacing::playerCar)
        .Field("rivals", &MissionGenericRacing::rivals)
        .Field("metaOBJ", &MissionGenericRacing::metaOBJ)
        .Field("maxSpeedKMH", &MissionGenericRacing::maxSpeedKMH)
        .Field("minSpeedKMH", &MissionGenericRacing::minSpeedKMH)
        .Field("maxTorque", &MissionGenericRacing::maxTorque)
        .Field("minTorque", &MissionGenericRacing::minTorque)
        .Field("missionFailDelay", &MissionGenericRacing::missionFailDelay)
        .Field("failTextKeyWithTurbo", &MissionGenericRacing::failTextKeyWithTurbo)
        .Operation("StartRace", &MissionGenericRacing::StartRace);
}
