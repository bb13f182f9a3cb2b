#pragma once

// The remote values that this module reads itself. Switches are "true" or "false"; where a comment says nothing else,
// they are off until a value comes. The game's own stand in Game/Front/Monetisation/RemoteKeys.h.
namespace Halvern::RemoteKeys {

// Patches of the configuration. The configuration names the key under which one may arrive: CORE_CONFIG_DIFF.
inline constexpr const char* AllowsPatchServer = "ENABLE_THORNLAKE_REMOTE_CONFIG"; // On.

// Which events follow an advertisement. Until a value comes, the configuration decides ("businessLogic").
inline constexpr const char* TellsFacebookMediationClicks = "MEDIATION_CLICK_FB";
inline constexpr const char* TellsMmpMediationClicks = "MEDIATION_CLICK_MMP";
inline constexpr const char* TellsFacebookPromotionClicks = "CP_CLICK_FB";
inline constexpr const char* TellsMmpPromotionClicks = "CP_CLICK_MMP";
inline constexpr const char* TellsMmpImpressions = "AF_TRACKING_IMPRESSION";

// Whether to tell what an advertisement brought depends on the source that the player came from: names with ","
// between.
inline constexpr const char* FacebookRevenueSources = "FB_REVENUE_WHITELIST"; // All.
inline constexpr const char* FacebookRevenueOutsiders = "FB_REVENUE_BLACKLIST";
inline constexpr const char* MmpRevenueSources = "AF_REVENUE_WHITELIST"; // All.
inline constexpr const char* MmpRevenueOutsiders = "AF_REVENUE_BLACKLIST";
// Nothing is told before the player has brought as many US dollars as the threshold says.
inline constexpr const char* HasFacebookThreshold = "AD_REVENUE_DYNAMIC_FB";
inline constexpr const char* HasMmpThreshold = "AD_REVENUE_DYNAMIC_MMP";
inline constexpr const char* RevenueThreshold = "AD_REVENUE_DYNAMIC_THRESHOLD"; // 0.05.

// An event tells once that the player has one of these models of phones.
inline constexpr const char* StrongDevices = "HIGH_PERFORMANCE_DEVICES";
inline constexpr const char* TellsFacebookStrongDevice = "HIGH_PERFORMANCE_FACEBOOK_TRACKING"; // On.
inline constexpr const char* TellsMmpStrongDevice = "HIGH_PERFORMANCE_APPSFLYER_TRACKING";

// For testers.
inline constexpr const char* SendsConfiguration = "SEND_CONFIG";        // Once for each installation.
inline constexpr const char* HasHiddenMenu = "ENABLE_SEND_CONFIG_MENU"; // Templates/UI/SecretMenu.json.
inline constexpr const char* SendsPatchDuration = "SEND_TIME_DIFF";     // How long a patch took to arrive.

} // namespace Halvern::RemoteKeys
