#pragma once

#include "Game/Base/Names.h"

#include <string>

// Morphs a mesh into its final shape. Once that has begun it does so again at every start of the scene.
class SkinnedMeshController final : public Component {
public:
    // Stored under the object's name.
    bool AnimationCompleted() const;

    // The first blend shape, all the way.
    void PlayDefaultAnimation();
    // To a weight of 0 to 100 in so many seconds, after a short wait. At its end the setup is completed.
    void AnimateSkinBlendShape(int index, float targetWeight, float duration);
    // The same for scenes, whose calls carry one value: "0 100 2.5".
    void AnimateSkinBlendShapeByText(const std::string& values);
    // All blend shapes at once.
    void CompleteBlendShapeSetup();

    void OnStart() override;

    SceneEvent<> OnCompletedEvent;
    Ref<SkinnedMeshRenderer> skinnedMeshRenderer; // Without one nothing happens.
    float defaultAnimationDuration = 3;

private:
    Routine Animate(int index, float targetWeight, float duration);
};
