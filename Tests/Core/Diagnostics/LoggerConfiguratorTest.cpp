#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Diagnostics/LoggerConfiguratorService.h"
#include "Core/Logging/Logger.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern;

TEST(LoggerConfigurator, FollowsTheConfigurationFromThenOn)
{
    TestWorld world;
    TestFolders folders;
    DescribeCore(Engine::Types::Registry());
    TestFolders::Write(folders.content / "Core/config.json", "{}");
    ConfigTools::ResetConfigCache();

    const auto shown = [&world] {
        world.TakeLog();
        Log::Info("info");
        Log::Warning("warning");
        Log::Error("error");
        return world.TakeLog();
    };
    const std::vector<std::string> all{"info", "warning", "error"};
    const std::vector<std::string> problems{"warning", "error"};
    {
        FilteredLoggerConfigurator::LoggerConfiguratorService service;
        EXPECT_EQ(shown(), all);
        service.StartService();
        EXPECT_EQ(service.LoggerOutputConfig()->TypeFilter(), Severity(6));
        EXPECT_EQ(shown(), problems);
        ConfigTools::ApplyPatch(
            R"({"logger":{"releaseBuildFilterSettings":{"typeFilter":7,"outputType":"None.Such"}}})", false);
        EXPECT_EQ(shown(), all);
        ConfigTools::ApplyPatch(
            R"({"logger":{"releaseBuildFilterSettings":{"autogenerateCategories":true},
                "customCategories":[{"category":"LoggerConfigurator_FollowsTheConfigurationFromThenOn_Test","logTypeFilter":"Error"}]}})",
            false);
        EXPECT_EQ(shown(), std::vector<std::string>{"error"});
        Log::Logger().SetAlwaysShown(Severity::Info);
        EXPECT_EQ(shown(), (std::vector<std::string>{"info", "error"}));
        Log::Logger().SetAlwaysShown(Severity::None);
        service.StopService();
    }
    EXPECT_EQ(shown(), std::vector<std::string>{"error"});
    ConfigTools::ResetConfigCache();
}
