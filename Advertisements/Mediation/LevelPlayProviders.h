/*
 * Declares the providers that offer the mediation's advertisements to the game, one for each
 * format. A shared base template has two sides: the public one serves callers, while the private
 * overrides take the reports of the ad unit manager. Fullscreen formats add a question about caps,
 * and banners replace Show and can be hidden or destroyed. Callers and manager meet in
 * currentResult, which is made anew for each show and filled as reports come in.
 */
#pragma once

#include "Advertisements/Mediation/AdUnitManager.h"
#include "Core/Advertisements/AdResultBase.h"
#include "Core/Advertisements/StateEventBase.h"
#include "Core/Services/Interfaces/Advertisements/IAdUnitProvider.h"

#include <memory>
#include <optional>
#include <string>

namespace Halvern::Advertisements::LevelPlay {

// A result that also tells what the mediation knew of the advertisement.
class ILevelPlayResult {
public:
    virtual ~ILevelPlayResult() = default;
    // Empty until a report brings information, so a show that failed early may leave it without a
    // value.
    std::optional<LevelPlay::AdInfo> adInfo;
};

// The second base is what SetAdInfo checks for at compile time; without it the information would
// be dropped silently.
class LevelPlayInterstitialAdResult final : public InterstitialAdResult, public ILevelPlayResult {
public:
    using InterstitialAdResult::InterstitialAdResult;
};

class LevelPlayRewardedAdResult final : public RewardedAdResult, public ILevelPlayResult {
public:
    using RewardedAdResult::RewardedAdResult;
};

// By which the providers of the mediation are told from others.
class ILevelPlayAdUnitProvider {
public:
    virtual ~ILevelPlayAdUnitProvider() = default;
    // Valid only after Initialize, which creates the manager.
    virtual AdUnitManager& Manager() = 0;
};

// Serves an ad unit from the mediation. The manager does the work; this turns its reports into states and results.
template<class T, class Result>
class LevelPlayProviderBase : public StateEventBase<IAdUnitProvider<T>>,
                              public ILevelPlayAdUnitProvider,
                              public Engine::TaskOwner,
                              public ILevelPlayProviderInternal {
public:
    void Initialize() override;
    // Nothing is released here: the manager lives until the provider is destroyed or Initialize
    // replaces it.
    void Deinitialize() override { }
    void Prepare(const std::string& placement) override;
    void Show(const std::string& placement) override;
    // This and ExpectedRevenue go straight to the manager, so neither may be called before
    // Initialize.
    bool IsReady() override { return adUnitManager->IsReady(); }
    double ExpectedRevenue() override { return adUnitManager->ExpectedRevenue(); }
    // Shares ownership, so a caller that holds an earlier result keeps it unchanged when the next
    // show begins a new one.
    std::shared_ptr<T> CurrentResult() override { return currentResult; }
    AdUnitManager& Manager() override { return *adUnitManager; }

protected:
    explicit LevelPlayProviderBase(AdFormat format)
        : format(format)
    {
    }

    AdFormat format;
    // Written by Prepare and by the banner's Show, and used when a show names no placement.
    std::string currentPlacement;
    std::shared_ptr<Result> currentResult; // None before the first show.
    std::unique_ptr<AdUnitManager> adUnitManager;

private:
    // "this->" is needed because State comes from a base that depends on T, where the compiler
    // does not look for a plain name.
    AdState PresentState() const override { return this->State(); }
    // Private here, yet callable for the manager, which holds the provider as an
    // ILevelPlayProviderInternal.
    void SetStateInternal(AdState state) override { this->SetState(state); }
    void BeginResult(const std::string& placement) override { currentResult = std::make_shared<Result>(placement); }
    void OnAdShown(const AdInfo& info) override;
    void OnAdClicked(const AdInfo& info) override;
    void OnAdRewarded(const AdInfo& info, const AdReward& reward) override;
    void OnAdClosed(const AdInfo& info) override;
    void OnAdShowFailed(const AdInfo* info, const AdError* error) override;
    void SetAdInfo(const AdInfo& info);
    Engine::Task<> LoadOnceStarted();
};

// The format is a template argument, so the final classes need no constructor arguments and their
// format can't disagree with their type.
template<AdFormat format, class T, class Result>
class LevelPlayFullscreenProvider : public LevelPlayProviderBase<T, Result>, public IPlacementCap {
public:
    LevelPlayFullscreenProvider()
        : LevelPlayProviderBase<T, Result>(format)
    {
    }
    bool IsCapped(const std::string& placement) override
    {
        return MediationSdk::Current().IsPlacementCapped(format, placement);
    }
};

class LevelPlayInterstitialProvider final
    : public LevelPlayFullscreenProvider<AdFormat::Interstitial, IInterstitialAdResult, LevelPlayInterstitialAdResult> {
};

class LevelPlayRewardedProvider final
    : public LevelPlayFullscreenProvider<AdFormat::Rewarded, IRewardedAdResult, LevelPlayRewardedAdResult> { };

// Always ready, since a banner loads when it shows.
class LevelPlayBannerProvider final : public LevelPlayProviderBase<IBannerAdResult, BannerAdResult>,
                                      public IHideableAdProvider,
                                      public IDestroyableAdProvider {
public:
    LevelPlayBannerProvider()
        : LevelPlayProviderBase(AdFormat::Banner)
    {
    }
    // Unlike the base, this neither asks IsReady nor calls Prepare; it only waits for the library.
    void Show(const std::string& placement) override;
    void Hide() override;
    void Destroy() override;

private:
    Engine::Task<> ShowOnceStarted();

    // Set by Show, and cleared by Hide, by Destroy or by the waiting task itself once it goes on
    // to show.
    bool isWaiting = false; // For the mediation's start.
};

} // namespace Halvern::Advertisements::LevelPlay
