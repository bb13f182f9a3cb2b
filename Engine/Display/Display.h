#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Vectors.h"

#include <optional>
#include <string>

namespace Engine {

struct ScreenInfo {
    int width = 960;
    int height = 540;
    Rect safeArea{0, 0, 960, 540}; // From the lower left corner, in pixels.
    float dotsPerInch = 96;
    std::string deviceModel; // As a phone names itself; empty on a desktop.

    bool operator==(const ScreenInfo&) const = default;
};

// The screen and the window as the rooms that draw and read input see them. The application owns the window.
class Display {
public:
    // What the game draws for. The window shows it scaled when its own size differs.
    static const ScreenInfo& Screen();
    // As if the game ran on such a screen; none gives the real one back.
    static void SimulateScreen(const std::optional<ScreenInfo>& screen);

    // The window of the library below (SDL_Window*); none while there is none.
    static void* NativeWindow();
    // For the application: whenever its window has opened, changed its size or closed (none).
    static void SetNativeWindow(void* window);
    // The library's events (SDL_Event), in order, before the frame that they belong to.
    static Event<const void*>& SystemEvents();
};

} // namespace Engine
