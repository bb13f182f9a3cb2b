/*
 * Shows dust and plays noise while a machine of the chosen kind moves in the trigger. The trigger
 * callback only notes the machine and refills a short timer; OnUpdate runs the timer down and
 * drives follower, particles and volume from it. So the effects end without an exit handler once
 * the machine leaves or slows down.
 */
#include "Game/Missions/Ground/GroundWorkEffects.h"

#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Missions/Ground/DrivenWork.h"
#include "Game/Missions/Ground/VehicleBulldozer.h"
#include "Game/Missions/Ground/VehicleCompactor.h"
#include "Game/Town/Shell/Effects/Emitters.h"

namespace {

constexpr float WorkingSpeed = 0.5f; // Metres a second.
constexpr float FadingSeconds = 0.3f;
constexpr float Loudness = 0.5f; // It goes on for as long as the job.

} // namespace

void GroundWorkEffects::OnTriggerStay(Collider& other)
{
    constexpr auto layers = LayerMask::Of({GameLayers::Vehicles});
    const bool fits = machine == Machine::Roller ? MachineOf<VehicleCompactor>(other, layers) != nullptr
                                                 : MachineOf<VehicleBulldozer>(other, layers) != nullptr;
    // MachineOf gives null for a collider without a body, so the body is there once the machine
    // fits.
    if (!fits || other.Body()->Velocity().Length() < WorkingSpeed)
        return;
    worker = other.Body();
    secondsLeft = FadingSeconds;
}

void GroundWorkEffects::OnUpdate()
{
    // The worker is kept after it has left, so the fade still runs and the follower stays with it.
    if (!worker)
        return;
    secondsLeft -= Clock::FrameTime();
    const bool isWorking = secondsLeft > 0;
    if (follower)
        follower->SetPose(worker->Object().Position(), worker->Object().Rotation());
    SetEmitting(particles, isWorking);
    if (noise) {
        // The step would cross a whole unit in 0.3 s, so the way between silence and 0.5 takes
        // 0.15 s. The loop is stopped only at zero, after the fade.
        noise->volume = MoveTowards(noise->volume, isWorking ? Loudness : 0, Clock::FrameTime() / FadingSeconds);
        if (noise->volume <= 0)
            noise->Stop();
        else if (!noise->IsPlaying())
            noise->Play();
    }
}

void DescribeGroundWorkEffects(Engine::Types& types)
{
    using Effects = GroundWorkEffects;
    types.AddEnumeration<Effects::Machine>("GroundWorkEffects.Machine",
        {{"Bulldozer", Effects::Machine::Bulldozer}, {"Roller", Effects::Machine::Roller}});
    types.Add<Effects>("GroundWorkEffects")
        .Base<Component>()
        .Field("machine", &Effects::machine)
        .Field("follower", &Effects::follower)
        .Field("particles", &Effects::particles)
        .Field("noise", &Effects::noise);
}
