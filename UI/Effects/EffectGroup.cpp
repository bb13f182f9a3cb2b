/*
 * Moves the transition effects below a root from hidden to shown or back with one common progress.
 * Starting and jumping both go through Aim, which sets the direction, collects the effects afresh
 * and prepares them. A routine then advances the progress frame by frame, or a jump puts it at 1
 * at once. Both end in StopTransition, which makes the mode idle, so that the next transition
 * starts from 0.
 */
#include "UI/Effects/EffectGroup.h"

#include "Core/Services/Interfaces/IUIElement.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <utility>

namespace Halvern::Effects {
namespace {

constexpr float LongestStep = 0.1f; // Seconds: a frame that loads something must not swallow the transition.

void CollectTransitionEffects(const Engine::SceneObject& object, std::vector<Engine::Ref<Effect>>& found)
{
    for (Effect* effect : object.GetComponents<Effect>()) {
        if (effect->controlMode != ControlMode::Independent)
            found.emplace_back(effect);
    }
    for (int i = 0; i < object.ChildCount(); i++) {
        // The test is on the children, not on the object passed in, since the root may be an
        // element itself. A child that is one is left out with its whole subtree.
        if (!object.Child(i).GetComponent<UI::IUIElement>())
            CollectTransitionEffects(object.Child(i), found);
    }
}

} // namespace

EffectGroup::EffectGroup(Engine::Component& root)
    : root(root)
{
}

EffectGroup::~EffectGroup()
{
    routine.Stop();
}

void EffectGroup::StopTransition()
{
    routine.Stop();
    currentTransitionMode = EffectState::Idle;
    successCallback = {};
}

void EffectGroup::StartTransition(EffectState target, Callback success)
{
    Aim(target);
    successCallback = std::move(success);
    // A running routine reads the mode in each pass, so it follows the new direction without a
    // second one. The callback of the transition it replaces is dropped uncalled.
    if (!routine.IsRunning())
        routine = Engine::World::Current().RunningRoutines().Start(ProcessTransition(), nullptr);
}

void EffectGroup::Jump(EffectState target)
{
    Aim(target);
    progress = 1;
    ShowProgress();
    StopTransition();
}

void EffectGroup::Aim(EffectState target)
{
    if (currentTransitionMode == target)
        return;
    // Progress counts up in either direction, so a turn mirrors it: a show at 0.3 becomes a hide
    // at 0.7, which shows 1 - 0.7 = 0.3, the same point.
    progress = currentTransitionMode == EffectState::Idle ? 0 : 1 - progress;
    currentTransitionMode = target;
    effects.clear();
    if (root)
        CollectTransitionEffects(root->Object(), effects);
    for (const Engine::Ref<Effect>& effect : effects) {
        const bool applies = ShouldApplyEffect(*effect);
        effect->SetArmed(applies && (target == EffectState::Forward || effect->controlMode != ControlMode::Transition));
        // An effect for the other direction rests at 1, its shown end. A hide effect thus looks
        // shown during a show, and its own run starts from there.
        if (!applies)
            effect->SetProgress(1);
    }
}

bool EffectGroup::ShouldApplyEffect(const Effect& effect) const
{
    const bool shows = currentTransitionMode == EffectState::Forward;
    return effect.controlMode != (shows ? ControlMode::TransitionHide : ControlMode::TransitionShow);
}

// Runs on the world, not on the element: switching that off must not leave its request without an end.
Engine::Routine EffectGroup::ProcessTransition()
{
    do {
        const float duration = currentTransitionMode == EffectState::Reverse ? hideTransitionTime : showTransitionTime;
        const float step = std::min(Engine::Clock::UnscaledFrameTime(), LongestStep);
        const bool canRun = duration > 0 && root && root->Object().IsActiveInTree();
        // With 0.25 seconds, a frame of 0.5 counts as 0.1 and adds 0.4. Without a duration or an
        // active object the end comes at once.
        progress = canRun ? std::min(progress + step / duration, 1.0f) : 1;
        ShowProgress();
        co_await Engine::NextFrame();
    } while (progress < 1);
    ShowProgress();
    // Taken out before StopTransition clears it, and called last, when the group is idle again and
    // can start another transition.
    const Callback success = std::exchange(successCallback, {});
    StopTransition();
    if (success && root)
        success();
}

void EffectGroup::ShowProgress()
{
    for (const Engine::Ref<Effect>& effect : effects) {
        if (effect && ShouldApplyEffect(*effect))
            effect->SetProgress(currentTransitionMode == EffectState::Forward ? progress : 1 - progress);
    }
}

} // namespace Halvern::Effects
