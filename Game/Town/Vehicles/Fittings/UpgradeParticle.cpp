/*
 * Plays particles when an upgrade is announced, and has its object on only while they play.
 * OnStart subscribes and hides the object, Celebrate shows it and starts the emitter, and OnUpdate
 * hides it once the emitter has stopped.
 */
#include "Game/Town/Vehicles/Fittings/UpgradeParticle.h"

#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/UpgradeController.h"

void UpgradeParticle::OnStart()
{
    // This has to reach Celebrate while the object is off, since Celebrate is what switches it on.
    Listen(UpgradeController::OnUpgradeIncreased(), [this](const std::string& name) { Celebrate(name); });
    Object().SetActive(false);
}

void UpgradeParticle::Celebrate(const std::string& upgradeName)
{
    if (!particleSystem)
        return;
    Object().SetActive(true);
    particleSystem->Play();
    const auto entry = std::ranges::find(upgradeParticleColors, upgradeName, &UpgradeParticleColor::upgradeType);
    if (entry != upgradeParticleColors.end())
        particleSystem->startColor = entry->color;
}

void UpgradeParticle::OnUpdate()
{
    // Relies on IsPlaying being true from Play on; otherwise the object would go off at once.
    if (particleSystem && !particleSystem->IsPlaying())
        Object().SetActive(false);
}

void DescribeUpgradeParticle(Engine::Types& types)
{
    using Entry = UpgradeParticle::UpgradeParticleColor;
    types.Add<Entry>("UpgradeParticle.UpgradeParticleColor")
        .Field("upgradeType", &Entry::upgradeType)
        .Field("color", &Entry::color);
    types.Add<UpgradeParticle>("UpgradeParticle")
        .Base<Component>()
        .Field("particleSystem", &UpgradeParticle::particleSystem)
        .Field("upgradeParticleColors", &UpgradeParticle::upgradeParticleColors);
}
