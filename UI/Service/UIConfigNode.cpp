/*
 * Brings the window settings into a state that the UI service can work with. Validate first
 * upgrades old data, then repairs the canvases, and last holds single numbers within their ranges,
 * one of which depends on the repaired main canvas. Its result tells whether anything was changed.
 * BackKey turns the settings for going back into one key for the present platform, and the
 * description at the end names the fields for the type registry.
 */
#include "UI/Service/UIConfigNode.h"

#include "Core/Application/Platform.h"
#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <utility>

namespace Halvern::UI {
namespace {

constexpr int PresentVersion = 2;
constexpr int LayerCount = 32;
constexpr float SmallestReference = 100; // Beyond these nobody could read or hit anything.
constexpr float LargestReference = 10'000;
constexpr int LargestOrderDistance = 1000;

// These three give true when they had to. A patch may hold any number, and must not take the windows off the screen.
template<class Number>
bool Hold(Number& value, Number lowest, Number highest)
{
    // Clamping keeps a number that is in range as it is, so the comparison below is true only for
    // one that was moved: 40 held to 0 and 31 becomes 31 and gives true, 5 stays and gives false.
    const Number held = std::clamp(value, lowest, highest);
    return std::exchange(value, held) != held;
}

bool RepairResolution(CanvasConfiguration& canvas)
{
    // Both comparisons are false for a NaN, so that counts as invalid too.
    const auto isValid = [](float size) { return size >= SmallestReference && size <= LargestReference; };
    if (isValid(canvas.referenceResolutionWidth) && isValid(canvas.referenceResolutionHeight))
        return false;
    Log::WarningFormat("[ui] The canvas '{0}' has no valid reference resolution; the usual one is taken.", canvas.name);
    // Width and height are replaced together, even if only one was bad, so that the shape stays a
    // usual one: 1920 by 50 becomes 1920 by 1080, and 50 by 800 does as well.
    canvas.referenceResolutionWidth = CanvasConfiguration().referenceResolutionWidth;
    canvas.referenceResolutionHeight = CanvasConfiguration().referenceResolutionHeight;
    return true;
}

bool Repair(CanvasConfiguration& canvas)
{
    const bool hasChanged = Hold(canvas.matchWidthOrHeight, 0.0f, 1.0f);
    // The call stands before the stored result, because || would skip the repair of the resolution
    // whenever the match value had been changed.
    return RepairResolution(canvas) || hasChanged;
}

} // namespace

Engine::Key UIConfigNode::BackKey() const
{
    using Engine::Key;
    // Here the system button is read as Escape, and only its own switch counts; enableBack and the
    // key code have no part in it.
    if (const int platform = Platform::Current(); platform == Platform::Android || platform == Platform::Amazon)
        return enableBackWithSystemButton ? Key::Escape : Key::None;
    // The range is checked before the cast below, so a number outside the enumeration gives no key
    // instead of an undefined one.
    if (!enableBack || inputSystemBackKeyCode < 0 || inputSystemBackKeyCode >= static_cast<int>(Key::Count))
        return Key::None;
    // The stored number for Escape is 60, which need not be its number in Engine::Key, so it is
    // translated. Other numbers are taken as they are.
    return inputSystemBackKeyCode == EscapeKeyCode ? Key::Escape : static_cast<Key>(inputSystemBackKeyCode);
}

bool UIConfigNode::UpgradeVersion()
{
    // A node starts with version 1, so data that names no version is upgraded as well. A version
    // above the present one is left alone.
    if (version >= PresentVersion)
        return false;
    version = PresentVersion;
    PredefinedWindowsConfiguration& windows = predefinedWindowsConfiguration;
    // The order here is the order in which the paths are added, and so the order in which the
    // windows are registered later.
    for (std::string* single : {&windows.activityWindow.windowPrefabPath, &windows.loadingWindow.windowPrefabPath,
             &windows.messageDialogPrefabPath}) {
        // The old field is emptied even if its path is already listed. With the usual list, an old
        // loading window path of "UI/PredefinedWindows/LoadingWindow" adds nothing, while
        // "UI/MyLoading" goes to the end, behind the three usual ones.
        const std::string path = std::exchange(*single, {});
        if (!path.empty() && std::ranges::count(windows.preloadedWindowsPrefabsPaths, path) == 0)
            windows.preloadedWindowsPrefabsPaths.push_back(path);
    }
    return true;
}

bool UIConfigNode::Validate()
{
    // The results are gathered with |=, which evaluates its right side every time, so no repair is
    // skipped because an earlier one changed something.
    bool hasChanged = UpgradeVersion();
    // The main canvas has a fixed key, whatever name the data gave it.
    hasChanged |= std::exchange(mainCanvas.name, MainCanvasKey) != MainCanvasKey;
    hasChanged |= Repair(mainCanvas);
    for (CanvasConfiguration& canvas : alternativeCanvases)
        hasChanged |= Repair(canvas);
    // Layers count from 0, so the highest of the 32 is 31.
    hasChanged |= Hold(uiLayer, 0, LayerCount - 1);
    hasChanged |= Hold(orderInLayerRelativeDistance, 1, LargestOrderDistance);
    hasChanged |= Hold(safeAreaProportions, 0.0f, 1.0f);
    // This must follow the repair of the main canvas. A valid height is at least 100, so the upper
    // limit is at least 50 and never below the lower one, as clamp requires. At the usual height
    // of 1080 the offset may reach 540.
    hasChanged |= Hold(safeAreaHorizontalBottomOffset, 0.0f, mainCanvas.referenceResolutionHeight / 2);
    return hasChanged;
}

void DescribeUIConfigNode(Engine::Types& types)
{
    types.AddEnumeration<SafeAreaMode>("Halvern.UI.Configuration.SafeAreaMode",
        {{"CanvasConfiguration", SafeAreaMode::CanvasConfiguration}, {"ScreenSafeArea", SafeAreaMode::ScreenSafeArea},
            {"Disabled", SafeAreaMode::Disabled}, {"Hybrid", SafeAreaMode::Hybrid}});
    types.Add<CanvasConfiguration>("Halvern.UI.Configuration.CanvasConfiguration")
        .Field("name", &CanvasConfiguration::name)
        .Field("referenceResolutionWidth", &CanvasConfiguration::referenceResolutionWidth)
        .Field("referenceResolutionHeight", &CanvasConfiguration::referenceResolutionHeight)
        .Field("renderMode", &CanvasConfiguration::renderMode)
        .Field("screenMatchMode", &CanvasConfiguration::screenMatchMode)
        .Field("matchWidthOrHeight", &CanvasConfiguration::matchWidthOrHeight)
        .Field("referencePixelsPerUnit", &CanvasConfiguration::referencePixelsPerUnit)
        .Field("graphicRaycaster", &CanvasConfiguration::graphicRaycaster)
        .Field("planeDistance", &CanvasConfiguration::planeDistance)
        .Field("ignoreSafeArea", &CanvasConfiguration::ignoreSafeArea);
    types.Add<PredefinedWindowConfiguration>("Halvern.UI.Configuration.PredefinedWindowConfiguration")
        .Field("windowType", &PredefinedWindowConfiguration::windowType)
        .Field("windowPrefabPath", &PredefinedWindowConfiguration::windowPrefabPath);
    // The single paths of version 1 stay described beside the list, because UpgradeVersion can
    // only move what has been read into them.
    types.Add<PredefinedWindowsConfiguration>("Halvern.UI.Configuration.PredefinedWindowsConfiguration")
        .Field("messageDialogPrefabPath", &PredefinedWindowsConfiguration::messageDialogPrefabPath)
        .Field("messageDialogPoolSize", &PredefinedWindowsConfiguration::messageDialogPoolSize)
        .Field("loadingWindow", &PredefinedWindowsConfiguration::loadingWindow)
        .Field("activityWindow", &PredefinedWindowsConfiguration::activityWindow)
        .Field("preloadedWindowsPrefabsPaths", &PredefinedWindowsConfiguration::preloadedWindowsPrefabsPaths);
    types.Add<UIConfigNode>("Halvern.UI.Configuration.UIConfigNode")
        .Base<ConfigNode>()
        .Field("alternativeCanvases", &UIConfigNode::alternativeCanvases)
        .Field("version", &UIConfigNode::version)
        .Field("cameraDepth", &UIConfigNode::cameraDepth)
        .Field("predefinedWindowsConfiguration", &UIConfigNode::predefinedWindowsConfiguration)
        .Field("disableInactiveCanvas", &UIConfigNode::disableInactiveCanvas)
        .Field("enableBack", &UIConfigNode::enableBack)
        .Field("enableBackWithSystemButton", &UIConfigNode::enableBackWithSystemButton)
        .Field("enableCameraMsaa", &UIConfigNode::enableCameraMsaa)
        .Field("forceHorizontalBottomOffsetInEditor", &UIConfigNode::forceHorizontalBottomOffsetInEditor)
        .Field("instantiateAtPosition", &UIConfigNode::instantiateAtPosition)
        .Field("lookForNewWindowsEvent", &UIConfigNode::lookForNewWindowsEvent)
        .Field("mainCanvas", &UIConfigNode::mainCanvas)
        .Field("orderInLayerRelativeDistance", &UIConfigNode::orderInLayerRelativeDistance)
        .Field("resetWindowPositionAtInit", &UIConfigNode::resetWindowPositionAtInit)
        .Field("safeAreaHorizontalBottomOffset", &UIConfigNode::safeAreaHorizontalBottomOffset)
        .Field("safeAreaHorizontalBottomOffsetDevices", &UIConfigNode::safeAreaHorizontalBottomOffsetDevices)
        .Field("safeAreaMode", &UIConfigNode::safeAreaMode)
        .Field("maximumCanvasSafeAreaOffset", &UIConfigNode::maximumCanvasSafeAreaOffset)
        .Field("alwaysUseCanvasConfigurationModeInEditor", &UIConfigNode::alwaysUseCanvasConfigurationModeInEditor)
        .Field("safeAreaProportions", &UIConfigNode::safeAreaProportions)
        .Field("matchShorterDimensionForSafeArea", &UIConfigNode::matchShorterDimensionForSafeArea)
        .Field("safeAreaTriggerThreshold", &UIConfigNode::safeAreaTriggerThreshold)
        .Field("standaloneBackKeyCode", &UIConfigNode::standaloneBackKeyCode)
        .Field("inputSystemBackKeyCode", &UIConfigNode::inputSystemBackKeyCode)
        .Field("uiLayer", &UIConfigNode::uiLayer)
        .Field("useCanvasHierarchy", &UIConfigNode::useCanvasHierarchy);
}

} // namespace Halvern::UI
