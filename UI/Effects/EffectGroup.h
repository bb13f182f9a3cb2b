#pragma once

#include "UI/Effects/Effect.h"

#include <functional>
#include <vector>

namespace Halvern::Effects {

// Plays the transition effects of an element in lockstep, in real time: those on its object and below it, but not those
// of another element in there. A transition in the other direction turns round where the running one stands. One whose
// object is switched off jumps to its end.
class EffectGroup {
public:
    using Callback = std::function<void()>;

    float showTransitionTime = 0; // Seconds.
    float hideTransitionTime = 0;

    explicit EffectGroup(Engine::Component& root);
    EffectGroup(const EffectGroup&) = delete;
    EffectGroup& operator=(const EffectGroup&) = delete;
    ~EffectGroup();

    // The callback comes in a later frame, at the end, unless one of these five is called before that.
    void PlayShowTransition(Callback success) { StartTransition(EffectState::Forward, std::move(success)); }
    void PlayHideTransition(Callback success) { StartTransition(EffectState::Reverse, std::move(success)); }
    void PlayImmediateShowTransition() { Jump(EffectState::Forward); }
    void PlayImmediateHideTransition() { Jump(EffectState::Reverse); }
    // Where it stands.
    void StopTransition();

private:
    void StartTransition(EffectState target, Callback success);
    void Jump(EffectState target);
    void Aim(EffectState target);
    bool ShouldApplyEffect(const Effect& effect) const;
    Engine::Routine ProcessTransition();
    void ShowProgress();

    Engine::Ref<Engine::Component> root;
    std::vector<Engine::Ref<Effect>> effects;
    EffectState currentTransitionMode = EffectState::Idle;
    float progress = 0; // From 0 up in either direction.
    Callback successCallback;
    Engine::RoutineHandle routine;
};

} // namespace Halvern::Effects
