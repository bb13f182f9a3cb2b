#pragma once

#include "Game/Base/Names.h"
#include "Game/Front/Monetisation/OwnCrossPromotion/DisplayAppEnumType.h"

#include <string>
#include <string_view>

struct DisplayAppCrossPromoInfo;

// The game's own way to promote the publisher's other titles: it opens their pages in the store, and fills the breaks
// for which no advertisement is ready.
class DisplayAppController {
public:
    static bool IsCrossPromoEnabled();
    static bool IsCrossPromoNoFillEnabled(); // Breaks may be filled.
    // The remote values as they are now, where RemoteValue gives those of the last fetch.
    static std::string GetParameter(std::string_view keyName, const char* defaultValue);
    static bool GetParameter(std::string_view keyName, bool defaultValue);

    // The address with the title's identifier in place of "%@"; where it is empty, that of the title's page in the
    // store.
    static std::string StorePage(std::string address, std::string_view identifier);
    // Opens a title's page, after the player asked for it. Nothing while another one is about to open. False when none
    // was opened.
    static bool DisplayAppPage(DisplayAppEnumType displayApp, const std::string& campaignName);
    static bool DisplayAppPage(const std::string& displayApp, const std::string& campaignName);
    // What the player made of it, told when he comes back: he stayed away for some seconds, or did not get there. The
    // first two only for titles of the enumeration.
    static Event<DisplayAppEnumType>& AppDisplayedEvent();
    static Event<DisplayAppEnumType>& AppFailDisplayedEvent();
    static Event<const std::string&>& AppDisplayedIDEvent();
    static Event<const std::string&>& AppFailDisplayedIDEvent();

    // In place of an advertisement. False when there is nothing to show, or something shows already.
    static bool TryShowInterstitial();
    static bool TryShowRewardVideo();
    static Event<>& InterstitialDisplayEvent();
    static Event<>& InterstitialClickEvent();
    static Event<>& InterstitialCloseEvent();
    static Event<>& VideoDisplayEvent();
    static Event<>& VideoClickEvent();
    static Event<>& VideoCloseEvent(); // It was watched long enough.
};
