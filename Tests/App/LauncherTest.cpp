/*
 * Starts the whole application through Launch, as from a command line but without a window, and
 * judges it by its exit code, its error output and what a component recorded. The runs of a test
 * share one data folder, so a later run finds what an earlier one stored there. The folder is
 * removed after the test.
 */
#include "App/Launcher.h"

#include "Engine/Base/Background.h"
#include "Engine/Base/MainThread.h"
#include "Engine/Input/Input.h"
#include "Engine/Names.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>
#include <vector>

using namespace Engine;
namespace Files = std::filesystem;

namespace {

// Global, because the recording component lives inside the application and is out of the test's
// reach once Launch has returned.
std::vector<float> recorded;

struct Recorder : Component {
    // Adds two numbers per frame, one that depends on the seed and one that depends on the input.
    void OnUpdate() override
    {
        recorded.push_back(Random::Value());
        recorded.push_back(Input::MouseMovement().x);
    }
};

struct LauncherTest : testing::Test {
    LauncherTest() { Files::create_directories(folder); }
    ~LauncherTest() override
    {
        Background::Wait(); // It may still write here.
        Files::remove_all(folder);
    }
    // The process id keeps test processes that run at the same time out of each other's folders.
    Files::path folder = Files::temp_directory_path() / ("LauncherTest" + std::to_string(getpid()));
};

} // namespace

TEST_F(LauncherTest, RefusesWhatItCannotDo)
{
    const std::string file = folder / "File";
    std::ofstream(file) << "1 key press Any";
    struct Case {
        std::vector<std::string> arguments;
        const char* reason;
    };
    // Each case needs a refusal that names its cause. A missing scene or title is answered with
    // the list of known ones, and "nan" is refused although it can be read as a floating-point
    // number.
    for (const auto& [arguments, reason] : {Case{{"--fast"}, "no option \"--fast\""}, {{"--seconds"}, "needs a value"},
             {{"--seconds", "1s"}, "\"1s\""}, {{"--seconds", "nan"}, "\"nan\""}, {{"--seed", "-1"}, "\"-1\""},
             {{"--scene", "None/Such"}, "no scene \"None/Such\""}, {{"--scene", "../Scenes/Start"}, "no scene"},
             {{"--input", folder / "Missing"}, "Missing\" cannot be read"}, {{"--input", folder}, "cannot be read"},
             {{"--scene", "None"}, " Samples/Fight, "}, {{"--title", "None"}, " Farrowind, "},
             {{"--input", file}, "Line 1"}, {{"--log", "all"}, "\"all\""},
             {{"--patch", folder / "Missing"}, "cannot be read"}, {{"--data", file}, "File\" cannot be used"}}) {
        testing::internal::CaptureStderr();
        std::vector<std::string> all = {"--headless", "--data", folder};
        // Appended after the common arguments, so in the last case "--data" appears twice and the
        // later one has to count.
        all.insert(all.end(), arguments.begin(), arguments.end());
        EXPECT_NE(Launch(all), 0) << reason;
        const std::string told = testing::internal::GetCapturedStderr();
        EXPECT_NE(told.find(reason), std::string::npos) << told;
    }
}

TEST_F(LauncherTest, SeedAndInputDecideAHeadlessRun)
{
    const std::string input = folder / "Input";
    // The temporary stream closes at the end of the statement, so the file is complete before
    // Launch reads it.
    std::ofstream(input) << "0.5 mouse by 3 0\n1 mouse by 4 0";
    const auto run = [&](const char* seed) {
        recorded.clear();
        // Launch returns only after the run, so the recorder is queued beforehand and created once
        // the main thread works off its queue.
        MainThread::Post([] { SceneObject::Create("Recorder").AddComponent<Recorder>(); });
        EXPECT_EQ(Launch({"--headless", "--seconds", "2", "--data", folder, "--seed", seed, "--input", input}), 0);
        return recorded;
    };
    const auto first = run("7");
    // Two seconds at 0.02 each make 100 frames. The recorder sees 99 of them and adds two numbers
    // in each.
    EXPECT_EQ(first.size(), 2 * 99u);
    // The second mouse movement must show in exactly one frame, neither lost nor repeated.
    EXPECT_EQ(std::count(first.begin(), first.end(), 4.0f), 1);
    EXPECT_EQ(run("7"), first);
    EXPECT_NE(run("8"), first);
}

TEST_F(LauncherTest, StopsTheServicesInTheReverseOfTheirStart)
{
    const auto run = [&](std::vector<std::string> arguments) {
        arguments.insert(arguments.end(), {"--headless", "--seconds", "0.1", "--data", folder, "--log", "info"});
        testing::internal::CaptureStderr();
        EXPECT_EQ(Launch(arguments), 0);
        std::vector<std::string> started;
        std::vector<std::string> stopped;
        std::istringstream lines(testing::internal::GetCapturedStderr());
        for (std::string line; std::getline(lines, line);) {
            if (line.find("Initialize service of type") != std::string::npos)
                started.push_back(line.substr(line.find('\'')));
            if (line.find("Deinitialize service of type") != std::string::npos)
                stopped.insert(stopped.begin(), line.substr(line.find('\'')));
        }
        EXPECT_EQ(started, stopped);
        return started.size();
    };
    // Without this, two empty lists would pass as equal.
    EXPECT_GT(run({}), 3u);
}

TEST_F(LauncherTest, APatchHoldsInLaterRunsAndDecidesWhatIsLoggedButNotWhetherTheServicesStart)
{
    // Without a frame, so that no patch from afar takes the place of this one.
    const auto tellsOfTheStart = [&](std::vector<std::string> arguments) {
        arguments.insert(
            arguments.end(), {"--headless", "--seconds", "0", "--data", folder, "--scene", "Samples/Canvas"});
        testing::internal::CaptureStderr();
        EXPECT_EQ(Launch(arguments), 0);
        return testing::internal::GetCapturedStderr().find("finished with success") != std::string::npos;
    };
    const std::string patch = folder / "Patch";
    // Besides the logging, the patch asks that the services not start by themselves, which later
    // runs must not obey.
    std::ofstream(patch) << R"({"logger":{"releaseBuildFilterSettings":{"typeFilter":7}},)"
                         << R"("servicesFacade":{"initializeCoreAutomatically":false}})";
    // Before the patch the message is missing from the output, which makes its later appearance
    // telling.
    EXPECT_FALSE(tellsOfTheStart({}));
    // Only the exit code of this run is checked, inside the lambda. What matters is that it leaves
    // the patch in the data folder.
    tellsOfTheStart({"--patch", patch});
    // No patch is given here, so the stored one is at work. The message also proves that the
    // services started.
    EXPECT_TRUE(tellsOfTheStart({}));
    // The option on the command line goes before the stored patch.
    EXPECT_FALSE(tellsOfTheStart({"--log", "warning"}));
}
