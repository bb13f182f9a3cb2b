#include "Core/Configuration/ConfigTools.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/IInputService.h"
#include "Engine/Canvas/Pointer.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <map>
#include <random>
#include <ranges>

using Halvern::ConfigTools;
using Halvern::Exceptions;

namespace {

// The patch is stored, and the next request for a service is that of a new start.
void Store(const std::string& patch)
{
    ConfigTools::ApplyPatch(patch, true);
    ConfigTools::ResetConfigCache();
}

void AwaitStart(GameWorld& world)
{
    for (int i = 0; i < 200 && Core::IsInitializing(); i++)
        world.RunFrames(1);
}

// NOLINTNEXTLINE(misc-no-recursion): as deep as the tree.
void Flatten(const Halvern::PropertyTree& tree, const std::string& path, std::map<std::string, std::string>& values)
{
    values[path + '/'] = tree.HasSequentialLayout() ? "[]" : "{}";
    for (const auto& [key, property] : tree.Properties())
        values[path + '/' + key] = property->Value();
    for (const auto& [key, below] : tree.PropertyTrees()) {
        if (key != "languageTranslationsCollection") // Large, and never patched here.
            Flatten(*below, path + '/' + key, values);
    }
}

} // namespace

TEST(PatchedStart, NoPatchKeepsTheServicesFromComingUp)
{
    for (const char* patch : {
             R"({"diagnostics":{"throwExceptions":{}}})",
             R"({"diagnostics":{"throwExceptions":[1]}})",
             R"({"diagnostics":null,"logger":null,"audio":null,"UI":null,"localization":null})",
             R"({"servicesFacade":{"initializeCoreAutomatically":null}})",
             R"({"servicesFacade":{"initializeCoreAutomatically":false}})",
             R"({"servicesFacade":{"remoteConfigHandlerTypeName":"Nothing"}})",
             R"({"servicesFacade":{"servicesConfig":{"dataServiceType":null}}})",
             R"({"servicesFacade":{"servicesConfig":{"dataServiceType":"Nothing"}}})",
             R"({"servicesFacade":{"servicesConfig":{"dataServiceType":"Halvern.Input.InputService"}}})",
             R"({"data":{"dataContainers":{"5":{},"99999999999":{}}}})",
             R"({"data":{"dataContainers":[{"dataContainerDefinitionHistory":[{"providerTypeName":"Nothing"}]}]}})",
             R"({"localization":{"defaultLanguage":"Nothing","languages":null}})",
             R"({"UI":{"preloadedWindowsPrefabsPaths":["Nothing"]}})",
         }) {
        GameWorld world;
        Store(patch);
        for (int start = 0; start < 2; start++) {
            AwaitStart(world);
            ASSERT_TRUE(Core::IsInitialized()) << patch;
            EXPECT_TRUE(Core::Data() && Core::UI() && Core::Audio() && Core::Localization()) << patch;
            EXPECT_TRUE(Exceptions::ThrowsExceptions()) << patch;
            if (start == 0) {
                Core::Deinitialize([] { Core::Initialize(); });
                world.RunFrames(5);
            }
        }
        world.TakeProblems();
    }
}

TEST(PatchedStart, OneSettingOfTheSaveChangesNothingElse)
{
    GameWorld world;
    Store(R"({"data":{"dataContainers":[{"saveBatchingDuration":5}]}})");
    world.StartServices();
    EXPECT_TRUE(ConfigTools::HasStoredPatch());
    EXPECT_EQ(world.TakeProblems(), std::vector<std::string>());
}

TEST(PatchedStart, ThrowingAndTheEventSystemCanBeSwitchedOff)
{
    GameWorld world;
    Store(R"({"inputConfig":{"createEventSystem":false}})");
    world.StartServices();
    EXPECT_FALSE(Core::Input()->HasEventSystem());
    EXPECT_FALSE(Engine::Pointer::IsEnabled());

    ConfigTools::ApplyPatch(R"({"diagnostics":{"throwExceptions":false}})", true);
    EXPECT_FALSE(Exceptions::ThrowsExceptions());
    ConfigTools::ApplyPatch("{}", true);
    EXPECT_TRUE(Exceptions::ThrowsExceptions());
}

TEST(PatchedStart, AfterAnyTwoPatchesTheConfigurationIsThatOfARestart)
{
    GameWorld world;
    const std::vector<std::vector<std::string>> places{{"UI"}, {"UI", "safeAreaMode"}, {"UI", "safeAreaMode", "x"},
        {"audio", "soundsData"}, {"audio", "soundsData", "1"}, {"audio", "soundsData", "1", "key"},
        {"audio/predefinedSounds"}, {"data"}, {"data", "dataContainers"}};
    const std::vector<std::string> values{"null", "7", "{}", R"({"x":{"y":1}})", R"([{"key":"a"},2])"};
    std::mt19937 random(1);
    for (int i = 0; i < 80; i++) {
        std::string patch = values[random() % values.size()];
        for (const std::string& key : places[random() % places.size()] | std::views::reverse)
            patch = Halvern::Format(R"({{"{0}":{1}}})", key, patch);
        ConfigTools::ApplyPatch(patch, true);
        std::map<std::string, std::string> running, restarted;
        Flatten(*ConfigTools::LoadConfig(), "", running);
        Flatten(*ConfigTools::LoadConfigFromFile(), "", restarted);
        ASSERT_TRUE(running == restarted) << i << patch;
    }
    world.TakeProblems();
    ConfigTools::ResetConfigCache();
}
