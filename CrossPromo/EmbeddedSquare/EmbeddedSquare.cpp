/*
 * Plays promotional videos on a texture that the game supplies, with the player attached to the
 * game's own object. Show moves to the main thread, Begin checks and stores what it was given, and
 * PlayCurrentCreation starts the film and reports the impression. When a film ends or is clicked,
 * the same object can take over the next ad's video and facts, so the caller keeps one ad through
 * many films. Hide ends it for good.
 */
#include "CrossPromo/EmbeddedSquare/EmbeddedSquare.h"

#include "Core/Configuration/Config.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Host/ThreadUtility.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "CrossPromo/CrossPromoService.h"
#include "Engine/Objects/SceneObject.h"
#include "Engine/Video/VideoPlayer.h"

#include <stdexcept>

namespace Halvern::CrossPromo {

EmbeddedSquare::EmbeddedSquare(const std::shared_ptr<AdData>& adData, const std::string& placement)
    : AdBase(Unit, CrossPromo::DisplayedAdInfo::FromAdData(adData, placement))
    , assetUrl(adData->LocalContentAssetUrl())
{
}

void EmbeddedSquare::Show()
{
    Exceptions::Throw(std::logic_error(
        "This ad needs a place in the game's own screens. Cast it to EmbeddedSquare and use the other Show."));
}

void EmbeddedSquare::Show(Engine::Ref<Engine::Texture> targetTexture, Engine::Ref<Engine::SceneObject> newHost,
    HideHandler hideElementDisplayingAdHandler)
{
    // The closure holds the ad by shared pointer, so it survives until the main thread gets to it.
    // Whether it can still be used is therefore checked in Begin and not here.
    Utility::ThreadUtility::ExecuteOnMainThread(
        [ad = Self(), targetTexture, newHost, handler = std::move(hideElementDisplayingAdHandler)] {
            ad->Begin(targetTexture, newHost, handler);
        });
}

void EmbeddedSquare::Begin(Engine::Ref<Engine::Texture> targetTexture, Engine::Ref<Engine::SceneObject> newHost,
    HideHandler hideElementDisplayingAdHandler)
{
    if (!CanBeUsed())
        return showFailed.Raise();
    // Only the first gap is named, in this order: handler, host, texture.
    const char* missing = !hideElementDisplayingAdHandler ? "hideElementDisplayingAdHandler"
        : !newHost                                        ? "host"
        : !targetTexture                                  ? "targetTexture"
                                                          : nullptr;
    if (missing)
        return Exceptions::Throw(std::invalid_argument(Format("An ad cannot be shown without this: {0}", missing)));
    renderTexture = targetTexture;
    host = newHost;
    hideElementDisplayingAd = std::move(hideElementDisplayingAdHandler);
    PlayCurrentCreation();
}

void EmbeddedSquare::PlayCurrentCreation()
{
    const auto self = Self(); // Whoever hears of it may drop the last other hold.
    if (!videoPlayer)
        videoPlayer = host->AddComponent<Engine::VideoPlayer>();
    videoPlayer->target = renderTexture;
    // With automatic change the film must not loop, since its end is what brings the next one.
    videoPlayer->isLooping = !AutoDisplayNextCreation && LoopCreationInManualMode;
    // A film that will not play has its file dropped and gives way to the next ad. The loop ends
    // when one plays or none is left.
    while (!videoPlayer->Play(assetUrl)) {
        if (auto* service = Core::GetService<CrossPromoService>())
            service->AssetsDownloadManager().DropFile(assetUrl);
        if (!TakeNextCreation()) {
            HideForLackOfAds();
            return showFailed.Raise();
        }
    }
    videoEnd = videoPlayer->LoopPointReached().Subscribe([this] { OnVideoEnded(); });
    shown.Raise();
    Log::InfoFormat("[CP] Show embedded square with promoted app id {0}.", facts->internalId);
    ExecuteImpression();
}

void EmbeddedSquare::OnVideoEnded()
{
    const auto self = Self(); // Hiding may drop the last other hold.
    // One end is enough for each film. A film that loops in manual mode simply plays on, and its
    // later ends are not heard.
    videoEnd.End();
    if (AutoDisplayNextCreation)
        Next();
    else if (!LoopCreationInManualMode)
        HideForLackOfAds();
}

void EmbeddedSquare::Next()
{
    Log::Info("[CP] Attempt to create the next ad in Embedded square.");
    if (!CanBeUsed())
        return showFailed.Raise();
    // The host may have been destroyed by the game since Show; then the ad hides just as if no
    // other were available.
    if (host && TakeNextCreation())
        PlayCurrentCreation();
    else
        HideForLackOfAds();
}

bool EmbeddedSquare::TakeNextCreation()
{
    auto* service = Core::GetService<CrossPromoService>();
    const auto next = service ? service->GetAd<EmbeddedSquare>(facts->placementIdentifier) : nullptr;
    if (!next)
        return false;
    // Video and facts change together, or clicks and impressions would be reported for the film
    // before.
    assetUrl = next->assetUrl;
    facts = next->facts;
    return true;
}

void EmbeddedSquare::HideForLackOfAds()
{
    Log::Info("[CP] No ad is available for embedded square.");
    Hide();
}

void EmbeddedSquare::DelayedNext(float delayInSeconds)
{
    if (delayInSeconds < 0)
        Log::Warning("[CP] Delay has been set to be less than 0!");
    // A negative delay counts as zero after the warning, while 0.5 waits half a second.
    if (delayInSeconds <= 0)
        Next();
    else
        WaitForNext(Self(), delayInSeconds);
}

// Takes a shared pointer so that the ad outlives the wait even if the game lets go of it.
Engine::Task<> EmbeddedSquare::WaitForNext(std::shared_ptr<EmbeddedSquare> ad, float delayInSeconds)
{
    co_await Engine::Delay(delayInSeconds);
    if (!ad->isDestroyed) // It may have been hidden meanwhile.
        ad->Next();
}

void EmbeddedSquare::Click()
{
    try {
        ExecuteClick();
    } catch (const std::exception& problem) {
        Log::ErrorFormat("[CP] Exception during click.\n{0}", problem.what());
    }
}

void EmbeddedSquare::ExecuteClick()
{
    if (!CanBeUsed() || isClickPending)
        return;
    const auto self = Self();
    // Not waited for: the clicked event and the configured behaviour follow without knowing
    // whether the click led anywhere.
    HandleClick(self);
    clicked.Raise();
    const auto& settings = Core::Config().GetConfigNode<CrossPromoConfigNode>()->embeddedSquareConfiguration;
    switch (settings.behaviourOnClick) {
    case EmbeddedSquareBehaviourOnClick::DoNothing:
        return;
    case EmbeddedSquareBehaviourOnClick::ShowNextVideo:
        return DelayedNext(settings.nextVideoDelay);
    case EmbeddedSquareBehaviourOnClick::Hide:
        return Hide();
    }
    Exceptions::Throw(std::out_of_range("behaviourOnClick"));
}

// The unnamed parameter lives as long as the coroutine and so keeps the ad alive until the click
// is answered.
Engine::Task<> EmbeddedSquare::HandleClick(std::shared_ptr<AdBase> /*self*/)
{
    auto* service = Core::GetService<CrossPromoService>();
    if (!service)
        co_return;
    isClickPending = true;
    const auto info = facts; // Another film may follow before the click is over.
    try {
        info->alreadyClicked = co_await service->ExecuteClickAsync(Unit, info);
    } catch (const std::exception& problem) {
        Log::WarningFormat("[CP] Waiting for click task failed: {0}.", problem.what());
    }
    isClickPending = false;
}

void EmbeddedSquare::Hide()
{
    if (isHiding || !CanBeUsed())
        return;
    const auto self = Self();
    // Set before the handler runs, so a handler that calls Hide itself does not start a second
    // round.
    isHiding = true;
    isDestroyed = true;
    videoEnd.End();
    if (videoPlayer) {
        videoPlayer->Stop();
        Engine::Destroy(videoPlayer.Get());
    }
    try {
        // Taken out of the member before the call, so it runs once at most. An exception from it
        // is logged, and the cleanup below still happens.
        if (const auto handler = std::exchange(hideElementDisplayingAd, nullptr))
            handler(*this);
    } catch (const std::exception& problem) {
        Log::ErrorFormat("[CP] Exception while an embedded square hides: {0}", problem.what());
    }
    isHiding = false;
    host = nullptr;
    renderTexture = nullptr;
    hidden.Raise();
    // Subscribers hear of the hiding once and are then released.
    hidden.Clear();
    Log::Info("[CP] Hiding embedded square.");
}

void EmbeddedSquare::Impress()
{
    if (CanBeUsed() && !AutoExecuteImpression)
        ExecuteImpression();
}

void EmbeddedSquare::ExecuteImpression()
{
    // Passing true moves the placement's queue on, so the next GetAd does not begin with the ad
    // just shown.
    if (auto* service = Core::GetService<CrossPromoService>())
        service->ExecuteImpression(Unit, facts, true);
}

} // namespace Halvern::CrossPromo
