#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Shows a scene differently while the build is in review. Gives up after some checks, since then it stays so.
class InReviewObjectActivator final : public Component {
public:
    struct ReviewTransform {
        Ref<SceneObject> trans;
        Vector3 inReviewScale{1, 1, 1};
        Vector3 defaultScale{1, 1, 1}; // As it was at the start.
    };

    void OnStart() override;
    void OnUpdate() override;

    std::vector<Ref<SceneObject>> objectsToEnableIfInReview; // Switched off outside review.
    std::vector<Ref<SceneObject>> objectsToDisableIfInReview;
    std::vector<ReviewTransform> reviewTransform;
    SceneEvent<> OnReviewEnabled;
    SceneEvent<> OnReviewDisabled;
    float checkInterval = 1; // Seconds of game time.
    int checkCount = 5;

private:
    void Check();
    void Apply(bool isInReview);

    enum class State { Unknown, Live, InReview } state = State::Unknown;
    double nextCheckTime = 0;
};
