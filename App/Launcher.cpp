/*
 * Turns the command line into one run of the game. Launch reads the options and then either prints
 * the help or calls Play, which checks them, sets up the application, the world and the services
 * in that order, loads a scene and runs it. Whatever goes wrong on the way is thrown as an
 * exception; Launch prints its message and returns 1.
 */
#include "App/Launcher.h"

#include "App/Modules.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Configuration/SettingsCheck.h"
#include "Core/Diagnostics/LoggerOutputInitializer.h"
#include "Core/Logging/Logger.h"
#include "Core/Services/Core.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Base/Random.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Playback.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Screenshot.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/World/ChangeSceneStartingPosition.h"
#include "Game/Town/Shell/World/MultiProjectTypeConfig.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>
#include <memory>
#include <optional>
#include <random>
#include <stdexcept>
#include <system_error>

namespace {

namespace Files = std::filesystem;
using namespace Engine;

// What the command line asked for. An empty string or optional means that the option was not
// given; Play then fills in the title, the scene and the data folder itself.
struct Options {
    ApplicationOptions application;
    std::optional<double> seconds;
    std::string scene; // Empty: the title's.
    std::string title;
    std::optional<std::uint64_t> seed;
    std::string screenshot;
    std::string input;
    std::string patch;
    std::optional<ScreenInfo> screen;
    int notch = 0;
    std::optional<PlainLog::Level> logLevel; // None: the configuration decides.
    bool isHelpWanted = false;
};

template<class T>
T Number(const std::string& text)
{
    T number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text has to be a number: "12x" stops before the x, and an empty text gives an
    // error. The last test is negated so that it refuses "nan" as well as "-1", because every
    // comparison with NaN is false.
    if (error != std::errc() || end != text.data() + text.size() || !(number >= 0))
        throw std::runtime_error(fmt::format("\"{}\" is not a number from 0 up.", text));
    return number;
}

PlainLog::Level LogLevel(const std::string& name)
{
    // The names have to match exactly, so "Info" is refused.
    for (const auto& [known, level] : {std::pair{"info", PlainLog::Level::Info}, {"warning", PlainLog::Level::Warning},
             {"error", PlainLog::Level::Error}}) {
        if (name == known)
            return level;
    }
    throw std::runtime_error(fmt::format("\"{}\" is not info, warning or error.", name));
}

ScreenInfo ScreenOf(const std::string& size)
{
    constexpr int longestSide = 8192;
    const std::size_t cross = size.find('x');
    const int width = Number<int>(size.substr(0, cross));
    // Without an x, the width is read from the whole text and the height becomes 0, which the
    // check below refuses. "1200x540" gives 1200 and 540.
    const int height = cross == std::string::npos ? 0 : Number<int>(size.substr(cross + 1));
    if (std::min(width, height) < 1 || std::max(width, height) > longestSide)
        throw std::runtime_error(fmt::format("\"{}\" is not a size such as 1200x540.", size));
    return {width, height};
}

// Lays the notch at the left of a wide or square screen and at the top of an upright one. A notch
// of 60 leaves {60, 0, 1140, 540} of 1200x540, and {0, 0, 540, 1140} of 540x1200, where y grows
// upwards. It has to be less than half of the longer side.
void SimulateScreen(ScreenInfo screen, int notch)
{
    if (notch >= std::max(screen.width, screen.height) / 2)
        throw std::runtime_error("The notch is too deep for the screen.");
    const Vector2 size{static_cast<float>(screen.width), static_cast<float>(screen.height)};
    const auto depth = static_cast<float>(notch);
    screen.safeArea = size.y > size.x ? Rect{0, 0, size.x, size.y - depth} : Rect{depth, 0, size.x - depth, size.y};
    Display::SimulateScreen(screen);
}

// One row of the table that both Read and PrintHelp work from, so a new option needs only a new
// row. The setter is a plain function pointer, so its lambda cannot capture anything.
struct Option {
    const char* name;
    const char* value; // What stands after the name; none for a switch.
    const char* help;
    void (*set)(Options& options, const std::string& value);
};

constexpr Option allOptions[] = {
    {"--headless", nullptr, "no window; the clock is stepped, as fast as the machine can",
        [](Options& options, const std::string&) { options.application.isHeadless = true; }},
    {"--seconds", "N", "leave after so many seconds of the game's clock",
        [](Options& options, const std::string& value) { options.seconds = Number<double>(value); }},
    {"--scene", "NAME", "a file below Content/Scenes to begin with, in place of the title's game",
        [](Options& options, const std::string& value) { options.scene = value; }},
    {"--title", "NAME", "the title to play: Brevantor, Farrowind or Glenmorvy",
        [](Options& options, const std::string& value) { options.title = value; }},
    {"--screen", "WxH", "draw for a screen of so many pixels, such as a phone's 1200x540",
        [](Options& options, const std::string& value) { options.screen = ScreenOf(value); }},
    {"--notch", "N", "so many pixels at the left are unsafe; at the top of an upright screen",
        [](Options& options, const std::string& value) { options.notch = Number<int>(value); }},
    {"--seed", "N", "of all randomness",
        [](Options& options, const std::string& value) { options.seed = Number<std::uint64_t>(value); }},
    {"--data", "DIR", "where the player's files and preferences lie; without it a sample begins afresh",
        [](Options& options, const std::string& value) { options.application.dataFolder = value; }},
    {"--screenshot", "FILE", "save the last frame as PNG",
        [](Options& options, const std::string& value) { options.screenshot = value; }},
    {"--input", "FILE", "play back input, see below",
        [](Options& options, const std::string& value) { options.input = value; }},
    {"--patch", "FILE", "change the configuration, in later runs too",
        [](Options& options, const std::string& value) { options.patch = value; }},
    {"--log", "LEVEL", "what is told on the standard error output: info, warning or error",
        [](Options& options, const std::string& value) { options.logLevel = LogLevel(value); }},
    {"--help", nullptr, "this text", [](Options& options, const std::string&) { options.isHelpWanted = true; }},
};

Options Read(const std::vector<std::string>& arguments)
{
    Options options;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const auto* option = std::find_if(
            std::begin(allOptions), std::end(allOptions), [&](const Option& known) { return known.name == *argument; });
        if (option == std::end(allOptions))
            throw std::runtime_error(fmt::format("There is no option \"{}\". --help lists them all.", *argument));
        if (option->value && std::next(argument) == arguments.end())
            throw std::runtime_error(fmt::format("{} needs a value: {}.", option->name, option->value));
        // Steps onto the value, which the check above has shown to exist; the loop then steps past
        // it. A value is taken as it stands, even if it looks like an option: "--scene --headless"
        // asks for a scene named "--headless". If an option is repeated, the last one counts.
        option->set(options, option->value ? *++argument : std::string());
    }
    return options;
}

