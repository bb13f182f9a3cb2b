/*
 * Tests how log settings reach the shared logger and which lines then get through. Loaders and
 * configurations that throw on demand show that one failing part doesn't silence the rest. Further
 * tests change the settings through a loader's event or a configuration patch and compare the
 * lines shown before and after. The logger outlives the single test, so what is set on it directly
 * has to be taken back.
 */
#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Diagnostics/LoggerConfiguratorService.h"
#include "Core/Diagnostics/LoggerOutputInitializer.h"
#include "Core/Logging/ILoggerOutputConfigLoader.h"
#include "Core/Logging/Logger.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <stdexcept>

using namespace Halvern;

namespace {

struct InformationOnly final : FilteredLogger::ILoggerOutputConfig {
    std::vector<FilteredLogger::CategoryConfig> Categories() const override { return {}; }
    Severity TypeFilter() const override { return Severity::Info; }
    const Engine::Type* OutputProviderType() const override { return nullptr; }
    bool DisableBuiltInOutput() const override { return false; }
};

// Brings nothing until it is told to: it stays described for the tests that follow.
struct SecondLoader final : FilteredLogger::ILoggerOutputConfigLoader {
    SecondLoader() { Reach("constructor"); }
    // Remembers the loader only after Reach, so a Load that throws leaves last as it was. The test
    // needs last because the initializer, not the test, creates the loader.
    OutputConfig Load() override
    {
        Reach("Load");
        last = this;
        return nullptr;
    }
    bool AutogenerateCategories() const override
    {
        Reach("AutogenerateCategories");
        return config != nullptr;
    }
    Engine::Event<const OutputConfig&, const OutputConfig&>& LoggerOutputConfigChangedFrom() override
    {
        Reach("LoggerOutputConfigChangedFrom");
        return changed;
    }
    // Static like throwsIn, so that even the constructor of a loader not yet made can be told to
    // throw.
    static void Reach(std::string_view call)
    {
        if (call == throwsIn)
            throw std::runtime_error("No paper.");
    }
    // The exchange stores the new configuration and hands the old one to the event. It is done
    // before Raise runs, so a subscriber that calls AutogenerateCategories already gets the answer
    // for the new one.
    void Change(const OutputConfig& next) { changed.Raise(next, std::exchange(config, next)); }

    // Doesn't own the loader; it is usable only while the initializer keeps that loader alive.
    static inline SecondLoader* last = nullptr;
    static inline std::string throwsIn;
    OutputConfig config;
    Engine::Event<const OutputConfig&, const OutputConfig&> changed;
};

// Fails either when it is made or, if throwsAtOnce is false, at each line it is to log.
struct TornOutput final : FilteredLogger::ILoggerOutput {
    TornOutput()
    {
        if (throwsAtOnce)
            throw std::runtime_error("Torn.");
    }
    void Log(const std::string&, std::uint32_t, Severity, const Engine::SceneObject*) override
    {
        throw std::runtime_error("Torn.");
    }
    static inline bool throwsAtOnce = false;
};

// Answers only as long as it is being added.
struct TornOutputConfig final : FilteredLogger::ILoggerOutputConfig {
    std::vector<FilteredLogger::CategoryConfig> Categories() const override { return {}; }
    Severity TypeFilter() const override { return Severity::All; }
    const Engine::Type* OutputProviderType() const override
    {
        // A throw may stand in one branch of a conditional, whose type is then that of the other
        // branch.
        return isAdded ? throw std::runtime_error("Torn.") : &Engine::TypeOf<TornOutput>();
    }
    bool DisableBuiltInOutput() const override { return isAdded ? throw std::runtime_error("Torn.") : false; }
    bool isAdded = false;
};

} // namespace

TEST(LoggerOutput, OneThatThrowsKeepsNothingFromTheOthers)
{
    TestWorld world;
    DescribeCore(Engine::Types::Registry());
    Engine::Types::Registry().Add<TornOutput>("Tests.TornOutput").Base<FilteredLogger::ILoggerOutput>();
    for (const bool throwsAtOnce : {false, true}) {
        TornOutput::throwsAtOnce = throwsAtOnce;
        const auto torn = std::make_shared<TornOutputConfig>();
        const auto whole = std::make_shared<InformationOnly>();
        Log::Logger().AddConfig(torn);
        // From here on the configuration throws when asked for its output, so adding the next one,
        // logging and removing must cope with that.
        torn->isAdded = true;
        Log::Logger().AddConfig(whole);
        Log::Info("info");
        // There is one line more if the output couldn't even be constructed, since the engine's
        // log then takes its place.
        EXPECT_EQ(std::ranges::count(world.log, "info"), throwsAtOnce ? 3 : 2) << "The engine's log stands in.";
        EXPECT_TRUE(world.HasLogged("Torn."));
        Log::Logger().RemoveConfig(*torn);
        Log::Logger().RemoveConfig(*whole);
        world.TakeLog();
    }
}

