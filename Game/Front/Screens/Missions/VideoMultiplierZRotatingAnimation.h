#pragma once

#include "Game/Front/Screens/Missions/VideoMultiplierAnimationBase.h"

#include <vector>

namespace Halvern::Effects {
class Effect;
}

// A needle that swings over a dial. It goes on from where it stopped last time.
class VideoMultiplierZRotatingAnimation final : public VideoMultiplierAnimationBase {
public:
    void PlayAnimation() override { isAnimating = true; }
    void StopAnimation() override;
    float GetMultiplierValue() const override { return multiplierCurve.Evaluate(animationCurve.Evaluate(time)); }

    void OnUpdate() override;

    Curve animationCurve;  // From swings to degrees.
    float duration = 2;    // Seconds of one swing.
    Curve multiplierCurve; // From degrees to the multiplier.
    Ref<SceneObject> animationTarget;
    std::vector<Ref<Halvern::Effects::Effect>> activateEffectsOnStop;
    std::vector<Ref<Halvern::Effects::Effect>> disableEffectsOnStop;

private:
    float time = 0;
    bool isAnimating = false;
};
