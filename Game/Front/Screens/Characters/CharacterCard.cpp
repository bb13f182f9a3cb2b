/*
 * Fills a card with the portrait, name and three bonuses of a character each time it is enabled.
 * The name of the object is the key for the lookup.
 */
#include "Game/Front/Screens/Characters/CharacterCard.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "UI/Controls/Label.h"

namespace {

constexpr float BonusOfFullBar = 2;

// The bonus is a factor, with 1 for none: 1.5 fills the bar to 0.75 and reads "+50%". At 1 the bar
// is half full and the text empty; above 2 the bar stays full while the percentage goes on rising.
void ShowBonus(const SceneObject& gauge, float bonus)
{
    gauge.Find("Bar/Fill")->GetComponent<Picture>()->fillAmount = Clamp01(bonus / BonusOfFullBar);
    const int percent = RoundToInt((bonus - 1) * 100);
    gauge.Find("Value")->GetComponent<Halvern::UI::Label>()->SetTextDirectly(
        percent > 0 ? "+" + std::to_string(percent) + "%" : "");
}

} // namespace

void CharacterCard::OnEnabled()
{
    const auto* character =
        CharactersController::Ins ? CharactersController::Ins->GetCharacterParameters(Object().Name()) : nullptr;
    // Without a controller or a matching character the card keeps what it showed before.
    if (!character)
        return;
    portrait->texture = character->portrait;
    nameLabel->SetText("character." + character->name);
    ShowBonus(*power, character->powerBonus);
    ShowBonus(*health, character->healthBonus);
    ShowBonus(*earnings, character->earningsBonus);
}

void DescribeCharacterCard(Engine::Types& types)
{
    types.Add<CharacterCard>("CharacterCard")
        .Base<Component>()
        .Field("portrait", &CharacterCard::portrait)
        .Field("nameLabel", &CharacterCard::nameLabel)
        .Field("power", &CharacterCard::power)
        .Field("health", &CharacterCard::health)
        .Field("earnings", &CharacterCard::earnings);
}
