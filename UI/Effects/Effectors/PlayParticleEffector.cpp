/*
 * Plays the emitter on the object named in the settings when the effect's span begins, and clears
 * it on a reset.
 */
#include "UI/Effects/Effectors/PlayParticleEffector.h"

#include "Core/Logging/Log.h"
#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Types/Types.h"

namespace Halvern::Effects {

void PlayParticleEffector::Start()
{
    if (!data.particleSystemObject)
        return Log::Error("Particle system object is null");
    // Looked up at each start and remembered for Stop, which does nothing before the first
    // successful start.
    particleSystem = data.particleSystemObject->GetComponent<Engine::ParticleEmitter>();
    if (!particleSystem)
        return Log::Error("Particle system not found in object");
    particleSystem->Play();
}

void PlayParticleEffector::Stop()
{
    if (particleSystem)
        particleSystem->Clear();
}

void DescribePlayParticleEffector(Engine::Types& types)
{
    types.Add<PlayParticleEffectorData>("Halvern.Effects.PlayParticleEffectorData")
        .Base<EffectorData>()
        .Field("particleSystemObject", &PlayParticleEffectorData::particleSystemObject);
}

} // namespace Halvern::Effects
