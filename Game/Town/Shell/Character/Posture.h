#pragma once

#include "Game/Base/Names.h"

// Bends a body on top of its animation. What is asked of it holds for one frame; then it eases back.
class Posture final : public Component {
public:
    static constexpr int CallOrder = -900; // After AimRig: what the hands hold leans with them.

    // The upper body, with all that it holds. Degrees; forwards is positive.
    void Lean(float degrees) { wantedLean = degrees; }
    // The legs walk so many degrees to the right of where the upper body faces.
    void TurnLegs(float degrees) { wantedTurn = degrees; }
    // Recoils from a hit.
    void Flinch() { flinchedAt = Clock::Time(); }

    void OnWake() override;
    void OnLateUpdate() override;

    Ref<SceneObject> hips;
    Ref<SceneObject> spine;
    float flinchDegrees = 18;

private:
    float FlinchShare() const;

    Ref<Animator> animator;
    float wantedLean = 0;
    float wantedTurn = 0;
    float lean = 0;
    float turn = 0;
    double flinchedAt = -1; // Game time.
};
