/*
 * Shows one character at a time, to be bought or chosen. The index currentPanel ties the panel,
 * the element and the controller's character together, so all three must have the same order.
 * ShowSubPanel sets it, SetData hands the characters to the elements, and UpdateView derives
 * buttons and prices from the character's state. A purchase or choice changes that state in the
 * controller, and UpdateView then shows it.
 */
#include "Game/Front/Screens/Characters/CharactersWindow.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Screens/Characters/UICharacterElement.h"
#include "Game/Front/Screens/Stores/StoreWindow.h"
#include "UI/Controls/Label.h"

#include <algorithm>
#include <utility>

namespace {

// Null without a controller, so callers check the result before they read it.
const CharactersController::CharactersParameters* CharacterAt(int index)
{
    return CharactersController::Ins ? CharactersController::Ins->GetCharacterParameters(index) : nullptr;
}

} // namespace

void CharactersWindow::OnWillShow()
{
    StandardWindow::OnWillShow();
    // The request is used up here: it holds for one show, and the next one begins with the chosen
    // character again.
    ShowSubPanel(std::exchange(askedFor, std::nullopt).value_or(CharactersController::ChoosedCharacter()));
}

void CharactersWindow::Show(const std::string& characterName)
{
    ShowSubPanel(characterName);
    // OnWillShow would otherwise go back to the chosen character. After an unknown name
    // currentPanel is unchanged, so the window opens on the panel it had last.
    askedFor = currentPanel;
    Show();
}

void CharactersWindow::ShowSubPanel(int index)
{
    currentPanel = index;
    SetOnlyActive(panels, index);
    // SetData comes first, because the elements need their character and selection before
    // UpdateView redraws them.
    SetData();
    UpdateView();
}

void CharactersWindow::ShowSubPanel(const std::string& characterName)
{
    const auto found = std::ranges::find_if(panels, [&](const auto& panel) { return panel->Name() == characterName; });
    // The place in the list is the index: the third panel gives 2.
    if (found != panels.end())
        ShowSubPanel(static_cast<int>(found - panels.begin()));
}

void CharactersWindow::SetData() const
{
    int index = 0;
    for (const Ref<UICharacterElement>& element : characterElements) {
        // Set for elements without a character too. The index is raised only in the next line, so
        // with currentPanel at 1 the second element is selected.
        element->isSelected = index == currentPanel;
        if (const auto* character = CharacterAt(index++))
            element->SetData(*character);
    }
}

void CharactersWindow::UpdateView() const
{
    for (const Ref<UICharacterElement>& element : characterElements)
        element->UpdateView();
    const auto* character = CharacterAt(currentPanel);
    // The buttons and prices then stay as they were.
    if (!character)
        return;
    const bool isUnlocked = character->IsUnlocked();
    const PriceItem& price = character->priceItem;
    // Just one of the next three is on: unlock for a locked character, choose for an unlocked one,
    // or the mark for the one in use.
    SetActive(unlockButton, !isUnlocked);
    SetActive(chooseButton, isUnlocked && !character->IsUsed());
    SetActive(inUseContent, isUnlocked && character->IsUsed());
    SetActive(ownedContent, isUnlocked);
    // The currency picks the price block; an unlocked character shows neither.
    SetActive(moneyContent, !isUnlocked && price.priceType == PriceType::Money);
    SetActive(redDiamondContent, !isUnlocked && price.priceType == PriceType::RedDiamonds);
    // Both labels get the amount, whatever the currency, since only the matching block is active.
    moenyPriceLabel->SetContent(price.amount);
    redDiamondPriceLabel->SetContent(price.amount);
}

void CharactersWindow::UnlockCharacterButton()
{
    const auto* character = CharacterAt(currentPanel);
    if (!character)
        return;
    // The payment comes before the unlocking, so a failed one leaves the character locked and
    // leads to the offer.
    if (!Wallet::TrySpend(character->priceItem)) {
        // Brings the next show back to the character that the player wanted to buy.
        askedFor = currentPanel;
        return OfferCurrency(character->priceItem.priceType);
    }
    CharactersController::Ins->UnlockCharacter(currentPanel);
    // A bought character is put to use at once, without a press on the choose button.
    CharactersController::Ins->SelectCharacter(currentPanel);
    PlaySound("buy_inapp");
    UpdateView();
}

void CharactersWindow::ChooseCharacterButton()
{
    Hide();
    CharactersController::Ins->SelectCharacter(currentPanel);
    // Moves the mark from the character used before to this one.
    UpdateView();
}

void DescribeCharactersWindow(Engine::Types& types)
{
    // ShowSubPanel has two overloads, so the cast below picks the one that takes an index.
    types.Add<CharactersWindow>("CharactersWindow")
        .Base<Halvern::UI::StandardWindow>()
        .Field("panels", &CharactersWindow::panels)
        .Field("characterElements", &CharactersWindow::characterElements)
        .Field("currentPanel", &CharactersWindow::currentPanel)
        .Field("unlockButton", &CharactersWindow::unlockButton)
        .Field("chooseButton", &CharactersWindow::chooseButton)
        .Field("inUseContent", &CharactersWindow::inUseContent)
        .Field("ownedContent", &CharactersWindow::ownedContent)
        .Field("moneyContent", &CharactersWindow::moneyContent)
        .Field("moenyPriceLabel", &CharactersWindow::moenyPriceLabel)
        .Field("redDiamondContent", &CharactersWindow::redDiamondContent)
        .Field("redDiamondPriceLabel", &CharactersWindow::redDiamondPriceLabel)
        .Operation("ShowSubPanel", static_cast<void (CharactersWindow::*)(int)>(&CharactersWindow::ShowSubPanel))
        .Operation("ChooseCharacterButton", &CharactersWindow::ChooseCharacterButton)
        .Operation("UnlockCharacterButton", &CharactersWindow::UnlockCharacterButton);
}