TEST(LoggerOutputInitializer, FollowsEveryDescribedLoader)
{
    TestWorld world;
    TestFolders folders;
    DescribeCore(Engine::Types::Registry());
    Engine::Types::Registry().Add<SecondLoader>("Tests.SecondLoader").Base<FilteredLogger::ILoggerOutputConfigLoader>();
    TestFolders::Write(folders.content / "Core/config.json", "{}");
    ConfigTools::ResetConfigCache();
    // Empties the log first, so that the result holds just the lines of this call.
    const auto shown = [&world] {
        world.TakeLog();
        Log::Info("info");
        Log::Error("error");
        return world.TakeLog();
    };
    using Lines = std::vector<std::string>;

    FilteredLogger::LoggerOutputInitializer::Load();
    EXPECT_EQ(shown(), Lines{"error"});
    EXPECT_FALSE(Log::Logger().AutogenerateCategories());
    ASSERT_TRUE(SecondLoader::last);
    // The loader had no configuration when it was loaded. Its event alone must bring the info line
    // into the log.
    SecondLoader::last->Change(std::make_shared<InformationOnly>());
    EXPECT_EQ(shown(), (Lines{"info", "error"}));
    EXPECT_TRUE(Log::Logger().AutogenerateCategories());

    // Wherever the second loader throws, the exception is logged and the other settings still
    // apply. Loading again also drops the configuration brought by Change, so the info line is
    // gone.
    for (const char* call : {"constructor", "Load", "AutogenerateCategories", "LoggerOutputConfigChangedFrom", ""}) {
        SecondLoader::throwsIn = call;
        FilteredLogger::LoggerOutputInitializer::Load();
        EXPECT_EQ(world.HasLogged("An exception left a loader of the log's settings: No paper."), *call != '\0')
            << call;
        EXPECT_EQ(shown(), Lines{"error"}) << call;
    }

    // A broken configuration file, in contrast to a failing loader, does let its exception out of
    // Load.
    TestFolders::Write(folders.content / "Core/config.json", "{");
    ConfigTools::ResetConfigCache();
    EXPECT_ANY_THROW(FilteredLogger::LoggerOutputInitializer::Load());
    world.TakeProblems();
}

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
        // Lives in a block of its own, so that the last check runs after the service is destroyed.
        FilteredLoggerConfigurator::LoggerConfiguratorService service;
        EXPECT_EQ(shown(), all);
        service.StartService();
        EXPECT_EQ(service.LoggerOutputConfig()->TypeFilter(), Severity(6));
        EXPECT_EQ(shown(), problems);
        // The filter 6 held back the info line and 7 lets it through. An output type that doesn't
        // exist must not keep the filter from being applied.
        ConfigTools::ApplyPatch(
            R"({"logger":{"releaseBuildFilterSettings":{"typeFilter":7,"outputType":"None.Such"}}})", false);
        EXPECT_EQ(shown(), all);
        // The category is the class that GoogleTest makes from the names of this test. If the test
        // is renamed, this text must follow, or the Error filter no longer meets the lines logged
        // here.
        ConfigTools::ApplyPatch(
            R"({"logger":{"releaseBuildFilterSettings":{"autogenerateCategories":true},
                "customCategories":[{"category":"LoggerConfigurator_FollowsTheConfigurationFromThenOn_Test","logTypeFilter":"Error"}]}})",
            false);
        EXPECT_EQ(shown(), std::vector<std::string>{"error"});
        // Goes past the filter for this one severity: the info line returns while the warning
        // stays hidden.
        Log::Logger().SetAlwaysShown(Severity::Info);
        EXPECT_EQ(shown(), (std::vector<std::string>{"info", "error"}));
        Log::Logger().SetAlwaysShown(Severity::None);
        service.StopService();
    }
    // Stopping the service doesn't bring back the earlier state; the last filter stays in force.
    EXPECT_EQ(shown(), std::vector<std::string>{"error"});
    ConfigTools::ResetConfigCache();
}
