/*
 * Lights one more chunk for each upgrade level and pays a bonus when the row is full. The upgrade
 * event leads to UpgradeIncreasedAnimations, which stores the level and the owed bonus before any
 * animation starts; CelebrateRow and PresentBonus then play. PayBonus moves the debt to the
 * wallet, at the end of the animation or earlier on disabling or quitting. A debt left over from
 * the last run is paid in OnStart.
 */
#include "Game/Front/Screens/Upgrades/UIUpgradeButtonsChunks.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Screens/Upgrades/UIUpgradeButton.h"
#include "Game/Front/Screens/Widgets/FadeTo.h"
#include "Game/Front/Screens/Widgets/UIMoneyAnimation.h"
#include "UI/Controls/Label.h"

#include <utility>

namespace {

constexpr float BonusShare = 0.6f; // Of the mean price of an upgrade.
constexpr float BonusStep = 10;
constexpr Vector3 LabelStart{0, -80, 0};
constexpr Vector3 LabelEnd{0, 150, 0};

// Seconds.
constexpr float SecondLookAfter = 0.3f;
constexpr float FadeTime = 0.2f;
// Counted from the start of the fade in, so the full glow lasts 0.7 - 0.2 = 0.5 s.
constexpr float HighlightTime = 0.7f;
constexpr float LabelRiseTime = 0.8f;
constexpr float CoinsAfter = 0.3f;
// The money comes 0.3 + 0.7 = 1 s after the label, whose rise of 0.8 s is over by then.
constexpr float PaidAfterCoins = 0.7f;

} // namespace

void UIUpgradeButtonsChunks::OnWake()
{
    uIUpgradeButton = Object().GetComponentInParents<UIUpgradeButton>();
    // The event tells of every upgrade by name, so each row picks out its own.
    Listen(UpgradeController::OnUpgradeIncreased(), [this](const std::string& upgradeName) {
        if (upgradeName == uIUpgradeButton->upgradeName)
            UpgradeIncreasedAnimations();
    });
}

void UIUpgradeButtonsChunks::OnEnabled()
{
    UpdateChunks();
    CallLater(&UIUpgradeButtonsChunks::UpdateChunks, SecondLookAfter);
}

void UIUpgradeButtonsChunks::OnStart()
{
    UpdateChunks();
    PayBonus(); // That of a game which was killed.
    // The prize wheel may have filled a row before the cards were ever shown.
    CallLater(&UIUpgradeButtonsChunks::UpgradeIncreasedAnimations, SecondLookAfter);
    // After the prize wheel, which may fill a row even then.
    Listen(World::Current().Quitting, [this] { PayBonus(); });
}

void UIUpgradeButtonsChunks::OnDisabled()
{
    // This cuts PresentBonus off before it pays, so the rest of this method clears away what the
    // routines would have hidden and pays the debt itself.
    StopRoutines();
    if (moneyAnimation)
        moneyAnimation->StopMoneyAnimation();
    SetActive(bonusLabelContainer, false);
    HideHighlight();
    PayBonus();
}

StoredValue<int> UIUpgradeButtonsChunks::CurrentBonusLevel() const
{
    // The default of -1 matches no level that can light a chunk, so before the first bonus none is
    // taken for a paid one.
    return {"bonus_level_" + uIUpgradeButton->upgradeName, -1};
}

StoredValue<int> UIUpgradeButtonsChunks::OwedBonus() const
{
    return {"bonus_owed_" + uIUpgradeButton->upgradeName};
}

int UIUpgradeButtonsChunks::LitAt(int level) const
{
    // An empty row ends here too, which keeps the remainder below from dividing by zero.
    const bool isLit = level > 0 && !chunks.empty() && level != CurrentBonusLevel().Get();
    // With 5 chunks, level 5 lights 5, level 6 lights 1 and level 10 lights 5 again. Level 5 gives
    // 0 once its bonus has been stored.
    return isLit ? (level - 1) % static_cast<int>(chunks.size()) + 1 : 0;
}

