/*
 * Drives two button effects that go on for as long as they are left alone: a stripe that crosses
 * the button under a clip mask, and a wobble made of turning, stretching and floating. The stripe
 * is found or built once on waking; after that each enabling starts a routine that launches one
 * sweep after another, and disabling ends both the routine and the sweep under way. The wobble is
 * started once and then left to endless tweens.
 */
#include "Game/Shell/Helpers/Effects/ButtonEffects.h"

#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"

#include <algorithm>

using namespace Engine;

// Each early return leaves the stripe unset, and Repeat then ends without a single sweep.
void ButtonShineSweepMasked::OnWake()
{
    auto* button = Object().GetComponent<LayoutRect>();
    if (!button)
        return Log::Warning("\"" + Object().Path() + "\" has no rectangle that could shine.");
    // The mask cuts the stripe off at the button's edge; without it the stripe would be seen
    // beside the button on its way in and out.
    if (!Object().GetComponent<ClipMask>())
        Object().AddComponent<ClipMask>();
    if (!customStripe) {
        customStripe = SceneObject::Create("ShineStripe", &Object()).AddComponent<Picture>();
        // The stripe lies over the button as its child and must not catch presses meant for it.
        customStripe->blocksPointer = false;
    }
    stripe = customStripe->Object().GetComponent<LayoutRect>();
    if (!stripe)
        return;
    stripe->SetAnchors({0.5f, 0.5f});
    stripe->SetPivot({0.5f, 0.5f});
    constexpr float outOfSight = 1000;
    // Parked far above the button until the first sweep, because Repeat waits a moment before it
    // starts.
    stripe->SetAnchoredPosition({0, outOfSight});
    FitStripe();
    Listen(button->Resized(), [this] { FitStripe(); });
}

void ButtonShineSweepMasked::FitStripe() const
{
    if (!stripe)
        return;
    const Vector2 size = Object().GetComponent<LayoutRect>()->Size();
    // With both anchors at one point the size delta is the size itself. A button of 200 by 80 with
    // a length factor of 1.5 and a width factor of 0.25 gets a stripe of 300 by 20. It is never
    // shorter than the button is wide, nor thinner than 2.
    stripe->SetSizeDelta({size.x * std::max(stripeLengthFactor, 1.0f), std::max(size.y * stripeWidthFactor, 2.0f)});
    stripe->Object().SetLocalEulerAngles({0, 0, stripeAngle});
    customStripe->color = stripeColor;
}

void ButtonShineSweepMasked::OnEnabled()
{
    StartRoutine(Repeat());
}

void ButtonShineSweepMasked::OnDisabled()
{
    shine.Kill();
    StopRoutines();
}

Routine ButtonShineSweepMasked::Repeat()
{
    // A random wait keeps buttons that are enabled together from shining in step.
    co_await Seconds(Random::Value());
    while (stripe && customStripe) {
        Sweep();
        // The sweep's own duration is added, so the interval counts from its end: 0.5 and 2
        // seconds start sweeps 2.5 seconds apart.
        co_await Seconds(duration + (randomizeInterval ? Random::Range(intervalRange.x, intervalRange.y) : interval));
    }
}

void ButtonShineSweepMasked::Sweep()
{
    // The distance between the centres at which the unturned stripe just touches the button's edge
    // from outside. For a button of 200 and a stripe of 300 it is 250: the stripe begins at -400
    // to -100, and the button's edge is at -100.
    const float side = (Object().GetComponent<LayoutRect>()->Size().x + stripe->Size().x) / 2;
    // A sweep still running would set the position in turn with the new one.
    shine.Kill();
    stripe->SetAnchoredPosition({-side, 0});
    shine = Tween::Start(stripe->Object(), -side, {{side, duration}},
        [rect = stripe](float x) {
            if (rect)
                rect->SetAnchoredPosition({x, 0});
        },
        {.ease = ease});
}

void ButtonWoobleLoop::OnStart()
{
    // A random delay sets buttons that start together out of phase.
    if (randomStartPhase)
        CallLater(&ButtonWoobleLoop::Wobble, Random::Range(0.0f, maxPhaseOffset));
    else
        Wobble();
}

