/*
 * Eases towards the lean and leg turn asked for, adds the flinch of a hit, and writes the result
 * onto hips and spine on top of the animated pose.
 */
#include "Game/Town/Shell/Character/Posture.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace {

constexpr float EasePerSecond = 14;
constexpr float RecoilSeconds = 0.05f;
constexpr float FlinchSeconds = 0.3f;

} // namespace

void Posture::OnWake()
{
    animator = Object().GetComponent<Animator>();
}

// Rises from 0 to 1 in 0.05 seconds and is back at 0 after 0.3: 0.175 seconds after the hit it is
// 0.5, a bend of 9 degrees at the default 18.
float Posture::FlinchShare() const
{
    const auto since = static_cast<float>(Clock::Time() - flinchedAt);
    return Clamp01(
        since < RecoilSeconds ? since / RecoilSeconds : (FlinchSeconds - since) / (FlinchSeconds - RecoilSeconds));
}

void Posture::OnLateUpdate()
{
    const float share = Clock::FrameTime() * EasePerSecond;
    lean = Lerp(lean, std::exchange(wantedLean, 0), share);
    turn = Lerp(turn, std::exchange(wantedTurn, 0), share);
    const float bend = lean - flinchDegrees * FlinchShare();
    constexpr float unseen = 0.05f; // Degrees.
    // Only the animator puts the joints back for the next frame.
    if (std::abs(bend) + std::abs(turn) < unseen || !hips || !spine || !animator || !animator->IsEnabled())
        return;
    // Read before the hips turn, so the spine keeps its own heading while the legs turn away under
    // it.
    const Quaternion upperBody = spine->Rotation();
    hips->SetRotation(Quaternion::AngleAxis(turn, Object().Up()) * hips->Rotation());
    spine->SetRotation(Quaternion::AngleAxis(bend, Object().Right()) * upperBody);
}

void DescribePosture(Engine::Types& types)
{
    types.Add<Posture>("Posture")
        .Base<Component>()
        .Field("hips", &Posture::hips)
        .Field("spine", &Posture::spine)
        .Field("flinchDegrees", &Posture::flinchDegrees)
        .Operation("Flinch", &Posture::Flinch);
}
