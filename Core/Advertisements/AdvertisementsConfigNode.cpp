#include "Core/Advertisements/AdvertisementsConfigNode.h"

#include "Core/Advertisements/DescribeAdUnit.h"
#include "Core/Configuration/Config.h"
#include "Core/Diagnostics/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Services/Core.h"

#include <algorithm>
#include <array>
#include <stdexcept>

namespace Halvern::Advertisements {
namespace {

constexpr std::array<std::string_view, 3> SelectorLockedAdUnits{
    "IBannerAdResult", "IInterstitialAdResult", "IRewardedAdResult"};

const Engine::Type* FindSelector(std::string_view name)
{
    return Utility::ReflectionUtility::GetTypeIncludingFormerNames(name);
}

const char* GetDefaultSelectorTypeNameFor(std::string_view adUnitResultType)
{
    if (adUnitResultType == "IAppOpenAdResult")
        return AdvertisementsConfigNode::AppOpenSelectorTypeName;
    if (adUnitResultType == "IMoreGamesAdResult")
        return AdvertisementsConfigNode::MoreGamesSelectorTypeName;
    return AdvertisementsConfigNode::PatternSelectorTypeName;
}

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
    return {};
}

const Engine::Type* AdvertisementsConfigNode::GetSelectorTypeForAdUnit(const Engine::Type& resultType) const
{
    const auto* config = FindEntry(adUnitConfigs, resultType.ShortName());
    if (!config || config->selectorType.empty()) {
        Exceptions::Throw(std::runtime_error(config
                ? Format("No selector type set. PatternSelector ({0}) is the default. for type {1} in {2}",
                      PatternSelectorTypeName, resultType, ConfigKey)
                : Format("No config found for type {0} in {1}", resultType, ConfigKey)));
        return nullptr;
    }
    if (const Engine::Type* selector = FindSelector(config->selectorType))
        return selector;
    for (const char* name : {GetDefaultSelectorTypeNameFor(config->adUnitResultType), PatternSelectorTypeName}) {
        const Engine::Type* selector = FindSelector(name);
        if (!selector)
            continue;
        Log::ErrorFormat("[Advertisements:{0}] Could not find selector type {1}, returning default {2}",
            "GetSelectorTypeForAdUnit", config->selectorType, name);
        return selector;
    }
    Log::ErrorFormat("[Advertisements:{0}] Could not find selector type {1} and PatternSelector is not available. "
                     "Please set a valid selector.",
        "GetSelectorTypeForAdUnit", config->selectorType);
    return nullptr;
}

bool AdvertisementsConfigNode::IsSelectorLocked(std::string_view adUnitResultType) const
{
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
        if (auto* config = FindEntry(adUnitConfigs, name)) {
            // What every unit had before there was a choice.
            if (config->selectorType.find("FirstReadySelector") != std::string::npos)
                config->selectorType = defaultSelector;
        } else {
            adUnitConfigs.push_back(
                {.adUnitName = GetAdUnitName(*unit), .adUnitResultType = name, .selectorType = defaultSelector});
        }
    }
    for (auto& config : adUnitConfigs)
        ForcePatternSelectorWhenLocked(config);
    return true;
}

void AdvertisementsConfigNode::ForcePatternSelectorWhenLocked(AdvertisementsAdUnitConfiguration& config) const
{
    const std::string& name = config.adUnitName.empty() ? config.adUnitResultType : config.adUnitName;
    const bool wantsPattern = GetDefaultSelectorTypeNameFor(config.adUnitResultType) == PatternSelectorTypeName;
    if (!enableSelectorLocking || !wantsPattern || config.selectorType == PatternSelectorTypeName)
        return;
    if (IsSelectorLocked(config.adUnitResultType)) {
        Log::WarningFormat("[{0}] Selector for {1} is locked to PatternSelector. Resetting to default {2}.", ConfigKey,
            name, PatternSelectorTypeName);
        config.selectorType = PatternSelectorTypeName;
    } else {
        Log::WarningFormat("[{0}] Selector for {1} is set to '{2}'. PatternSelector is required; please switch to {3}.",
            ConfigKey, name, config.selectorType, PatternSelectorTypeName);
    }
}

} // namespace Halvern::Advertisements
