/*
 * Keeps the window and two descriptions of its screen: the real one, measured whenever the window
 * is set, and a simulated one that takes precedence while it exists.
 */
#include "Engine/Display/Display.h"

#include <SDL.h>

#include <algorithm>

namespace Engine {
namespace {

SDL_Window* window = nullptr;
ScreenInfo realScreen;
std::optional<ScreenInfo> simulatedScreen;

int DisplayIndex()
{
    // SDL answers with a negative number on failure; the first display stands in then.
    return std::max(SDL_GetWindowDisplayIndex(window), 0);
}

} // namespace

const ScreenInfo& Display::Screen()
{
    return simulatedScreen ? *simulatedScreen : realScreen;
}

void Display::SimulateScreen(const std::optional<ScreenInfo>& screen)
{
    simulatedScreen = screen;
    if (!screen || !window)
        return;
    SDL_Rect room{0, 0, screen->width, screen->height};
    SDL_GetDisplayUsableBounds(DisplayIndex(), &room);
    // Shrinks but never enlarges: a screen of 1000 x 2000 in a room of 1920 x 1000 gives 0.5, a
    // window of 500 x 1000.
    const float scale =
        std::min({1.0f, static_cast<float>(room.w) / screen->width, static_cast<float>(room.h) / screen->height});
    SDL_SetWindowSize(window, static_cast<int>(screen->width * scale), static_cast<int>(screen->height * scale));
}

void* Display::NativeWindow()
{
    return window;
}

void Display::SetNativeWindow(void* opened)
{
    window = static_cast<SDL_Window*>(opened);
    realScreen = {};
    if (!window)
        return;
    SDL_GetWindowSize(window, &realScreen.width, &realScreen.height);
    realScreen.safeArea = {0, 0, static_cast<float>(realScreen.width), static_cast<float>(realScreen.height)};
    SDL_GetDisplayDPI(DisplayIndex(), &realScreen.dotsPerInch, nullptr, nullptr);
}

Event<const void*>& Display::SystemEvents()
{
    // Never deleted, so it outlasts static objects that may still use it at exit.
    static auto* events = new Event<const void*>;
    return *events;
}

} // namespace Engine
