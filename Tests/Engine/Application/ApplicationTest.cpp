#include "Engine/Application/Application.h"

#include "Engine/Input/Input.h"
#include "Engine/Names.h"
#include "Engine/Store/Preferences.h"
#include "TestSupport/TestWorld.h"

#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <thread>

using namespace Engine;
namespace Files = std::filesystem;

namespace {

// Writes what it hears into the preferences, as late as a handler can.
struct Listener : Component {
    int updates = 0;
    std::string heard;
    // Lets a test act in the midst of a frame, from within the update.
    std::function<void()> onUpdate;
    void OnUpdate() override
    {
        updates++;
        if (onUpdate)
            onUpdate();
    }
    void OnApplicationPause(bool isPaused) override { Hear(isPaused ? "pause " : "resume "); }
    void OnApplicationFocus(bool hasFocus) override { Hear(hasFocus ? "focus " : "blur "); }
    void OnApplicationQuit() override { Hear("quit "); }
    void Hear(const char* what)
    {
        // Keeps the whole sequence, so that a message heard twice or in the wrong order shows in
        // the comparison.
        heard += what;
        Preferences::SetText("heard", heard);
    }
};

struct ApplicationTest : testing::Test {
    // A run that broke off may have left its folder behind, so it is cleared before the test as
    // well as after it.
    ApplicationTest() { Files::remove_all(folder); }
    ~ApplicationTest() override { Files::remove_all(folder); }

    // What the file holds, while the application still has it open.
    std::string StoredText()
    {
        // Reading a copy shows what has been written so far, not what the preferences hold only in
        // memory. They stand on the copy afterwards, so the tests call this last.
        const Files::path copy = folder / "Copy.db";
        Files::copy_file(folder / "Preferences.db", copy, Files::copy_options::overwrite_existing);
        Preferences::Open(copy);
        return Preferences::GetText("heard");
    }

    // The process id keeps test programs that run at the same time out of each other's folders.
    Files::path folder = Files::temp_directory_path() / ("ApplicationTest" + std::to_string(getpid()));
};

} // namespace

TEST_F(ApplicationTest, ForeignScreenHoldsTheGame)
{
    Application application({.isHeadless = true, .dataFolder = folder});
    TestWorld world;
    Preferences::Open(folder / "Preferences.db");
    auto& listener = SceneObject::Create("Listener").AddComponent<Listener>();
    application.RunFrame();

    int overlayCalls = 0;
    application.overlay = [&] {
        // Leaving from within the overlay's own call must work: the 50th call ends the hold during
        // the last of the 50 frames below.
        if (++overlayCalls == 50)
            application.LeaveForeignScreen();
    };
    application.EnterForeignScreen();
    // A second entry while the screen is already up must not send a second pause.
    application.EnterForeignScreen();
    EXPECT_EQ(listener.heard, "pause ");
    for (int i = 0; i < 50; i++)
        application.RunFrame();
    EXPECT_EQ(overlayCalls, 50);
    EXPECT_EQ(listener.heard, "pause resume ");
    EXPECT_EQ(listener.updates, 1);
    // Game time stands at the one frame before the pause, while real time has gone on: 0.02 + 50 *
    // 0.02 = 1.02.
    EXPECT_NEAR(Clock::Time(), 0.02, 1e-6);
    EXPECT_NEAR(Clock::RealTime(), 1.02, 1e-6);

    application.RunFrame();
    EXPECT_EQ(listener.updates, 2);
    // The second spent on the foreign screen must not arrive as one long frame.
    EXPECT_NEAR(Clock::FrameTime(), 0.02, 1e-6);
    // The record in memory already holds "resume ", so the file can only have been written at the
    // pause.
    EXPECT_EQ(StoredText(), "pause ") << "Written after the handlers of the pause had run.";
}

TEST_F(ApplicationTest, EveryWayOutRunsTheHandlersAndWrites)
{
    // The signals are raised inside an update. Their default action would end the test program on
    // the spot, so the application has to catch them and still leave in order.
    const std::function<void()> ways[] = {
        [] { std::raise(SIGTERM); },
        [] { std::raise(SIGINT); },
        [] { Application::Current().RequestQuit(); },
    };
    for (const auto& leave : ways) {
        // Every round starts without the file of the round before, or its "quit " could pass for
        // this one's.
        Files::remove_all(folder);
        Application application({.isHeadless = true, .dataFolder = folder});
        TestWorld world;
        Preferences::Open(folder / "Preferences.db");
        SceneObject::Create("Listener").AddComponent<Listener>().onUpdate = leave;
        application.Run(60);
        // The way out was taken in an update, so hardly any time may have passed when Run returns.
        EXPECT_LT(Clock::RealTime(), 1);
        EXPECT_EQ(StoredText(), "quit ");
    }
}

