/*
 * Builds a page of the tester menu on which ads can be shown, hidden and asked for, with each
 * outcome written to the page as text. FillContent sets up what the button callbacks use later:
 * the page to write to, the chosen placement and a holder for event subscriptions. The show
 * buttons get an ad from CrossPromoService and pass it to ShowAd, which listens to the ad's events
 * and then shows it.
 */
#include "Core/Configuration/Config.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "CrossPromo/CrossPromoService.h"
#include "CrossPromo/WebViews/Banner.h"
#include "Engine/Types/Types.h"

#include <map>
#include <memory>

namespace Halvern::CrossPromo {
namespace {

using TesterGUI::IElementFactory;

constexpr const char* Tag = "[CrossPromoTesterGUI]";

const char* GetAdUnitName(AdUnit adUnit)
{
    switch (adUnit) {
    case AdUnit::Banner:
        return "Banner";
    case AdUnit::Interstitial:
        return "Interstitial";
    case AdUnit::Rewarded:
        return "Rewarded";
    case AdUnit::MoreGames:
        return "More Games";
    default:
        return "Unknown";
    }
}

// What the open page hears of the ads that it has shown. Ends with it.
struct AdEvents : Engine::Tracked {
    // Keyed by the shared pointer, so an entry also keeps its ad alive for as long as the page
    // listens to it.
    std::map<std::shared_ptr<IAd>, Engine::Subscriptions> ofAds;
};

// Shows ads of the service itself, past the advertisements service.
class CrossPromoTesterGUIFoldout final : public TesterGUI::ITesterGUIFoldout {
    std::string Name() const override { return "Cross-Promotion"; }

    void FillContent(IElementFactory& factory) override
    {
        auto events = std::make_unique<AdEvents>();
        // Taken before the move below, which leaves events empty. The page's content owns the
        // holder; this object has only a Ref to it.
        adEvents = events.get();
        factory.Content().Keep(std::move(events));
        page = &factory;
        placement = "default";
        std::vector<std::string> queues{"default", CrossPromoConfigNode::OfflineQueueName};
        for (const std::string& queue : Core::Config().GetConfigNode<CrossPromoConfigNode>()->additionalQueues)
            queues.push_back(queue);
        factory.AddLabel("Placement");
        // The callbacks read placement when they are pressed, so a choice made here counts for the
        // buttons used afterwards. Show Banner is apart from this, as it asks for its ad without a
        // placement.
        factory.AddDropdownField("", [this](const std::string& queue) { placement = queue; }, queues, placement);

        factory.AddLabel("Show ads");
        AddShowButton(factory, AdUnit::Rewarded);
        AddShowButton(factory, AdUnit::Interstitial);
        factory.AddButton("Show Banner", [this] { ShowBanner(); });
        factory.AddButton("Hide Banner", [this] {
            // The banner stays set after it was hidden, so a second press calls Hide again instead
            // of reporting that there is none.
            if (banner)
                banner->Hide();
            else
                page->LogResult("No Banner");
        });
        AddShowButton(factory, AdUnit::MoreGames);

        factory.AddLabel("Check availability");
        for (const AdUnit adUnit : {AdUnit::Rewarded, AdUnit::Interstitial, AdUnit::Banner, AdUnit::MoreGames}) {
            factory.AddButton(Format("Check {0} Availability", GetAdUnitName(adUnit)), [this, adUnit] {
                auto* service = Core::GetService<CrossPromoService>();
                // Without the service the answer is false, the same as for a service that has no
                // ad.
                page->LogResult(Format("[CrossPromo] {0} available? {1}", GetAdUnitName(adUnit),
                    service && service->IsAdAvailable(adUnit, placement)));
            });
        }
    }

    void AddShowButton(IElementFactory& factory, AdUnit adUnit)
    {
        factory.AddButton(Format("Show {0}", GetAdUnitName(adUnit)), [this, adUnit] {
            auto* service = Core::GetService<CrossPromoService>();
            const auto ad = service ? service->GetAd(adUnit, placement) : nullptr;
            // A missing service and a missing ad end up here alike.
            if (!ad)
                return page->LogResult(Format("{0}: no ad", GetAdUnitName(adUnit)));
            ShowAd(ad, GetAdUnitName(adUnit));
        });
    }

    void ShowBanner()
    {
        auto* service = Core::GetService<CrossPromoService>();
        banner = service ? service->GetAd<Banner>() : nullptr;
        if (!banner)
            return page->LogResult("No banner");
        ShowAd(banner, "Banner");
    }

    void ShowAd(const std::shared_ptr<IAd>& ad, const std::string& name)
    {
        // Makes the handler for one event: the name "Banner" and the event "Shown" give
        // "[CrossPromoTesterGUI] Banner Shown". The text is put together now, while the page is
        // looked up when the event comes.
        const auto tell = [this, name](const char* event) {
            return [this, text = Format("{0} {1} {2}", Tag, name, event)] { page->LogResult(text); };
        };
        // Makes an empty entry for an ad that is new to this page. One that was shown before gets
        // its old entry back, and without the clearing its events would be written twice.
        Engine::Subscriptions& events = adEvents->ofAds[ad];
        events.Clear(); // The page of more games may be the same one again.
        ad->Shown().Subscribe(events, tell("Shown"));
        ad->ShowFailed().Subscribe(events, tell("ShowFailed"));
        ad->Hidden().Subscribe(events, tell("Hidden"));
        ad->Clicked().Subscribe(events, tell("Clicked"));
        // Comes after the subscriptions, so that an event raised during Show already finds its
        // handler.
        ad->Show();
    }

    std::string placement;
    std::shared_ptr<Banner> banner;  // Shown from here last.
    IElementFactory* page = nullptr; // The open one.
    Engine::Ref<AdEvents> adEvents;
};

} // namespace

void DescribeCrossPromoTesterGUIFoldout(Engine::Types& types)
{
    types.Add<CrossPromoTesterGUIFoldout>("Halvern.CrossPromo.CrossPromoTesterGUIFoldout")
        .Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern::CrossPromo