void ButtonWoobleLoop::Wobble()
{
    // The three legs last two rotationDurations together and end at 0, where they began, so
    // starting over makes no jump. With a duration of 1 the angle peaks at 0.5 seconds, is lowest
    // at 1.5 and is back at 2.
    SceneObject& object = Object();
    Tween::Start(object, 0,
        {{rotationAmplitude, rotationDuration / 2}, {-rotationAmplitude, rotationDuration}, {0, rotationDuration / 2}},
        [&object](float degrees) { object.SetLocalEulerAngles({0, 0, degrees}); },
        {.ease = Ease::InOutSine, .loops = TweenOptions::Endless});

    const TweenOptions toAndFro{.ease = Ease::InOutSine, .loops = TweenOptions::Endless, .loop = TweenLoop::ToAndFro};
    // One value drives both axes against each other, so the object widens while it flattens:
    // amplitudes of 0.05 give 1.05 by 0.95 at a stretch of 1. The scale is set around 1, whatever
    // it was before.
    Tween::Start(
        object, 0, {{1, scaleDuration / 2}, {-1, scaleDuration / 2}},
        [&object, x = scaleXAmplitude, y = scaleYAmplitude](
            float stretch) { object.SetLocalScale({1 + x * stretch, 1 - y * stretch, 1}); },
        toAndFro);

    const Ref<LayoutRect> rect = object.GetComponent<LayoutRect>();
    if (!rect)
        return;
    // Read once: the tween writes both coordinates at each step, so a later move by other code is
    // overwritten.
    const Vector2 place = rect->AnchoredPosition();
    Tween::Start(
        object, place.y, {{place.y + floatAmplitude, floatDuration / 2}},
        [rect, x = place.x](float y) {
            if (rect)
                rect->SetAnchoredPosition({x, y});
        },
        toAndFro);
}

void DescribeButtonEffects(Types& types)
{
    types.AddEnumeration<Ease>("Ease",
        {{"Linear", Ease::Linear}, {"InOutSine", Ease::InOutSine}, {"OutQuad", Ease::OutQuad},
            {"OutQuart", Ease::OutQuart}, {"InBack", Ease::InBack}, {"OutBack", Ease::OutBack}});
    types.Add<ButtonShineSweepMasked>("ButtonShineSweepMasked")
        .Base<Component>()
        .Field("stripeWidthFactor", &ButtonShineSweepMasked::stripeWidthFactor)
        .Field("stripeLengthFactor", &ButtonShineSweepMasked::stripeLengthFactor)
        .Field("stripeAngle", &ButtonShineSweepMasked::stripeAngle)
        .Field("stripeColor", &ButtonShineSweepMasked::stripeColor)
        .Field("duration", &ButtonShineSweepMasked::duration)
        .Field("interval", &ButtonShineSweepMasked::interval)
        .Field("randomizeInterval", &ButtonShineSweepMasked::randomizeInterval)
        .Field("intervalRange", &ButtonShineSweepMasked::intervalRange)
        .Field("ease", &ButtonShineSweepMasked::ease)
        .Field("customStripe", &ButtonShineSweepMasked::customStripe);
    types.Add<ButtonWoobleLoop>("ButtonWoobleLoop")
        .Base<Component>()
        .Field("rotationAmplitude", &ButtonWoobleLoop::rotationAmplitude)
        .Field("rotationDuration", &ButtonWoobleLoop::rotationDuration)
        .Field("scaleXAmplitude", &ButtonWoobleLoop::scaleXAmplitude)
        .Field("scaleYAmplitude", &ButtonWoobleLoop::scaleYAmplitude)
        .Field("scaleDuration", &ButtonWoobleLoop::scaleDuration)
        .Field("floatAmplitude", &ButtonWoobleLoop::floatAmplitude)
        .Field("floatDuration", &ButtonWoobleLoop::floatDuration)
        .Field("randomStartPhase", &ButtonWoobleLoop::randomStartPhase)
        .Field("maxPhaseOffset", &ButtonWoobleLoop::maxPhaseOffset);
}
