#pragma once

#include "Core/Application/CornerStroke.h"
#include "Core/Configuration/ConfigNode.h"
#include "Engine/Base/Vectors.h"
#include "TesterGUI/Service/FirebaseRemoteEnableCheck.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Engine {
class Type;
}

namespace Halvern::TesterGUI {

enum class FillContentMoment { OnFoldoutFirstExpanded = 0, OnTesterGUIOpened = 1 };

using Utility::ScreenCorner;

struct GeneralConfiguration {
    bool showOnStartup = false;
    bool disableTesterGUI = false; // The remote flag may change it while the game runs.
    bool rememberStateBetweenSessions = true;
    FillContentMoment fillContentMoment = FillContentMoment::OnFoldoutFirstExpanded;
    bool useFirebaseRemoteConfig = true;
};

struct LauncherConfiguration {
    // To be passed in one stroke; fewer than 3 switch the launcher off.
    std::vector<ScreenCorner> sequence{ScreenCorner::TopLeft, ScreenCorner::BottomRight, ScreenCorner::TopRight,
        ScreenCorner::BottomLeft, ScreenCorner::TopLeft};
    float cornerSize = 0.2f; // In parts of the screen's width and height.
    bool allowClosingWithBack = true;
};

struct DisplayConfiguration {
    float sortingOrder = 100; // Kept, but not read: the console lies over everything.
    std::string panelSettingsFileName = "TesterGUI_PanelSettings"; // Both in Content/TesterGUI.
    std::string uxmlFileName = "TesterGUI_Layout";
    bool showAutoScrollOnMain = true;
    float backgroundOpacity = 0.7f;
};

struct ColorFilterConfiguration {
    std::string filterString = "QuixSDKSelector";
    Engine::Color color{0, 1, 0, 1};
    bool enabled = true;
};

struct ConsoleConfiguration {
    bool showConsole = true;
    int bufferLength = 3000;     // Messages.
    int bufferRemoveChunk = 100; // At least 1.
    int maxMessageLen = 300;     // In UTF-16 units; below 0: no limit.
    std::vector<ColorFilterConfiguration> colorFilters{{"QuixSDKSelector", {0.2f, 0.7f, 0.2f, 1}, false},
        {"Advertisements", {0.6f, 0.4f, 0.8f, 1}, false}, {"Vantor", {0.8f, 0.2f, 0.7f, 1}, false},
        {"CrossPromotion", {0.6f, 0.4f, 0.4f, 1}, false}, {"the", {0.6f, 0.7f, 0.4f, 1}, false}};
    std::vector<std::string> predefinedFilters{
        "QuixSDKSelector", "Advertisements", "CrossPromotion", "Vantor", "error"};
};

// A colour of 8 bits a channel.
struct Color32 {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;

    bool operator==(const Color32&) const = default;
};

struct FPSCounterSettings {
    bool captureInTheBackground = true;
    int sampleCount = 240;  // 1 to 2048,
    int textureHeight = 40; // and 4 to 512; what lies beyond counts as the nearest.
    Color32 plotColor{0, 255, 0, 255};
    Color32 guidesColor{51, 178, 178, 128};
    Color32 bgColor{31, 102, 76, 153};
    Color32 bgColorAlt{102, 128, 128, 153};
    Color32 markerColor{230, 51, 51, 255};
    Engine::Rect initialRectNormalized{0.01f, 0.01f, 0.98f, 0.2f};
    int fontSize = 20;
    float opacity = 0.6f;
    float textureRefreshInterval = 0.1f; // Seconds.
};

struct FoldoutVisibilityPreference {
    std::string foldoutType;
    std::string foldoutName; // The class without its namespace.
    bool enabled = true;
    bool enabledByDefault = true;
};

// Which pages there are.
struct FoldoutVisibility {
    // As the list says, else as the class itself does.
    bool ShouldDisplayFoldout(const Engine::Type& foldoutType) const;
    static bool GetDefaultEnabledStatus(const Engine::Type& foldoutType);

    std::vector<FoldoutVisibilityPreference> foldoutStatus;
};

struct TesterGUIConfigNode final : ConfigNode, Engine::TaskOwner {
    static constexpr const char* ConfigKey = "TesterGUIConfigNode";
    static constexpr const char* VisibilityPrefsKey = "TesterGUIVisibilityKey";

    GeneralConfiguration generalConfiguration;
    LauncherConfiguration launcherConfiguration;
    DisplayConfiguration displayConfiguration;
    ConsoleConfiguration console;
    FPSCounterSettings fpsCounterSettings;
    FoldoutVisibility enabledStatusConfiguration;
    // "https://host": who tells of newer versions of the framework's modules. Empty: nobody.
    std::string versionReportServer;

    bool ShouldShowOnStart() const;
    bool SavedState() const; // Was it left open?
    // Lets the remote flag switch the console on or off.
    Engine::Task<RemoteFlagState> UpdateRemoteConfigAsync();

private:
    FirebaseRemoteEnableCheck firebaseChecker;
};

} // namespace Halvern::TesterGUI
