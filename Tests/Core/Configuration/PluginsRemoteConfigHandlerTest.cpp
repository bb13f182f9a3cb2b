#include "Core/Configuration/Config.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Services/Core.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IPluginsService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <string>

using namespace Halvern;

namespace {

// Ready some time after its start, as plug-ins are.
class SlowPlugins final : public CoreService<Plugins::IPluginsService>,
                          public Plugins::IConfig,
                          public Plugins::ITracking {
public:
    Engine::Event<>& Initialized() override { return initialized; }
    IConfig& Config() override { return *this; }
    // Answers for the one key under which the patch is requested; other keys have no value.
    std::optional<std::string> GetParameter(const std::string& key) const override
    {
        return key == "CORE_CONFIG_DIFF" ? std::optional(patch) : std::nullopt;
    }
    Engine::Event<>& NewConfigDownloaded() override { return newConfigDownloaded; }
    ITracking& Tracking() override { return *this; }
    void LogEvent(const std::string& name) override { events.push_back(name); }

    std::vector<std::string> events;
    std::string patch;
    Engine::Event<> initialized;
    Engine::Event<> newConfigDownloaded;

private:
    void Initialize() override { }
    void Deinitialize() override { }
};

} // namespace

TEST(PluginsRemoteConfigHandler, AppliesWhatThePluginsDownload)
{
    TestWorld world;
    TestFolders folders;
    DescribeCore(Engine::Types::Registry());
    Engine::Types ownTypes; // Found by name only.
    ownTypes.Add<SlowPlugins>("Tests.SlowPlugins").Base<Plugins::IPluginsService>().With(RequiredServices<>());
    // Asked before the file is written, so that the text below counts as a change, which the
    // service then gets as an event.
    EXPECT_TRUE(ConfigTools::IsConfigFileUnchanged());
    TestFolders::Write(folders.content / "Core/config.json",
        R"({"servicesFacade":{"servicesConfig":{"pluginsServiceType":"Tests.SlowPlugins"}},"limit":1})");

    auto* plugins = dynamic_cast<SlowPlugins*>(Core::Plugins());
    ASSERT_TRUE(plugins);
    EXPECT_EQ(plugins->events, std::vector<std::string>{"core_config_hash_mismatch"});
    // Looks the property up anew on each call, so no pointer into the tree is held across a patch.
    const auto limit = [] { return Core::Config().GetProperty("limit")->Value(); };
    EXPECT_EQ(limit(), "1");
    plugins->patch = R"({"limit":2})";
    plugins->newConfigDownloaded.Raise();
    EXPECT_EQ(limit(), "2");
    plugins->patch = "";
    plugins->newConfigDownloaded.Raise();
    EXPECT_EQ(limit(), "2");
}
