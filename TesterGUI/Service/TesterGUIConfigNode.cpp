#include "TesterGUI/Service/TesterGUIConfigNode.h"

#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

#include <algorithm>

namespace Halvern::TesterGUI {
namespace {

const DefaultVisibilityAttribute* FindVisibility(const Engine::Type& type)
{
    if (const auto* own = type.FindMark<DefaultVisibilityAttribute>())
        return own;
    for (const Engine::Type::Base& base : type.Bases()) {
        if (const auto* inherited = FindVisibility(*base.type))
            return inherited;
    }
    return nullptr;
}

} // namespace

bool FoldoutVisibility::GetDefaultEnabledStatus(const Engine::Type& foldoutType)
{
    const DefaultVisibilityAttribute* declared = FindVisibility(foldoutType);
    return !declared || declared->enabledByDefault;
}

bool FoldoutVisibility::ShouldDisplayFoldout(const Engine::Type& foldoutType) const
{
    const auto found =
        std::ranges::find(foldoutStatus, foldoutType.ShortName(), &FoldoutVisibilityPreference::foldoutName);
    return found == foldoutStatus.end() ? GetDefaultEnabledStatus(foldoutType) : found->enabled;
}

bool TesterGUIConfigNode::ShouldShowOnStart() const
{
    return !generalConfiguration.disableTesterGUI && (generalConfiguration.showOnStartup || SavedState());
}

bool TesterGUIConfigNode::SavedState() const
{
    return Engine::Preferences::GetInt(VisibilityPrefsKey) == 1 && generalConfiguration.rememberStateBetweenSessions;
}

Engine::Task<RemoteFlagState> TesterGUIConfigNode::UpdateRemoteConfigAsync()
{
    if (!generalConfiguration.useFirebaseRemoteConfig)
        co_return RemoteFlagState::Unspecified;
    const RemoteFlagState state = co_await firebaseChecker.CheckIfRemoteDisabled();
    if (state != RemoteFlagState::Unspecified)
        generalConfiguration.disableTesterGUI = state == RemoteFlagState::Disabled;
    co_return state;
}

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeTesterGUIConfigNode(Engine::Types& types)
{
    using namespace TesterGUI;
    const std::string space = "Halvern.TesterGUI.";
    types.AddEnumeration<FillContentMoment>(space + "FillContentMoment",
        {{"OnFoldoutFirstExpanded", FillContentMoment::OnFoldoutFirstExpanded},
            {"OnTesterGUIOpened", FillContentMoment::OnTesterGUIOpened}});
    types.AddEnumeration<ScreenCorner>(space + "ScreenCorner",
        {{"TopLeft", ScreenCorner::TopLeft}, {"BottomLeft", ScreenCorner::BottomLeft},
            {"TopRight", ScreenCorner::TopRight}, {"BottomRight", ScreenCorner::BottomRight},
            {"None", ScreenCorner::None}});
    types.Add<GeneralConfiguration>(space + "GeneralConfiguration")
        .Field("showOnStartup", &GeneralConfiguration::showOnStartup)
        .Field("disableTesterGUI", &GeneralConfiguration::disableTesterGUI)
        .Field("rememberStateBetweenSessions", &GeneralConfiguration::rememberStateBetweenSessions)
        .Field("fillContentMoment", &GeneralConfiguration::fillContentMoment)
        .Field("useFirebaseRemoteConfig", &GeneralConfiguration::useFirebaseRemoteConfig);
    types.Add<LauncherConfiguration>(space + "LauncherConfiguration")
        .Field("sequence", &LauncherConfiguration::sequence)
        .Field("cornerSize", &LauncherConfiguration::cornerSize)
        .Field("allowClosingWithBack", &LauncherConfiguration::allowClosingWithBack);
    types.Add<DisplayConfiguration>(space + "DisplayConfiguration")
        .Field("sortingOrder", &DisplayConfiguration::sortingOrder)
        .Field("panelSettingsFileName", &DisplayConfiguration::panelSettingsFileName)
        .Field("uxmlFileName", &DisplayConfiguration::uxmlFileName)
        .Field("showAutoScrollOnMain", &DisplayConfiguration::showAutoScrollOnMain)
        .Field("backgroundOpacity", &DisplayConfiguration::backgroundOpacity);
    types.Add<ColorFilterConfiguration>(space + "ColorFilterConfiguration")
        .Field("filterString", &ColorFilterConfiguration::filterString)
        .Field("color", &ColorFilterConfiguration::color)
        .Field("enabled", &ColorFilterConfiguration::enabled);
    types.Add<ConsoleConfiguration>(space + "ConsoleConfiguration")
        .Field("showConsole", &ConsoleConfiguration::showConsole)
        .Field("bufferLength", &ConsoleConfiguration::bufferLength)
        .Field("bufferRemoveChunk", &ConsoleConfiguration::bufferRemoveChunk)
        .Field("maxMessageLen", &ConsoleConfiguration::maxMessageLen)
        .Field("colorFilters", &ConsoleConfiguration::colorFilters)
        .Field("predefinedFilters", &ConsoleConfiguration::predefinedFilters);
    types.Add<Color32>(space + "Color32")
        .Field("r", &Color32::r)
        .Field("g", &Color32::g)
        .Field("b", &Color32::b)
        .Field("a", &Color32::a);
    types.Add<FPSCounterSettings>(space + "FPSCounterSettings")
        .Field("captureInTheBackground", &FPSCounterSettings::captureInTheBackground)
        .Field("sampleCount", &FPSCounterSettings::sampleCount)
        .Field("textureHeight", &FPSCounterSettings::textureHeight)
        .Field("plotColor", &FPSCounterSettings::plotColor)
        .Field("guidesColor", &FPSCounterSettings::guidesColor)
        .Field("bgColor", &FPSCounterSettings::bgColor)
        .Field("bgColorAlt", &FPSCounterSettings::bgColorAlt)
        .Field("markerColor", &FPSCounterSettings::markerColor)
        .Field("initialRectNormalized", &FPSCounterSettings::initialRectNormalized)
        .Field("fontSize", &FPSCounterSettings::fontSize)
        .Field("opacity", &FPSCounterSettings::opacity)
        .Field("textureRefreshInterval", &FPSCounterSettings::textureRefreshInterval);
    types.Add<FoldoutVisibilityPreference>(space + "FoldoutVisibilityPreference")
        .Field("foldoutType", &FoldoutVisibilityPreference::foldoutType)
        .Field("foldoutName", &FoldoutVisibilityPreference::foldoutName)
        .Field("enabled", &FoldoutVisibilityPreference::enabled)
        .Field("enabledByDefault", &FoldoutVisibilityPreference::enabledByDefault);
    types.Add<FoldoutVisibility>(space + "FoldoutVisibility").Field("foldoutStatus", &FoldoutVisibility::foldoutStatus);
    types.Add<TesterGUIConfigNode>(space + "TesterGUIConfigNode")
        .Base<ConfigNode>()
        .Field("generalConfiguration", &TesterGUIConfigNode::generalConfiguration)
        .Field("launcherConfiguration", &TesterGUIConfigNode::launcherConfiguration)
        .Field("displayConfiguration", &TesterGUIConfigNode::displayConfiguration)
        .Field("console", &TesterGUIConfigNode::console)
        .Field("fpsCounterSettings", &TesterGUIConfigNode::fpsCounterSettings)
        .Field("enabledStatusConfiguration", &TesterGUIConfigNode::enabledStatusConfiguration)
        .Field("versionReportServer", &TesterGUIConfigNode::versionReportServer);
}

} // namespace Halvern
