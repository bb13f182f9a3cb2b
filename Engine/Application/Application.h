#pragma once

#include "Engine/Display/Display.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>

namespace Engine {

enum class Reachability { None, Carrier, LocalNetwork };

struct ApplicationOptions {
    bool isHeadless = false;             // No window that can be seen; the clock is stepped.
    bool drawsHeadless = false;          // Headless, but with a hidden window that pictures can be saved from.
    std::filesystem::path contentFolder; // What was installed.
    std::filesystem::path dataFolder;    // The player's files and preferences. None are kept when it is empty.
    std::filesystem::path cacheFolder;   // May be emptied at any time. Below the data folder when it is empty.
    std::string title = "Town";          // Of the window.
    std::string company = "Thornlake";   // That publishes it.
    std::string version = "1.0.0";
    std::string identifier = "town";
};

// The program as the system sees it: its window, its folders, its life from start to quit, and what it knows of the
// machine. One at a time, made before its World and dropped after it. What is static here answers without one too.
class Application {
public:
    // Opens the preferences and, unless headless, the window. Throws std::runtime_error when that fails.
    explicit Application(ApplicationOptions options);
    Application(const Application&) = delete;
    Application& operator=(const Application&) = delete;
    ~Application();

    static Application& Current();
    static bool Exists();
    static const ApplicationOptions& Options();

    // Runs frames until something asks to quit, or for so many seconds as the frames count them, also while game time
    // stands still. Then tells the world, and writes the preferences.
    void Run(std::optional<double> seconds = {});
    // One frame: the system's events, then the world's frame, then the preferences.
    void RunFrame();
    // At the end of this frame. Closing the window, SIGTERM and SIGINT do the same.
    void RequestQuit() { isQuitting = true; }
    bool IsQuitting() const { return isQuitting; }
    // For the end of main, when everything is saved and its objects have gone. An ordinary exit would take libraries
    // down that a transfer is still in the midst of.
    [[noreturn]] static void EndProcess(int result);

    // Frames a second that a real clock is held to; 0: as many as the machine can.
    int TargetFrameRate() const { return targetFrameRate; }
    void SetTargetFrameRate(int rate) { targetFrameRate = std::max(rate, 0); }

    // Another program's screen covers the game (an advertisement, a store page): raises pause and holds the frames of
    // the world. The window, the overlay, input and the real clock go on. A minimised window does the same.
    void EnterForeignScreen();
    void LeaveForeignScreen();
    // Called once a frame while a foreign screen is open, to draw it and to end it. Calls that were posted to the main
    // thread wait meanwhile.
    std::function<void()> overlay;

    static std::filesystem::path ContentFolder() { return Options().contentFolder; }
    // It was empty when the game first kept its data there. Any other may hold files of the player's own.
    static bool OwnsFolder(const std::filesystem::path& folder);
    static const std::string& Version() { return Options().version; }
    static const std::string& Identifier() { return Options().identifier; }
    // "de", "en-GB"; from the system's settings.
    static std::string SystemLanguage();
    static std::string Platform(); // "Linux".
    static Reachability NetworkReachability();
    // For tests and testers; none gives the real state back.
    static void OverrideReachability(std::optional<Reachability> reachability);
    // Hands an address to the system: http, https, mailto, or of one of these further schemes. False for any other, and
    // when it cannot be opened.
    static bool OpenAddress(const std::string& address, const std::vector<std::string>& furtherSchemes = {});
    // In place of the system, for tests; empty gives the system back.
    static void OverrideOpenAddress(std::function<bool(const std::string&)> open);

    static const ScreenInfo& Screen() { return Display::Screen(); }
    static void SimulateScreen(const std::optional<ScreenInfo>& screen) { Display::SimulateScreen(screen); }

private:
    void OpenWindow();
    void PumpEvents();
    void UpdatePause();

    ApplicationOptions options;
    void* window = nullptr;
    int targetFrameRate = 60;
    bool isQuitting = false;
    bool isMinimised = false;
    bool isInForeignScreen = false;
};

} // namespace Engine
