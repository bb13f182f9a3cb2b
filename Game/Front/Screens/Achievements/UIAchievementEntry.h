#pragma once

#include "Game/Base/Names.h"

namespace Halvern::UI {
class Label;
}
class AchievementParameters;

// One achievement as a row of the list, or as the toast. Name, description and icon are needed; the rest may be none.
class UIAchievementEntry final : public Component {
public:
    Ref<Halvern::UI::Label> nameLabel;
    Ref<Halvern::UI::Label> descriptionLabel;
    Ref<Picture> icon;
    Ref<Halvern::UI::Label> progressLabel;
    Ref<Halvern::UI::Label> completedLabel;
    Ref<Halvern::UI::Label> rewardAmountLabel;
    Ref<Picture> progressFill;
    Ref<SceneObject> claimButton;

    void SetData(const AchievementParameters& record);
    void UpdateView();
    void ClaimButton();

private:
    Ref<const AchievementParameters> achievementParameters;
};
