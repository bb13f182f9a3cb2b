/*
 * Runs up to three endless tweens on one object: one rocks it, one stretches it and one lifts it.
 * All are started together by Wobble, at once or after a random delay that keeps several objects
 * out of step. The tweens set absolute values, so they override the object's own turn and scale.
 */
#include "Game/Town/Shell/Effects/ButtonWoobleLoop.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"

void ButtonWoobleLoop::OnStart()
{
    if (randomStartPhase)
        CallLater(&ButtonWoobleLoop::Wobble, Random::Range(0.0f, maxPhaseOffset));
    else
        Wobble();
}

void ButtonWoobleLoop::Wobble()
{
    SceneObject& object = Object();
    // Goes from 0 to one side, to the other and back to 0, so it can simply begin again without a
    // jump. With a duration of 1 a whole round takes 0.5 + 1 + 0.5 = 2 seconds.
    Tween::Start(object, 0,
        {{rotationAmplitude, rotationDuration / 2}, {-rotationAmplitude, rotationDuration}, {0, rotationDuration / 2}},
        [&object](float degrees) { object.SetLocalEulerAngles({0, 0, degrees}); },
        {.ease = Ease::InOutSine, .loops = TweenOptions::Endless});

    const TweenOptions toAndFro{.ease = Ease::InOutSine, .loops = TweenOptions::Endless, .loop = TweenLoop::ToAndFro};
    // Width and height change in opposite ways: with 0.08 and 0.05 a stretch of 1 gives (1.08,
    // 0.95, 1) and -1 gives (0.92, 1.05, 1).
    Tween::Start(
        object, 0, {{1, scaleDuration / 2}, {-1, scaleDuration / 2}},
        [&object, x = scaleXAmplitude, y = scaleYAmplitude](
            float stretch) { object.SetLocalScale({1 + x * stretch, 1 - y * stretch, 1}); },
        toAndFro);

    const Ref<LayoutRect> rect = object.GetComponent<LayoutRect>();
    // Without a rectangle the object still rocks and stretches, but does not float.
    if (!rect)
        return;
    // Remembered once: whatever else moves the rectangle later is overwritten by the tween, in x
    // as well.
    const Vector2 place = rect->AnchoredPosition();
    Tween::Start(
        object, place.y, {{place.y + floatAmplitude, floatDuration / 2}},
        [rect, x = place.x](float y) {
            if (rect)
                rect->SetAnchoredPosition({x, y});
        },
        toAndFro);
}

void DescribeButtonWoobleLoop(Engine::Types& types)
{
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
