/*
 * Keeps one merged list of titles for the current World and answers which of them can be promoted
 * and by which link. The list is built from the asset on first use, and later additions go through
 * the same Add. The three lists of available titles hold pointers into it and are filled when
 * first asked for. A link needs both the running title's record and the target's, so without the
 * former those lists stay empty.
 */
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoConfig.h"

#include "Engine/Application/Application.h"
#include "Engine/Objects/SceneReader.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <deque>

namespace {

using Config = DisplayAppCrossPromoConfig;
using Info = DisplayAppCrossPromoInfo;

// The target's store identifier, the campaign, and the name and store identifier of the running title.
constexpr const char* GenericUrlScheme = "https://links.thornlake.example/{0}?pid=af_cross_promotion&c={1}"
                                         "&af_click_lookback=7d&af_adset={2}&af_siteid={3}";

struct Catalogue {
    std::deque<Info> usedCrossPromoSettings; // Never shrinks, so that its records stay where they are.
    Config::Infos icons;
    Config::Infos interstitials;
    Config::Infos rewardVideos;

    Catalogue()
    {
        // Without the asset the catalogue starts empty, and records come only from later calls of
        // Add.
        if (const auto* config = Resources::Load<Config>("DisplayAppCrossPromoConfig"))
            Add(config->crossPromoSettings);
    }
    void Add(const std::vector<Info>& infos)
    {
        // A copy, since CheckResources drops entries and the authored list is to stay whole.
        for (Info info : infos) {
            // Done before the merging, because UpdateInfos passes over what is empty: a film that
            // is not installed then cannot replace one that is.
            info.CheckResources();
            const auto known = std::ranges::find(usedCrossPromoSettings, info.AdsetName, &Info::AdsetName);
            if (known == usedCrossPromoSettings.end())
                usedCrossPromoSettings.push_back(std::move(info));
            else
                known->UpdateInfos(info);
        }
    }
    static Catalogue& Current() { return World::Current().Room<Catalogue>(); }
};

const Config::Infos& Available(Config::Infos Catalogue::* list, bool (Info::*isAvailable)() const)
{
    Catalogue& catalogue = Catalogue::Current();
    Config::Infos& infos = catalogue.*list;
    // An empty list is searched again at each call. Once it has an entry it is final: a title
    // added later does not join it, though updates to a listed record are seen through its
    // pointer.
    if (infos.empty()) {
        for (Info& info : catalogue.usedCrossPromoSettings) {
            // The link test leaves out the running title, and titles without an icon or a store
            // identifier.
            if ((info.*isAvailable)() && Config::IsUrlIconAvailable(info.AppTypeID))
                infos.push_back(&info);
        }
    }
    return infos;
}

} // namespace

void DisplayAppCrossPromoConfig::AddAdditionalCrossPromoInfos(const std::vector<Info>& infos)
{
    Catalogue::Current().Add(infos);
}

Info* DisplayAppCrossPromoConfig::CurrentAppSettingsInfo()
{
    auto& infos = Catalogue::Current().usedCrossPromoSettings;
    const auto found = std::ranges::find(infos, Engine::Application::Identifier(), &Info::AppID_GP);
    // If the program's identifier were empty, it would match a record that lacks its own, so such
    // a match is refused.
    return found == infos.end() || found->AppID_GP.empty() ? nullptr : &*found;
}

Info* DisplayAppCrossPromoConfig::GetAppSettingsInfo(std::string_view appType)
{
    auto& infos = Catalogue::Current().usedCrossPromoSettings;
    // A record that matches but has no icon does not end the search.
    const auto found = std::ranges::find_if(
        infos, [appType](const Info& info) { return info.IsEqualsAppID(appType) && info.IsIconAvailable(); });
    return found == infos.end() ? nullptr : &*found;
}

const Config::Infos& DisplayAppCrossPromoConfig::AllAvailableIconInfos()
{
    return Available(&Catalogue::icons, &Info::IsIconAvailable);
}

const Config::Infos& DisplayAppCrossPromoConfig::AllAvailableInterstitialInfos()
{
    return Available(&Catalogue::interstitials, &Info::IsInterstitialAvailable);
}

const Config::Infos& DisplayAppCrossPromoConfig::AllAvailableRewardVideoInfos()
{
    return Available(&Catalogue::rewardVideos, &Info::IsRewardVideoAvailable);
}

std::string DisplayAppCrossPromoConfig::GetCrossPromoUrl(const Info* target, const std::string& campaignName)
{
    const Info* current = CurrentAppSettingsInfo();
    if (!current || !target || target->AppID_GP.empty() || current->IsEqualsAppID(target->AppTypeID))
        return {};
    // The link names the target first, then the campaign and the title it leaves from. An empty
    // campaign, as IsUrlIconAvailable passes it, becomes "empty_campaign".
    return Format(GenericUrlScheme, target->AppID_GP, campaignName.empty() ? "empty_campaign" : campaignName,
        current->AdsetName, current->AppID_GP);
}

void DescribeDisplayAppCrossPromoConfig(Engine::Types& types)
{
    // Must have run before the first Catalogue is built, whose constructor loads the asset through
    // this loader.
    types.Add<Config>("DisplayAppCrossPromoConfig").Field("crossPromoSettings", &Config::crossPromoSettings);
    Resources::SetLoader<Config>({".json"}, Engine::SceneReader::ReadNewAsset<Config>);
}
