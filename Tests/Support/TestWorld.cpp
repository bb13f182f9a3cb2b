#include "TestSupport/TestWorld.h"

#include "Engine/Base/MainThread.h"
#include "Engine/Base/Random.h"
#include "Engine/Describe.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <utility>

using namespace Engine;

TestWorld::LogRecorder::LogRecorder(TestWorld& world)
    : before(PlainLog::SetSink([&world](PlainLog::Level level, std::string_view message) {
        world.log.emplace_back(message);
        if (level != PlainLog::Level::Info)
            world.problems.emplace_back(message);
    }))
{
}

TestWorld::LogRecorder::~LogRecorder()
{
    PlainLog::SetSink(std::move(before));
}

TestWorld::TestWorld()
{
    const std::filesystem::path source = SOURCE_FOLDER;
    Resources::SetFolders({source / "Tests/Content", source / "Content"});
    DescribeEngine(Types::Registry());
    MainThread::Adopt();
    Random::SetSeed(1);
    Preferences::Open({});
}

TestWorld::TestWorld(std::string_view scene)
    : TestWorld()
{
    Scenes::Load(scene);
}

TestWorld::~TestWorld()
{
    Preferences::Close();
}

void TestWorld::RunFrames(int count)
{
    for (int i = 0; i < count; i++)
        world.RunFrame();
}

void TestWorld::Run(std::chrono::duration<double> time)
{
    const double end = Clock::Time() + time.count() - 1e-6;
    while (Clock::Time() < end)
        world.RunFrame();
}

void TestWorld::SetFrameSeconds(double seconds)
{
    world.SetFrameClock(std::make_unique<SteppedClock>(seconds));
}

SceneObject& TestWorld::Spawn(std::string_view path, Vector3 position)
{
    const SceneObject* original = Resources::Load<SceneObject>(path);
    if (!original)
        throw std::runtime_error("There is no template \"" + std::string(path) + "\".");
    return Clone(*original, position, original->LocalRotation());
}

bool TestWorld::HasLogged(std::string_view part) const
{
    return std::any_of(
        log.begin(), log.end(), [&](const std::string& entry) { return entry.find(part) != std::string::npos; });
}
