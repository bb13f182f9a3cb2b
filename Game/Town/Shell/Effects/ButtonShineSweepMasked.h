#pragma once

#include "Engine/Animation/Tweens/Tween.h"
#include "Game/Base/Names.h"

namespace Engine {
class LayoutRect;
class Picture;
} // namespace Engine

// A stripe of light that sweeps over a button now and then.
class ButtonShineSweepMasked final : public Component {
public:
    void OnWake() override;
    void OnEnabled() override;
    void OnDisabled() override;

    float stripeWidthFactor = 0.15f; // Of the button's height; at least 2 units.
    float stripeLengthFactor = 1.5f; // Of the button's width, at least 1.
    float stripeAngle = 25;          // Degrees.
    Color stripeColor{1, 1, 1, 0.65f};
    float duration = 1.2f; // Seconds of one sweep.
    float interval = 2;    // Seconds between two.
    bool randomizeInterval = false;
    Vector2 intervalRange{2, 4};
    Engine::Ease ease = Engine::Ease::InOutSine;
    Ref<Engine::Picture> customStripe; // Below the button. One is made when none is set.

private:
    void FitStripe() const;
    Routine Repeat();
    void Sweep();

    Ref<Engine::LayoutRect> stripe;
    Engine::Tween shine;
};
