#pragma once

#include "Core/Advertisements/AdUnitController.h"
#include "Core/Services/Interfaces/Advertisements/AdEvents.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Halvern::Advertisements::Banners {

// Banners are not prepared ahead. Once shown, they take turns: at each refresh the selector chooses anew, and the
// others hide. They make way for advertisements that cover the screen, and come back after them; if the configuration
// wants it, also while the game is in the background.
class BannerController final : public AdUnitController<IBannerAdResult, IBannerController>,
                               public Events::IAdEventHandler<Events::FullscreenAdShownEvent>,
                               public Events::IAdEventHandler<Events::FullscreenAdHiddenEvent> {
public:
    BannerController();

    void Deinitialize() override;
    using AdUnitController<IBannerAdResult, IBannerController>::Prepare;
    // Only notes the placement.
    void Prepare(const std::string& placement) override { currentPlacement = placement; }
    void Hide() override;
    void Destroy() override;

    void OnAdEvent(const Events::FullscreenAdShownEvent& adEvent) override;
    void OnAdEvent(const Events::FullscreenAdHiddenEvent& adEvent) override;

protected:
    std::shared_ptr<IBannerAdResult> GetDefaultResult() override;
    void ShowInternal(const std::string& placement) override;
    void HandleFinish(std::shared_ptr<IAdResult> result) override;

private:
    Engine::Task<> SwapTimer(std::string placement, Engine::Cancellation cancellation);
    // True when a provider was asked to show.
    Engine::Task<bool> ShowBannerAsync(std::string placement, Engine::Cancellation cancellation);
    void HideExcluding(const IAdUnitProviderBase* toExclude);
    void StopTimer();
    void StopTurns();
    void OnApplicationFocus(bool isFocused);
    bool IsCovered() const { return isFullscreenAdShown || !hasFocus; }

    int refreshTime;             // Milliseconds.
    bool wasBannerShown = false; // Wanted on the screen.
    bool isFullscreenAdShown = false;
    bool hasFocus = true;
    std::optional<Engine::Cancellation> timer; // None while no banner is cycled.
    std::map<IAdUnitProviderBase*, Engine::Subscription> shownProviders;
    Engine::Subscription focus;
};

} // namespace Halvern::Advertisements::Banners