TEST_F(ApplicationTest, WindowTellsPauseFocusPointerAndEnd)
{
    Application application({.isHeadless = true, .drawsHeadless = true, .dataFolder = folder});
    TestWorld world;
    auto& listener = SceneObject::Create("Listener").AddComponent<Listener>();
    Input::Open();
    const Uint32 window = SDL_GetWindowID(static_cast<SDL_Window*>(Display::NativeWindow()));
    // Sends one window event and runs the frame that takes it in, so its effect can be checked
    // right after the call.
    const auto push = [&](Uint8 kind) {
        SDL_Event event{};
        event.window = {.type = SDL_WINDOWEVENT, .windowID = window, .event = kind};
        SDL_PushEvent(&event);
        application.RunFrame();
    };
    application.RunFrame();
    // The first frame may bring events from the opening of the window; they don't belong to the
    // sequence checked here.
    listener.heard.clear();
    listener.updates = 0;
    push(SDL_WINDOWEVENT_MINIMIZED);
    // A minimized window pauses the game, so even the frame that takes in the event has no update.
    EXPECT_EQ(listener.updates, 0);
    push(SDL_WINDOWEVENT_RESTORED);
    EXPECT_EQ(listener.updates, 1);
    push(SDL_WINDOWEVENT_FOCUS_LOST);
    push(SDL_WINDOWEVENT_FOCUS_GAINED);
    EXPECT_EQ(listener.heard, "pause resume blur focus ");

    Application::SimulateScreen(ScreenInfo{.width = 1920, .height = 1080});
    SDL_SetWindowSize(static_cast<SDL_Window*>(Display::NativeWindow()), 960, 540);
    SDL_Event moved{};
    moved.motion = {.type = SDL_MOUSEMOTION, .windowID = window, .x = 100, .y = 40, .xrel = 10, .yrel = 5};
    SDL_PushEvent(&moved);
    application.RunFrame();
    // The simulated screen is twice as large as the window, so the pointer scales by 2, and y
    // counts from the bottom: x is 2 * 100 = 200, y is 1080 - 2 * 40 = 1000. The movement turns
    // its y round as well.
    EXPECT_EQ(Input::MousePosition(), Vector2(200, 1000));
    EXPECT_EQ(Input::MouseMovement(), Vector2(20, -10));
    Application::SimulateScreen({});

    SDL_Event closed{.type = SDL_QUIT};
    SDL_PushEvent(&closed);
    // Run has no limit here; it returns because the close event is already waiting in the queue.
    application.Run();
    EXPECT_TRUE(listener.heard.ends_with("quit "));
}

TEST_F(ApplicationTest, ListensForTextOnlyWhileSomebodyReadsIt)
{
    Application application({.isHeadless = true, .drawsHeadless = true, .dataFolder = folder});
    TestWorld world;
    Input::Open();
    application.RunFrame();
    EXPECT_FALSE(SDL_IsTextInputActive()) << "An input method would take the letters that steer.";
    for (int frame = 0; frame < 3; frame++) {
        // Reading the text is what asks for it. The request holds for the next frame only, so it
        // has to be made anew each time.
        Input::TypedText();
        application.RunFrame();
        EXPECT_TRUE(SDL_IsTextInputActive());
    }
    application.RunFrame();
    EXPECT_FALSE(SDL_IsTextInputActive());
}

TEST_F(ApplicationTest, LanguageFollowsTheSystemsSettings)
{
    struct Case {
        const char* all;
        const char* messages;
        const char* language;
        const char* expected;
    };
    // LC_ALL goes before LC_MESSAGES, and that before LANG; an empty one counts as not set. What
    // follows a dot or an @ is dropped. "C" gives English at once, without falling back to the
    // de_DE in LANG.
    for (const auto& [all, messages, language, expected] : {Case{"", "", "de_AT.UTF-8", "de-AT"},
             {"", "fr_FR@euro", "de_DE", "fr-FR"}, {"ja_JP.UTF-8", "fr_FR", "de_DE", "ja-JP"},
             {"C.UTF-8", "", "de_DE", "en"}, {"", "", "", "en"}, {"", "", "pl", "pl"}}) {
        setenv("LC_ALL", all, 1);
        setenv("LC_MESSAGES", messages, 1);
        setenv("LANG", language, 1);
        EXPECT_EQ(Application::SystemLanguage(), expected);
    }
}

TEST_F(ApplicationTest, AddressesReachTheSystemAsTheyAre)
{
    Files::create_directories(folder);
    const Files::path opened = folder / "Opened";
    const Files::path program = folder / "xdg-open";
    // The script writes its argument under another name and then renames the file, so once
    // "Opened" exists its content is complete.
    std::ofstream(program) << "#!/bin/sh\nprintf '%s' \"$1\" > '" << opened.string() << ".new'\nmv '" << opened.string()
                           << ".new' '" << opened.string() << "'\n";
    Files::permissions(program, Files::perms::owner_all);
    // The folder comes first, so this xdg-open is found before an installed one; the system's
    // folders stay for the mv in the script.
    setenv("PATH", (folder.string() + ":/usr/bin:/bin").c_str(), 1);

    // A shell would expand or split this text at several places. It has to arrive as one argument,
    // character for character.
    const std::string address = "https://example.com/?a=$(id)&b='`;\" c";
    ASSERT_TRUE(Application::OpenAddress(address));
    // The opener runs by itself after OpenAddress has returned, so the test waits for its file,
    // for about 5 s at most.
    for (int tries = 0; tries < 500 && !Files::exists(opened); tries++)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    std::string argument;
    std::getline(std::ifstream(opened), argument);
    EXPECT_EQ(argument, address);

    // The last one shows that a scheme has to match as a whole and not just begin like a known
    // one.
    for (const char* refused : {"file:///etc/passwd", "javascript:alert(1)", "--help", "/bin/sh", "", "httpx://a"})
        EXPECT_FALSE(Application::OpenAddress(refused)) << refused;
    setenv("PATH", "/nowhere", 1);
    EXPECT_FALSE(Application::OpenAddress("MAILTO:someone@example.com")) << "No program can open it.";
}
