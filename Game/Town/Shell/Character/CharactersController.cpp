/*
 * Keeps one body for each character and has the chosen one shown. OnWake makes the bodies, and
 * shortly after the start the stored choice is selected. SelectCharacter stores the index and
 * ShowChosen reads it back from the store, so it has to be written first. During the change
 * Player::Instance stands for the body that is being left: its place, bag and pursuers pass to the
 * new one. The index of a character is also that of its entry in players.
 */
#include "Game/Town/Shell/Character/CharactersController.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Texture.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Controls/GameInput.h"

#include <algorithm>
#include <string>

using Engine::Preferences;

namespace {

constexpr const char* ChoosedCharacterKey = "ChoosedCharacter";
// Any other stored number reads as locked, so a new value here would lock characters that were
// bought before.
constexpr int StoredTrue = 5;
constexpr float SelectAfter = 0.3f; // Seconds from the start until the stored choice is taken.

// Kept in a room of the current World, so the listeners belong to that world.
struct Statics {
    Event<int> onCharacterSelected;
};

// The bag is the player's, whichever body carries it.
void HandOverBag(const Player& from, const Player& to)
{
    auto* bag = from.Object().GetComponent<PlayerInventoryModule>();
    auto* next = to.Object().GetComponent<PlayerInventoryModule>();
    if (bag && next)
        bag->HandOverTo(*next);
}

} // namespace

Event<int>& CharactersController::OnCharacterSelected()
{
    return World::Current().Room<Statics>().onCharacterSelected;
}

bool CharactersController::CharactersParameters::IsUnlocked() const
{
    // Asking has a side effect: a character without a price is written to the store as unlocked,
    // and the line below then reads it back.
    if (priceItem.priceType == PriceType::None)
        SetIsUnlocked(true);
    return Preferences::GetInt("Character" + std::to_string(id)) == StoredTrue;
}

void CharactersController::CharactersParameters::SetIsUnlocked(bool value) const
{
    Preferences::SetInt("Character" + std::to_string(id), value ? StoredTrue : 0);
}

int CharactersController::ChoosedCharacter()
{
    return Preferences::GetInt(ChoosedCharacterKey);
}

void CharactersController::OnWake()
{
    Ins = this;
    // A character without a body still gets an entry, an empty one, so that the indices keep
    // matching. Only the first body starts active.
    for (int i = 0; i < static_cast<int>(charactersParameters.size()); i++)
        players.emplace_back(MakeBody(i, i == 0));
    // The lists may differ in length: with three images and five characters the first three are
    // served. An image set on the character itself is kept.
    for (std::size_t i = 0; i < std::min(facesImages.size(), charactersParameters.size()); i++) {
        if (!charactersParameters[i].faceImage)
            charactersParameters[i].faceImage = facesImages[i];
    }
}

void CharactersController::OnStart()
{
    CallLater(&CharactersController::SelectStored, SelectAfter);
}

void CharactersController::SelectStored()
{
    const int stored = ChoosedCharacter();
    // The stored index may lie outside the present list; the first character is taken then.
    SelectCharacter(GetCharacterParameters(stored) ? stored : 0);
}

// Expects an index inside the list. The result is null when the character has no template or the
// clone carries no Player.
Player* CharactersController::MakeBody(int index, bool isActive)
{
    const CharactersParameters& character = charactersParameters[static_cast<std::size_t>(index)];
    if (!character.body) {
        Log::Error("The character \"" + character.name + "\" has no body.");
        return nullptr;
    }
    const Vector3 position = Object().Position();
    const Quaternion rotation = Object().Rotation();
    SceneObject& body = Clone(*character.body,
        {.position = &position, .rotation = &rotation, .scene = Object().Scene(), .isActive = isActive});
    body.SetName(character.name);
    auto* player = body.GetComponent<Player>();
    if (player)
        player->playerID = index;
    return player;
}

void CharactersController::SelectCharacter(int index)
{
    if (!GetCharacterParameters(index))
        return;
    // Listeners are told before the choice is stored: ChoosedCharacter() still gives them the old
    // index, the argument the new one. They are also told when the change of bodies has to wait.
    OnCharacterSelected().Raise(index);
    Preferences::SetInt(ChoosedCharacterKey, index);
    ShowChosen();
}

