#pragma once

#include "Game/Base/BonusType.h"
#include "Game/Base/Names.h"

namespace Engine {
class WorldLabel;
}

// Money that lies in the world. The player takes it as it is, or three times as much for a video or a ticket.
class MoneyPile : public Component {
public:
    Ref<Engine::WorldLabel> rewardText;
    Ref<Engine::WorldLabel> videoRewardText;
    Ref<SceneObject> rewardPanel; // Both are shown while there is something to take.
    Ref<SceneObject> videoRewardPanel;

    virtual int GetReward() const = 0;
    // 0 while there is nothing to take, 1 when it holds all it can.
    virtual float Fullness() const = 0;

    // Both do nothing while its video is under way.
    void ButtonCollectReward();
    void ButtonVideoCollectReward();

    void OnStart() override;

protected:
    virtual BonusType Purpose() const = 0;
    virtual void Empty() = 0;

private:
    void HearOfVideo(bool wasWatched);
    int VideoReward() const;
    void Collect(int money);
    void Refresh();
    void ShowPanels(bool areShown) const;

    bool isVideoButtonPressed = false;
};
