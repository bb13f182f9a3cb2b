/*
 * Sends the player to the store pages of other titles, and puts the promotion panel into breaks
 * that have no advertisement. A page request passes through IsPageOpening, AddressFor and
 * OpenPage; the pause event then leads to Judge, which raises the outcome. A break passes through
 * TryShow, which gives the panel two callbacks that report to analytics and raise the events of
 * that display. Both ways keep their state in one Shared record of the current World, where a
 * single page can be under way at a time.
 */
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppController.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Engine/Application/Application.h"
#include "Engine/Objects/World.h"
#include "Game/Base/FillIn.h"
#include "Game/Front/Monetisation/EventManager.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppCrossPromoConfig.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppPanel.h"
#include "Game/Front/Monetisation/RemoteValue.h"
#include "Game/Town/Shell/World/ApplicationPauseHelper.h"

#include <array>
#include <utility>

namespace {

using Info = DisplayAppCrossPromoInfo;
using Config = DisplayAppCrossPromoConfig;

// Counted from the opening until another page may be asked for, and again from the pause until a
// return counts as a visit.
constexpr double WaitingInBackgroundToAccept = 3; // Seconds.
constexpr const char* StoreAddress = "https://store.thornlake.example/store/apps/details?id=%@";

// The store identifiers of the first titles, for when the catalogue has no link.
constexpr std::array StoreIdentifiers{
    "com.thornlake.kiteseason", "com.thornlake.lanternharbour", "com.thornlake.tileorchard"};

// One of the two displays that can fill a break.
struct BreakFill {
    Event<> displayed;
    Event<> clicked;
    Event<> closed;
    std::string openedApp;
    bool isClickUntold = false; // Analytics hears of the first click of each display.
};

struct Shared {
    Event<DisplayAppEnumType> appDisplayed;
    Event<DisplayAppEnumType> appFailed;
    Event<const std::string&> appDisplayedID;
    Event<const std::string&> appFailedID;
    std::string currentOpeningCrossPromoID; // Of the page that is open; empty when none is.
    double openingAcceptTime = 0;           // Real time.
    Subscription pauses;

