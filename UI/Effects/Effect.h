#pragma once

#include "Engine/Objects/Component.h"
#include "UI/Effects/EffectData.h"

#include <string>
#include <string_view>
#include <typeinfo>

namespace Halvern::Effects {

enum class ControlMode {
    Independent,    // Played by whoever calls Play.
    Transition,     // Played by the window above it: 0 is hidden, 1 is shown.
    TransitionShow, // Only when that shows.
    TransitionHide,
};

enum class EffectState { Idle, Forward, Reverse };

// An animation made of effectors: fade, slide, scale, turn, shake, sound, particles.
//
//     { "type": "Halvern.Effects.Effect", "controlMode": "Transition", "container": "Effects/Pop" }
//     { "type": "Halvern.Effects.Effect", "durationTime": 0.3, "data": { "effectorData": [
//       { "type": "Halvern.Effects.AlphaEffectorData", "startAlpha": 1, "endAlpha": 0 }] } }
class Effect : public Engine::Component {
public:
    Engine::Ref<EffectDataContainer> container; // Counts in place of the data.
    EffectData data;
    ControlMode controlMode = ControlMode::Independent;
    Engine::Ref<Engine::SceneObject> targetObject; // None: its own.
    bool overrideDataTime = true;                  // The next three count, in place of those of the data.
    float durationTime = 1;                        // Seconds.
    bool reverseDurationTimeEqual = true;
    float reverseDurationTime = 1;
    bool playAutomatically = false;
    std::string effectTag;

    // When a play has reached its end by itself.
    Engine::Event<> PlayFinished;
    Engine::Event<> PlayReverseFinished;

    ~Effect() override;

    // The first one on the object; none when there is none.
    static Effect* GetEffectWithTag(const Engine::SceneObject& object, std::string_view tag);

    // For independent effects; the others warn. A play in the other direction turns round where it stands. It rests
    // while the object that it acts on is switched off.
    void Play();
    void PlayReverse();
    void Restart();
    void Pause();
    // Everything stays as it looks now.
    void Stop();
    // It ends with this pass.
    void StopLoop();
    // To the look of the start, and to that of the end.
    void ResetEffect();
    void Skip();

    // Shows this point of the time line, 0 to 1.
    void SetProgress(float t);
    // Builds the effectors; an independent effect takes the look of its start. Happens by itself at the first use.
    void Initialize();
    // Whether its sounds and particles start once more.
    void SetArmed(bool isArmed);

    bool IsPlaying() const { return routine.IsRunning(); }
    EffectState State() const { return state; }
    // Of the present play, from 0 up in either direction.
    float Progress() const { return progress; }
    EffectData& Data() { return container ? container->data : data; }
    float DurationTime() { return overrideDataTime ? durationTime : Data().durationTime; }
    // Without overrideDataTime it changes the data, for all who share it.
    void SetDurationTime(float seconds) { (overrideDataTime ? durationTime : Data().durationTime) = seconds; }
    float ReverseDurationTime();
    Engine::SceneObject& ExecutingObject() const { return targetObject ? *targetObject : Object(); }
    template<class T>
    T* GetEffector()
    {
        Initialize();
        for (const auto& effector : effectors) {
            if (auto* found = dynamic_cast<T*>(effector.get()))
                return found;
        }
        return nullptr;
    }

    void OnStart() override;

private:
    struct EffectBehaviour {
        BehaviourData data;
        float progress = 0;
        int loopCount = 0;

        // False when it has not moved.
        bool Resolve(float effectProgress);
        bool DrivesEffectors() const;
    };

    bool InternalModeCheck() const;
    void InternalPlay(EffectState target);
    void InternalReset();
    void WatchObject();
    // One that throws keeps neither the others nor the window that waits for the effect.
    template<class Call>
    void CallEffectors(Call call);
    void RunRoutine();
    static Engine::Routine ProcessEffect(Engine::Ref<Effect> effect);
    void Advance();
    void ShowProgress();
    void ProcessLoops();
    void ProcessEffectorsForBehaviour(const EffectBehaviour& behaviour);

    std::vector<std::unique_ptr<Effector>> effectors;
    std::vector<EffectBehaviour> behaviours;
    Engine::RoutineHandle routine;
    EffectState state = EffectState::Idle;
    float progress = 0;
    bool triggerLoop = true;
    bool wasPaused = false; // Because the object was switched off.
    bool isInitialized = false;
};

} // namespace Halvern::Effects
