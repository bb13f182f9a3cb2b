/*
 * Raises events for visitors that fit, and can save, retune the car or put the driver out of it.
 * Enter and exit both go through Touch, which picks the rule for the visitor from isPlayer and
 * checkIfPlayerInVehicle. Accept then raises the event at once, schedules the delayed one and
 * applies the changes to the car. The static tests also serve other triggers.
 */
#include "Game/Missions/Triggers/TriggerGame.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/ButtonHands.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

namespace {

void GetOutAndLock(const SceneObject& carPart)
{
    // He gets out before the lock, so that the vehicle is not locked with him inside.
    if (auto* player = PlayerInteraction::OfThePlayer())
        player->GetOutVehicle();
    if (auto* seats = carPart.GetComponentInParents<VehicleSync>())
        seats->LockVehicle();
}

} // namespace

bool TriggerGame::IsPlayer(const SceneObject& object)
{
    const auto* player = object.GetComponent<Player>();
    // The player counts on foot or in a vehicle. A Player component alone is not enough; its
    // isPlayer flag has to be set as well.
    return IsPlayerInVehicle(object) || (player && player->isPlayer);
}

bool TriggerGame::IsPlayerInVehicle(const SceneObject& object)
{
    const auto* seats = object.GetComponentInParents<VehicleSync>();
    return seats && seats->isPlayerInside();
}

CarController* TriggerGame::GetCarController(const SceneObject& node)
{
    return node.GetComponentInParents<CarController>();
}

void TriggerGame::OnTriggerEnter(Collider& other)
{
    Touch(other, EnterEvent, &TriggerGame::RaiseDelayedEnter);
}

void TriggerGame::OnTriggerStay(Collider& other)
{
    // Who boards his car in here has not come in with it.
    if (checkIfPlayerInVehicle && onlyOnce)
        OnTriggerEnter(other);
}

void TriggerGame::OnTriggerExit(Collider& other)
{
    Touch(other, ExitEvent, &TriggerGame::RaiseDelayedExit);
}

void TriggerGame::OnDisabled()
{
    if (showTutorialHandMovingOutVehicleButton)
        ButtonHands::Current().getOut = false;
}

bool TriggerGame::IsDriverWelcome(const SceneObject& carPart) const
{
    const auto* car = carPart.GetComponentInParents<VehicleSync>();
    // He has to sit in the first seat, so riding along in another does not count. Without onlyCar
    // any vehicle will do.
    return checkIfPlayerInVehicle && car && car->isPlayerInside() && car->seats.front().PlayerSitting
        && (!onlyCar || &car->Object() == onlyCar);
}

void TriggerGame::Touch(const Collider& other, SceneEvent<>& immediate, Delayed delayed)
{
    // Enter and exit share the called flag: with onlyOnce, an accepted entry also silences the
    // exit that follows.
    if ((onlyOnce && called) || !layerMask.Has(other.Layer()))
        return;
    const SceneObject& visitor = other.Object();
    // The rules are tried in this order, so isPlayer wins if both options are set, and he is then
    // accepted on foot as well.
    if (isPlayer) {
        if (IsPlayer(visitor))
            Accept(visitor, immediate, delayed);
    } else if (!checkIfPlayerInVehicle) {
        // With neither option set, anything on the layers counts. It gets the immediate event and
        // the save, but no delayed event and no change to a car.
        immediate.Raise();
        MarkCalled();
    } else if (IsDriverWelcome(visitor)) {
        PointAtGetOutButton();
        Accept(visitor, immediate, delayed);
        // Comes last, as the steps before it are meant for a driver who is still in his seat.
        if (getOutCarAndLock)
            GetOutAndLock(visitor);
    }
}

void TriggerGame::Accept(const SceneObject& visitor, SceneEvent<>& immediate, Delayed delayed)
{
    immediate.Raise();
    CallLater(delayed, eventDelay);
    MarkCalled();
    // A visitor on foot has no car above him, so changeCar then does nothing. The new values stay
    // after he leaves, as nothing here restores the old ones.
    if (CarController* car = changeCar ? GetCarController(visitor) : nullptr) {
        car->SetSpeedCap(maxKmh);
        car->motorForce = torque;
    }
}

void TriggerGame::MarkCalled()
{
    // Without onlyOnce the save point is set anew at each accepted touch, on the way out as well
    // as in.
    if (saveNameObject && MissionController::Ins)
        MissionController::Ins->SetMissionSave(saveNameObject->Name());
    called = true;
}

void TriggerGame::PointAtGetOutButton() const
{
    if (showTutorialHandMovingOutVehicleButton || forceTutorialOutVehicleButton)
        ButtonHands::Current().getOut = true;
    // Forcing also resets the stored mark that the hint has served, which the show option alone
    // leaves as it was.
    if (forceTutorialOutVehicleButton)
        ButtonHands::GetOutHasServed().Set(false);
}

void DescribeTriggerGame(Engine::Types& types)
{
    types.Add<TriggerGame>("TriggerGame")
        .Base<Component>()
        .Field("EnterEvent", &TriggerGame::EnterEvent)
        .Field("EnterEventWithDelay", &TriggerGame::EnterEventWithDelay)
        .Field("ExitEvent", &TriggerGame::ExitEvent)
        .Field("ExitEventWithDelay", &TriggerGame::ExitEventWithDelay)
        .Field("layerMask", &TriggerGame::layerMask)
        .Field("eventDelay", &TriggerGame::eventDelay)
        .Field("isPlayer", &TriggerGame::isPlayer)
        .Field("checkIfPlayerInVehicle", &TriggerGame::checkIfPlayerInVehicle)
        .Field("onlyCar", &TriggerGame::onlyCar)
        .Field("saveNameObject", &TriggerGame::saveNameObject)
        .Field("onlyOnce", &TriggerGame::onlyOnce)
        .Field("changeCar", &TriggerGame::changeCar)
        .Field("maxKmh", &TriggerGame::maxKmh)
        .Field("torque", &TriggerGame::torque)
        .Field("showTutorialHandMovingOutVehicleButton", &TriggerGame::showTutorialHandMovingOutVehicleButton)
        .Field("forceTutorialOutVehicleButton", &TriggerGame::forceTutorialOutVehicleButton)
        .Field("getOutCarAndLock", &TriggerGame::getOutCarAndLock);
}
