/*
 * Fills the screen with one title's film, picture or end card, and lets the player out once a
 * countdown has ended. Show chooses the title, stops the game's clock and starts CloseTimer, which
 * brings the end card and then opens the close button. ButtonClose hides the panel and calls the
 * closing callback. currentInfo marks a running display: it is set before anything is drawn, and
 * Hide clears it along with the routines, the film and the hold on the clock.
 */
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"

#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Input/Input.h"
#include "Engine/Types/Types.h"
#include "Engine/Video/VideoPlayer.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppController.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoConfig.h"

#include <utility>

using Config = DisplayAppCrossPromoConfig;

// Follows the same fallback as Choose, but does not ask the single titles again, so Show may still
// refuse after a true.
bool DisplayAppPanel::CanShowAnyVideoReward()
{
    const DisplayAppPanel* panel = Instance();
    return panel && DisplayAppController::IsCrossPromoNoFillEnabled()
        && (!Config::AllAvailableRewardVideoInfos().empty()
            || (panel->canUseInterstitialAsVideo && !Config::AllAvailableInterstitialInfos().empty()));
}

void DisplayAppPanel::OnWake()
{
    StagehandSingleton::OnWake();
    Listen(videoPlayer->LoopPointReached(), [this] { ShowEndCard(); });
    SetContent(false);
    // Merged by AdsetName, so an entry here can also change parts of a title that the asset
    // already has.
    Config::AddAdditionalCrossPromoInfos(customCrossPromo);
}

bool DisplayAppPanel::Show(
    Role role, std::function<void(const DisplayAppCrossPromoInfo&)> onClick, std::function<void()> onClose)
{
    bool isFilm = false;
    DisplayAppCrossPromoInfo* info = IsShowing() || contents.empty() ? nullptr : Choose(role, isFilm);
    if (!info)
        return false;
    // Comes before the drawing, because ShowEndCard does nothing while IsShowing is false.
    currentInfo = info;
    clicked = std::move(onClick);
    closed = std::move(onClose);
    appName->text = info->AppName;
    SetContent(true);
    time.Take(Clock::Standstill());
    // Choose has just found a film in this record, so GetRandom does not give null.
    if (isFilm)
        ShowFilm(*info->rewardVideoInfos.GetRandom(), false);
    else if (const auto* picture = info->interstitialInfos.GetRandom())
        ShowPicture(picture->Get());
    else
        ShowEndCard();
    // The role sets the time, not what is shown: a picture in place of a reward film also runs for
    // videoTimeToClose, 15 seconds by default.
    countdown = StartRoutine(CloseTimer(role == Role::Interstitial ? interstitialTimeToClose : videoTimeToClose));
    return true;
}

// The lists are older than the present remote values, so the chosen title is asked once more.
DisplayAppCrossPromoInfo* DisplayAppPanel::Choose(Role role, bool& isFilm) const
{
    const Config::Infos& films = Config::AllAvailableRewardVideoInfos();
    isFilm = role == Role::RewardVideo && !films.empty();
    if (isFilm) {
        // A single draw: if this title has been switched off since the list was made, Show fails
        // and no other is tried.
        DisplayAppCrossPromoInfo* info = Random::Pick(films);
        return info->IsRewardVideoAvailable() ? info : nullptr;
    }
    const Config::Infos& pictures = Config::AllAvailableInterstitialInfos();
    if (pictures.empty() || (role == Role::RewardVideo && !canUseInterstitialAsVideo))
        return nullptr;
    DisplayAppCrossPromoInfo* info = Random::Pick(pictures);
    return info->IsInterstitialAvailable() ? info : nullptr;
}

void DisplayAppPanel::ButtonClose()
{
    if (!IsShowing() || !canUseCloseButton)
        return;
    // Taken out and called after Hide, so that the callback can start another display. Show would
    // refuse while this one was showing, and would overwrite the function that is still running.
    const auto answer = std::exchange(closed, nullptr);
    Hide();
    answer();
}

void DisplayAppPanel::ButtonCreative()
{
    if (IsShowing())
        clicked(*currentInfo);
}

void DisplayAppPanel::OnUpdate()
{
    if (!IsShowing())
        return;
    // Read before the keys are withheld. Closing comes last, so that the Escape that ends the
    // display is withheld from the rest of the game as well.
    const bool wantsToLeave = Input::WasPressed(Engine::Key::Escape);
    Input::Withhold();
    if (wantsToLeave)
        ButtonClose();
}

// Leaves closed uncalled, so a panel that is disabled during a display raises no close event and
// sends no success message.
void DisplayAppPanel::Hide()
{
    if (!IsShowing())
        return;
    countdown.Stop();
    // A film still waiting to load would otherwise start playing after the panel is gone.
    filmStart.Stop();
    SetContent(false);
    videoPlayer->Stop();
    // Null disables both images. This and the stopping of the player come before the texture they
    // use is released.
    ShowPicture(nullptr);
    screen = nullptr;
    currentInfo = nullptr;
    isEndCardShowing = false;
    time.LetGo();
}

