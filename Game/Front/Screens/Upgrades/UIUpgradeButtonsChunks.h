#pragma once

#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Names.h"

#include <vector>

class UIMoneyAnimation;
class UIUpgradeButton;
namespace Halvern::UI {
class Label;
}

// The row of lights on an upgrade button: each level lights one, and a full row pays a bonus. On the button's object or
// below it.
class UIUpgradeButtonsChunks final : public Component {
public:
    std::vector<Ref<SceneObject>> chunks;
    Ref<Picture> highlight;
    Ref<Halvern::UI::Label> bonusLabel;
    Ref<SceneObject> bonusLabelContainer;
    Ref<UIMoneyAnimation> moneyAnimation; // May be none.

    // A row whose bonus was paid shows empty.
    void UpdateChunks();
    void UpgradeIncreasedAnimations();

    void OnWake() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnDisabled() override;

private:
    // The level at which the bonus was last paid.
    StoredValue<int> CurrentBonusLevel() const;
    // Not in the wallet yet.
    StoredValue<int> OwedBonus() const;
    int LitAt(int level) const;
    void Light(int count) const;
    void HideHighlight() const;
    Routine CelebrateRow(int bonus);
    Routine PresentBonus(int bonus);
    void PayBonus() const;

    Ref<UIUpgradeButton> uIUpgradeButton;
};
