/*
 * Brings the core and platform services up for one test and runs their first frames. The
 * constructor fills the type registry; the test may then set EarlyService::task or provide
 * plug-ins, and Start writes the configuration and initializes the core. Such preparations have to
 * come before Start if they are to matter while the services start. Calls to recorded plug-in
 * methods gather in a list for the test to read.
 */
#pragma once

#include "Core/Configuration/Config.h"
#include "Core/Describe.h"
#include "Core/Logging/Logger.h"
#include "Core/Services/Core.h"
#include "Engine/Base/Background.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Names.h"
#include "Engine/StandIns/StandInScreen.h"
#include "Engine/Types/Types.h"
#include "Platform/Describe.h"
#include "TestAnalytics.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

using namespace std::chrono_literals;
namespace Bridge = Engine::Bridge;

// Starts before the platform's services, and does what the test wants done then.
class EarlyService final : public Halvern::CoreService<> {
public:
    // Static, so it would carry over into the next test; the destructor of PlatformRun empties it.
    static inline std::function<void()> task;

private:
    void Initialize() override
    {
        if (task)
            task();
    }
    void Deinitialize() override { }
};

// The platform's services over the desktop's stand-ins, or over plug-ins of the test.
class PlatformRun : public testing::Test {
protected:
    PlatformRun()
    {
        Halvern::DescribeCore(Engine::Types::Registry());
        Engine::Types::Registry()
            .Add<EarlyService>("Tests.EarlyService")
            .Base<Halvern::ICoreService>()
            .With(Halvern::RequiredServices<>());
        Halvern::DescribePlatform(Engine::Types::Registry());
        TestAnalytics::Describe();
        Halvern::Log::Logger().SetAlwaysShown(Halvern::Severity::Info);
    }
    ~PlatformRun() override
    {
        EarlyService::task = {};
        // Waits while the recorded calls, the world and the folders still exist, as members are
        // destroyed after this body has ended.
        Engine::Background::Wait();
        Halvern::Log::Logger().SetAlwaysShown(Halvern::Severity::None);
    }

    // With this configuration.
    void Start(const std::string& config)
    {
        TestFolders::Write(folders.content / "Core/config.json", config);
        Core::Initialize();
        // Gives the start at most 50 frames. If that is not enough, the exception below ends the
        // test and names the problems, instead of letting it go on without services.
        for (int i = 0; i < 50 && !Core::IsInitialized(); i++)
            world.RunFrames(1);
        if (!Core::IsInitialized())
            throw std::runtime_error("The services have not started: " + testing::PrintToString(world.problems));
        world.RunFrames(2);
    }

    // Notes every call to these methods of a plug-in's class, and answers with nothing.
    void Record(const std::string& className, const std::vector<std::string>& methods)
    {
        std::map<std::string, Bridge::Object::Method> recording;
        for (const std::string& method : methods)
            recording[method] = Recorder(method);
        Bridge::Provide(std::make_shared<Bridge::Object>(className, std::move(recording)));
    }
    Bridge::Object::Method Recorder(const std::string& method)
    {
        // Copies the name, since the closure outlives the parameter, but holds a bare this, so it
        // must not be called once the fixture is gone.
        return [this, method](Bridge::Arguments arguments) {
            calls.push_back({method, {arguments.begin(), arguments.end()}});
            return Bridge::Value();
        };
    }

    struct Call {
        std::string method;
        std::vector<Bridge::Value> arguments;
    };
    std::vector<Call> calls;
    TestWorld world;
    TestFolders folders;
};