    BreakFill interstitial;
    BreakFill video;
    // Filled by a click that has an address, and not cleared when a display closes, as openedApp
    // is.
    std::string currentAppID;
};

Shared& TheShared()
{
    return World::Current().Room<Shared>();
}

// Ends the wait for a page. The subscription and the title go first, so that a handler of the
// events below finds no page open and can ask for the next one at once.
void Judge(bool wasSeen)
{
    Shared& shared = TheShared();
    shared.pauses.End();
    const std::string title = std::exchange(shared.currentOpeningCrossPromoID, {});
    // A title that only the catalogue knows has no enumeration member, so the ID event alone tells
    // of it.
    if (const auto member = DisplayAppNamed(title); member != DisplayAppEnumType::NONE)
        (wasSeen ? shared.appDisplayed : shared.appFailed).Raise(member);
    (wasSeen ? shared.appDisplayedID : shared.appFailedID).Raise(title);
}

void ApplicationPaused(bool isPaused)
{
    Shared& shared = TheShared();
    if (isPaused) {
        // The time away counts from the pause, not from the opening. Opened at 100 and paused at
        // 101, the limit moves from 103 to 104: a return at 103.5 is a failure, one at 110 a visit
        // if there is a network.
        shared.openingAcceptTime = Clock::RealTime() + WaitingInBackgroundToAccept;
        return;
    }
    Judge(Clock::RealTime() >= shared.openingAcceptTime
        && Engine::Application::NetworkReachability() != Engine::Reachability::None);
}

// A browser that comes takes the player away from the game. Who is still here some seconds later asks for another page,
// since the last one never came.
bool IsPageOpening()
{
    Shared& shared = TheShared();
    // A page opened at 100 without a pause still blocks a request at 102; at 103 it is reported as
    // failed and the request goes on.
    if (!shared.currentOpeningCrossPromoID.empty() && Clock::RealTime() >= shared.openingAcceptTime)
        Judge(false);
    // Asked afresh, because a handler of that failure may have opened another page.
    return !shared.currentOpeningCrossPromoID.empty();
}

// Waits for the player's return when the page could be opened.
bool OpenPage(const std::string& title, const std::string& address)
{
    if (!Engine::Application::OpenAddress(address))
        return false;
    Shared& shared = TheShared();
    // Set only after the address was opened: a title left by a failed attempt would block requests
    // until the wait ran out.
    shared.currentOpeningCrossPromoID = title;
    shared.openingAcceptTime = Clock::RealTime() + WaitingInBackgroundToAccept;
    shared.pauses = ApplicationPauseHelper::ApplicationPausedEvent().Subscribe(ApplicationPaused);
    return true;
}

std::string AddressFor(const std::string& remoteKey, const Info* title, const std::string& campaignName)
{
    const std::string link = Config::GetCrossPromoUrl(title, campaignName);
    // An empty link comes back at once, which also covers a null title, since GetCrossPromoUrl
    // gives no link for it. A remote value replaces the link even when it is empty, and then no
    // page opens.
    return link.empty() ? link : DisplayAppController::GetParameter(remoteKey + title->AppTypeID, link.c_str());
}

void Tell(const char* event, const BreakFill& fill)
{
    EventManager::SendEvent(event, {{"CURRENT_APP", TheShared().currentAppID}, {"OPENED_APP", fill.openedApp}});
}

// What sets the two displays apart. The panel's callbacks hold it by reference after TryShow has
// returned, so it must outlive them.
struct BreakFillTexts {
    const char* remoteKey;
    const char* campaignName;
    const char* openedEvent;
    const char* successEvent;
};
constexpr BreakFillTexts InterstitialTexts{RemoteKeys::PageAfterInterstitialOf, "interstitial_no_fill",
    "INT_AD_CP_MULTIPROJ_OPENED", "INT_AD_CP_MULTIPROJ_SUCCESS"};
constexpr BreakFillTexts VideoTexts{
    RemoteKeys::PageAfterVideoOf, "rv_no_fill", "VIDEO_AD_CP_MULTIPROJ_OPENED", "VIDEO_AD_CP_MULTIPROJ_SUCCESS"};

bool TryShow(DisplayAppPanel::Role role, BreakFill& fill, const BreakFillTexts& texts)
{
    DisplayAppPanel* panel = DisplayAppPanel::Instance();
    if (!panel || !DisplayAppController::IsCrossPromoNoFillEnabled())
        return false;
    const auto clicked = [&fill, &texts](const Info& title) {
        const std::string address = AddressFor(texts.remoteKey, &title, texts.campaignName);
        if (!address.empty()) {
            // A non-empty address means that the running title has a record, so the pointer is not
            // null here.
            TheShared().currentAppID = Config::CurrentAppSettingsInfo()->AppTypeID;
            fill.openedApp = title.AppTypeID;
            Engine::Application::OpenAddress(address);
        }
        // The first click is told even when there is no address to open. Later ones still open the
        // page and raise the event, but send nothing to analytics.
        if (std::exchange(fill.isClickUntold, false))
            Tell(texts.openedEvent, fill);
        fill.clicked.Raise();
    };
    const auto closed = [&fill, &texts] {
        // The message reads openedApp, so it goes out before the clearing. The event comes last,
        // so that a handler can start the next display with an empty one.
        Tell(texts.successEvent, fill);
        fill.openedApp.clear();
        fill.closed.Raise();
    };
    if (!panel->Show(role, clicked, closed))
        return false;
    // Set only once the panel has accepted: a refusal while a display is running must leave the
    // flag of that display alone.
    fill.isClickUntold = true;
    fill.displayed.Raise();
    return true;
}

} // namespace

bool DisplayAppController::IsCrossPromoEnabled()
{
    // The remote flag forbids promotion, hence the negation.
    return !GetParameter(RemoteKeys::NoPromotion.name, RemoteKeys::NoPromotion.standard);
}

