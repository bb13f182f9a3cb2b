#pragma once

#include "Game/Monetisation/BonusType.h"
#include "Game/Names.h"

#include <string>

namespace Engine {
class WorldLabel;
}

// A pile of money in the world that others fill. The player takes it as it is, or three times as much for a video.
class VideoRewardOnScene final : public Component {
public:
    const std::string& Id() const { return uniqueId; }
    // The money in the pile. Stored.
    int AmountRewardGranted() const;
    void SetAmountRewardGranted(int value);
    // Ten default rewards.
    static int Capacity();
    // The fraction is dropped, and so is what does not fit.
    void AddReward(float reward);

    // Nothing while its video is under way.
    void ButtonCollectReward();
    void ButtonVideoCollectReward();

    void OnStart() override;

    std::string uniqueId;
    Ref<Engine::WorldLabel> rewardText;
    Ref<Engine::WorldLabel> videoRewardText;
    Ref<SceneObject> rewardPanel; // Both are shown while there is something to take.
    Ref<SceneObject> videoRewardPanel;

private:
    void HandleOnVideoWatchedAction(BonusType bonus);
    void HandleOnVideoFailedEvent(BonusType bonus);
    bool TakeAnswer(BonusType bonus);
    int VideoReward() const;
    void Collect(int money);
    void Refresh();
    void ShowPanels(bool areShown) const;

    bool isVideoButtonPressed = false;
};
