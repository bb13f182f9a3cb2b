/*
 * Keeps the settings of the ad units complete and decides which selector type each unit uses.
 * Units are matched by the plain name of their result interface, selectors by type name through
 * the engine's registry. Validate adds missing entries and replaces old selector names first, then
 * applies the lock to the whole list, so the later lookups work on a finished list. A selector
 * that can't be found is logged and replaced by a default where one is registered.
 */
#include "Core/Advertisements/AdvertisementsConfigNode.h"

#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Configuration/Config.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/Advertisements/ISelector.h"

#include <algorithm>
#include <array>

namespace Halvern::Advertisements {
namespace {

// Plain names, as ShortName gives them. Each of these units must also have the pattern selector as
// its default, since ForcePatternSelectorWhenLocked leaves other units alone before it asks for
// the lock.
constexpr std::array<std::string_view, 3> SelectorLockedAdUnits{
    "IBannerAdResult", "IInterstitialAdResult", "IRewardedAdResult"};

const Engine::Type* FindSelector(std::string_view name)
{
    const Engine::Types& registry = Engine::Types::Registry();
    const auto selectors = registry.Deriving(Engine::TypeOf<ISelector>());
    // Searched only among the types deriving from ISelector, so the name of some other registered
    // type gives null as well.
    const auto found = std::ranges::find(selectors, registry.FindIncludingFormerNames(name));
    return found == selectors.end() ? nullptr : *found;
}

const char* GetDefaultSelectorTypeNameFor(std::string_view adUnitResultType)
{
    if (adUnitResultType == "IAppOpenAdResult")
        return AdvertisementsConfigNode::AppOpenSelectorTypeName;
    if (adUnitResultType == "IMoreGamesAdResult")
        return AdvertisementsConfigNode::MoreGamesSelectorTypeName;
    return AdvertisementsConfigNode::PatternSelectorTypeName;
}

// The result points into the list, const or not as the list is. It no longer holds once an entry
// is added.
template<class Configs>
auto* FindEntry(Configs& configs, std::string_view adUnitResultType)
{
    const auto found =
        std::ranges::find(configs, adUnitResultType, &AdvertisementsAdUnitConfiguration::adUnitResultType);
    return found == configs.end() ? nullptr : &*found;
}

} // namespace

AdvertisementsConfigNode& AdvertisementsConfigNode::Current()
{
    return *Core::Config().GetConfigNode<AdvertisementsConfigNode>();
}

AdvertisementsAdUnitConfiguration AdvertisementsConfigNode::GetConfigForAdUnit(const Engine::Type& resultType) const
{
    if (const auto* config = FindEntry(adUnitConfigs, resultType.ShortName()))
        return *config;
    Log::InfoFormat(
        "[AdvertisementsConfigNode] No config found for {0}, default will be used.", resultType.ShortName());
    // A blank entry names the pattern selector whatever the unit is. GetSelectorTypeForAdUnit
    // doesn't go through here and picks the default by unit.
    return {};
}

const Engine::Type* AdvertisementsConfigNode::GetSelectorTypeForAdUnit(const Engine::Type& resultType) const
{
    const std::string unit = resultType.ShortName();
    const auto* config = FindEntry(adUnitConfigs, unit);
    const std::string wanted = config ? config->selectorType : "";
    if (const Engine::Type* selector = FindSelector(wanted))
        return selector;
    // For "IMoreGamesAdResult" this tries CrossPromoFirstSelector, then PatternSelector. For
    // "IRewardedAdResult" both names are the same.
    for (const char* name : {GetDefaultSelectorTypeNameFor(unit), PatternSelectorTypeName}) {
        const Engine::Type* selector = FindSelector(name);
        if (!selector)
            continue;
        Log::ErrorFormat("[Advertisements:{0}] Could not find selector type {1}, returning default {2}",
            "GetSelectorTypeForAdUnit", wanted, name);
        return selector;
    }
    Log::ErrorFormat("[Advertisements:{0}] Could not find selector type {1} and PatternSelector is not available. "
                     "Please set a valid selector.",
        "GetSelectorTypeForAdUnit", wanted);
    return nullptr;
}

bool AdvertisementsConfigNode::IsSelectorLocked(std::string_view adUnitResultType) const
{
    // Without a registered pattern selector nothing is locked, as the lock would force a type that
    // can't be found.
    return enableSelectorLocking && FindSelector(PatternSelectorTypeName)
        && std::ranges::find(SelectorLockedAdUnits, adUnitResultType) != SelectorLockedAdUnits.end();
}

bool AdvertisementsConfigNode::Validate()
{
    if (!FindSelector(PatternSelectorTypeName)) {
        Log::WarningFormat("[{0}] Could not find default selector type {1}. Please make sure Pattern Selector module "
                           "is included.",
            ConfigKey, PatternSelectorTypeName);
    }
    for (const Engine::Type* unit : GetAdResultTypes()) {
        const std::string name = unit->ShortName();
        const char* defaultSelector = GetDefaultSelectorTypeNameFor(name);
        // A part of the name is enough to match. With locking on, a rewarded unit moves from
        // FirstReadySelector to PatternSelector, while an app open unit gets FirstReadySelector
        // again, its own default.
        if (auto* config = FindEntry(adUnitConfigs, name)) {
            // What every unit had before there was a choice.
            if (enableSelectorLocking && config->selectorType.find("FirstReadySelector") != std::string::npos)
                config->selectorType = defaultSelector;
        } else {
            adUnitConfigs.push_back(
                {.adUnitName = GetAdUnitName(*unit), .adUnitResultType = name, .selectorType = defaultSelector});
        }
    }
    // Runs after the loop, so entries just moved to the pattern selector pass without a warning.
    for (auto& config : adUnitConfigs)
        ForcePatternSelectorWhenLocked(config);
    // Both 0 and -1 become 10000 here, so the endless wait that PrepareOrTimeout knows as -1 can't
    // be had from the settings.
    if (timeoutPrepareAfterMs <= 0) // Nothing would ever be ready, or nobody would give up.
        timeoutPrepareAfterMs = AdvertisementsConfigNode().timeoutPrepareAfterMs;
    return true;
}

void AdvertisementsConfigNode::ForcePatternSelectorWhenLocked(AdvertisementsAdUnitConfiguration& config) const
{
    const std::string& name = config.adUnitName.empty() ? config.adUnitResultType : config.adUnitName;
    const bool wantsPattern = GetDefaultSelectorTypeNameFor(config.adUnitResultType) == PatternSelectorTypeName;
    // Units with another default, such as app open, may keep any selector.
    if (!enableSelectorLocking || !wantsPattern || config.selectorType == PatternSelectorTypeName)
        return;
    if (IsSelectorLocked(config.adUnitResultType)) {
        Log::WarningFormat("[{0}] Selector for {1} is locked to PatternSelector. Resetting to default {2}.", ConfigKey,
            name, PatternSelectorTypeName);
        config.selectorType = PatternSelectorTypeName;
    } else {
        // Reached with locking on when the unit isn't in the locked list or the pattern selector
        // isn't registered. The entry stays as it is.
        Log::WarningFormat("[{0}] Selector for {1} is set to '{2}'. PatternSelector is required; please switch to {3}.",
            ConfigKey, name, config.selectorType, PatternSelectorTypeName);
    }
}

} // namespace Halvern::Advertisements
