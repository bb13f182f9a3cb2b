/*
 * Plays the sounds and effects of a walker's feet. OnFootstep and OnLand take the same way: they
 * first ask IsShown, then Wade, which looks for water and, if it finds some, plays the wading
 * sound itself. Only on dry ground do their own clips follow.
 */
#include "Game/Town/Shell/Character/Footsteps.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Settings.h"
#include "Game/Town/Shell/Placement/Spawn.h"

void Footsteps::OnFootstep()
{
    // The order matters, since Wade makes a sound: a step that does not count must not reach it,
    // while missing dry clips must not silence the water.
    if (IsShown() && !Wade() && !FootstepAudioClips.empty())
        Play(FootstepAudioClips[Random::Range(0, static_cast<int>(FootstepAudioClips.size()))].Get());
}

void Footsteps::OnLand()
{
    if (!IsShown() || Wade())
        return;
    Play(LandingAudioClip.Get());
    if (landingEffect)
        SpawnFor(*this, *landingEffect, Object().Position(), {});
}

// False on dry ground.
bool Footsteps::Wade() const
{
    constexpr float footSize = 0.1f; // Metres.
    const Vector3 feet = Object().Position();
    for (const Collider* water : Physics::OverlapSphere(feet, footSize, LayerMask::Of({Layers::IgnoreRaycast}))) {
        if (water->Object().Tag() != "Water")
            continue;
        Play(wadingAudioClip.Get());
        // The effect appears at the water's surface above the feet, not at the bottom where he
        // stands.
        if (wadingEffect)
            SpawnFor(*this, *wadingEffect, {feet.x, water->WorldBounds().Maximum().y, feet.z}, {});
        // One stretch of water is enough; where two overlap the step sounds once.
        return true;
    }
    return false;
}

bool Footsteps::IsShown() const
{
    const auto* animator = Object().GetComponent<Animator>();
    // An animator at half weight or less stays silent, and so does an object without one.
    return animator && animator->EventWeight() > 0.5f;
}

void Footsteps::Play(const AudioClip* clip) const
{
    if (!clip || !Settings::AudioEnabled())
        return;
    const auto* controller = Object().GetComponent<CharacterController>();
    // The sound comes from the middle of the body, or from the object's origin without a
    // controller.
    const Vector3 center = controller ? controller->Center() : Vector3();
    AudioSource& step = AudioSource::PlayAt(*clip, Object().ToWorld(center), FootstepAudioVolume);
    step.farDistance = 20;
    step.Object().SetName("FootstepAudio");
    // As a child of the walker the sound moves along with him while it plays.
    step.Object().SetParent(&Object());
}

void DescribeFootsteps(Engine::Types& types)
{
    types.Add<Footsteps>("Footsteps")
        .Base<Component>()
        .Field("landingEffect", &Footsteps::landingEffect)
        .Field("wadingEffect", &Footsteps::wadingEffect)
        .Field("wadingAudioClip", &Footsteps::wadingAudioClip)
        .Field("LandingAudioClip", &Footsteps::LandingAudioClip)
        .Field("FootstepAudioClips", &Footsteps::FootstepAudioClips)
        .Field("FootstepAudioVolume", &Footsteps::FootstepAudioVolume)
        .Operation("OnFootstep", &Footsteps::OnFootstep)
        .Operation("OnLand", &Footsteps::OnLand);
}