void PrintHelp()
{
    fmt::print("town [OPTIONS]\n\n");
    // Name and value are joined first and then padded to 18 characters, so that the help texts
    // line up: "--seconds N" has 11 and gets 7 spaces more.
    for (const Option& option : allOptions)
        fmt::print("  {:<18} {}\n", fmt::format("{} {}", option.name, option.value ? option.value : ""), option.help);
    fmt::print("\n{}", InputPlayback::Help);
}

Files::path UsualDataFolder()
{
    // A relative path in this variable is ignored, and HOME is tried instead.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/')
        return Files::path(data) / "town";
    if (const char* home = std::getenv("HOME"); home && *home)
        return Files::path(home) / ".local/share/town";
    throw std::runtime_error("There is no folder for the player's files: HOME is not set. Use --data DIR.");
}

std::string ReadFile(const std::string& name)
{
    std::ifstream file(name);
    // On Linux a directory can be opened as a stream too, and would read as an empty file; the
    // second test refuses it.
    if (!file || !Files::is_regular_file(name))
        throw std::runtime_error(fmt::format("The file \"{}\" cannot be read.", name));
    return {std::istreambuf_iterator<char>(file), {}};
}

// The game stands still already; further frames pass only for services that need them to end.
void StopServices()
{
    // Seconds of real time, not of the game's clock, which may be stepped far faster. A service
    // that does not end holds up the exit no longer than this, apart from the frame then running.
    constexpr double patience = 5;
    if (!Core::GetService<Halvern::ICoreService>())
        return;
    Core::ShutDown();
    World::Current().RunHeldFrame();
    for (const double end = Clock::RealTime() + patience; Core::IsShuttingDown() && Clock::RealTime() < end;)
        World::Current().RunFrame();
}

std::string SceneNames()
{
    std::vector<std::string> names = Resources::List("Scenes", ".json");
    for (std::string& name : names)
        name.erase(0, name.find('/') + 1);
    // By now each name is cut after its first slash: "Scenes/Samples/Stage" becomes
    // "Samples/Stage", as --scene expects it. A name without a slash stays whole, since npos + 1
    // is 0.
    return fmt::format("{}", fmt::join(names, ", "));
}

