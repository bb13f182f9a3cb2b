/*
 * Plays one effect backwards to show an object and forwards to make it vanish, switching the
 * object off when the effect has finished. Separately, a routine started on enabling can play the
 * same effect after a delay and at intervals, without touching the shown and hidden flags.
 */
#include "Game/Front/Screens/Kit/EffectWrapper.h"

#include "Engine/Types/Types.h"
#include "UI/Effects/Effect.h"

void EffectWrapper::SetState(bool newState)
{
    // Both flags start false, so the first request is carried out whichever way it goes.
    if ((newState ? isShown : isHidden) || !FindEffect())
        return;
    isShown = newState;
    isHidden = !newState;
    // Drops the listener of a hide still under way, which would otherwise switch off an object
    // that is being shown again.
    vanishing.End();
    effect->Stop();
    effect->ResetEffect();
    if (newState) {
        effect->Object().SetActive(true);
        effect->PlayReverse();
    } else if (Object().IsActiveInTree()) {
        // Subscribed before Play, so that even an effect that finishes at once is heard.
        vanishing = effect->PlayFinished.Subscribe([this] { Object().SetActive(false); });
        effect->Play();
    } else {
        Object().SetActive(false); // Nobody sees it go, and it must not go when its window comes back.
    }
}

void EffectWrapper::OnEnabled()
{
    if (FindEffect() && playDelay >= 0)
        StartRoutine(PlayByTheClock());
}

bool EffectWrapper::FindEffect()
{
    if (!effect)
        effect = Object().GetComponent<Halvern::Effects::Effect>();
    return static_cast<bool>(effect);
}

Routine EffectWrapper::PlayByTheClock()
{
    co_await Seconds(playDelay);
    effect->Play();
    // With a delay of 1 and an interval of 3, it plays at 1, 4, 7 and so on. Clearing loop during
    // a wait still lets one more play through.
    while (loop) {
        co_await Seconds(interval);
        effect->Play();
    }
}

void DescribeEffectWrapper(Engine::Types& types)
{
    types.Add<EffectWrapper>("EffectWrapper")
        .Base<Component>()
        .Field("effect", &EffectWrapper::effect)
        .Field("playDelay", &EffectWrapper::playDelay)
        .Field("loop", &EffectWrapper::loop)
        .Field("interval", &EffectWrapper::interval)
        .Operation("SetState", &EffectWrapper::SetState)
        .Operation("Show", &EffectWrapper::Show)
        .Operation("Hide", &EffectWrapper::Hide);
}
