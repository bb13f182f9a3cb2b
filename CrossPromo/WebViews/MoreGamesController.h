#pragma once

#include "CrossPromo/Interface/IAdUnitController.h"
#include "CrossPromo/WebViews/MoreGames.h"
#include "CrossPromo/WebViews/WebView.h"

#include <map>

namespace Halvern::CrossPromo {

// Has no queues: the waterfall source gives it the address of the page and the games on it. The page is fetched anew
// for each show.
class MoreGamesController final : public IAdUnitController,
                                  public IMoreGamesController,
                                  public IFullscreenAdController,
                                  public IWebViewController,
                                  public Engine::TaskOwner {
public:
    explicit MoreGamesController(CrossPromoService& service)
        : service(service)
    {
    }

    bool IsAvailable() const override { return !contentUrl.empty(); }
    void Initialize() override { }
    void Deinitialize() override;
    // The same one until it has been hidden.
    std::shared_ptr<IAd> GetAdForPlacement(const std::string& placement) override;
    void SetWaterfallsData(const std::vector<WaterfallEntry>&) override { }
    bool IsAdAvailableForPlacement(const std::string&) override { return IsAvailable(); }
    void AdvanceQueue(const std::string&) override { }
    void SetMoreGamesData(
        const std::string& newContentUrl, std::map<std::string, std::shared_ptr<IAdInfo>> newAdInfos) override;
    void SetClickTarget(std::shared_ptr<IClickTarget> target) override { clickTarget = std::move(target); }
    bool IsCurrentlyDisplayingFullscreenAd() const override { return isOnScreen; }
    bool IsDownloaded() const { return !hostHtmlLocalPath.empty(); } // The page of the last show.
    void HandleAdEvent(const std::string& adId, const std::string& eventId, const std::string& data) override;

private:
    friend class MoreGames;
    // Makes it the current ad. Its Shown or ShowFailed follow.
    Engine::Task<> ShowMoreGames(std::shared_ptr<MoreGames> ad);
    Engine::Task<std::string> DownloadPage() const;
    void OpenPage();
    std::string CheckLocalFilter() const;
    void OnShown(bool success);
    void OnHidden();
    void OnClick(const std::string& data);
    Engine::Task<> HandleClick(std::string productId);
    void OnImpression(const std::string& data);
    void FailShow();

    CrossPromoService& service; // Owns this.
    std::string contentUrl;
    std::string hostHtmlLocalPath;
    std::map<std::string, std::shared_ptr<IAdInfo>> adInfos; // The listed games by their ids.
    std::shared_ptr<IClickTarget> clickTarget;               // May be none.
    std::shared_ptr<MoreGames> currentAd;
    int shows = 0;
    bool isDisplaying = false; // From the request on.
    bool isOnScreen = false;
};

} // namespace Halvern::CrossPromo
