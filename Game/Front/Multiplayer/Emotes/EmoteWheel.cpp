/*
 * Opens the wheel on a fresh press of its key and, when the key is let go, plays the emote that
 * Hover chose last. PlayEmote takes over the body, its animation, controller and weapons, and sets
 * a timed call to CancelAnimation, which gives them back. Two flags, inEmoteWheel and
 * isPlayingAnimation, make Close and CancelAnimation do nothing when there is nothing to undo, so
 * both may be called at any time.
 */
#include "Game/Front/Multiplayer/Emotes/EmoteWheel.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Input/Input.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Multiplayer/Controllers/TPCameraController.h"
#include "Game/Front/Multiplayer/Emotes/EmoteWheelItem.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"
#include "UI/Controls/Label.h"

#include <utility>

namespace {

constexpr int UpperBodyLayer = 2;
// The state to go back to when the emote's own is still playing at its end.
constexpr const char* Locomotion = "Idle Walk Run Blend";

// Seats and falls switch the body's colliders themselves.
bool IsOnFoot(const Player& player)
{
    return !(player.healthModule && player.healthModule->IsUnconscious())
        && !(player.playerInteraction && player.playerInteraction->IsBlocked());
}

bool HasHandsFree(const Player& player)
{
    // Handcuffing takes the hands but not the feet, so IsOnFoot does not ask for it. A module that
    // is missing hinders nothing.
    return !(player.playerInteraction
        && (player.playerInteraction->IsBlocked() || player.playerInteraction->isPuttingHandcuff));
}

// They would cover him, and lie under the wheel.
void HideCards()
{
    if (auto* screen = FindWindow<GameplayWindow>())
        screen->HideMainMenuUI();
}

void Show(const Ref<Halvern::UI::Label>& label, const std::string* key)
{
    if (!label)
        return;
    // Without a key the label is hidden and keeps its old text.
    label->Object().SetActive(key != nullptr);
    if (key)
        label->SetText(*key);
}

} // namespace

void EmoteWheel::OnWake()
{
    player = Object().GetComponent<Player>();
}

void EmoteWheel::OnStart()
{
    for (const Ref<EmoteWheelItem>& emote : emotes)
        emote->Load();
}

void EmoteWheel::OnDisabled()
{
    // A disabled wheel gets no more updates, so what is open or playing has to be undone here.
    Close();
    CancelAnimation();
}

bool EmoteWheel::IsFree() const
{
    const PlayerInventoryModule* inventory = player->inventory.Get();
    return IsOnFoot(*player) && HasHandsFree(*player) && !GameInput::Ins->aim && !PlayerInventoryModule::inWeaponWheel()
        && !(inventory && (inventory->inCar() || inventory->usesParachute || inventory->isAiming));
}

bool EmoteWheel::IsInterrupted() const
{
    // Walking ends only an emote of the whole body, because the controller is off during it.
    return !IsFree() || (player->mmaModule && player->mmaModule->IsHitting())
        || (playsWholeBody && GameInput::Ins->isMovingInput());
}

void EmoteWheel::OnUpdate()
{
    if (!player || !player->isPlayer || !GameInput::Ins)
        return;
    // Stands before the returns below, so that an emote can be interrupted while the wheel is
    // closed.
    if (isPlayingAnimation && IsInterrupted())
        CancelAnimation();

    if (inEmoteWheel && Input::WasPressed(Key::Escape)) {
        Hover(Area::Centre); // Or letting go would play the emote.
        GameInput::Ins->ChangelWeaponWheelInput(false);
    }
    const bool isKeyHeld = GameInput::Ins->weaponWheel;
    // True only in the update in which the key goes down: false before and true now is a press,
    // true and true is not. The old state is stored before the returns below, so a key that was
    // held while the player was busy does not open the wheel once he is free; he has to press it
    // again.
    const bool isKeyNew = !std::exchange(wasKeyHeld, isKeyHeld) && isKeyHeld;
    // A window that comes up lets go of the key too, which is no choice.
    if (!IsFree() || !GameInput::IsPlayerInControl())
        return Close();
    if (isKeyNew)
        return Open();
    // Past this point the wheel is open and the key has been let go.
    if (!inEmoteWheel || isKeyHeld)
        return;
    if (hovered)
        PlayEmote(hovered->EmoteAnimationTriggerName, hovered->EmoteAnimationLength, hovered->isOnlyUpperBodyAnimation);
    Close();
}

