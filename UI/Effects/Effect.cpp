/*
 * Plays an effect by moving a progress from 0 to 1 and handing it to effectors that are made from
 * the effect's data. An independent effect is advanced each frame by a routine, which at the end
 * resets the state and raises the event for its direction. Any other effect gets its progress from
 * outside through SetProgress, and the playing commands refuse it with a warning. Progress counts
 * upwards in reverse too and is mirrored only when it is shown. Commands and routine share the
 * progress and the state, so the order in which these are read and reset matters.
 */
#include "UI/Effects/Effect.h"

#include "Core/Host/StagehandWatcher.h"
#include "Core/Logging/Log.h"
#include "Engine/Base/Maths.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "UI/Effects/Math.h"

#include <utility>

using Engine::Clock;

namespace Halvern::Effects {

bool Effect::EffectBehaviour::Resolve(float effectProgress)
{
    const float now = Math::TransformedLerp(data.lifetimeStart, data.lifetimeEnd, 0, 1, effectProgress, true);
    // Stores the new progress and tells whether it differs from the last. SetProgress relies on
    // this to find the behaviour that is moving now.
    return std::exchange(progress, now) != now;
}

bool Effect::EffectBehaviour::DrivesEffectors() const
{
    return data.behaviour == BehaviourType::Play || data.behaviour == BehaviourType::PlayReverse;
}

Effect::~Effect()
{
    // The routine belongs to the world and not to this component, so it is ended here.
    routine.Stop();
}

Effect* Effect::GetEffectWithTag(const Engine::SceneObject& object, std::string_view tag)
{
    for (Effect* effect : object.GetComponents<Effect>()) {
        if (effect->effectTag == tag)
            return effect;
    }
    return nullptr;
}

void Effect::OnStart()
{
    Initialize();
    if (playAutomatically && controlMode == ControlMode::Independent)
        InternalPlay(EffectState::Forward);
}

void Effect::Initialize()
{
    // Marked before the work begins, so a call from within it returns at once and no effector is
    // made twice.
    if (std::exchange(isInitialized, true))
        return;
    for (const auto& record : Data().effectorData) {
        std::unique_ptr<Effector> effector;
        if (record)
            Engine::World::Guard(
                this, "the making of an effector", [&] { effector = record->CreateEffector(ExecutingObject()); });
        // A record that is empty or yields no effector is left out, and the others still play.
        if (effector)
            effectors.push_back(std::move(effector));
        else
            Log::Warning("Can't instantiate effector for data. The effector type is not supported.");
    }
    if (controlMode != ControlMode::Independent) {
        behaviours = {{.progress = -1}}; // Whatever progress comes first, it is shown.
        return;
    }
    for (const BehaviourData& behaviour : Data().behaviour)
        behaviours.push_back({behaviour});
    // Data that lists no behaviour gets one with the default settings, so there is a front to
    // process below.
    if (behaviours.empty())
        behaviours.emplace_back();
    WatchObject();
    ProcessEffectorsForBehaviour(behaviours.front());
}

// Watches the object that the effectors act on, which may be another than the effect's own.
// Disabling it interrupts a running effect and enabling it resumes that one.
void Effect::WatchObject()
{
    auto* watcher = ExecutingObject().GetComponent<StagehandWatcher>();
    if (!watcher)
        watcher = &ExecutingObject().AddComponent<StagehandWatcher>();
    Listen(watcher->Disabled, [this] {
        // Asked before the routine is stopped, as nothing is playing afterwards. The mark is added
        // to, so a second disabling does not wipe it out.
        wasPaused |= IsPlaying();
        routine.Stop();
    });
    Listen(watcher->Enabled, [this] {
        if (wasPaused)
            RunRoutine();
    });
    Listen(watcher->Destroyed, [this] { InternalReset(); });
}

template<class Call>
void Effect::CallEffectors(Call call)
{
    for (const auto& effector : effectors)
        Engine::World::Guard(this, "an effector", [&] { call(*effector); });
}

// Both durations come from the same source, either this effect or its data. If they are marked as
// equal, the forward one serves for both.
float Effect::ReverseDurationTime()
{
    if (overrideDataTime)
        return reverseDurationTimeEqual ? durationTime : reverseDurationTime;
    return Data().reverseDurationTimeEqual ? Data().durationTime : Data().reverseDurationTime;
}

bool Effect::InternalModeCheck() const
{
    if (controlMode != ControlMode::Independent)
        Log::Warning("Can't execute Effect command for independent effects, because it's a transition effect instance");
    return controlMode == ControlMode::Independent;
}

void Effect::Play()
{
    if (InternalModeCheck())
        InternalPlay(EffectState::Forward);
}

void Effect::PlayReverse()
{
    if (InternalModeCheck())
        InternalPlay(EffectState::Reverse);
}

void Effect::Restart()
{
    if (!InternalModeCheck())
        return;
    // Read before the reset, which makes the state idle.
    const EffectState direction = state == EffectState::Idle ? EffectState::Forward : state;
    InternalReset();
    InternalPlay(direction);
}

void Effect::Pause()
{
    if (!InternalModeCheck())
        return;
    routine.Stop();
    // State and progress are kept, so Play in the same direction goes on from here. With the mark
    // cleared, enabling the object does not resume an effect that was paused on purpose.
    wasPaused = false;
}

void Effect::Stop()
{
    if (InternalModeCheck())
        InternalReset();
}

void Effect::StopLoop()
{
    // The present pass still runs to its end, where Advance asks for this. The next play sets it
    // again.
    if (InternalModeCheck())
        triggerLoop = false;
}

void Effect::ResetEffect()
{
    if (!InternalModeCheck())
        return;
    Initialize();
    progress = 0;
    // The first stretch has the last word on how the start looks.
    for (auto behaviour = behaviours.rbegin(); behaviour != behaviours.rend(); ++behaviour) {
        behaviour->Resolve(0);
        if (!behaviour->DrivesEffectors())
            continue;
        CallEffectors([](Effector& effector) { effector.Reset(); });
        ProcessEffectorsForBehaviour(*behaviour);
    }
}

void Effect::Skip()
{
    if (!InternalModeCheck())
        return;
    Initialize();
    // A running routine finds this at its next frame and finishes without another Advance, so no
    // loop starts over.
    progress = 1;
    for (EffectBehaviour& behaviour : behaviours) {
        behaviour.Resolve(1);
        ProcessEffectorsForBehaviour(behaviour);
    }
}

void Effect::SetArmed(bool isArmed)
{
    Initialize();
    CallEffectors([isArmed](Effector& effector) { effector.SetArmed(isArmed); });
}

void Effect::InternalPlay(EffectState target)
{
    Initialize();
    if (state == EffectState::Idle) {
        progress = 0;
        SetArmed(true);
    } else if (state != target) {
        // Turning round midway must not jump: 0.3 shown forwards becomes 0.7, which reverse shows
        // as 1 - 0.7 = 0.3.
        progress = 1 - progress;
    }
    state = target;
    triggerLoop = true;
    RunRoutine();
}

void Effect::InternalReset()
{
    routine.Stop();
    progress = 0;
    // Rebuilt from its data alone, which clears the progress and the count of loops. The effectors
    // are not touched, so the object keeps its present look.
    for (EffectBehaviour& behaviour : behaviours)
        behaviour = {behaviour.data};
    state = EffectState::Idle;
    wasPaused = false;
    triggerLoop = true;
}

void Effect::RunRoutine()
{
    wasPaused = false;
    // Not as a routine of this component: it may act on another object than its own.
    if (!IsPlaying())
        routine = Engine::World::Current().RunningRoutines().Start(ProcessEffect(this), nullptr);
}

// The effect can be destroyed while the routine waits, so the reference is tested after each wait
// before it is used. The first step is taken before the first wait.
Engine::Routine Effect::ProcessEffect(Engine::Ref<Effect> effect)
{
    effect->ShowProgress();
    do {
        effect->Advance();
        co_await Engine::NextFrame();
    } while (effect && effect->progress < 1);
    if (!effect)
        co_return;
    effect->ShowProgress();
    const bool wasForward = effect->state == EffectState::Forward;
    // The direction was saved above because this clears it. The reset comes before the event, so a
    // listener can start the effect again without its being undone.
    effect->InternalReset();
    (wasForward ? effect->PlayFinished : effect->PlayReverseFinished).Raise();
}

void Effect::Advance()
{
    const float duration = state == EffectState::Reverse ? ReverseDurationTime() : DurationTime();
    const float step = Data().ignoreTimeScale ? Clock::UnscaledFrameTime() : Clock::FrameTime();
    // A frame of 0.5 seconds in a duration of 2 adds 0.25. A duration of 0 or less ends at the
    // first step.
    progress = duration > 0 ? std::min(progress + step / duration, 1.0f) : 1;
    // The end is shown before a loop may set the progress back to 0.
    ShowProgress();
    if (progress >= 1 && triggerLoop)
        ProcessLoops();
}

void Effect::ShowProgress()
{
    SetProgress(state == EffectState::Reverse ? 1 - progress : progress);
}

// Rewinds for the first loop that has passes left. The progress of 0 is what keeps the routine
// going, as it stops at 1.
void Effect::ProcessLoops()
{
    for (EffectBehaviour& behaviour : behaviours) {
        if (behaviour.data.behaviour != BehaviourType::Loop)
            continue;
        // The count includes the first pass: with 3, the ends of passes one and two start over and
        // the third does not. 0 repeats until StopLoop or a reset.
        if (behaviour.data.loopCount == 0 || ++behaviour.loopCount < behaviour.data.loopCount) {
            progress = 0;
            SetArmed(true);
            return;
        }
    }
}

void Effect::SetProgress(float t)
{
    Initialize();
    bool isShown = false;
    // Each behaviour is resolved even after one has been shown; otherwise its stored progress
    // would be stale and it would seem to move in a later call.
    for (std::size_t i = 0; i < behaviours.size(); i++) {
        // In reverse the last behaviour is asked first.
        EffectBehaviour& behaviour = behaviours[state == EffectState::Reverse ? behaviours.size() - 1 - i : i];
        // The first that has moved has the say. One that drives nothing must not take it: a loop spans the others.
        if (behaviour.Resolve(Engine::Clamp01(t)) && behaviour.DrivesEffectors() && !std::exchange(isShown, true))
            ProcessEffectorsForBehaviour(behaviour);
    }
}

void Effect::ProcessEffectorsForBehaviour(const EffectBehaviour& behaviour)
{
    if (!behaviour.DrivesEffectors())
        return;
    // Reversed refers to the behaviour's own kind. The direction of play is already contained in
    // the progress.
    const EffectorStep step{.isReversed = behaviour.data.behaviour == BehaviourType::PlayReverse,
        .isTransition = controlMode != ControlMode::Independent};
    CallEffectors([&](Effector& effector) { effector.Process(Data().mainEffectCurve, behaviour.progress, step); });
}

void DescribeEffect(Engine::Types& types)
{
    types.AddEnumeration<ControlMode>("Halvern.Effects.ControlMode",
        {{"Independent", ControlMode::Independent}, {"Transition", ControlMode::Transition},
            {"TransitionShow", ControlMode::TransitionShow}, {"TransitionHide", ControlMode::TransitionHide}});
    // StopLoop and CancelLoop are two names for the same operation.
    types.Add<Effect>("Halvern.Effects.Effect")
        .Base<Engine::Component>()
        .Operation("Play", &Effect::Play)
        .Operation("PlayReverse", &Effect::PlayReverse)
        .Operation("Restart", &Effect::Restart)
        .Operation("Pause", &Effect::Pause)
        .Operation("Stop", &Effect::Stop)
        .Operation("StopLoop", &Effect::StopLoop)
        .Operation("CancelLoop", &Effect::StopLoop)
        .Operation("ResetEffect", &Effect::ResetEffect)
        .Operation("Skip", &Effect::Skip)
        .Operation("SetProgress", &Effect::SetProgress)
        .Field("container", &Effect::container)
        .Field("data", &Effect::data)
        .Field("controlMode", &Effect::controlMode)
        .Field("targetObject", &Effect::targetObject)
        .Field("overrideDataTime", &Effect::overrideDataTime)
        .Field("durationTime", &Effect::durationTime)
        .Field("reverseDurationTimeEqual", &Effect::reverseDurationTimeEqual)
        .Field("reverseDurationTime", &Effect::reverseDurationTime)
        .Field("playAutomatically", &Effect::playAutomatically)
        .Field("effectTag", &Effect::effectTag);
}

} // namespace Halvern::Effects
