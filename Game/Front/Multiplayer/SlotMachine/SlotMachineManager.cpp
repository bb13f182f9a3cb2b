/*
 * Runs a slot machine from the approach of a player to the result of a spin. The trigger callbacks
 * note who is near, OnUpdate lets that player sit down, and ReadKeysOfSeat then handles the bet
 * and leaving. SpinReels advances reelPositions, UpdateReelImages copies them to the pictures, and
 * CheckWinningCombinations judges those pictures. The flags inTrigger, usingSlotMachine and
 * isSpinning decide what is allowed at a given moment. OnStart has to come before a spin, as it
 * sizes reelPositions.
 */
#include "Game/Front/Multiplayer/SlotMachine/SlotMachineManager.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Multiplayer/Controllers/TPCameraController.h"
#include "Game/Front/Multiplayer/IsPlayerOnFoot.h"
#include "Game/Front/Multiplayer/Widgets/UIMessage.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

namespace SaltmireStudio::Casino {
namespace {

// Whole rounds added to each reel's way, so that it visibly turns even when it ends on the symbol
// where it began.
constexpr int FullTurns = 2;
constexpr float StepSeconds = 0.05f;
constexpr float SecondsBetweenReels = 0.2f;

// The file name without its folders: "Icons/Bell.png" gives "Bell.png". Without a slash rfind
// returns npos, and adding 1 wraps to 0, which keeps the whole path. No sprite gives an empty
// name.
std::string_view NameOf(const Ref<Texture>& sprite)
{
    const std::string_view path = sprite ? std::string_view(sprite->Path()) : "";
    return path.substr(path.rfind('/') + 1);
}

} // namespace

Routine SlotMachineManager::SpinReels()
{
    const int count = static_cast<int>(symbols.size());
    isSpinning = count > 0;
    if (!isSpinning)
        co_return;
    for (std::vector<int>& reel : reelPositions) {
        // A reference into reelPositions that is held across the waits, so the vector must not be
        // reassigned during a spin.
        int& shown = reel.at(0);
        // Taking off the shown symbol makes the reel end on the drawn one. With 8 symbols, 3 shown
        // and 5 drawn, it takes 5 + 16 - 3 = 18 steps, and (3 + 18) % 8 is 5.
        for (int steps = Random::Range(0, count) + FullTurns * count - shown; steps > 0; steps--) {
            shown = (shown + 1) % count;
            UpdateReelImages();
            co_await Seconds(StepSeconds);
        }
        co_await Seconds(SecondsBetweenReels);
    }
    isSpinning = false;
    // The player may have left the zone during the spin, so the canvas follows the seat and does
    // not simply come on.
    slotMachineCanvas->SetActive(usingSlotMachine);
    CheckWinningCombinations();
}

// Both winning pairs include the middle reel, so comparing it with its neighbours is enough. Bell,
// cherry, cherry wins as a double; cherry, bell, cherry loses. It needs at least three pictures,
// or at() throws.
void SlotMachineManager::CheckWinningCombinations()
{
    const auto symbolOn = [this](std::size_t reel) { return NameOf(reelImages.at(reel)->texture); };
    const std::string_view middle = symbolOn(1);
    const bool matchesLeft = symbolOn(0) == middle;
    const bool matchesRight = symbolOn(2) == middle;
    if (!matchesLeft && !matchesRight)
        return ShowLoss();
    for (const PrizeItem& prize : prizes) {
        if (NameOf(prize.PrizeSprite) != middle)
            continue;
        lastWinValueText->text =
            std::to_string(matchesLeft && matchesRight ? prize.TriplePrizeValue : prize.DoublePrizeValue);
        DisplayWinningText();
        PlayOneOf(winSounds);
    }
}

// Uses the first entry of each reel only. There must be a picture for each reel, or at() throws.
void SlotMachineManager::UpdateReelImages()
{
    for (std::size_t reel = 0; reel < reelPositions.size(); reel++)
        reelImages.at(reel)->texture = symbols.at(static_cast<std::size_t>(reelPositions[reel].at(0)));
}

void SlotMachineManager::ResetBetValue()
{
    SetMultiplier(1);
}

void SlotMachineManager::DisplayWinningText()
{
    textsText->text = Random::Pick(WinnerTexts);
}

void SlotMachineManager::DisplayLostText()
{
    textsText->text = Random::Pick(LostTexts);
}

void SlotMachineManager::LockCursor(bool value)
{
    TPCameraController::LockCursor(value);
}

void SlotMachineManager::OnStart()
{
    _camera = Scenes::FindObject("MainCamera");
    // Filled with zeros, so each reel begins at the first symbol. A later change of reelsCount
    // does not resize it.
    reelPositions.assign(
        static_cast<std::size_t>(reelsCount), std::vector<int>(static_cast<std::size_t>(symbolsPerReel)));
    ResetBetValue();
}

// Sitting down and the keys of the seat are branches of one chain, because both listen to
// interactKey: if both ran in one frame, a single press would seat the player and make them leave
// again.
void SlotMachineManager::OnUpdate()
{
    // Taking over the camera's rotation keeps the hint facing the viewer.
    if (_camera)
        interactUI->SetRotation(_camera->Rotation());
    if (!inTrigger)
        return;
    // A body that is switched off or destroyed reports no exit.
    if (!player || !player->IsActiveInTree())
        ForgetPlayer();
    else if (usingSlotMachine)
        ReadKeysOfSeat();
    else if (Input::WasPressed(interactKey) && TakesKeys::Reach(KeyTaker::Play))
        SitDown();
}

void SlotMachineManager::OnDisabled()
{
    // Cleared by hand, since a stopped SpinReels never reaches its own reset, and ReadKeysOfSeat
    // would go on ignoring the keys.
    isSpinning = false;
    StopRoutines();
    if (inTrigger)
        ForgetPlayer();
}

void SlotMachineManager::OnTriggerEnter(Collider& other)
{
    // While the seat is taken, nobody else may replace the player, whose inventory must be
    // released on leaving.
    if (usingSlotMachine || !IsPlayerOnFoot(other.Object()))
        return;
    player = other.Object();
    inTrigger = true;
    interactUI->SetActive(true);
}

void SlotMachineManager::OnTriggerExit(Collider& other)
{
    // Other bodies pass through the zone too, and their exit must not end the player's turn.
    if (&other.Object() == player.Get())
        ForgetPlayer();
}

// During a spin no key counts, not even the one to leave. Otherwise only the first match in the
// chain acts in a frame.
void SlotMachineManager::ReadKeysOfSeat()
{
    if (isSpinning || !TakesKeys::Reach(KeyTaker::KitMenu))
        return;
    if (Input::WasPressed(interactKey) || Input::WasPressed(Key::Escape)) {
        Leave();
    } else if (Input::WasPressed(Key::Return)) {
        PlayOneOf(spinSounds);
    } else if (Input::WasPressed(Key::Space)) {
        // Goes round: with a maximum of 3 and a default bet of 50, the bet runs $50, $100, $150
        // and back to $50.
        SetMultiplier(multiplier < maxMultiplierValue ? multiplier + 1 : 1);
        PlayOneOf(betSounds);
    } else if (Input::WasPressed(Key::Tab)) {
        SetMultiplier(maxMultiplierValue);
        PlayOneOf(betSounds);
    }
}

// Switches everything that depends on the seat in both directions, so that sitting down and
// leaving stay mirror images. The player may already be destroyed on leaving, hence the check
// before the inventory.
void SlotMachineManager::SetSeated(bool isSeated)
{
    if (auto* inventory = player ? player->GetComponent<PlayerInventoryModule>() : nullptr)
        inventory->inShop = isSeated;
    usingSlotMachine = isSeated;
    LockCursor(!isSeated);
    interactTextHolder->SetActive(!isSeated);
    slotMachineCamera->SetActive(isSeated);
    slotMachineCanvas->SetActive(isSeated);
}

void SlotMachineManager::SitDown()
{
    ResetBetValue();
    SetSeated(true);
    PlayOneOf(interactSounds);
}

void SlotMachineManager::Leave()
{
    SetSeated(false);
    interactionText->text = "Press 'F'";
    textsText->text.clear();
}

void SlotMachineManager::ForgetPlayer()
{
    // Has to come before player is cleared, because SetSeated reaches the inventory through it.
    if (usingSlotMachine)
        Leave();
    player = nullptr;
    inTrigger = false;
    interactUI->SetActive(false);
}

// Multiplier, bet and label change together here, so they cannot drift apart.
void SlotMachineManager::SetMultiplier(int value)
{
    multiplier = value;
    currentBet = defaultBet * multiplier;
    currentBetValueText->text = Format("${0}", currentBet);
}

void SlotMachineManager::ShowLoss()
{
    // Placed beside the slot canvas, not in it, so the message still appears when that canvas is
    // off.
    instantiatedUIMessage = Clone(*UIMessageTemplate, {.parent = slotMachineCanvas->Parent()});
    instantiatedUIMessage->GetComponent<UIMessage>()->ShowMessage("Nothing won");
    DisplayLostText();
    PlayOneOf(loseSounds);
}

void SlotMachineManager::PlayOneOf(const std::vector<Ref<AudioClip>>& clips)
{
    // A list without clips just means silence.
    if (!clips.empty())
        source->PlayOnce(*Random::Pick(clips));
}

} // namespace SaltmireStudio::Casino

