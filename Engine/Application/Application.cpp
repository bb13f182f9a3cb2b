/*
 * Runs the program around the world: it opens the preferences and the window, turns system events
 * and signals into quit, pause and focus, and paces the frames. Run repeats RunFrame, which pumps
 * the events first, so that a pause or a resize counts in that same frame. Being minimised and
 * being covered by a foreign screen are two separate flags that UpdatePause joins into the world's
 * one pause. A single instance is kept in current, which the static methods read.
 */
#include "Engine/Application/Application.h"

#include "Engine/Base/BuiltFiles.h"
#include "Engine/Base/Clock.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Input/Input.h"
#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <string_view>
#include <thread>
#include <utility>

namespace Engine {
namespace {

Application* current = nullptr;
// The signal handler does nothing but set this; PumpEvents picks it up in the next frame.
std::atomic<bool> wasSignalled = false;
static_assert(std::atomic<bool>::is_always_lock_free, "Signal handlers may not wait.");

void HandleSignals(void (*handler)(int))
{
    std::signal(SIGTERM, handler);
    std::signal(SIGINT, handler);
    std::signal(SIGHUP, handler);
}

// How many times its usual size a window opens with, so that it is no stamp on a screen of 3840 pixels.
int WindowScale()
{
    SDL_Rect display{};
    SDL_GetDisplayBounds(0, &display);
    // Whole steps only: 3840 by 2160 gives 2, 2560 by 1440 gives 1. If the bounds cannot be read
    // they stay 0, and the result is still 1.
    return std::max(std::min(display.w / 1920, display.h / 1080), 1);
}

} // namespace

Application::Application(ApplicationOptions given)
    : options(std::move(given))
{
    if (current)
        throw std::logic_error("There is an application already.");
    // Settled before anything uses it, since the folder for built files lies below it.
    if (options.cacheFolder.empty() && !options.dataFolder.empty())
        options.cacheFolder = options.dataFolder / "Cache";
    BuiltFiles::SetFolder(options.cacheFolder.empty() ? "" : options.cacheFolder / "Built");
    Preferences::Open(options.dataFolder.empty() ? "" : options.dataFolder / "Preferences.db");
    if (!options.isHeadless || options.drawsHeadless)
        OpenWindow();
    // A signal that ended an earlier application must not end this one.
    wasSignalled = false;
    HandleSignals([](int) { wasSignalled = true; });
    // Whoever reads the log, or a server, may close its end. To ignore it would also hold for programs started from
    // here.
    std::signal(SIGPIPE, [](int) { });
    // Set last, so a constructor that throws leaves no current application behind.
    current = this;
}

Application::~Application()
{
    Preferences::Close();
    BuiltFiles::SetFolder({});
    // From here on these signals end the process in the system's usual way.
    HandleSignals(SIG_DFL);
    if (window) {
        SDL_DestroyWindow(static_cast<SDL_Window*>(window));
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    Display::SetNativeWindow(nullptr);
    current = nullptr;
}

void Application::OpenWindow()
{
    // The hints must be set before SDL starts. Without the first, SDL may install its own handlers
    // for SIGINT and SIGTERM; without the second, a touch would also arrive as a mouse event.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // The override priority beats a driver named in the environment.
    if (options.isHeadless)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("The screen cannot be reached: ") + SDL_GetError());

    // SDL reads these attributes when it creates the window, so they must come first.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    const ScreenInfo& screen = Screen();
    const Uint32 visibility = options.isHeadless ? SDL_WINDOW_HIDDEN : SDL_WINDOW_SHOWN | SDL_WINDOW_RESIZABLE;
    const int scale = options.isHeadless ? 1 : WindowScale();
    SDL_Window* opened = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
        screen.width * scale, screen.height * scale, SDL_WINDOW_OPENGL | visibility);
    if (!opened) {
        // Copied before SDL is shut down, which may change the error text. The shutdown is done
        // here because no destructor runs after a constructor throws.
        const std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("No window can be opened: " + reason);
    }
    window = opened;
    Display::SetNativeWindow(window);
    if (!options.isHeadless && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
        PlainLog::Warning("There is no screen: the game runs unseen. Ctrl+C ends it.");
}

Application& Application::Current()
{
    if (!current)
        throw std::logic_error("There is no application.");
    return *current;
}

bool Application::Exists()
{
    return current != nullptr;
}

// Without an application it gives the defaults, in which every folder is empty.
const ApplicationOptions& Application::Options()
{
    static const ApplicationOptions none;
    return current ? current->options : none;
}

bool Application::OwnsFolder(const std::filesystem::path& folder)
{
    std::error_code error;
    // With the error code, a folder that cannot be read counts as not owned instead of throwing.
    return std::filesystem::exists(folder / Preferences::OwnershipMark, error);
}

void Application::Run(std::optional<double> seconds)
{
    using namespace std::chrono;
    Input::Open();
    Pointer::Open();
    // The small allowance absorbs rounding: if 60 steps of a sixtieth add up to a hair under 1,
    // Run(1) does not make a 61st frame.
    const double end = Clock::RealTime() + seconds.value_or(0) - 1e-6;
    while (!isQuitting && (!seconds || Clock::RealTime() < end)) {
        const auto begun = steady_clock::now();
        RunFrame();
        // At 60 frames a second each gets about 16.7 ms from its start. A frame that took longer
        // is not waited for, and the lost time is not caught up. A stepped clock runs without
        // waiting.
        if (targetFrameRate > 0 && !World::Current().FrameClock().IsStepped())
            std::this_thread::sleep_until(begun + duration<double>(1.0 / targetFrameRate));
    }
    // The world quits first, so preferences that are set while it does so are still written.
    World::Current().Quit();
    Preferences::Flush();
}

void Application::RunFrame()
{
    PumpEvents();
    // A held frame gets the overlay only for a foreign screen; a game that is merely minimised has
    // none to draw.
    if (isInForeignScreen || isMinimised)
        World::Current().RunHeldFrame(isInForeignScreen ? overlay : nullptr);
    else
        World::Current().RunFrame();
    Preferences::FlushWhenDue(Clock::RealTime());
}

void Application::EndProcess(int result)
{
    // _Exit runs no destructors and flushes no streams, so pending output is written here.
    std::fflush(nullptr);
    std::_Exit(result);
}

void Application::PumpEvents()
{
    // Asked before the check for a window, so that a run without one can also be ended by a
    // signal.
    if (wasSignalled)
        RequestQuit();
    if (!window)
        return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT)
            RequestQuit();
        if (event.type == SDL_WINDOWEVENT) {
            switch (event.window.event) {
            case SDL_WINDOWEVENT_SIZE_CHANGED:
                // The same window is handed over again because its size has changed.
                Display::SetNativeWindow(window);
                break;
            case SDL_WINDOWEVENT_MINIMIZED:
            case SDL_WINDOWEVENT_RESTORED:
                isMinimised = event.window.event == SDL_WINDOWEVENT_MINIMIZED;
                UpdatePause();
                break;
            case SDL_WINDOWEVENT_FOCUS_GAINED:
            case SDL_WINDOWEVENT_FOCUS_LOST:
                // The world is told only of a change, not of a repeated event.
                if (const bool hasFocus = event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED;
                    hasFocus != World::Current().HasFocus())
                    World::Current().Focus(hasFocus);
                break;
            }
        }
        // Every event is passed on, including those handled above.
        Display::SystemEvents().Raise(&event);
    }
}

// A flag, not a count: one LeaveForeignScreen ends it, however often it was entered.
void Application::EnterForeignScreen()
{
    isInForeignScreen = true;
    UpdatePause();
}

void Application::LeaveForeignScreen()
{
    isInForeignScreen = false;
    UpdatePause();
}

// The world is paused while either reason holds, so closing a foreign screen in a minimised window
// does not resume it. Nothing happens when the state stays the same. Preferences are written on
// entering the pause, not on leaving it.
void Application::UpdatePause()
{
    const bool isPaused = isInForeignScreen || isMinimised;
    if (isPaused == World::Current().IsPaused())
        return;
    World::Current().Pause(isPaused);
    if (isPaused)
        Preferences::Flush();
}

} // namespace Engine
