#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Coins that pop up all over an area and then fly to a target. Several bursts may be under way at once.
class UIMoneyAnimation final : public Component {
public:
    Ref<SceneObject> coinTemplate;
    Ref<LayoutRect> canvasTransform; // Coins appear in an area of its size.
    Ref<SceneObject> targetTransform;

    Event<> OnMoneyAnimationCompleted;

    bool IsPlaying() const { return runningBursts > 0; }
    void PlayMoneyAnimation() { PlayMoneyAnimationTo(targetTransform); }
    Engine::RoutineHandle PlayMoneyAnimationTo(const Ref<SceneObject>& target);
    // The coins vanish, and nobody is told.
    void StopMoneyAnimation();

    void OnDisabled() override { StopMoneyAnimation(); }

private:
    Routine Burst(Ref<SceneObject> target);
    SceneObject& PopUpCoin();

    int runningBursts = 0;
    std::vector<Ref<SceneObject>> allMoneyInstances;
};
