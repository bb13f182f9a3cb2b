/*
 * Sets up the engine for one test, drives it frame by frame and judges what was logged. The
 * recorder is a member declared before the world, so it hears the world's making and its end, and
 * only then restores the old sink and judges the problems. Entries above the level Info go into
 * both log and problems; the methods that take problems decide what is left for that judgement.
 */
#include "TestSupport/TestWorld.h"

#include "Engine/Base/MainThread.h"
#include "Engine/Base/Random.h"
#include "Engine/Describe.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <memory>
#include <stdexcept>
#include <utility>

using namespace Engine;

TestWorld::LogRecorder::LogRecorder(TestWorld& world)
    : world(world)
    , before(PlainLog::SetSink([&world](PlainLog::Level level, std::string_view message) {
        world.log.emplace_back(message);
        if (level != PlainLog::Level::Info)
            world.problems.emplace_back(message);
    }))
{
}

TestWorld::LogRecorder::~LogRecorder()
{
    // The old sink returns first, so nothing logged from here on reaches a world that is being
    // destroyed.
    PlainLog::SetSink(std::move(before));
    world.JudgeProblems();
}

TestWorld::TestWorld()
{
    const std::filesystem::path source = SOURCE_FOLDER;
    Resources::SetFolders({source / "Tests/Content", source / "Content"});
    DescribeEngine(Types::Registry());
    MainThread::Adopt();
    Random::SetSeed(1);
    setenv("LC_ALL", "C.UTF-8", 1); // The game starts in the language of the system.
    Preferences::Open({});
}

TestWorld::TestWorld(std::string_view scene)
    : TestWorld()
{
    Scenes::Load(scene);
}

TestWorld::~TestWorld()
{
    End();
}

// May run twice, once from a derived destructor and again from this class's own; the second reset
// finds no world and does nothing. The objects go while the preferences are still open.
void TestWorld::End()
{
    world.reset();
    Preferences::Close();
}

void TestWorld::RunFrames(int count)
{
    for (int i = 0; i < count; i++)
        world->RunFrame();
}

void TestWorld::Run(std::chrono::duration<double> time)
{
    constexpr double tolerance = 1e-6; // Sums of frame times are not exact.
    // With frames of 0.02 s, 0.1 s takes five frames. The rest may then be a tiny positive number,
    // which without the tolerance would cost a sixth.
    for (double left = time.count(); left > tolerance;) {
        const double gameTime = Clock::Time();
        const double realTime = Clock::RealTime();
        world->RunFrame();
        // Counts game time if it moved in this frame, otherwise real time, so the loop also ends
        // while the game is paused.
        left -= Clock::Time() > gameTime ? Clock::Time() - gameTime : Clock::RealTime() - realTime;
    }
}

void TestWorld::SetFrameSeconds(double seconds)
{
    world->SetFrameClock(std::make_unique<SteppedClock>(seconds));
}

SceneObject& TestWorld::Spawn(std::string_view path, Vector3 position)
{
    const SceneObject* original = Resources::Load<SceneObject>(path);
    if (!original)
        throw std::runtime_error("There is no template \"" + std::string(path) + "\".");
    // The position replaces the template's own, while its rotation is kept.
    return Clone(*original, position, original->LocalRotation());
}

bool TestWorld::HasLogged(std::string_view part)
{
    const auto holdsPart = [&](const std::string& entry) { return entry.find(part) != std::string::npos; };
    // Only the problems are taken. The log keeps its entries, so the same question gets the same
    // answer again.
    std::erase_if(problems, holdsPart);
    return std::ranges::any_of(log, holdsPart);
}

void TestWorld::ExpectProblem(std::string part)
{
    expectedProblems.push_back(std::move(part));
}

std::vector<std::string> TestWorld::TakeLog()
{
    problems.clear();
    return std::exchange(log, {});
}

// Leaves the log as it is, so HasLogged still finds these entries.
std::vector<std::string> TestWorld::TakeProblems()
{
    return std::exchange(problems, {});
}

void TestWorld::JudgeProblems()
{
    // Expectations are looked up in this copy because the loop erases from problems. When "A" and
    // "B" are both expected and one entry holds both, the second still finds it. Entries taken
    // earlier, by HasLogged for instance, no longer fulfil an expectation.
    const std::vector<std::string> untaken = problems;
    for (const std::string& part : expectedProblems) {
        const auto holdsPart = [&](const std::string& entry) { return entry.find(part) != std::string::npos; };
        if (std::ranges::none_of(untaken, holdsPart))
            ADD_FAILURE() << "An expected problem was not logged: " << part;
        std::erase_if(problems, holdsPart);
    }
    if (problems.empty())
        return;
    // A fault in an update comes again in every frame.
    std::map<std::string, int> counts;
    for (const std::string& problem : problems)
        counts[problem]++;
    std::string report;
    for (const std::string& problem : problems) {
        // Setting the count to 0 reports each text once, in the order of first appearance: "fall",
        // "burn", "fall" gives "2 x fall" and then "1 x burn".
        if (const int count = std::exchange(counts[problem], 0))
            report += "\n  " + std::to_string(count) + " x " + problem;
    }
    ADD_FAILURE() << "Problems were logged that the test has neither taken nor expected:" << report;
}
