#pragma once

// The remote values that this module reads itself. Switches are "true" or "false"; where a comment says nothing else,
// they are off until a value comes. The game's own stand in Game/Front/Monetisation/RemoteKeys.h.
namespace Halvern::RemoteKeys {

// Patches of the configuration. The configuration names the key under which one may arrive: CORE_CONFIG_DIFF.
inline constexpr const char* AllowsPatchServer = "ENABLE_THORNLAKE_REMOTE_CONFIG"; // On.

// Who hears of clicks on advertisements. Until a value comes, the configuration decides ("businessLogic").
inline constexpr const char* TellsFacebookMediationClicks = "MEDIATION_CLICK_FB";
inline constexpr const char* TellsMmpMediationClicks = "MEDIATION_CLICK_MMP";
inline constexpr const char* TellsFacebookPromotionClicks = "CP_CLICK_FB";
inline constexpr const char* TellsMmpPromotionClicks = "CP_CLICK_MMP";

// Events tell when a player has brought certain amounts by advertisements ("businessLogic" has them). Attribution hears
// of them only with this switch.
inline constexpr const char* TellsMmpImpressions = "AF_TRACKING_IMPRESSION";
// And they may depend on the source that the player came from: names with "," between.
inline constexpr const char* FacebookRevenueSources = "FB_REVENUE_WHITELIST"; // All.
inline constexpr const char* FacebookRevenueOutsiders = "FB_REVENUE_BLACKLIST";
inline constexpr const char* MmpRevenueSources = "AF_REVENUE_WHITELIST"; // All.
inline constexpr const char* MmpRevenueOutsiders = "AF_REVENUE_BLACKLIST";
// One event more, at an amount of its own in US dollars, whatever the source.
inline constexpr const char* HasFacebookThreshold = "AD_REVENUE_DYNAMIC_FB";
inline constexpr const char* HasMmpThreshold = "AD_REVENUE_DYNAMIC_MMP";
inline constexpr const char* RevenueThreshold = "AD_REVENUE_DYNAMIC_THRESHOLD"; // 0.05.

// An event tells that the player has one of these models of phones: analytics once, the others at every start and
// whenever values change.
inline constexpr const char* StrongDevices = "HIGH_PERFORMANCE_DEVICES";
inline constexpr const char* TellsFacebookStrongDevice = "HIGH_PERFORMANCE_FACEBOOK_TRACKING"; // On.
inline constexpr const char* TellsMmpStrongDevice = "HIGH_PERFORMANCE_APPSFLYER_TRACKING";

// For testers.
inline constexpr const char* SendsConfiguration = "SEND_CONFIG";        // Once for each installation.
inline constexpr const char* HasHiddenMenu = "ENABLE_SEND_CONFIG_MENU"; // Templates/UI/SecretMenu.json.
inline constexpr const char* SendsPatchDuration = "SEND_TIME_DIFF";     // Needs a DiffDownloadDurationTestHandler.

} // namespace Halvern::RemoteKeys