// Takes its own copy of the options, because it fills in what was left out. The order of the steps
// matters, as the later ones rely on what the earlier ones set up.
void Play(Options options)
{
    MainThread::Adopt();
    DescribeModules(Types::Registry());
    Random::SetSeed(options.seed ? *options.seed : std::random_device()());
    // Has to come before the checks below, which look up scenes among the resources.
    Resources::SetFolders({CONTENT_FOLDER});
    if (options.title.empty())
        options.title = MultiProjectTypeConfig::BuildTitleName();
    // Checked before the title becomes the name of a data folder, so that a misspelt one leaves no
    // folder behind.
    if (!MultiProjectTypeConfig::IsTitleName(options.title))
        throw std::runtime_error(
            fmt::format("There is no title \"{}\". There are: Brevantor, Farrowind, Glenmorvy.", options.title));
    if (!options.scene.empty() && !Scenes::Exists(options.scene))
        throw std::runtime_error(fmt::format("There is no scene \"{}\". There are: {}.", options.scene, SceneNames()));

    options.application.contentFolder = CONTENT_FOLDER;
    // A headless run draws only if a picture is wanted at its end.
    options.application.drawsHeadless = !options.screenshot.empty();
    // Or a house knocked down in a sample would be gone for good, and from the player's own game too.
    const bool isFreshSample = options.application.dataFolder.empty() && options.scene.starts_with("Samples/");
    // Comes after isFreshSample, which has to see whether the folder was left out. Farrowind's own
    // game uses "town/Farrowind", a sample scene "town/Samples". With --data, the given folder is
    // used and its preferences are kept, for samples too.
    if (options.application.dataFolder.empty())
        options.application.dataFolder = UsualDataFolder() / (isFreshSample ? "Samples" : options.title);
    std::error_code error;
    // The error code is asked and not the result, which is false also if the folder exists
    // already.
    if (Files::create_directories(options.application.dataFolder, error); error)
        throw std::runtime_error(fmt::format(
            "The folder \"{}\" cannot be used: {}.", options.application.dataFolder.string(), error.message()));

    // Both files are read before the application is set up, so a wrong name ends the run early.
    const auto input = options.input.empty() ? std::string() : ReadFile(options.input);
    const auto patch = options.patch.empty() ? std::string() : ReadFile(options.patch);
    PlainLog::SetLevel(options.logLevel.value_or(PlainLog::Level::Warning));
    const bool isInfoAskedFor = options.logLevel == PlainLog::Level::Info; // The configuration may hide it.
    Halvern::Log::Logger().SetAlwaysShown(isInfoAskedFor ? Halvern::Severity::Info : Halvern::Severity::None);
    Application application(options.application);
    // Comes after the application has been given the samples' folder, so that it is their
    // preferences that are deleted.
    if (isFreshSample)
        Preferences::DeleteAll();
    // With a notch alone, the screen keeps its present size.
    if (options.screen || options.notch > 0)
        SimulateScreen(options.screen.value_or(Display::Screen()), options.notch);
    // Declared after the application and therefore destroyed before it, also when an exception
    // ends the run. The first branch names the interface's pointer type, since the two clocks'
    // pointers have no common type of their own.
    World world(options.application.isHeadless ? std::unique_ptr<IFrameClock>(std::make_unique<SteppedClock>())
                                               : std::make_unique<SystemClock>());
    MultiProjectTypeConfig::ChooseTitle(options.title);
    // The game's scene depends on the title, so it is asked for only after the title is chosen.
    if (options.scene.empty())
        options.scene = MultiProjectTypeConfig::GameScene();
    const InputPlayback playback(input);
    Core::StartWithFirstScene();
    Halvern::FilteredLogger::LoggerOutputInitializer::Load();
    // The start was kept to warnings. From here on, unless --log was given, the configuration
    // decides, so the plain log must hold nothing back.
    if (!options.logLevel)
        PlainLog::SetLevel(PlainLog::Level::Info);
    Halvern::CheckSettings();
    if (!patch.empty()) // Some settings are read only as the services start.
        Halvern::ConfigTools::ApplyPatch(patch, true);
    // The earlier check covers only a scene that was named. This one also catches a missing scene
    // of the title and a file that exists but cannot be loaded.
    if (!Scenes::Load(options.scene))
        throw std::runtime_error(fmt::format("The scene \"{}\" cannot be read.", options.scene));
    // A scene without a camera is only warned of, and the run goes on. The first case is told
    // apart by its starting position; in the second, a canvas counts as something to see.
    if (!Camera::Main() && Scenes::FindFirst<ChangeSceneStartingPosition>())
        Halvern::Log::Warning(
            fmt::format("\"{}\" is a world without a camera. Leave --scene out: the game loads it.", options.scene));
    else if (!Camera::Main() && !Scenes::FindFirst<Canvas>())
        Halvern::Log::Warning(
            fmt::format("\"{}\" shows nothing, since it has no camera. The template \"Samples/Stage\" "
                        "brings one, with a player and the sun.",
                options.scene));

    application.Run(options.seconds);
    // The picture is saved before the services stop, since stopping them runs further frames.
    if (!options.screenshot.empty() && !SavePicture(options.screenshot))
        throw std::runtime_error("The picture was not saved.");
    StopServices();
}

} // namespace

int Launch(const std::vector<std::string>& arguments)
{
    // Turns each standard exception into a message and exit code 1. Success and the help both give
    // 0.
    try {
        const Options options = Read(arguments);
        options.isHelpWanted ? PrintHelp() : Play(options);
        return 0;
    } catch (const std::exception& problem) {
        std::fputs(fmt::format("town: {}\n", problem.what()).c_str(), stderr); // Does not throw on a full disk.
        return 1;
    }
}
