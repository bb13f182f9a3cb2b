/*
 * Moves a stripe across a button again and again. OnWake finds or makes the stripe and fits it to
 * the button, and a change of the button's size fits it anew. While the component is enabled, the
 * Repeat routine waits and calls Sweep, which moves the stripe by a tween. Routine and tween run
 * separately, so both are ended when the component is disabled.
 */
#include "Game/Town/Shell/Effects/ButtonShineSweepMasked.h"

#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Extensions/ComponentExtensions.h"

#include <algorithm>

void ButtonShineSweepMasked::OnWake()
{
    auto* button = Object().GetComponent<LayoutRect>();
    if (!button)
        return Log::Warning("\"" + Object().Path() + "\" has no rectangle that could shine.");
    ComponentExtensions::GetOrAddComponent<Engine::ClipMask>(Object());
    if (!customStripe) {
        customStripe = SceneObject::Create("ShineStripe", &Object()).AddComponent<Picture>();
        // Otherwise the stripe could take clicks meant for the button. A stripe that was set by
        // hand keeps its own setting.
        customStripe->blocksPointer = false;
    }
    stripe = customStripe->Object().GetComponent<LayoutRect>();
    if (!stripe)
        return;
    // Position 0 is now the middle of the button, which Sweep relies on when it goes from -side to
    // side.
    stripe->SetAnchors({0.5f, 0.5f});
    stripe->SetPivot({0.5f, 0.5f});
    constexpr float outOfSight = 1000;
    // Repeat waits before its first sweep; until then the stripe must not be seen on the button.
    stripe->SetAnchoredPosition({0, outOfSight});
    FitStripe();
    Listen(button->Resized(), [this] { FitStripe(); });
}

void ButtonShineSweepMasked::FitStripe() const
{
    if (!stripe)
        return;
    const Vector2 size = Object().GetComponent<LayoutRect>()->Size();
    // With the default factors a button of 200 by 60 gets a stripe of 300 by 9. At a height of 10
    // the factor would give 1.5, so the lower limit of 2 applies.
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
    // The tween is not part of the routine and would go on moving the stripe.
    shine.Kill();
    StopRoutines();
}

Routine ButtonShineSweepMasked::Repeat()
{
    // A random delay, so that buttons enabled together do not all shine at once.
    co_await Seconds(Random::Value());
    while (stripe && customStripe) {
        Sweep();
        // Counted from the start of the sweep, hence the duration is added: 1.2 + 2 gives 3.2
        // seconds from one start to the next.
        co_await Seconds(duration + (randomizeInterval ? Random::Range(intervalRange.x, intervalRange.y) : interval));
    }
}

void ButtonShineSweepMasked::Sweep()
{
    // Half of both widths puts the stripe just beside the button: with 200 and 300 it is 250, and
    // at -250 the unturned stripe ends at -100, the button's left edge.
    const float side = (Object().GetComponent<LayoutRect>()->Size().x + stripe->Size().x) / 2;
    // Two tweens at once would both set the position.
    shine.Kill();
    stripe->SetAnchoredPosition({-side, 0});
    shine = Tween::Start(stripe->Object(), -side, {{side, duration}},
        [rect = stripe](float x) {
            if (rect)
                rect->SetAnchoredPosition({x, 0});
        },
        {.ease = ease});
}

void DescribeButtonShineSweepMasked(Engine::Types& types)
{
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
}
