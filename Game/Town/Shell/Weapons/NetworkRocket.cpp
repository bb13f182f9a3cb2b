/*
 * Ends a rocket's flight with two blasts: one dealt here at once, the other left to a child that
 * is woken on impact.
 */
#include "Game/Town/Shell/Weapons/NetworkRocket.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Weapons/RocketExplosionRadius.h"

void NetworkRocket::OnCollided(SceneObject&)
{
    if (ExplosionDamage) {
        // The attack type must be handed over before the child wakes and can strike.
        if (auto* blast = ExplosionDamage->GetComponent<RocketExplosionRadius>())
            blast->attackType = attackType;
        ExplosionDamage->SetActive(true);
    }
    Blast(Object().Position(), Radius, attackType);
}

void DescribeNetworkRocket(Engine::Types& types)
{
    types.Add<NetworkRocket>("NetworkRocket")
        .Base<Projectile>()
        .Field("ExplosionDamage", &NetworkRocket::ExplosionDamage)
        .Field("Radius", &NetworkRocket::Radius);
}
