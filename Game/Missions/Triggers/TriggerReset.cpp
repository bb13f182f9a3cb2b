/*
 * Turns the player's entry into the volume into a lost mission after a delay. The first accepted
 * touch sets called, slows the body if asked and starts a routine that waits, rearms the trigger
 * and then reports the loss. Disabling the component rearms it too, so the latch and a changed
 * damping are undone either way.
 */
#include "Game/Missions/Triggers/TriggerReset.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/Triggers/TriggerGame.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

namespace {

constexpr float Drag = 5;
constexpr float DragSeconds = 10;

} // namespace

void TriggerReset::OnTriggerEnter(Collider& other)
{
    // The latch admits one touch until Rearm clears it. Otherwise a second collider of the same
    // player would start a second loss.
    if (called || other.IsTrigger() || !layerMask.Has(other.Layer()))
        return;
    if (!(usedVehicleDriver ? VehicleDriver::IsPlayer(other) : TriggerGame::IsPlayer(other.Object())))
        return;
    triggeredCollider = other;
    called = true;
    if (increaseDrag && other.Body())
        SlowDown(*other.Body());
    StartRoutine(LoseAfterDelay());
}

void TriggerReset::SlowDown(RigidBody& body)
{
    // A machine or car slows through its own component and returns before walker is filled, so
    // Rearm has no damping to put back for it.
    if (auto* machine = body.Object().GetComponent<VehicleDriver>())
        return machine->IncreaseDrag(Drag, Drag, DragSeconds);
    if (auto* car = body.Object().GetComponent<CarController>())
        return car->StopCar(true);
    walker = {.body = body, .damping = body.Damping(), .angularDamping = body.AngularDamping()};
    body.SetDamping(Drag);
    body.SetAngularDamping(Drag);
}

// Vehicles go with the level, which is loaded anew after a loss. The player's own body stays.
void TriggerReset::Rearm()
{
    called = false;
    // Taking the body out of the record lets a second call, as from OnDisabled after the routine,
    // write no old damping.
    if (const Ref<RigidBody> body = std::exchange(walker.body, nullptr)) {
        body->SetDamping(walker.damping);
        body->SetAngularDamping(walker.angularDamping);
    }
}

Routine TriggerReset::LoseAfterDelay()
{
    co_await Seconds(delay);
    // Before the loss is reported, so that a kept body begins again with its own damping.
    Rearm();
    if (GameManager::Ins)
        GameManager::Ins->LoseOrBeginAgain();
}

void DescribeTriggerReset(Engine::Types& types)
{
    types.Add<TriggerReset>("TriggerReset")
        .Base<Component>()
        .Field("layerMask", &TriggerReset::layerMask)
        .Field("delay", &TriggerReset::delay)
        .Field("usedVehicleDriver", &TriggerReset::usedVehicleDriver)
        .Field("increaseDrag", &TriggerReset::increaseDrag);
}
