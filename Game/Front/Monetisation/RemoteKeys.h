#pragma once

// The game's settings that can be changed from afar. To try one, give it a value in Content/Core/RemoteValues.json.
//
// Each says what it is until then. One without a value is authored: the field that it changes has its standard.
template<class T>
struct RemoteKey {
    const char* name;
    T standard;
};

namespace RemoteKeys {

// Interstitials after a mission, see InterstitialSettings.
inline constexpr RemoteKey<int> FreeGames{"_GAME_END_AD_FREE_GAMES_NEXT_SESSIONS", 0};
inline constexpr const char* Interval = "_GAME_END_AD_INTERVAL";
inline constexpr const char* TimeInterval = "_GAME_END_AD_TIME_INTERVAL";
inline constexpr const char* StartTimeInterval = "_GAME_END_AD_START_TIME_INTERVAL";
inline constexpr const char* IntervalDependency =
    "_GAME_INTERSTITIAL_INTERVAL_DEPENDENCY";                                  // "AND": both must have passed.
inline constexpr const char* BlocksBanner = "_GAME_INTERSTITIAL_BLOCK_BANNER"; // Until the first one.
inline constexpr RemoteKey<bool> ResetsAfterVideo{"_GAME_INTERSTITIAL_RESET_AFTER_VIDEO", true};
inline constexpr RemoteKey<bool> HasWaitingScreen{"_GAME_INTERSTITIAL_WAITING_SCREEN", false};

// Interstitials while he plays.
inline constexpr const char* ForcedFirstShowing = "_GAME_FORCED_INTERSTITIAL_FIRST_SHOWING"; // Seconds.
inline constexpr const char* ForcedInterval = "_GAME_FORCED_INTERSTITIAL_INTERVAL";          // Seconds.
inline constexpr RemoteKey<int> ForcedUntilMission{"_GAME_FORCED_INTERSTITIAL_UNTIL_MISSION", 4};

inline constexpr const char* HasBanners = "BANNERS_ENABLED";                  // Off.
inline constexpr const char* HasGameplayBanners = "GAMEPLAY_BANNERS_ENABLED"; // Off.

// The publisher's other games. The names that end in "_" go on with the identifier of a game.
inline constexpr RemoteKey<bool> NoPromotion{"_GAME_CROSSPROMO_DISABLED", true};
inline constexpr RemoteKey<bool> NoPromotionInBreaks{
    "_GAME_CROSSPROMO_NOFILL_DISABLED", false};                           // Where nobody else pays.
inline constexpr const char* NoSquare = "_GAME_DISABLE_QUOMB_CROSSPROMO"; // "True" hides the film beside the settings.
inline constexpr const char* IsPromoted = "_GAME_CROSSPROMO_AVAILABLE_";  // True.
inline constexpr const char* PageOf = "_GAME_CROSSPROMO_URL_";
inline constexpr const char* PageAfterInterstitialOf = "_GAME_CROSSPROMO_INT_URL_";
inline constexpr const char* PageAfterVideoOf = "_GAME_CROSSPROMO_RV_URL_";
inline constexpr const char* StorePage = "DISPLAY_APP_PAGE_URL"; // "%@" stands for the game.

// Billboards in the town.
inline constexpr RemoteKey<bool> HasBillboards{"GADSME_ENABLED", true};
inline constexpr const char* OnlyOwnBillboards = "GADSME_USE_ONLY_CP"; // No advertisements of others.
inline constexpr const char* AllBillboardsTakeClicks = "GADSME_FORCE_CLICABLE_ON_GAMEPLAY";
inline constexpr const char* BillboardGames = "GADSME_CROSSPROMO_ORDER"; // Titles with ";" between them.
inline constexpr const char* AllGamesOnBillboards = "GADSME_USE_ALL_CROSSPROMO";

// Pages after a mission.
inline constexpr RemoteKey<float> CollectButtonDelay{"_GAME_MISSION_GET_REWARD_BUTTON_DELAY", 2}; // Seconds.
inline constexpr RemoteKey<bool> FirstRewardIsFree{"_GAME_RESULT_WINDOW_FIRST_NO_VIDEO", true};   // No video for more.
inline constexpr const char* AsksForRating = "_GAME_RATE_ME_ENABLED";
inline constexpr const char* FirstRating = "_GAME_RATE_ME_FIRST_ATTEMPT";       // A mission's number.
inline constexpr const char* RatingInterval = "_GAME_RATE_ME_ATTEMPT_INTERVAL"; // Missions.
inline constexpr const char* ReviewPage = "PM_REVIEW_URL";                      // "%@" stands for the game.

// The version in the store. A newer one is in review, and shows no advertisements.
inline constexpr const char* StoreVersion = "_GAME_VERSION_ON_STORE";

} // namespace RemoteKeys
