/*
 * Deals the second blast of a rocket on first touch and then fades from the scene within three
 * seconds.
 */
#include "Game/Town/Shell/Weapons/RocketExplosionRadius.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"

#include <utility>

void RocketExplosionRadius::OnTriggerStay(Collider& other)
{
    if (std::exchange(isSpent, true))
        return;
    // The blast is centred on what was touched, not on the rocket, and a vehicle or player must
    // set it off.
    if (other.Object().HasTag(GameTags::Vehicle) || other.Object().HasTag(GameTags::Player))
        Blast(other.Object().Position(), radius, attackType);
    if (auto* collider = Object().GetComponent<Collider>())
        collider->SetEnabled(false);
    Destroy(&Object(), 3);
}

void DescribeRocketExplosionRadius(Engine::Types& types)
{
    types.Add<RocketExplosionRadius>("RocketExplosionRadius")
        .Base<Component>()
        .Field("radius", &RocketExplosionRadius::radius);
}
