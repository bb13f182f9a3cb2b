#pragma once

#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Names.h"

namespace Halvern::UI {
class Label;
}

// Pays for a video, and more with each one. The count is stored under its object's name, which must be unique.
class UIVideoRewardButton final : public Component {
public:
    int moneyVideoRewardAmount = 0;
    int minMoneyVideoRewardAmount = 0; // With a money label, the money follows the prices of upgrades from here up.
    int redDiamondsVideoRewardAmount = 0;
    int ticketsVideoRewardAmount = 0;
    int moreMoneyPerVideo = 0;
    int moreDiamondsPerVideo = 0;
    // Each may be none.
    Ref<Halvern::UI::Label> moneyAmountLabel;
    Ref<Halvern::UI::Label> redDiamondsAmountLabel;
    Ref<Halvern::UI::Label> ticketsAmountLabel;
    Ref<SceneObject> attentionIndicator;

    void UpdateView();
    void TryWatchVideoButton();

    void OnEnabled() override;
    void OnStart() override { UpdateView(); }

private:
    StoredValue<int> VideoWatched() const;
    int MoneyForNextVideo() const;
    int DiamondsForNextVideo() const;
    void AddReward(bool wasWatched);

    int moneyReward = 0; // As it was last shown.
};
