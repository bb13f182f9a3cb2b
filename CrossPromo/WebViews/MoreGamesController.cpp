/*
 * Fetches the More Games page, opens it through the plug-in and follows it until it is hidden,
 * while reporting clicks and impressions of the games listed on it. ShowMoreGames waits first for
 * the page, then for the plug-in's word, which arrives apart from it through HandleAdEvent; the
 * two meet in isDisplaying, isOnScreen and the count of shows. SetMoreGamesData must have supplied
 * the address and the facts of the games, which clicks and impressions look up by id.
 */
#include "CrossPromo/WebViews/MoreGamesController.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Text/ClassName.h"
#include "Core/Text/TextUtility.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/WaterfallSource/PackagedFile.h"

#include <stdexcept>

namespace Halvern::CrossPromo {
namespace {

constexpr const char* LogPreamble = "[MoreGamesController] ";
constexpr int DownloadSeconds = 5;

AdFilterArgs GameArguments(const std::string& id)
{
    return {.bundleId = id, .numericId = id};
}

// The page is only ever fetched over a secure connection.
std::string Secured(std::string address)
{
    constexpr std::string_view plain = "http://";
    for (std::size_t at = 0; (at = address.find(plain, at)) != std::string::npos;)
        address.replace(at, plain.size(), "https://");
    return address;
}

} // namespace

void MoreGamesController::Deinitialize()
{
    // Clearing isDisplaying also makes a waiting ShowMoreGames leave at its next check, without
    // raising showFailed.
    isOnScreen = false;
    isDisplaying = false;
}

std::shared_ptr<IAd> MoreGamesController::GetAdForPlacement(const std::string& /*placement*/)
{
    if (!IsAvailable())
        return nullptr;
    if (!currentAd || currentAd->isDestroyed)
        currentAd = std::make_shared<MoreGames>();
    return currentAd;
}

void MoreGamesController::SetMoreGamesData(
    const std::string& newContentUrl, std::map<std::string, std::shared_ptr<IAdInfo>> newAdInfos)
{
    // An empty address changes nothing, so the former page and its games stay together.
    if (newContentUrl.empty())
        return Log::ErrorFormat("{0} Empty content url!", LogPreamble);
    contentUrl = newContentUrl;
    adInfos = std::move(newAdInfos);
}

void MoreGamesController::FailShow()
{
    // Both flags are cleared before the event, so a listener may call Show again at once and isn't
    // turned away as already displaying. The ad isn't marked as destroyed and can be used again.
    isDisplaying = false;
    isOnScreen = false;
    if (const auto ad = currentAd) {
        Log::InfoFormat("MoreGames invoking show failed {0}", ad->Identifier());
        ad->showFailed.Raise();
    }
}

Engine::Task<std::string> MoreGamesController::DownloadPage() const
{
    const Engine::TaskSource<std::string> page;
    // A packaged file settles the task at once. With neither file nor assets service nothing here
    // completes it, and the caller's time limit ends the wait.
    if (const auto packaged = FindPackagedFile(contentUrl)) {
        page.Complete(*packaged);
    } else if (Assets::IAssetsService* assets = Core::Assets()) {
        assets->DownloadTemporaryResource(Secured(contentUrl), 1,
            {.succeeded = [page](const auto& download) { page.Complete(download.DestinationPath()); },
                .failed =
                    [page](const auto& download) {
                        page.Fail(std::make_exception_ptr(std::runtime_error(
                            Format("Download failed: {0} (HTTP {1})", download.Error(), download.StatusCode()))));
                    }});
    }
    return page.Awaited();
}

Engine::Task<> MoreGamesController::ShowMoreGames(std::shared_ptr<MoreGames> ad)
{
    if (std::exchange(isDisplaying, true)) {
        Log::WarningFormat("{0} The More Games ad is already being displayed. Calling {1} method while it is displayed "
                           "won't do anything.",
            LogPreamble, "ShowMoreGames");
        co_return;
    }
    const int number = ++shows;
    // The number matters when a show ends during a wait and another begins: show 1 wakes to find
    // isDisplaying true, but shows at 2, and so must not fail the new one.
    const auto isUnderWay = [&] { return isDisplaying && number == shows; };
    currentAd = std::move(ad);
    hostHtmlLocalPath.clear();
    try {
        const auto page = DownloadPage();
        co_await Engine::FirstOf(page, Engine::Delay(DownloadSeconds));
        if (!isUnderWay())
            co_return; // The plug-in has said "hidden" meanwhile, which was the answer.
        if (page.IsDone()) {
            hostHtmlLocalPath = page.Result();
            OpenPage();
            co_await Engine::Delay(LongestPluginSilence);
            // OnShown sets isOnScreen; a show refused or hidden meanwhile has already been
            // answered.
            if (isOnScreen || !isUnderWay())
                co_return;
            Log::WarningFormat("{0} The plug-in has not said whether the page is there.", LogPreamble);
        } else {
            Log::WarningFormat("{0} Download timed out after {1}s", LogPreamble, DownloadSeconds);
        }
    } catch (const std::exception& problem) {
        Log::ErrorFormat("{0} Download error: {1}", LogPreamble, problem.what());
    }
    // Reached by a download too slow or failed and by a silent plug-in; the other ways out return
    // above.
    FailShow();
}

void MoreGamesController::OpenPage()
{
    const std::string contents = ToJson({{InstalledGamesPlaceholder, CheckLocalFilter()}});
    Log::InfoFormat("{0} Opening MoreGames, about to Call native, path={1}.", LogPreamble, hostHtmlLocalPath);
    Log::InfoFormat("{0} Transfer content {1}.", LogPreamble, contents);
    const auto plugin = Engine::Bridge::Class("com.thornlake.crosspromotion.WebViewMoreGames");
    // currentAd is set here: OnHidden empties it and clears isDisplaying together, and the caller
    // has just checked that flag.
    plugin->Call("ShowMoreGames", currentAd->Identifier(), hostHtmlLocalPath, contents);
    plugin->Call("SetAdEventListener", std::make_shared<AndroidCallbackHandler>(AdUnit::MoreGames));
}

std::string MoreGamesController::CheckLocalFilter() const
{
    std::string installed;
    for (const auto& [id, info] : adInfos) {
        // A game that the filter won't let be shown is taken as installed. If a and b are refused
        // and c isn't, the page gets "a, b".
        if (!service.CanShowAd(GameArguments(id)))
            installed += (installed.empty() ? "" : ", ") + id;
    }
    return installed;
}

void MoreGamesController::HandleAdEvent(const std::string& adId, const std::string& eventId, const std::string& data)
{
    Log::InfoFormat("{0} More Games callback eventId:{1} data:{2}  adId:{3}.", LogPreamble, eventId, data, adId);
    if (eventId == "click") {
        OnClick(data);
    } else if (eventId == "hidden") {
        OnHidden();
    } else if (eventId == "impression") {
        OnImpression(data);
    } else if (eventId == "shown") {
        // Unreadable data is logged and otherwise left alone; isOnScreen stays false, so
        // ShowMoreGames fails the show when its wait is over.
        if (const auto success = Utility::TextUtility::ParseBool(data))
            OnShown(*success);
        else
            Log::ErrorFormat("{0} Shown error parsing parameter {1}.", LogPreamble, data);
    } else {
        Log::ErrorFormat("{0} Unrecognized ad event {1} for More Games with id {2} and data: {3}.", LogPreamble,
            eventId, adId, data);
    }
}

void MoreGamesController::OnShown(bool success)
{
    Log::InfoFormat("{0} More Games shown with result of {1}.", LogPreamble, success);
    if (!success)
        return FailShow();
    isOnScreen = true;
    if (const auto ad = currentAd) {
        Log::InfoFormat("MoreGames invoking shown {0}", ad->Identifier());
        ad->shown.Raise();
    }
}

void MoreGamesController::OnHidden()
{
    isDisplaying = false;
    isOnScreen = false;
    Log::InfoFormat("{0} OnHidden isTemporaryHide={1}.", LogPreamble, false);
    // Emptied before the event, so that a listener asking for the next ad gets a new one; the
    // local pointer keeps the old one alive meanwhile.
    if (const auto ad = std::exchange(currentAd, nullptr)) {
        Log::InfoFormat("MoreGames invoking hidden {0}", ad->Identifier());
        ad->isDestroyed = true;
        ad->hidden.Raise();
    }
}

void MoreGamesController::OnClick(const std::string& data)
{
    Log::InfoFormat("{0} Registered click {1}.", LogPreamble, data);
    const auto event = ReadEventData<MoreGamesClickCallbackData>(data);
    if (!event)
        return Log::ErrorFormat("{0} error deserializing callback data {1}.", LogPreamble, data);
    // Not awaited: clicked is raised without waiting for the target to finish.
    HandleClick(event->platformId);
    if (const auto ad = currentAd)
        ad->clicked.Raise();
}

Engine::Task<> MoreGamesController::HandleClick(std::string productId)
{
    const auto found = adInfos.find(productId);
    if (found == adInfos.end() || !clickTarget) {
        Log::ErrorFormat("{0} Could not find click target for {1}.", LogPreamble, productId);
        co_return;
    }
    // Copied before the wait, as SetMoreGamesData may replace adInfos meanwhile, after which found
    // would be invalid.
    const auto info = found->second;
    const auto target = clickTarget;
    try {
        info->SetIsInstalled(!service.CanShowAd(GameArguments(productId)));
        Log::InfoFormat("{0} Will await HandleClick {1}.", LogPreamble, productId);
        if (co_await target->ExecuteClick(AdUnit::MoreGames, info))
            info->SetAlreadyClicked(true);
    } catch (const std::exception& problem) {
        // The caller doesn't await this task, so an exception is logged here rather than passed
        // on.
        Log::ErrorFormat("{0} Exception of type {1} message {2} when calling HandleClickTracking for product {3}.",
            LogPreamble, ClassName(problem), problem.what(), productId);
    }
}

void MoreGamesController::OnImpression(const std::string& data)
{
    Log::InfoFormat("{0} Registered impression {1}.", LogPreamble, data);
    const auto event = ReadEventData<MoreGamesImpressionCallbackData>(data);
    if (!event)
        return Log::ErrorFormat("{0} Encountered error deserializing callback data {1}.", LogPreamble, data);
    const auto& ids = event->platformIds;
    Log::InfoFormat("{0} Impression data count = {1} first item {2}.", LogPreamble, ids.size(),
        ids.empty() ? "(none)" : ids.front());
    for (const std::string& id : ids) {
        const auto found = adInfos.find(id);
        // An unknown id is logged and the rest still count. A game listed twice counts once, since
        // the mark is set right after the first.
        if (found == adInfos.end()) {
            Log::ErrorFormat("{0} Could not find analytics data for {1}.", LogPreamble, id);
        } else if (!found->second->AlreadyImpressed()) {
            service.ExecuteImpression(found->second, found->second->Impressions(), false);
            found->second->SetAlreadyImpressed(true);
        }
    }
}

} // namespace Halvern::CrossPromo
