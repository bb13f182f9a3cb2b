#pragma once

#include "Core/Configuration/ConfigNode.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Input/Input.h"

#include <string>
#include <vector>

namespace Halvern::UI {

enum class SafeAreaMode {
    CanvasConfiguration, // Windows keep the shape of the reference resolution on a longer screen.
    ScreenSafeArea,      // They fill what the screen calls safe; a unit is a pixel.
    Disabled,
    Hybrid, // They fill what the screen calls safe, at the scale of the reference resolution.
};

struct CanvasConfiguration {
    std::string name;
    float referenceResolutionWidth = 1920;
    float referenceResolutionHeight = 1080;
    Engine::CanvasFit screenMatchMode = Engine::CanvasFit::Match;
    float matchWidthOrHeight = 1;
    bool graphicRaycaster = true; // It takes the pointer.
    bool ignoreSafeArea = false;

    // Kept, but not read: every canvas lies over the picture.
    int renderMode = 1;
    float referencePixelsPerUnit = 100;
    int planeDistance = 0;
};

struct PredefinedWindowConfiguration {
    std::string windowType;
    std::string windowPrefabPath;
};

struct PredefinedWindowsConfiguration {
    // Templates that are registered at the start, in this order.
    std::vector<std::string> preloadedWindowsPrefabsPaths = {"UI/PredefinedWindows/ActivityWindow",
        "UI/PredefinedWindows/LoadingWindow", "UI/PredefinedWindows/MessageDialog"};

    // Of version 1; the upgrade moves their paths into the list.
    PredefinedWindowConfiguration activityWindow;
    PredefinedWindowConfiguration loadingWindow;
    std::string messageDialogPrefabPath;
    int messageDialogPoolSize = 0;
};

// The settings of the windows. A patch counts from the next start of the services on.
struct UIConfigNode final : ConfigNode {
    static constexpr const char* ConfigKey = "UI";
    static constexpr const char* MainCanvasKey = "main";
    static constexpr int EscapeKeyCode = 60;

    int version = 1;
    PredefinedWindowsConfiguration predefinedWindowsConfiguration;
    int uiLayer = 5;
    bool resetWindowPositionAtInit = true;

    CanvasConfiguration mainCanvas{.name = MainCanvasKey};
    bool useCanvasHierarchy = false; // The next three count only with it.
    std::vector<CanvasConfiguration> alternativeCanvases;
    bool disableInactiveCanvas = false;
    int orderInLayerRelativeDistance = 10;

    SafeAreaMode safeAreaMode = SafeAreaMode::CanvasConfiguration; // The next six count only in this mode.
    float safeAreaTriggerThreshold = 0.001f;
    float safeAreaProportions = 0.5f;    // Share of the extra length that goes to the top or the left.
    int maximumCanvasSafeAreaOffset = 0; // Below 1: no limit.
    bool matchShorterDimensionForSafeArea = false;
    float safeAreaHorizontalBottomOffset = 134;
    std::vector<std::string> safeAreaHorizontalBottomOffsetDevices = {
        "iPhone10,3", "iPhone10,6", "iPhone11,2", "iPhone11,4", "iPhone11,6", "iPhone11,8"};

    bool enableBackWithSystemButton = true;     // On Android and Amazon.
    bool enableBack = true;                     // Everywhere else, with the key below.
    int inputSystemBackKeyCode = EscapeKeyCode; // Any other number is that of an Engine::Key.

    // Kept, but not read: canvases lie over the picture, and there is no camera for them, no state service and no
    // editor.
    Engine::Vector3 instantiateAtPosition;
    int cameraDepth = 10;
    bool enableCameraMsaa = false;
    int lookForNewWindowsEvent = 0;
    int standaloneBackKeyCode = 27;
    bool forceHorizontalBottomOffsetInEditor = false;
    bool alwaysUseCanvasConfigurationModeInEditor = false;

    // On this platform; Key::None when going back by key is switched off.
    Engine::Key BackKey() const;
    // False for a node that is of the present version already.
    bool UpgradeVersion();
    bool Validate() override;
    bool WantsExternalUpdates() const override { return false; }
};

} // namespace Halvern::UI
