/*
 * Rings until the player answers, then hands over to MissionSequences. The back request counts as
 * an answer too. The ring is stopped both on hiding and on disabling, so it does not outlast the
 * window.
 */
#include "Game/Front/Screens/Missions/PhoneHUD.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Missions/MissionSequences.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Vibration.h"
#include "UI/Controls/Label.h"

#include <utility>

namespace {

StoredFlag HandFlag()
{
    return {"TutorialHandShowd"};
}

} // namespace

bool PhoneHUD::TutorialHandShowd()
{
    return HandFlag().Get();
}

void PhoneHUD::OnWillShow()
{
    FreeWindow::OnWillShow();
    KeepAbove<GameplayWindow>(*this);
    VibrateIfEnabled();
    // The handle is about to be overwritten, and an earlier ring could then no longer be stopped.
    StopRingingAudio();
    ringing = PlaySound("cellphone_ring");
    if (message)
        message->SetText(MissionController::IsMissionLive() ? "phone.try_again" : "phone.new_job");
    // Read before the next line sets the flag, or the hand would not show even once.
    SetActive(tutorialHand, !TutorialHandShowd());
    HandFlag().Set(true);
}

void PhoneHUD::OnShown()
{
    FreeWindow::OnShown();
    KeepAbove<GameplayWindow>(*this);
}

void PhoneHUD::OnWillHide()
{
    SetActive(tutorialHand, false);
    StopRingingAudio();
    FreeWindow::OnWillHide();
}

void PhoneHUD::ReceivedCall()
{
    HideWithoutTransition();
    if (MissionSequences::Ins)
        MissionSequences::Ins->ShowHideMission();
}

void PhoneHUD::StopRingingAudio()
{
    // Emptying the handle makes a repeated stop harmless, as when hiding is followed by disabling.
    if (const SoundHandle sound = std::exchange(ringing, {}))
        sound->Stop();
}

void DescribePhoneHUD(Engine::Types& types)
{
    types.Add<PhoneHUD>("PhoneHUD")
        .Base<Halvern::UI::FreeWindow>()
        .Field("tutorialHand", &PhoneHUD::tutorialHand)
        .Field("message", &PhoneHUD::message)
        .Operation("ReceivedCall", &PhoneHUD::ReceivedCall);
}
