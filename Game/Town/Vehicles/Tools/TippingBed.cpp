/*
 * Sends unloaded pieces in a bow from a truck's bed to the place where they already stand, and
 * tips the bed meanwhile. Throw starts a tween for the piece and, if the target lies behind the
 * truck, refills secondsLeft of the bed. OnUpdate counts that down and eases the tilt towards the
 * full angle or back to flat. Repeated throws therefore keep the bed up, and no call is needed to
 * lower it.
 */
#include "Game/Town/Vehicles/Tools/TippingBed.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Effects/Emitters.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

using VectorExtensionMethods::WithY;

namespace {

constexpr float LingeringSeconds = 0.4f; // Bridges the pauses between unloading steps.
constexpr float TiltingSeconds = 0.6f;
constexpr float RestingTilt = 0.05f; // Degrees.
constexpr float BehindCosine = 0.7f;
constexpr float BowHeight = 2; // Metres above the straight way.
constexpr Vector3 LoadMiddle{0, 0.8f, 0};
constexpr Vector3 LoadExtent{0.7f, 0.2f, 1.1f};

// Fast at first, and straight down at last.
Vector3 OnBow(Vector3 start, Vector3 end, float time)
{
    const Vector3 place = Lerp(start, end, Apply(Ease::OutQuad, time));
    // The added term is 0 at both ends and greatest halfway: 4 * 2 * 0.5 * 0.5 = 2 metres, which
    // is BowHeight.
    return WithY(place, Lerp(start.y, end.y, time) + 4 * BowHeight * time * (1 - time));
}

// In the air it meets nothing.
void SetFlying(SceneObject& piece, bool isFlying)
{
    if (auto* collider = piece.GetComponent<Collider>())
        collider->SetEnabled(!isFlying);
    if (auto* body = piece.GetComponent<RigidBody>())
        body->SetEnabled(!isFlying);
}

void LetFall(SceneObject& piece, float speed)
{
    SetFlying(piece, false);
    if (auto* body = piece.GetComponent<RigidBody>())
        body->SetVelocity(Vector3::Up() * -speed);
}

} // namespace

void TippingBed::Throw(const TransportingVehicleController& truck, SceneObject& piece, Vector3 target)
{
    auto* bed = truck.Object().GetComponentInChildren<TippingBed>();
    if (!bed || !truck.trailerParent)
        return;
    const Vector3 way = WithY(target - bed->Object().Position(), 0).Normalized();
    // A cosine below -0.7 means within about 45 degrees of straight behind. The time is set, not
    // added to, so many throws at once do not prolong the tipping.
    if (Dot(way, truck.Object().Forward()) < -BehindCosine)
        bed->secondsLeft = LingeringSeconds;
    // The piece still stands at its goal here, so this must be read before SetPosition moves it to
    // the bed.
    const Vector3 end = piece.Position();
    const Quaternion turn = piece.Rotation();
    // Its chance turn also tells from where on the load it comes.
    const Vector3 start = truck.trailerParent->ToWorld(LoadMiddle + LoadExtent * (turn * Vector3::Forward()));
    // The slope of the bow's height at its end, in metres a second, so that the body takes over at
    // the speed of the tween. From 1 metre above the goal it is (1 + 8) / 0.8 = 11.25.
    const float fallingSpeed = (start.y - end.y + 4 * BowHeight) / FlightSeconds;
    SetFlying(piece, true);
    piece.SetPosition(start);
    Tween::Start(piece, 0, {{1, FlightSeconds}},
        [&piece, start, end, turn](float time) {
            piece.SetPosition(OnBow(start, end, time));
            piece.SetRotation(turn * Quaternion::Euler(360 * time, 0, 0));
        },
        {.ease = Ease::Linear, .onCompleted = [&piece, fallingSpeed] { LetFall(piece, fallingSpeed); }});
}

void TippingBed::OnUpdate()
{
    secondsLeft -= Clock::FrameTime();
    const bool isTipping = secondsLeft > 0;
    // An idle bed is skipped only once it is nearly flat; the frames before that lower it and
    // switch the spill off.
    if (Clock::FrameTime() <= 0 || (!isTipping && tilt < RestingTilt))
        return;
    tilt = SmoothDamp(tilt, isTipping ? angle : 0, tiltVelocity, TiltingSeconds, Clock::FrameTime());
    Object().SetLocalEulerAngles({-tilt, 0, 0});
    SetEmitting(spill, isTipping);
}

void DescribeTippingBed(Engine::Types& types)
{
    types.Add<TippingBed>("TippingBed")
        .Base<Component>()
        .Field("angle", &TippingBed::angle)
        .Field("spill", &TippingBed::spill);
}
