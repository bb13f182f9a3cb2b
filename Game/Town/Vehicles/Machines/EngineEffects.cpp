/*
 * Makes engine sound, rolling sound and exhaust follow the vehicle above it. Each frame OnUpdate
 * eases running, which says how far the engine is on, and revolutions, which follows its load,
 * then hands volume and pitch to Sound, which starts and stops the sources.
 */
#include "Game/Town/Vehicles/Machines/EngineEffects.h"

#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Vehicles/Machines/VehicleController.h"

#include <cmath>

namespace {

constexpr float StartingTime = 0.7f; // Seconds, also to run down.
constexpr float Revving = 3;         // Share of the way in a second.
constexpr float IdleVolume = 0.2f;   // Leaves room for what the tool breaks.
constexpr float FullVolume = 0.45f;
constexpr float IdleSmoke = 5; // Puffs a second.
constexpr float FullSmoke = 28;

} // namespace

void EngineEffects::OnWake()
{
    vehicle = Object().GetComponentInParents<VehicleController>();
}

void EngineEffects::OnUpdate()
{
    if (!vehicle)
        return;
    running = MoveTowards(running, vehicle->isRunning ? 1 : 0, Clock::FrameTime() / StartingTime);
    // topSpeed is in kilometres an hour: 36 makes 10 metres a second, so 5 gives a pace of 0.5, in
    // reverse too.
    const float pace = InverseLerp(0, vehicle->topSpeed / 3.6f, std::abs(vehicle->ForwardSpeed()));
    // Effort alone reaches 0.7 and speed alone 0.65; together they exceed 1 and are clamped.
    const float demand = Clamp01(0.7f * vehicle->Effort() + 0.65f * pace);
    revolutions = Lerp(revolutions, demand, Revving * Clock::FrameTime());
    // The last factor lets the pitch climb from half to full while the engine starts, and sink
    // again as it stops.
    Sound(engineSound, Lerp(IdleVolume, FullVolume, revolutions),
        Lerp(idlePitch, fullPitch, revolutions) * (1 + running) / 2);
    Sound(rollingSound, pace, Lerp(0.6f, 1.2f, pace));
    if (exhaust) {
        exhaust->emits = vehicle->isRunning;
        exhaust->rate = Lerp(IdleSmoke, FullSmoke, vehicle->Effort());
    }
}

void EngineEffects::Sound(const Ref<AudioSource>& source, float volume, float pitch) const
{
    if (!source)
        return;
    source->volume = volume * running * vehicle->masterVolume;
    source->pitch = pitch;
    // The source plays on while the engine runs down. The test for exactly 0 works because
    // MoveTowards stops on its target.
    if (running > 0 && !source->IsPlaying())
        source->Play();
    else if (running == 0 && source->IsPlaying())
        source->Stop();
}

void DescribeEngineEffects(Engine::Types& types)
{
    types.Add<EngineEffects>("EngineEffects")
        .Base<Component>()
        .Field("engineSound", &EngineEffects::engineSound)
        .Field("idlePitch", &EngineEffects::idlePitch)
        .Field("fullPitch", &EngineEffects::fullPitch)
        .Field("rollingSound", &EngineEffects::rollingSound)
        .Field("exhaust", &EngineEffects::exhaust);
}