void CharactersController::ShowChosen()
{
    constexpr float askEvery = 0.3f; // Seconds.
    if (Player::Instance && Player::Instance->healthModule && Player::Instance->healthModule->IsUnconscious())
        return CallLater(&CharactersController::ShowChosen, askEvery);
    // Aiming begins anew with the new body: its look angles are others.
    if (GameInput::Ins)
        GameInput::Ins->ChangelAimInput(false);
    const int index = ChoosedCharacter();
    if (Player::Instance) {
        // He leaves the vehicle before his place is read, so that the bodies are set where he
        // stands afterwards. Choosing the present character again leaves him in his seat.
        if (Player::Instance->playerID != index && Player::Instance->playerInteraction)
            Player::Instance->playerInteraction->InstantExitVehicle();
        const Vector3 position = Player::Instance->Object().Position();
        const Quaternion rotation = Player::Instance->Object().Rotation();
        // The hidden bodies move too, which puts the chosen one in place before it is switched on.
        for (const Ref<Player>& player : players) {
            if (player)
                player->SetPositionAndRotation(position, rotation);
        }
    }
    // The others go first, so that two bodies are not seen at the same spot.
    for (std::size_t i = 0; i < players.size(); i++) {
        const bool isShown = static_cast<int>(i) == index;
        if (players[i] && !isShown)
            players[i]->Object().SetActive(false);
    }
    SetOnlyActive(facesImages, index);
    Player* chosen = players[static_cast<std::size_t>(index)].Get();
    if (!chosen)
        return;
    // Done before ActivatePlayer, while Player::Instance still stands for the old body.
    if (Player::Instance)
        HandOverBag(*Player::Instance, *chosen);
    chosen->Object().SetActive(true);
    chosen->ActivatePlayer();
    // Who was after the old body is after the new one.
    for (PlayerAI* brain : Engine::Scenes::FindAll<PlayerAI>()) {
        const Player* enemy = brain->enemyTarget ? brain->enemyTarget->GetComponent<Player>() : nullptr;
        // Brains that are after a Player without isPlayer keep their target.
        if (enemy && enemy->isPlayer && enemy != chosen)
            brain->SetEnemyTarget(&chosen->Object());
    }
}

void CharactersController::ReplaceDeadBodies()
{
    for (std::size_t i = 0; i < players.size(); i++) {
        Player* old = players[i].Get();
        // Living bodies stay as they are. An empty entry falls through and is tried again.
        if (old && (!old->healthModule || !old->healthModule->isDeath))
            continue;
        const bool wasActive = !old || old->Object().IsActive();
        Player* fresh = MakeBody(static_cast<int>(i), wasActive);
        if (fresh && old) {
            // Only the turn about the vertical axis is kept, so that the fresh body stands upright
            // however the dead one lay.
            fresh->SetPositionAndRotation(
                old->Object().Position(), Quaternion::Euler(0, old->Object().EulerAngles().y, 0));
            // The bag has to change hands before the old body is destroyed along with it.
            HandOverBag(*old, *fresh);
            DestroyNow(&old->Object());
        }
        players[i] = fresh;
        if (fresh && wasActive)
            fresh->ActivatePlayer();
    }
}

void CharactersController::SelectCharacter(std::string_view name)
{
    if (const auto* character = GetCharacterParameters(name))
        SelectCharacter(static_cast<int>(character - charactersParameters.data()));
}

void CharactersController::UnlockCharacter(int index)
{
    if (const auto* character = GetCharacterParameters(index))
        character->SetIsUnlocked(true);
}

const CharactersController::CharactersParameters* CharactersController::GetCharacterParameters(int index) const
{
    // The pointer given out stays valid only while the list is not changed.
    const bool exists = index >= 0 && index < static_cast<int>(charactersParameters.size());
    return exists ? &charactersParameters[static_cast<std::size_t>(index)] : nullptr;
}

const CharactersController::CharactersParameters* CharactersController::GetCharacterParameters(
    std::string_view name) const
{
    const auto found = std::find_if(charactersParameters.begin(), charactersParameters.end(),
        [&](const CharactersParameters& character) { return character.name == name; });
    return found == charactersParameters.end() ? nullptr : &*found;
}

// Moves the hidden bodies as well. Only a position is passed on.
void CharactersController::SetPlayerPosAndRot(Vector3 position)
{
    for (const Ref<Player>& player : players) {
        if (player)
            player->Teleport(position);
    }
}

void DescribeCharactersController(Engine::Types& types)
{
    using Parameters = CharactersController::CharactersParameters;
    types.Add<Parameters>("CharactersController.CharactersParameters")
        .Field("id", &Parameters::id)
        .Field("name", &Parameters::name)
        .Field("powerBonus", &Parameters::powerBonus)
        .Field("healthBonus", &Parameters::healthBonus)
        .Field("earningsBonus", &Parameters::earningsBonus)
        .Field("priceItem", &Parameters::priceItem)
        .Field("body", &Parameters::body)
        .Field("faceImage", &Parameters::faceImage)
        .Field("portrait", &Parameters::portrait);
    types.Add<CharactersController>("CharactersController")
        .Base<Component>()
        .Field("charactersParameters", &CharactersController::charactersParameters)
        .Field("facesImages", &CharactersController::facesImages);
}
