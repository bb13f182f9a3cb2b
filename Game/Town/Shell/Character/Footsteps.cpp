#include "Game/Town/Shell/Character/Footsteps.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Settings.h"

void Footsteps::OnFootstep()
{
    if (!FootstepAudioClips.empty() && IsHeard())
        Play(FootstepAudioClips[Random::Range(0, static_cast<int>(FootstepAudioClips.size()))].Get());
}

void Footsteps::OnLand()
{
    if (IsHeard())
        Play(LandingAudioClip.Get());
}

bool Footsteps::IsHeard() const
{
    const auto* animator = Object().GetComponent<Animator>();
    return animator && animator->EventWeight() > 0.5f && Settings::AudioEnabled();
}

void Footsteps::Play(const AudioClip* clip) const
{
    if (!clip)
        return;
    const auto* controller = Object().GetComponent<CharacterController>();
    const Vector3 center = controller ? controller->Center() : Vector3();
    AudioSource& step = AudioSource::PlayAt(*clip, Object().ToWorld(center), FootstepAudioVolume);
    step.farDistance = 20;
    step.Object().SetName("FootstepAudio");
    step.Object().SetParent(&Object());
}

void DescribeFootsteps(Engine::Types& types)
{
    types.Add<Footsteps>("Footsteps")
        .Base<Component>()
        .Field("LandingAudioClip", &Footsteps::LandingAudioClip)
        .Field("FootstepAudioClips", &Footsteps::FootstepAudioClips)
        .Field("FootstepAudioVolume", &Footsteps::FootstepAudioVolume)
        .Operation("OnFootstep", &Footsteps::OnFootstep)
        .Operation("OnLand", &Footsteps::OnLand);
}