void EmoteWheel::Open()
{
    HideCards();
    inEmoteWheel = true;
    openWheel = this;
    if (EmoteWheelUi)
        EmoteWheelUi->SetActive(true);
    // Clears the last choice, or a short press would play it again.
    Hover(Area::Centre);
    TPCameraController::LockCursor(false);
}

void EmoteWheel::Close()
{
    // OnUpdate calls this in each update in which the player is not free. With no open wheel the
    // cursor and openWheel must stay as they are.
    if (!std::exchange(inEmoteWheel, false))
        return;
    openWheel = nullptr;
    if (EmoteWheelUi)
        EmoteWheelUi->SetActive(false);
    TPCameraController::LockCursor(true);
}

void EmoteWheel::Hover(Area area)
{
    // An area's number is its place in the list: Right is 2 and takes the third emote. In a list
    // of two it would find none, and nothing is chosen, as at the centre.
    const auto place = static_cast<std::size_t>(area);
    hovered = area != Area::Centre && place < emotes.size() ? emotes[place] : nullptr;
    // Goes through all the buttons, so the one chosen before needs no remembering to lose its
    // colour.
    for (const Ref<EmoteWheelItem>& emote : emotes)
        emote == hovered ? emote->Select() : emote->Deselect();
    Show(currentEmoteName, hovered ? &hovered->EmoteName : nullptr);
    Show(currentEmoteInfo, hovered ? &hovered->InfoText : nullptr);
    if (lineUiElement)
        lineUiElement->SetActive(static_cast<bool>(hovered));
}

void EmoteWheel::PlayEmote(std::string animationTriggerName, float animationLength, bool isOnlyUpperBodyAnimation)
{
    if (!player || !player->animator || !IsOnFoot(*player))
        return;
    // Must come before the fields below are overwritten, as it resets the old trigger and drops
    // the old timed call. With 2 seconds left of the old emote, that call would end a new one of 5
    // seconds after 2.
    CancelAnimation();
    HideCards();
    isPlayingAnimation = true;
    playingTrigger = std::move(animationTriggerName);
    playsWholeBody = !isOnlyUpperBodyAnimation;
    if (playsWholeBody)
        SetStanding(false);
    else
        player->animator->SetLayerWeight(UpperBodyLayer, 1);
    player->animator->SetTrigger(playingTrigger);
    // He performs for who plays him. The first step brings the view back behind him.
    if (player->thirdPersonController)
        player->thirdPersonController->SetLookYaw(180);
    if (player->weaponsController)
        player->weaponsController->ShowWeapons(false);
    CallLater(&EmoteWheel::CancelAnimation, animationLength);
}

void EmoteWheel::CancelAnimation()
{
    // Clears the flag first, so a second call ends here and does not bring the weapons out again.
    if (!std::exchange(isPlayingAnimation, false) || !player || !player->animator)
        return;
    // An emote that was interrupted leaves its timed call waiting, and that would cut a later one
    // short.
    CancelCall(&EmoteWheel::CancelAnimation);
    Animator& animator = *player->animator;
    // A trigger that the animator has not used yet would still start the emote afterwards.
    animator.ResetTrigger(playingTrigger);
    animator.SetLayerWeight(UpperBodyLayer, 0);
    // What has interrupted the emote may play a clip of its own by now.
    if (animator.IsPlaying(playingTrigger))
        animator.Play(Locomotion);
    // While he is unconscious or blocked, the controller is left to what holds him.
    if (playsWholeBody && IsOnFoot(*player))
        SetStanding(true);
    // Someone who is putting on handcuffs gets his controller back, but his weapons stay hidden.
    if (player->weaponsController && HasHandsFree(*player))
        player->weaponsController->ShowWeapons(true);
}

// Controller and physics body take turns: with false the controller is off and the body kinematic,
// with true the reverse.
void EmoteWheel::SetStanding(bool stands)
{
    if (auto* controller = Object().GetComponent<CharacterController>())
        controller->SetEnabled(stands);
    // Without its controller the body would fall through the ground.
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetKinematic(!stands);
}

void DescribeEmoteWheel(Engine::Types& types)
{
    types.Add<EmoteWheel>("EmoteWheel")
        .Base<Component>()
        .Field("EmoteWheelUi", &EmoteWheel::EmoteWheelUi)
        .Field("emotes", &EmoteWheel::emotes)
        .Field("currentEmoteName", &EmoteWheel::currentEmoteName)
        .Field("currentEmoteInfo", &EmoteWheel::currentEmoteInfo)
        .Field("lineUiElement", &EmoteWheel::lineUiElement)
        .Operation("CancelAnimation", &EmoteWheel::CancelAnimation);
}