void UIUpgradeButtonsChunks::Light(int count) const
{
    for (const Ref<SceneObject>& chunk : chunks)
        SetActive(chunk, count-- > 0);
}

void UIUpgradeButtonsChunks::HideHighlight() const
{
    if (!highlight)
        return;
    // A fade still running would raise the alpha again after it is set to 0.
    Tween::KillAll(highlight->Object());
    highlight->color.a = 0;
    highlight->Object().SetActive(false);
}

void UIUpgradeButtonsChunks::UpdateChunks()
{
    HideHighlight();
    Light(LitAt(uIUpgradeButton->Level()));
}

void UIUpgradeButtonsChunks::UpgradeIncreasedAnimations()
{
    const int level = uIUpgradeButton->Level();
    const int lit = LitAt(level);
    Light(lit);
    // Goes on with a full row whose level is above the last paid one. The late call from OnStart
    // may therefore repeat the event's work without a second bonus.
    if (lit == 0 || std::cmp_less(lit, chunks.size()) || CurrentBonusLevel().Get() >= level)
        return;
    // Set after the lights were drawn: from here on LitAt gives 0 for this level, and the row
    // would be empty during its own celebration.
    CurrentBonusLevel().Set(level);
    const int bonus =
        Amounts::Whole(Amounts::RoundedTo(BonusStep, UpgradeController::Instance->GetAvgCost() * BonusShare));
    // Added to the old debt, since an earlier bonus may still be waiting for the end of its
    // animation.
    OwedBonus().Set(Amounts::Sum(OwedBonus().Get(), bonus));
    // As under the prize wheel, which fills a whole row.
    if (!IsActiveAndEnabled())
        return PayBonus();
    StartRoutine(CelebrateRow(bonus));
}

Routine UIUpgradeButtonsChunks::CelebrateRow(int bonus)
{
    co_await NextFrame();
    HideHighlight();
    highlight->Object().SetActive(true);
    co_await NextFrame();
    FadeTo(*highlight, 1, FadeTime);
    // Started and not awaited, so the label and the coins play beside the highlight.
    StartRoutine(PresentBonus(bonus));
    co_await Seconds(HighlightTime);
    FadeTo(*highlight, 0, FadeTime);
    co_await Seconds(FadeTime);
    // Now the paid row goes dark, or shows the lights of a level gained in the meantime.
    UpdateChunks();
}

Routine UIUpgradeButtonsChunks::PresentBonus(int bonus)
{
    bonusLabel->SetTextDirectly("+" + std::to_string(bonus));
    bonusLabelContainer->SetActive(true);
    bonusLabelContainer->SetLocalPosition(LabelStart);
    Tween::KillAll(*bonusLabelContainer);
    Tween::Move(*bonusLabelContainer, LabelEnd, LabelRiseTime, {.ease = Ease::OutBack});
    co_await Seconds(CoinsAfter);
    if (moneyAnimation)
        moneyAnimation->PlayMoneyAnimation();
    co_await Seconds(PaidAfterCoins);
    bonusLabelContainer->SetActive(false);
    PayBonus();
}

void UIUpgradeButtonsChunks::PayBonus() const
{
    const int bonus = OwedBonus().Get();
    if (bonus == 0)
        return;
    // Cleared before the money is added, so a PayBonus set off by the change in the wallet would
    // find no debt and could not pay twice.
    OwedBonus().Set(0);
    Wallet::AddMoney(bonus);
}

void DescribeUIUpgradeButtonsChunks(Engine::Types& types)
{
    types.Add<UIUpgradeButtonsChunks>("UIUpgradeButtonsChunks")
        .Base<Component>()
        .Field("chunks", &UIUpgradeButtonsChunks::chunks)
        .Field("highlight", &UIUpgradeButtonsChunks::highlight)
        .Field("bonusLabel", &UIUpgradeButtonsChunks::bonusLabel)
        .Field("bonusLabelContainer", &UIUpgradeButtonsChunks::bonusLabelContainer)
        .Field("moneyAnimation", &UIUpgradeButtonsChunks::moneyAnimation);
}