bool DisplayAppController::IsCrossPromoNoFillEnabled()
{
    return !GetParameter(RemoteKeys::NoPromotionInBreaks.name, RemoteKeys::NoPromotionInBreaks.standard);
}

std::string DisplayAppController::GetParameter(std::string_view keyName, const char* defaultValue)
{
    // Stays when the remote configuration is not initialised or lacks the key. A key that is there
    // with an empty text does replace it.
    std::string value = defaultValue;
    Core::Try<Halvern::Firebase::IFirebaseRemoteConfigService>([&](const auto& service) {
        if (!service.IsRemoteConfigInitialized())
            return;
        const auto& values = service.RemoteConfig();
        if (const auto found = values.find(keyName); found != values.end())
            value = found->second;
    });
    return value;
}

bool DisplayAppController::GetParameter(std::string_view keyName, bool defaultValue)
{
    // A missing key reaches ToBool as an empty text, with the default beside it.
    return RemoteValue::ToBool(GetParameter(keyName, ""), defaultValue);
}

std::string DisplayAppController::StorePage(std::string address, std::string_view identifier)
{
    return FillIn(address.empty() ? StoreAddress : std::move(address), "%@", identifier);
}

bool DisplayAppController::DisplayAppPage(DisplayAppEnumType displayApp, const std::string& campaignName)
{
    if (displayApp == DisplayAppEnumType::NONE || IsPageOpening())
        return false;
    const std::string title = NameOf(displayApp);
    // The catalogue comes first. Whenever it opens nothing, the fixed identifiers are tried, and
    // the campaign name is then not used.
    if (DisplayAppPage(title, campaignName))
        return true;
    // The value is the index, so the list must keep the order of the enumeration:
    // LH_LanternHarbour is 1 and takes the second entry, while TW_Town is 3, past the end, and
    // gets no page this way.
    const auto place = static_cast<std::size_t>(displayApp);
    if (place >= StoreIdentifiers.size())
        return false;
    return OpenPage(title, StorePage(GetParameter(RemoteKeys::StorePage, ""), StoreIdentifiers[place]));
}

bool DisplayAppController::DisplayAppPage(const std::string& displayApp, const std::string& campaignName)
{
    if (IsPageOpening())
        return false;
    // The record is null for a title that has no icon or is switched off remotely, and AddressFor
    // turns that into an empty address.
    const std::string address = AddressFor(RemoteKeys::PageOf, Config::GetAppSettingsInfo(displayApp), campaignName);
    return !address.empty() && OpenPage(displayApp, address);
}

Event<DisplayAppEnumType>& DisplayAppController::AppDisplayedEvent()
{
    return TheShared().appDisplayed;
}

Event<DisplayAppEnumType>& DisplayAppController::AppFailDisplayedEvent()
{
    return TheShared().appFailed;
}

Event<const std::string&>& DisplayAppController::AppDisplayedIDEvent()
{
    return TheShared().appDisplayedID;
}

Event<const std::string&>& DisplayAppController::AppFailDisplayedIDEvent()
{
    return TheShared().appFailedID;
}

bool DisplayAppController::TryShowInterstitial()
{
    return TryShow(DisplayAppPanel::Role::Interstitial, TheShared().interstitial, InterstitialTexts);
}

bool DisplayAppController::TryShowRewardVideo()
{
    return TryShow(DisplayAppPanel::Role::RewardVideo, TheShared().video, VideoTexts);
}

Event<>& DisplayAppController::InterstitialDisplayEvent()
{
    return TheShared().interstitial.displayed;
}

Event<>& DisplayAppController::InterstitialClickEvent()
{
    return TheShared().interstitial.clicked;
}

Event<>& DisplayAppController::InterstitialCloseEvent()
{
    return TheShared().interstitial.closed;
}

Event<>& DisplayAppController::VideoDisplayEvent()
{
    return TheShared().video.displayed;
}

Event<>& DisplayAppController::VideoClickEvent()
{
    return TheShared().video.clicked;
}

Event<>& DisplayAppController::VideoCloseEvent()
{
    return TheShared().video.closed;
}
