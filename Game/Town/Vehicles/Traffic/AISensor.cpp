/*
 * Brakes a computer-driven car and sounds its horn while an obstacle is inside its trigger volume.
 * OnPhysicsStep switches the volume on only while the sensor has something to watch for. Contacts
 * then arrive through OnTriggerStay, which brakes, and OnTriggerExit, which lets go.
 */
#include "Game/Town/Vehicles/Traffic/AISensor.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Vehicles/Cars/CarController.h"
#include "Game/Town/Vehicles/Traffic/CarAI.h"

void AISensor::OnWake()
{
    carController = Object().GetComponentInParents<CarController>();
    volume = Object().GetComponent<Collider>();
}

bool AISensor::IsWatching() const
{
    return carAI && !carAI->ignoreObstacles && carController && carController->isControlledByCarAi;
}

// Left on, it would set off the level's triggers some metres before the player's car reaches them.
void AISensor::OnPhysicsStep()
{
    if (volume)
        volume->SetEnabled(IsWatching());
}

bool AISensor::IsObstacle(const Collider& other) const
{
    // IsWatching comes first and also proves that carAI and carController are there, so the
    // trigger methods use both without a test of their own.
    return IsWatching() && !other.IsTrigger()
        && (other.Layer() == GameLayers::Vehicles || other.Layer() == Layers::Default);
}

void AISensor::OnTriggerStay(Collider& other)
{
    if (!IsObstacle(other))
        return;
    // Repeated at every contact, because the driving step of CarAI releases the brake again.
    carAI->Brake(1);
    // Takes the horn and disarms it in one go; ArmHorn gives it back after the delay.
    if (!std::exchange(canHorn, false))
        return;
    constexpr float secondsBetweenBlasts = 10;
    CallLater(&AISensor::ArmHorn, secondsBetweenBlasts);
    carController->CmdHorn(carController->CarHornID, Object().Position(), Object().Rotation());
}

void AISensor::OnTriggerExit(Collider& other)
{
    if (IsObstacle(other))
        carAI->Brake(0);
}

void DescribeAISensor(Engine::Types& types)
{
    types.Add<AISensor>("AISensor")
        .Base<Component>()
        .Field("carAI", &AISensor::carAI)
        .Field("canHorn", &AISensor::canHorn);
}
