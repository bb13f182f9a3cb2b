/*
 * Shows a load arriving on a truck: a matching kind of cargo drops two random pieces and raises
 * dust for five seconds. StartLoadingEffect runs the whole course, with DropElement making the
 * pieces and a delayed call to DisableParticles ending the dust. The particles can also be
 * switched from outside by themselves, without pieces or a time limit.
 */
#include "Game/Town/Vehicles/Tools/CargoLoadParticleEffect.h"

#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Effects/Emitters.h"

namespace {

constexpr int ElementsPerLoad = 2;
constexpr float DustSeconds = 5;
constexpr float PitchSpread = 0.35f; // Up and down.

} // namespace

void CargoLoadParticleEffect::StartLoadingEffect(std::string_view kind)
{
    if (kind != cargoType)
        return;
    for (int i = 0; i < ElementsPerLoad; i++)
        DropElement();
    EnableParticle();
    // A further load starts the five seconds afresh: with loads at 0 s and 3 s the dust ends at 8
    // s. Without this the first call would end it at 5 s.
    CancelCall(&CargoLoadParticleEffect::DisableParticles);
    CallLater(&CargoLoadParticleEffect::DisableParticles, DustSeconds);
}

void CargoLoadParticleEffect::DropElement()
{
    // The first element must exist even when another is picked, because its parent takes the
    // copies.
    if (dumpPoints.empty() || loadingElements.empty() || !loadingElements.front())
        return;
    const Ref<SceneObject> point = Random::Pick(dumpPoints);
    const Ref<SceneObject> element = Random::Pick(loadingElements);
    if (!point || !element)
        return;
    const Vector3 offset = Random::InsideUnitSphere();
    SceneObject& piece =
        Clone(*element, point->Position() + offset, Random::Rotation(), loadingElements.front()->Parent());
    // All alike, they would rattle like a sewing machine.
    if (auto* sound = piece.GetComponent<AudioSource>())
        sound->pitch *= 1 + PitchSpread * offset.x;
    // Last, so that the piece has its place and pitch before it is switched on.
    piece.SetActive(true);
}

void CargoLoadParticleEffect::EnableParticle()
{
    SetEmitting(trailerParticles, true);
}

void CargoLoadParticleEffect::DisableParticles()
{
    SetEmitting(trailerParticles, false);
}

void DescribeCargoLoadParticleEffect(Engine::Types& types)
{
    using Effect = CargoLoadParticleEffect;
    types.Add<Effect>("CargoLoadParticleEffect")
        .Base<Component>()
        .Field("loadingElements", &Effect::loadingElements)
        .Field("trailerParticles", &Effect::trailerParticles)
        .Field("dumpPoints", &Effect::dumpPoints)
        .Field("cargoType", &Effect::cargoType)
        .Operation("EnableParticle", &Effect::EnableParticle)
        .Operation("DisableParticles", &Effect::DisableParticles);
}
