/*
 * Turns a new contact with a bot into a fixed 5 points of damage; the speed of the blow plays no
 * part.
 */
#include "Game/Town/Vehicles/Damage/VehicleCollisions.h"

#include "Engine/Physics/Contact.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Character/Health.h"

void VehicleCollisions::OnContactBegin(const Contact& contact)
{
    constexpr float damage = 5;
    if (contact.otherObject->Layer() != GameLayers::Bot)
        return;
    // A bot without Health of its own on the touched object is passed over.
    if (auto* health = contact.otherObject->GetComponent<Health>())
        health->TakeDamage(damage, AttackType::Car, {}, false);
}

void DescribeVehicleCollisions(Engine::Types& types)
{
    types.Add<VehicleCollisions>("VehicleCollisions").Base<Component>();
}
