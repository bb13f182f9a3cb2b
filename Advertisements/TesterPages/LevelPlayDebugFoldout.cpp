/*
 * Builds a tester page that shows and drives the mediation's advertisements by hand. If the
 * mediation is initialized, the page is filled at once; otherwise it holds one button, which
 * starts the initialization and has the page filled afterwards. Filling makes a section for
 * interstitials, rewardeds and banners, with a subsection for each ad of the unit's manager.
 * Buttons, timers and event listeners keep references to the ads, logs and managers, so those have
 * to outlive the page's elements.
 */
#include "Advertisements/Mediation/LevelPlayInitializer.h"
#include "Advertisements/Mediation/LevelPlayProviders.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Types/Types.h"

namespace Halvern::Advertisements {
namespace {

using namespace Halvern::TesterGUI;
using namespace LevelPlay;

constexpr int RefreshTime = 200; // Milliseconds.

void LogEvents(IElementFactory& factory, ILogFoldout& log, LevelPlayAdBase& ad)
{
    // Takes whatever arguments an event passes and drops them, so one helper serves events of
    // different signatures. Only the pointer to the name is kept, which is enough for the literals
    // below.
    const auto tell = [&](auto& event, const char* name) {
        factory.Content().Listen(event, [&log, name](const auto&...) { log.LogIncoming(name); });
    };
    tell(ad.OnAdLoaded, "OnAdLoaded");
    tell(ad.OnAdLoadFailed, "OnAdLoadFailed");
    tell(ad.OnAdDisplayed, "OnAdDisplayed");
    tell(ad.OnAdDisplayFailed, "OnAdDisplayFailed");
    tell(ad.OnAdClicked, "OnAdClicked");
    tell(ad.OnAdClosed, "OnAdClosed");
}

void AddAd(IElementFactory& factory, LevelPlayAdBase& ad)
{
    ILogFoldout& log = factory.GetLogFoldout("Logs");
    // Capturing by reference reaches the log and the ad themselves, not this function's
    // parameters, so the callbacks stay valid after it returns for as long as those two objects
    // live.
    factory.AddButton("Load Ad", [&] {
        log.LogSent("Load");
        ad.Load();
    });
    factory.AddButton("Show Ad", [&] {
        log.LogSent("Show");
        ad.Show("test");
    });
    // The cast gives null for ads that are not banners, and they get neither of these buttons.
    if (auto* banner = dynamic_cast<BannerWrapper*>(&ad)) {
        factory.AddButton("Hide Ad", [banner] { banner->HideAd(); });
        factory.AddButton("Destroy A", [banner] { banner->DestroyAd(); });
    }
    Label& status = factory.AddLabel("");
    factory.ExecuteEvery(
        [&] {
            status.text = Format("Ready={0}\nLoading={1}\nWasLoaded={2}\nFailed={3}\nWasShown={4}", ad.IsReady(),
                ad.IsLoading(), ad.WasLoaded(), ad.IsFailed(), ad.WasShown());
        },
        RefreshTime, true);
    factory.Add(log.GetVisualElement());
    LogEvents(factory, log, ad);
}

template<class T>
void AddAdUnit(IElementFactory& factory)
{
    auto* service = Core::GetService<IAdvertisementsService>();
    // T, the result type of a format, picks the controller. Without the service, the controller or
    // a LevelPlay provider, the section stays empty.
    auto* controller = service ? service->GetAdUnitController<T>() : nullptr;
    if (!controller)
        return;
    ILevelPlayAdUnitProvider* levelPlay = nullptr;
    // Keeps the first provider that fits: of another network's, A and B, where A and B are
    // LevelPlay's, A is taken and B is not even cast.
    for (IAdUnitProviderBase* provider : controller->Providers())
        levelPlay = levelPlay ? levelPlay : dynamic_cast<ILevelPlayAdUnitProvider*>(provider);
    if (!levelPlay)
        return;
    AdUnitManager& manager = levelPlay->Manager();
    // The ads are listed once. One that the manager gains later appears only when the page is
    // filled again.
    for (const auto& ad : manager.Ads())
        AddAd(factory.AddSubFactory(ad->AdUnitId()), *ad);
    factory.AddButton("LoadAll", [&manager] { manager.LoadAll(); });
    factory.AddButton("Show", [&manager] { manager.Show("Test"); });
    if (auto* banners = dynamic_cast<IBannerController*>(controller)) {
        factory.AddButton("Hide", [banners] { banners->Hide(); });
        factory.AddButton("Destroy", [banners] { banners->Destroy(); });
    }
}

void AddAds(IElementFactory& factory)
{
    // Removes the initialization button when the page is filled late.
    factory.Clear();
    AddAdUnit<IInterstitialAdResult>(factory.AddSubFactory("Interstitials"));
    AddAdUnit<IRewardedAdResult>(factory.AddSubFactory("Rewardeds"));
    AddAdUnit<IBannerAdResult>(factory.AddSubFactory("Banners"));
}

// Every single advertisement of the mediation.
class LevelPlayDebugFoldout final : public ITesterGUIFoldout {
    std::string Name() const override { return "LevelPlay Debug"; }

    void FillContent(IElementFactory& factory) override
    {
        if (LevelPlayInitializer::IsInitialized())
            return AddAds(factory);
        // Made without a handler, since the handler has to refer to the button itself, which
        // exists only after this call.
        Button& button = factory.AddButton("Ensure LevelPlay initialized", {});
        // The reference to the content tells later whether the page still exists; the factory may
        // be touched only after that test.
        button.Listen(button.Clicked(), [&factory, page = Engine::Ref(factory.Content()), &button] {
            button.text = "Initializing, wait";
            // The console may be closed by then.
            LevelPlayInitializer::EnsureIronSourceIsInitialized().Then([&factory, page] {
                if (page)
                    AddAds(factory);
            });
        });
    }
};

} // namespace

void DescribeLevelPlayDebugFoldout(Engine::Types& types)
{
    types.Add<LevelPlayDebugFoldout>("Halvern.Advertisements.LevelPlay.LevelPlayDebugFoldout")
        .Base<ITesterGUIFoldout>();
}

} // namespace Halvern::Advertisements
