/*
 * Throws sparks at the first point of a contact, in a burst that grows with the speed of impact.
 * Four copies of the template take turns, with a pause in real time between hits.
 */
#include "Game/Town/Vehicles/Fittings/VehicleParticle.h"

#include "Engine/Physics/Contact.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Types/Types.h"

#include <cmath>

namespace {

constexpr double Pause = 0.3;   // Seconds.
constexpr float FullSpeed = 12; // Metres a second into what is hit.

} // namespace

void VehicleParticle::OnContactBegin(const Contact& contact)
{
    if (!sparks || contact.points.empty() || !collisionLayerMask.Has(contact.otherObject->Layer())
        || Clock::RealTime() < nextSparks)
        return;
    nextSparks = Clock::RealTime() + Pause;
    // The remainder picks the slot, so the fifth hit reuses the copy of the first.
    Ref<SceneObject>& effect = hitParticle[hitParticleCounter++ % hitParticle.size()];
    if (!effect)
        effect = Clone(*sparks, {.parent = &Object(), .isActive = false});
    const auto& [point, normal] = contact.points.front();
    effect->SetPose(point, Quaternion::LookRotation(-normal));
    effect->SetActive(true);
    const float strength = Clamp01(contact.ImpactSpeed() / FullSpeed);
    // Full bursts are read from the template, because those of the copy were overwritten at its
    // last hit. The two lists are paired by index, so a copy must keep the template's emitters and
    // their order.
    const std::vector<ParticleEmitter*> fullBursts = sparks->GetComponentsInChildren<ParticleEmitter>(true);
    const std::vector<ParticleEmitter*> bursts = effect->GetComponentsInChildren<ParticleEmitter>(true);
    for (std::size_t i = 0; i < bursts.size(); i++) {
        // At 3 metres a second the strength is 0.25, and a burst of 10 becomes 2.5, rounded up to
        // 3.
        bursts[i]->burst = static_cast<int>(std::ceil(static_cast<float>(fullBursts[i]->burst) * strength));
        bursts[i]->Play();
    }
}

void DescribeVehicleParticle(Engine::Types& types)
{
    types.Add<VehicleParticle>("VehicleParticle")
        .Base<Component>()
        .Field("collisionLayerMask", &VehicleParticle::collisionLayerMask)
        .Field("sparks", &VehicleParticle::sparks);
}
