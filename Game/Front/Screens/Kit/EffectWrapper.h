#pragma once

#include "Game/Base/Names.h"

namespace Halvern::Effects {
class Effect;
}

// Shows and hides its object through one effect, whose start is "shown" and whose end is "gone". It can also play the
// effect by the clock.
class EffectWrapper final : public Component {
public:
    Ref<Halvern::Effects::Effect> effect; // None: the one on this object.
    float playDelay = -1;                 // Seconds of game time after it is switched on; below 0: never.
    bool loop = false;
    float interval = 0;

    // A request for the state that was asked for last does nothing.
    void SetState(bool newState);
    void Show() { SetState(true); }
    void Hide() { SetState(false); }
    bool IsShown() const { return isShown; }

    void OnEnabled() override;

private:
    bool FindEffect();
    Routine PlayByTheClock();

    bool isShown = false;
    bool isHidden = false;
    Engine::Subscription vanishing;
};
