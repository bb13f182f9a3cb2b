/*
 * Shows the level and price of one upgrade and sells its next level. UpdateView runs every frame,
 * so a change in the wallet or the level shows without an event. A tap either asks for a video,
 * whose answer comes later to HearOfVideo, or spends money, or opens the store when money is
 * short. Both ways of paying end in Upgrade, which raises the level held by UpgradeController.
 */
#include "Game/Front/Screens/Upgrades/UIUpgradeButton.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/IVideos.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "Game/Front/Screens/Widgets/FadeTo.h"
#include "UI/Controls/Label.h"

#include <utility>

namespace {

constexpr float PressFadeTime = 0.1f;

} // namespace

int UIUpgradeButton::Level() const
{
    // While there is no controller, level and price both read 0.
    return UpgradeController::Instance ? UpgradeController::Instance->GetUpgradeLevel(upgradeName) : 0;
}

int UIUpgradeButton::Price() const
{
    return UpgradeController::Instance ? Amounts::Whole(UpgradeController::Instance->GetCost(upgradeName)) : 0;
}

bool UIUpgradeButton::IsAtTopLevel() const
{
    return Level() >= ::Upgrade::TopLevel;
}

bool UIUpgradeButton::IsEnoughMoney() const
{
    return !IsAtTopLevel() && Price() <= Wallet::MoneyAmount();
}

void UIUpgradeButton::UpdateView()
{
    lvlLabel->SetContent(Level());
    priceLabel->SetContent(Price());
    const bool isSoldOut = IsAtTopLevel();
    // A video is offered just while money is short and a level is left. This must come before
    // CanBuy, which counts the video as a way to buy and would otherwise keep the button on at the
    // top level.
    if (isSoldOut || IsEnoughMoney())
        isForVideo = false;
    const bool isOn = CanBuy();
    SetActive(forMoneyContainer, !isForVideo && !isSoldOut);
    SetActive(forVideoContainer, isForVideo);
    SetActive(topLevelContainer, isSoldOut);
    SetActive(buttonOnContainer, isOn);
    buttonOffImage->Object().SetActive(!isOn);
}

void UIUpgradeButton::OnButtonClicked()
{
    if (IsAtTopLevel())
        return;
    // Asked before the money, so a tap on a video offer spends nothing.
    if (isForVideo) {
        AskForVideo(BonusType::upgrade_button_video_reward, *this, &UIUpgradeButton::HearOfVideo);
    } else if (Wallet::TrySpendMoney(Price())) {
        Upgrade();
    } else {
        OfferCurrency(PriceType::Money);
    }
}

void UIUpgradeButton::Upgrade()
{
    // An unknown name raises no level, but the view is still refreshed.
    if (::Upgrade* upgrade = UpgradeController::Instance->GetUpgrade(upgradeName))
        upgrade->IncreaseUpgrade(1);
    UpdateView();
    if (!upgradeAudioName.empty())
        PlaySound(upgradeAudioName);
}

void UIUpgradeButton::HearOfVideo(bool wasWatched)
{
    // The offer is used up together with the test, so one offer gives at most one level. It is
    // cleared before Upgrade, whose UpdateView then shows the price in money again.
    if (wasWatched && std::exchange(isForVideo, false))
        Upgrade();
}

void UIUpgradeButton::SetPointDown(bool value)
{
    // Goes on only when the state changes: a release followed by OnDisabled says false twice, and
    // the second must not start another fade. The state is kept even if there is no picture.
    if (std::exchange(isPointDown, value) == value || !buttonPressedImage)
        return;
    // Switched on for the fade out as well, or it would not be seen; the callback switches it off
    // at the end.
    buttonPressedImage->Object().SetActive(true);
    // The earlier fade must go first, or on a quick tap two fades would pull at the same picture.
    pressFade.Kill();
    // The callback runs after this call has returned, so it holds copies of the picture and the
    // value.
    pressFade = FadeTo(*buttonPressedImage, value ? 1 : 0, PressFadeTime,
        [image = buttonPressedImage, value] { image->Object().SetActive(value); });
}

void DescribeUIUpgradeButton(Engine::Types& types)
{
    types.Add<UIUpgradeButton>("UIUpgradeButton")
        .Base<Component>()
        .Field("upgradeName", &UIUpgradeButton::upgradeName)
        .Field("upgradeAudioName", &UIUpgradeButton::upgradeAudioName)
        .Field("lvlLabel", &UIUpgradeButton::lvlLabel)
        .Field("priceLabel", &UIUpgradeButton::priceLabel)
        .Field("buttonOffImage", &UIUpgradeButton::buttonOffImage)
        .Field("buttonPressedImage", &UIUpgradeButton::buttonPressedImage)
        .Field("buttonOnContainer", &UIUpgradeButton::buttonOnContainer)
        .Field("forMoneyContainer", &UIUpgradeButton::forMoneyContainer)
        .Field("forVideoContainer", &UIUpgradeButton::forVideoContainer)
        .Field("topLevelContainer", &UIUpgradeButton::topLevelContainer)
        .Operation("OnButtonClicked", &UIUpgradeButton::OnButtonClicked)
        .Operation("Upgrade", &UIUpgradeButton::Upgrade)
        .Operation("SetPointDown", &UIUpgradeButton::SetPointDown);
}
