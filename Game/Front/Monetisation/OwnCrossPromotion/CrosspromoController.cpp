/*
 * Plays a promotional film while one of the listed windows is up. Begin waits until the game is
 * ready and then follows the windows, each of which leads to Show or Hide. Show starts a routine
 * that looks for an ad, ShowAdInternal gives the ad a texture to draw on, and CurrentAdShown
 * reveals the content. currentAd and waitForAdRoutine tell whether a film is held or sought, and
 * Hide ends both.
 */
#include "Game/Front/Monetisation/OwnCrossPromotion/CrosspromoController.h"

#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "CrossPromo/EmbeddedSquare/EmbeddedSquare.h"
#include "Engine/Application/Application.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Monetisation/QuixPluginsBinding.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Front/Screens/Play/LoadingWindow.h"
#include "Game/Front/Screens/Play/ResourcesHUD.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"
#include "UI/Effects/Effect.h"

#include <algorithm>
#include <utility>

using Halvern::CrossPromo::AdUnit;
using Halvern::CrossPromo::EmbeddedSquare;
using Halvern::CrossPromo::ICrossPromoService;

CrosspromoController::CrosspromoController() = default;
// Defined here, where Texture is a complete type, as the unique_ptr needs to delete it.
CrosspromoController::~CrosspromoController() = default;

bool CrosspromoController::CanShowCrosspromo()
{
    // Asked anew with each listed window, so a lost network or a first mission attempt counts from
    // the next window on.
    return !MultiProjectTypeConfig::ItsChineseBuild() && !QuixPluginsBinding::IsInReviewMode()
        && Engine::Application::NetworkReachability() != Engine::Reachability::None
        && MissionController::PlayerMissionsAttempts() >= 1
        && RemoteValue::GetParameter(RemoteKeys::NoSquare, "", true) != "TRUE";
}

void CrosspromoController::OnStart()
{
    contentAnim->Object().SetActive(false);
    StartRoutine(Begin());
}

Routine CrosspromoController::Begin()
{
    co_await Until([] {
        const auto* loading = FindWindow<LoadingWindow>();
        return Core::IsInitialized() && QuixPluginsBinding::IsReady()
            && (!loading || !(loading->IsVisible() || loading->IsShowing()));
    });
    // ResourcesHUD is passed over because a window that is not listed leads to Hide, which would
    // end the film of the board it comes with.
    Listen(Core::UI()->WindowWillShow(), [this](const Halvern::UI::IWindow& window) {
        if (!dynamic_cast<const ResourcesHUD*>(&window)) // The wallet comes along with some of them.
            HandleWindowsWillShow(window);
    });
    // A window already in focus was announced before the listening began, so it is handled here.
    if (const auto* window = Core::UI()->GetCurrentFocusedWindow())
        HandleWindowsWillShow(*window);
}

void CrosspromoController::HandleWindowsWillShow(const Halvern::UI::IWindow& window)
{
    const bool isBoard = std::ranges::find(boardsWithCrosspromoVideo, window.Key()) != boardsWithCrosspromoVideo.end();
    if (isBoard && CanShowCrosspromo())
        Show();
    else
        Hide();
}

void CrosspromoController::Show()
{
    // Going from one listed window to another keeps the film or the search that is under way.
    if (!currentAd && !waitForAdRoutine.IsRunning())
        waitForAdRoutine = StartRoutine(WaitForAdAvailable());
}

Routine CrosspromoController::WaitForAdAvailable()
{
    // Asks every half second until there is an ad, the service is gone or Hide stops the routine.
    while (auto* service = Core::GetService<ICrossPromoService>()) {
        if (service->IsAdAvailable(AdUnit::EmbeddedSquare)) {
            ShowAdInternal();
            co_return;
        }
        co_await Seconds(0.5f);
    }
}

void CrosspromoController::ShowAdInternal()
{
    currentAd = std::dynamic_pointer_cast<EmbeddedSquare>(
        Core::GetService<ICrossPromoService>()->GetAd(AdUnit::EmbeddedSquare));
    // The cast also gives null for an ad of another kind. The search is over then, and the next
    // listed window starts a new one.
    if (!currentAd)
        return;
    renderTexture = std::make_unique<Texture>(1, 1, std::vector<std::uint8_t>{0, 0, 0, 255}); // Until the film begins.
    rawImage->texture = renderTexture.get();
    // Subscribed before Show, so that a film that begins at once is not missed.
    adShown = currentAd->Shown().Subscribe([this] { CurrentAdShown(); });
    currentAd->Show(*renderTexture, Object(), [self = Ref(*this)](EmbeddedSquare& ad) {
        if (!self || self->currentAd.get() != &ad)
            return;
        // The local pointer keeps the ad alive until this callback ends, while Hide finds no
        // currentAd.
        const auto hidden = std::exchange(self->currentAd, nullptr); // It hides by itself.
        self->Hide();
    });
}

void CrosspromoController::CurrentAdShown()
{
    adShown.End();
    contentAnim->Object().SetActive(true);
    contentAnim->PlayReverse();
}

// The ad is used up; the next board asks for another one.
void CrosspromoController::Hide()
{
    waitForAdRoutine.Stop();
    adShown.End();
    // Emptied before the ad is told to hide: should its callback come at once, the comparison
    // there fails and Hide is not entered a second time.
    if (const auto ad = std::exchange(currentAd, nullptr))
        ad->Hide();
    if (contentAnim)
        contentAnim->Object().SetActive(false);
}

void CrosspromoController::ClickedOnQuomb()
{
    // The copy keeps the ad alive through Click, even if currentAd is cleared meanwhile.
    if (const auto ad = currentAd)
        ad->Click();
}

void CrosspromoController::OnDestroyed()
{
    Hide();
}

void DescribeCrosspromoController(Engine::Types& types)
{
    types.Add<CrosspromoController>("CrosspromoController")
        .Base<Component>()
        .Field("boardsWithCrosspromoVideo", &CrosspromoController::boardsWithCrosspromoVideo)
        .Field("contentAnim", &CrosspromoController::contentAnim)
        .Field("rawImage", &CrosspromoController::rawImage)
        .Operation("ClickedOnQuomb", &CrosspromoController::ClickedOnQuomb);
}
