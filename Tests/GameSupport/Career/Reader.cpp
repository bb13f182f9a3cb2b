/*
 * Deals with whatever takes the game out of the player's hands. CloseAdvertisement presses Escape
 * as long as an advertisement shows, and Attend waits until he has been without control for a
 * while before Answer presses the key or button that leads back to play. Both return true when
 * they have used the frame.
 */
#include "Career/Reader.h"

#include "Engine/StandIns/StandInScreen.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Front/Screens/Menus/RateMeWindow.h"
#include "Game/Front/Screens/Missions/MissionWindow.h"
#include "Game/Front/Screens/Missions/MissionsWindow.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Controls/GameInput.h"

bool Reader::CloseAdvertisement()
{
    const auto* own = DisplayAppPanel::Instance();
    if (!Engine::StandInScreen::Current() && !(own && own->IsShowing()))
        return false;
    hands.Tap(Key::Escape); // Until its time has come, it stays.
    return true;
}

bool Reader::Attend()
{
    constexpr double readingTime = 2;
    if (GameInput::IsPlayerInControl()) {
        lastFree = Clock::RealTime();
        return false;
    }
    // lastFree is renewed in each frame with control, so a window that passes within two seconds
    // gets no answer.
    if (Clock::RealTime() > lastFree + readingTime) {
        hands.Rest(readingTime / 2);
        Answer();
    }
    return true;
}

void Reader::Answer()
{
    // Only the first visible window in this order is answered, so the rating window comes before
    // results that are open at the same time.
    if (!IsWindowHidden(WindowKeys::ChooseCharacter))
        hands.TapIfOffered(character);
    else if (!IsWindowHidden<RateMeWindow>())
        hands.Click(*FindWindow<RateMeWindow>()->Object().Find("Frame/Body/Later"));
    else if (!IsWindowHidden<ResultsWindow>() || !IsWindowHidden<MissionsWindow>() || !IsWindowHidden<MissionWindow>())
        hands.TapIfOffered(Key::Return);
    else if (!IsWindowHidden(WindowKeys::MainMenu))
        hands.TapIfOffered(MissionController::Ins->IsMissionInitialized() ? Key::Return : Key::J);
}