void DescribeSlotMachineManager(Engine::Types& types)
{
    using namespace SaltmireStudio::Casino;
    types.Add<PrizeItem>("SaltmireStudio.Casino.PrizeItem")
        .Field("PrizeName", &PrizeItem::PrizeName)
        .Field("PrizeSprite", &PrizeItem::PrizeSprite)
        .Field("TriplePrizeValue", &PrizeItem::TriplePrizeValue)
        .Field("DoublePrizeValue", &PrizeItem::DoublePrizeValue);
    // Registers the settings and references, but none of the running state, such as multiplier or
    // reelPositions.
    types.Add<SlotMachineManager>("SaltmireStudio.Casino.SlotMachineManager")
        .Base<Component>()
        .Field("defaultBet", &SlotMachineManager::defaultBet)
        .Field("maxMultiplierValue", &SlotMachineManager::maxMultiplierValue)
        .Field("symbols", &SlotMachineManager::symbols)
        .Field("reelsCount", &SlotMachineManager::reelsCount)
        .Field("symbolsPerReel", &SlotMachineManager::symbolsPerReel)
        .Field("prizes", &SlotMachineManager::prizes)
        .Field("WinnerTexts", &SlotMachineManager::WinnerTexts)
        .Field("LostTexts", &SlotMachineManager::LostTexts)
        .Field("interactKey", &SlotMachineManager::interactKey)
        .Field("interactUI", &SlotMachineManager::interactUI)
        .Field("interactTextHolder", &SlotMachineManager::interactTextHolder)
        .Field("interactionText", &SlotMachineManager::interactionText)
        .Field("slotMachineCamera", &SlotMachineManager::slotMachineCamera)
        .Field("slotMachineCanvas", &SlotMachineManager::slotMachineCanvas)
        .Field("UIMessageTemplate", &SlotMachineManager::UIMessageTemplate)
        .Field("reelImages", &SlotMachineManager::reelImages)
        .Field("currentBetValueText", &SlotMachineManager::currentBetValueText)
        .Field("lastWinValueText", &SlotMachineManager::lastWinValueText)
        .Field("textsText", &SlotMachineManager::textsText)
        .Field("source", &SlotMachineManager::source)
        .Field("interactSounds", &SlotMachineManager::interactSounds)
        .Field("betSounds", &SlotMachineManager::betSounds)
        .Field("spinSounds", &SlotMachineManager::spinSounds)
        .Field("winSounds", &SlotMachineManager::winSounds)
        .Field("loseSounds", &SlotMachineManager::loseSounds);
}