void DisplayAppPanel::SetContent(bool isShown)
{
    for (const Ref<SceneObject>& content : contents)
        content->SetActive(isShown);
}

void DisplayAppPanel::ShowPicture(Texture* picture)
{
    interstitialImage->texture = picture;
    interstitialImage->SetEnabled(picture != nullptr);
    videoImage->SetEnabled(false);
}

void DisplayAppPanel::ShowFilm(const std::string& film, bool loops)
{
    screen = std::make_unique<Texture>(1, 1, std::vector<std::uint8_t>{0, 0, 0, 255}); // Until the film begins.
    screen->hasSmallerCopies = false;
    videoImage->texture = screen.get();
    videoImage->SetEnabled(true);
    interstitialImage->SetEnabled(false);
    videoPlayer->Stop();
    videoPlayer->target = screen.get();
    videoPlayer->isLooping = loops;
    // A film still waiting to load must not begin over the one asked for last, as when the
    // countdown ends first and brings the end card.
    filmStart.Stop();
    filmStart = StartRoutine(PlayWhenLoaded(DisplayAppCrossPromoInfo::FileOf(film)));
}

// Takes the path by value: the caller's text is temporary and would be gone after the first wait.
Routine DisplayAppPanel::PlayWhenLoaded(std::string file)
{
    co_await RealSeconds(0.2f); // The panel is drawn for the first time, which holds up loading, and is held up by it.
    co_await Engine::Film::LoadLibraries();
    videoPlayer->Play(file);
}

void DisplayAppPanel::ShowEndCard()
{
    // The end card loops, and each loop point calls this again; without the flag it would start
    // over each time. A title without an end card keeps its picture or film.
    if (!IsShowing() || isEndCardShowing || currentInfo->endCard.empty())
        return;
    isEndCardShowing = true;
    ShowFilm(currentInfo->endCard, true);
}

Routine DisplayAppPanel::CloseTimer(int timeToClose)
{
    constexpr int longestWithoutProgress = 2;
    SetCloseButton(false);
    for (const Ref<Picture>& progress : closeButtonProgressObjects) {
        progress->fillsBackwards = !progressAsLoading;
        // A countdown of 2 seconds or less shows the number alone, so the default interstitial has
        // no progress marks.
        progress->SetEnabled(timeToClose > longestWithoutProgress);
    }
    // With 15 it shows 15 down to 1, a second each, in real time because the game's clock stands
    // still. With 0 or less the loop is skipped, which also avoids the division by zero, and the
    // button opens at once.
    for (int left = timeToClose; left > 0; --left) {
        SetProgress(static_cast<float>(left) / static_cast<float>(timeToClose));
        closeButtonTxt->text = Format("{0}", left);
        co_await RealSeconds(1);
    }
    SetProgress(0);
    // A film longer than the countdown is cut off here by the end card, if there is one.
    ShowEndCard();
    SetCloseButton(true);
}

void DisplayAppPanel::SetCloseButton(bool isOpen)
{
    canUseCloseButton = isOpen;
    if (isOpen)
        closeButtonTxt->text = "X";
    // The label shows the seconds in any case, but the cross only when no end objects take its
    // place.
    closeButtonTxt->SetEnabled(!isOpen || closeButtonEndObjects.empty());
    for (const Ref<SceneObject>& mark : closeButtonEndObjects)
        mark->SetActive(isOpen);
}

void DisplayAppPanel::SetProgress(float left)
{
    // With 3 of 15 seconds left the fill is 0.2, or 0.8 when it works as a loading bar.
    for (const Ref<Picture>& progress : closeButtonProgressObjects)
        progress->fillAmount = progressAsLoading ? 1 - left : left;
}

void DescribeDisplayAppPanel(Engine::Types& types)
{
    using Panel = DisplayAppPanel;
    // Registering both buttons as operations lets them be called by name. What a display changes
    // while it runs, such as currentInfo, is not registered.
    types.Add<Panel>("DisplayAppPanel")
        .Base<Component>()
        .Field("customCrossPromo", &Panel::customCrossPromo)
        .Field("contents", &Panel::contents)
        .Field("interstitialImage", &Panel::interstitialImage)
        .Field("videoImage", &Panel::videoImage)
        .Field("videoPlayer", &Panel::videoPlayer)
        .Field("appName", &Panel::appName)
        .Field("interstitialTimeToClose", &Panel::interstitialTimeToClose)
        .Field("videoTimeToClose", &Panel::videoTimeToClose)
        .Field("canUseInterstitialAsVideo", &Panel::canUseInterstitialAsVideo)
        .Field("closeButtonTxt", &Panel::closeButtonTxt)
        .Field("closeButtonEndObjects", &Panel::closeButtonEndObjects)
        .Field("closeButtonProgressObjects", &Panel::closeButtonProgressObjects)
        .Field("progressAsLoading", &Panel::progressAsLoading)
        .Operation("ButtonClose", &Panel::ButtonClose)
        .Operation("ButtonCreative", &Panel::ButtonCreative);
}
