/*
 * Turns the touches of a driven machine into blows on what it touches. Solid contacts and triggers
 * both end in Collision, which first loosens props and then, at most once per hitInterval, offers
 * a blow to the nearest ITakesBlows on the object or its parents. The answer decides which events
 * are raised and which timers start. All targets share the one hitTime, so a blow that lands on
 * one makes the others wait.
 */
#include "Game/Town/Vehicles/Tools/DemolitionVehicleController.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Town/Shell/Props/DemolitionRigidbodyController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Tools/ITakesBlows.h"

#include <algorithm>

namespace {

constexpr double TriggerPause = 0.1; // After a hit by the machine itself.
constexpr double Rounding = 1e-4;    // Five steps add up to a hair less than 0.1 s.

} // namespace

void DemolitionVehicleController::OnWake()
{
    vehicleDriver = Object().GetComponent<VehicleDriver>();
}

bool DemolitionVehicleController::IsDriven() const
{
    return vehicleDriver && vehicleDriver->isDriverInside();
}

void DemolitionVehicleController::OnContactStay(const Contact& contact)
{
    if (IsDriven())
        Collision(*contact.otherObject, false);
}

void DemolitionVehicleController::OnTriggerStay(Collider& other)
{
    // Solid hits go first: for a moment after one that did more than push, triggers do nothing,
    // not even loosen props.
    if (IsDriven() && Clock::RealTime() >= triggerDelay)
        Collision(other.Object(), true);
}

float DemolitionVehicleController::DamageOfHit() const
{
    const float upgrade = UpgradeController::Instance ? UpgradeController::Instance->GetUpgradeValue("engine") : 0;
    // With baseDps 10, no upgrade, a step of 0.02 s and an interval of 0.1 s, a hit does 10 * 0.02
    // / 0.1 = 2. The lower bound keeps an interval of 0 from dividing by zero; it then counts as
    // one step and gives the full 10.
    return (baseDps + upgrade) * Clock::PhysicsStep / std::max(hitInterval, Clock::PhysicsStep);
}

void DemolitionVehicleController::Collision(SceneObject& other, bool isTrigger)
{
    // Comes before the pause and the building switch, so props give way at every touch.
    if (auto* prop = other.GetComponent<DemolitionRigidbodyController>())
        prop->ActivateRigidBody(1, true, false);
    // Without the rounding, an interval of 0.1 s could last a sixth step, 0.12 s.
    if (Clock::Time() - hitTime < hitInterval - Rounding || !allowBuildingDemolition)
        return;

    auto* target = other.GetComponentInParents<ITakesBlows>();
    const Blow blow = target ? target->TakeBlow(*this, other, DamageOfHit()) : Blow::Missed;
    // A miss starts no pause, so the next touch may strike at once.
    if (blow == Blow::Missed)
        return;
    if (blow == Blow::WornBuilding)
        OnHitDemolitionPartEvent.Raise();

    hitTime = Clock::Time();
    OnHitDestructiblePartEvent.Raise();
    // A push uses up the interval, but does not count as work and does not hold back the triggers.
    if (blow == Blow::Pushed)
        return;
    workTime = hitTime;
    if (!isTrigger)
        triggerDelay = Clock::RealTime() + TriggerPause;
}

void DescribeDemolitionVehicleController(Engine::Types& types)
{
    using Tool = DemolitionVehicleController;
    // The times of the last hits are running state and are left out.
    types.Add<Tool>("DemolitionVehicleController")
        .Base<Component>()
        .Field("OnHitDemolitionPartEvent", &Tool::OnHitDemolitionPartEvent)
        .Field("OnHitDestructiblePartEvent", &Tool::OnHitDestructiblePartEvent)
        .Field("baseDps", &Tool::baseDps)
        .Field("hitInterval", &Tool::hitInterval)
        .Field("allowBuildingDemolition", &Tool::allowBuildingDemolition);
}
