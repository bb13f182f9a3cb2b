#include "Game/Town/Vehicles/Fittings/VehicleParticle.h"

#include "Engine/Physics/Contact.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Types/Types.h"

void VehicleParticle::OnContactBegin(const Contact& contact)
{
    if (!sparks || contact.points.empty() || !collisionLayerMask.Has(contact.otherObject->Layer())
        || Clock::RealTime() < nextSparks)
        return;
    constexpr double pause = 0.3; // Seconds.
    nextSparks = Clock::RealTime() + pause;
    Ref<SceneObject>& effect = hitParticle[hitParticleCounter++ % hitParticle.size()];
    if (!effect)
        effect = Clone(*sparks, {.parent = &Object(), .isActive = false});
    effect->SetPose(contact.points.front().point, Quaternion::LookRotation(-contact.points.front().normal));
    effect->SetActive(true);
    if (auto* emitter = effect->GetComponentInChildren<ParticleEmitter>())
        emitter->Play();
}

void DescribeVehicleParticle(Engine::Types& types)
{
    types.Add<VehicleParticle>("VehicleParticle")
        .Base<Component>()
        .Field("collisionLayerMask", &VehicleParticle::collisionLayerMask)
        .Field("sparks", &VehicleParticle::sparks);
}
