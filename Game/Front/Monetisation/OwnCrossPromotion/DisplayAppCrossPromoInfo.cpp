/*
 * Decides what a title's record can be used for, and merges and trims such records for the
 * catalogue. CheckResources removes creatives that cannot be shown, UpdateInfos then takes over
 * what is left, and the availability tests read the result together with the remote switch. The
 * remote switch is read at each test, so an answer may change while the record stays the same.
 */
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoInfo.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppController.h"
#include "Game/Front/Monetisation/RemoteKeys.h"

bool DisplayAppCrossPromoInfo::IsEqualsAppID(std::string_view appID) const
{
    // An empty AppTypeID matches nothing, not even an empty text.
    return !AppTypeID.empty() && AppTypeID == appID && appID != "NONE";
}

bool DisplayAppCrossPromoInfo::IsAvailableInRemoteConfig() const
{
    // The default is true, so a title needs a remote value only to be switched off.
    return DisplayAppController::GetParameter(RemoteKeys::IsPromoted + AppTypeID, true);
}

bool DisplayAppCrossPromoInfo::IsIconAvailable() const
{
    return !AppTypeID.empty() && AppIcon && IsAvailableInRemoteConfig();
}

bool DisplayAppCrossPromoInfo::IsInterstitialAvailable() const
{
    // An end card alone is enough, since the panel shows it when there is no picture.
    return !AppTypeID.empty() && (interstitialInfos.IsAvailable() || !endCard.empty()) && IsAvailableInRemoteConfig();
}

bool DisplayAppCrossPromoInfo::IsRewardVideoAvailable() const
{
    // Here an end card does not count: the panel takes a film from this list without testing for
    // null.
    return !AppTypeID.empty() && rewardVideoInfos.IsAvailable() && IsAvailableInRemoteConfig();
}

void DisplayAppCrossPromoInfo::UpdateInfos(const DisplayAppCrossPromoInfo& newInfo)
{
    // Empty texts are passed over, so a record with only a new name keeps the known end card.
    for (const auto text :
        {&DisplayAppCrossPromoInfo::AppID_GP, &DisplayAppCrossPromoInfo::AppName, &DisplayAppCrossPromoInfo::endCard}) {
        if (!(newInfo.*text).empty())
            this->*text = newInfo.*text;
    }
    if (newInfo.AppIcon)
        AppIcon = newInfo.AppIcon;
    // The list is replaced as a whole: three pictures and a new record with one leave one. Its
    // lastIndex comes along, so none is left over from the longer list.
    if (newInfo.interstitialInfos.IsAvailable())
        interstitialInfos = newInfo.interstitialInfos;
    if (newInfo.rewardVideoInfos.IsAvailable())
        rewardVideoInfos = newInfo.rewardVideoInfos;
}

void DisplayAppCrossPromoInfo::CheckResources()
{
    const auto isMissing = [](const std::string& film) { return FileOf(film).empty(); };
    // A list that ends up empty makes IsAvailable false, which also keeps it from replacing a
    // filled one in UpdateInfos.
    std::erase_if(interstitialInfos.resources, [](const Ref<Texture>& picture) { return !picture; });
    std::erase_if(rewardVideoInfos.resources, isMissing);
    if (!endCard.empty() && isMissing(endCard))
        endCard.clear();
}

// Serves both to test whether a film is installed and to give the panel the path to play.
std::string DisplayAppCrossPromoInfo::FileOf(const std::string& film)
{
    const auto file = Resources::Locate(film, {".mp4", ".webm"});
    return file ? file->string() : "";
}

void DescribeDisplayAppCrossPromoInfo(Engine::Types& types)
{
    using Info = DisplayAppCrossPromoInfo;
    // NameOf and DisplayAppNamed go by these texts, so they must equal the AppTypeID of the same
    // title in the catalogue. Otherwise the events with an enumeration value stay silent for it.
    types.AddEnumeration<DisplayAppEnumType>("DisplayAppEnumType",
        {{"NONE", DisplayAppEnumType::NONE}, {"KS_KiteSeason", DisplayAppEnumType::KS_KiteSeason},
            {"LH_LanternHarbour", DisplayAppEnumType::LH_LanternHarbour},
            {"TO_TileOrchard", DisplayAppEnumType::TO_TileOrchard}, {"TW_Town", DisplayAppEnumType::TW_Town}});
    types.Add<DisplayAppInterstitialInfo>("DisplayAppInterstitialInfo")
        .Field("resources", &DisplayAppInterstitialInfo::resources);
    types.Add<DisplayAppRewardVideoInfo>("DisplayAppRewardVideoInfo")
        .Field("resources", &DisplayAppRewardVideoInfo::resources);
    types.Add<Info>("DisplayAppCrossPromoInfo")
        .Field("AdsetName", &Info::AdsetName)
        .Field("AppTypeID", &Info::AppTypeID)
        .Field("AppID_GP", &Info::AppID_GP)
        .Field("AppName", &Info::AppName)
        .Field("AppIcon", &Info::AppIcon)
        .Field("endCard", &Info::endCard)
        .Field("interstitialInfos", &Info::interstitialInfos)
        .Field("rewardVideoInfos", &Info::rewardVideoInfos);
}
