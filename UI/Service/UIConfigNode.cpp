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

// True when it had to.
bool RepairResolution(CanvasConfiguration& canvas)
{
    if (canvas.referenceResolutionWidth >= 1 && canvas.referenceResolutionHeight >= 1)
        return false;
    Log::WarningFormat("[ui] The canvas '{0}' has no valid reference resolution; the usual one is taken.", canvas.name);
    canvas.referenceResolutionWidth = CanvasConfiguration().referenceResolutionWidth;
    canvas.referenceResolutionHeight = CanvasConfiguration().referenceResolutionHeight;
    return true;
}

} // namespace

Engine::Key UIConfigNode::BackKey() const
{
    using Engine::Key;
    if (const int platform = Platform::Current(); platform == Platform::Android || platform == Platform::Amazon)
        return enableBackWithSystemButton ? Key::Escape : Key::None;
    if (!enableBack || inputSystemBackKeyCode < 0 || inputSystemBackKeyCode >= static_cast<int>(Key::Count))
        return Key::None;
    return inputSystemBackKeyCode == EscapeKeyCode ? Key::Escape : static_cast<Key>(inputSystemBackKeyCode);
}

bool UIConfigNode::UpgradeVersion()
{
    if (version >= PresentVersion)
        return false;
    version = PresentVersion;
    PredefinedWindowsConfiguration& windows = predefinedWindowsConfiguration;
    for (std::string* single : {&windows.activityWindow.windowPrefabPath, &windows.loadingWindow.windowPrefabPath,
             &windows.messageDialogPrefabPath}) {
        const std::string path = std::exchange(*single, {});
        if (!path.empty() && std::ranges::count(windows.preloadedWindowsPrefabsPaths, path) == 0)
            windows.preloadedWindowsPrefabsPaths.push_back(path);
    }
    return true;
}

bool UIConfigNode::Validate()
{
    bool hasChanged = UpgradeVersion();
    hasChanged |= std::exchange(mainCanvas.name, MainCanvasKey) != MainCanvasKey;
    hasChanged |= RepairResolution(mainCanvas);
    for (CanvasConfiguration& canvas : alternativeCanvases)
        hasChanged |= RepairResolution(canvas);
    const int layer = std::clamp(uiLayer, 0, LayerCount - 1);
    hasChanged |= std::exchange(uiLayer, layer) != layer;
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
