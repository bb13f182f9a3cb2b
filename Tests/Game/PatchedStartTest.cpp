/*
 * Checks that stored configuration patches, however odd, leave the game able to start and start
 * again. The long tests collect the paths of the numbers in the configuration nodes, write one
 * value to all of them in a single patch, and run the disabled test in a child process that gets
 * the patch through the environment. A set that fails is halved until single numbers are left. The
 * other tests patch within their own process and look at services, windows or the flattened
 * configuration.
 */
#include "Core/Configuration/ConfigNode.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Format.h"
#include "Core/Serialization/Json.h"
#include "Core/Serialization/JsonMarks.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/IInputService.h"
#include "Engine/Canvas/Pointer.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <map>
#include <random>
#include <ranges>
#include <span>
#include <sys/resource.h>

using Halvern::ConfigTools;
using Halvern::Exceptions;

namespace {

// The patch is stored, and the next request for a service is that of a new start.
void Store(const std::string& patch)
{
    ConfigTools::ApplyPatch(patch, true);
    ConfigTools::ResetConfigCache();
}

// Gives up quietly after 200 frames, so the callers have to assert IsInitialized themselves.
void AwaitStart(GameWorld& world)
{
    for (int i = 0; i < 200 && Core::IsInitializing(); i++)
        world.RunFrames(1);
}

// NOLINTNEXTLINE(misc-no-recursion): as deep as the tree.
void Flatten(const Halvern::PropertyTree& tree, const std::string& path, std::map<std::string, std::string>& values)
{
    // The slash at the end keeps this entry apart from a plain value of the same path. Without the
    // entry, an empty list and an empty object would compare as equal.
    values[path + '/'] = tree.HasSequentialLayout() ? "[]" : "{}";
    for (const auto& [key, property] : tree.Properties())
        values[path + '/' + key] = property->Value();
    for (const auto& [key, below] : tree.PropertyTrees()) {
        if (key != "languageTranslationsCollection") // Large, and never patched here.
            Flatten(*below, path + '/' + key, values);
    }
}

using Path = std::vector<std::string>;

// The places of all numbers in a value, or in one that its class would make where there is none.
// NOLINTNEXTLINE(misc-no-recursion): as deep as the tree.
void FindNumbers(const Engine::Type& type, void* value, const Path& path, std::vector<Path>& found)
{
    constexpr std::size_t deepest = 8; // Some classes hold others of their own.
    if (path.size() > deepest)
        return;
    const auto goOn = [&](const Engine::Type& below, void* inner, const std::string& key) {
        // Each branch extends a copy, so that neighbouring fields do not see one another's keys.
        Path longer = path;
        longer.push_back(key);
        FindNumbers(below, inner, longer, found);
    };
    switch (type.Kind()) {
    case Engine::TypeKind::Integer:
    case Engine::TypeKind::Float:
        found.push_back(path);
        break;
    case Engine::TypeKind::Record:
        for (const auto& field : type.AllFields()) {
            if (Halvern::IsInJson(*field.field))
                goOn(field.field->ValueType(), value ? field.In(value) : nullptr, field.field->Name());
        }
        break;
    case Engine::TypeKind::Pointer:
    case Engine::TypeKind::Optional:
        // A held object is searched as its dynamic type, which also finds the numbers of a derived
        // class. An empty holder is searched as its declared type without a value. The path stays
        // as it is, since a holder adds no key.
        if (const Engine::Type* dynamic = value ? type.Holder().dynamicType(value) : nullptr)
            FindNumbers(*dynamic, type.Holder().dynamicObject(value), path, found);
        else
            FindNumbers(type.Holder().heldType(), nullptr, path, found);
        break;
    case Engine::TypeKind::Sequence:
        // Runs at least once, so an empty or absent list still gives the paths of an element "0",
        // searched without a value. A list of three gives "0", "1" and "2".
        for (std::size_t i = 0; i < std::max<std::size_t>(value ? type.Sequence().size(value) : 0, 1); i++) {
            const bool exists = value && i < type.Sequence().size(value);
            goOn(type.Sequence().elementType(), exists ? type.Sequence().at(value, i) : nullptr, std::to_string(i));
        }
        break;
    default:
        break;
    }
}

std::vector<Path> AllNumbers()
{
    GameWorld world;
    const auto config = ConfigTools::LoadConfig();
    std::vector<Path> all;
    for (const Engine::Type* type : Engine::Types::Registry().Deriving(Engine::TypeOf<Halvern::ConfigNode>())) {
        const auto* mark = type->FindMark<Halvern::ConfigKeyMark>();
        // A class without this mark names no key under which a patch could reach it.
        if (!mark)
            continue;
        const std::string key(mark->key());
        void* node = type->Create();
        // Without a tree in the configuration the node stays as Create made it, and its numbers
        // are collected all the same.
        if (const auto tree = config->GetPropertyTree(key))
            Halvern::Json::DeserializeSettingsInto(*type, node, *tree);
        // The path begins with the node's key, by which the test of single modules groups the
        // numbers.
        FindNumbers(*type, node, {key}, all);
        type->Delete(node);
    }
    // What was loaded for this world must not be served to whoever asks for the configuration
    // next.
    ConfigTools::ResetConfigCache();
    return all;
}

// A node of a patch being built. With children it is written as an object and its own value is
// ignored; without them it is written as the bare value. Elements of a list become members named
// by their index, so the paths a/0 and a/1 with the value 7 give {"a":{"0":7,"1":7}}.
struct PatchPart {
    std::map<std::string, PatchPart> below;
    std::string value;

    // NOLINTNEXTLINE(misc-no-recursion): as deep as the tree.
    std::string Text() const
    {
        std::string text;
        for (const auto& [key, part] : below)
            text += Halvern::Format(R"({0}"{1}":{2})", text.empty() ? "" : ",", key, part.Text());
        return below.empty() ? value : "{" + text + "}";
    }
};

std::string PatchOf(std::span<const Path> places, const std::string& value)
{
    PatchPart patch;
    for (const Path& path : places) {
        PatchPart* part = &patch;
        // Indexing creates a missing node and finds an existing one, so paths with a common
        // beginning share their nodes.
        for (const std::string& key : path)
            part = &part->below[key];
        part->value = value;
    }
    return patch.Text();
}

constexpr const char* PatchVariable = "PATCHED_START_PATCH";

// In a process of its own, since a bad number may end it, hold it up or fill the memory.
bool StartsWith(const std::string& patch)
{
    // The link leads to the running program, so the child is the same build as its parent.
    const std::string program = std::filesystem::read_symlink("/proc/self/exe");
    // Passed through the environment, the patch needs no quoting for the shell, although it is
    // full of quotation marks.
    setenv(PatchVariable, patch.c_str(), 1);
    // The exit status alone tells the outcome, since the output is thrown away. A start that hangs
    // is ended after 120 seconds and counts as failed, because timeout then returns something
    // other than 0.
    const int result = std::system(("timeout 120 '" + program
        + "' --gtest_also_run_disabled_tests --gtest_filter=PatchedStart.DISABLED_ThreeTimesInARow > /dev/null 2>&1")
            .c_str());
    unsetenv(PatchVariable);
    return result == 0;
}

// Halves what fails, until single numbers are left.
// NOLINTNEXTLINE(misc-no-recursion): the depth grows with the logarithm of their amount.
void ExpectStartWith(std::span<const Path> numbers, const std::string& value)
{
    const std::string patch = PatchOf(numbers, value);
    // An empty set is settled before a process is started for it; its patch would be no JSON at
    // all.
    if (numbers.empty() || StartsWith(patch))
        return;
    if (numbers.size() == 1) {
        ADD_FAILURE() << "No game after " << patch;
        return;
    }
    // Five numbers are split into two and three. From two upwards both halves are smaller than the
    // whole and not empty, so the recursion ends.
    const std::size_t half = numbers.size() / 2;
    ExpectStartWith(numbers.first(half), value);
    ExpectStartWith(numbers.subspan(half), value);
}

} // namespace

// The tests below run it with a patch.
TEST(PatchedStart, DISABLED_ThreeTimesInARow)
{
    // In bytes. Allocations beyond it fail in this process, before a huge number from the patch
    // can use up the machine's memory.
    constexpr rlim_t enoughMemory = 2'000'000'000;
    const rlimit limit{enoughMemory, enoughMemory};
    setrlimit(RLIMIT_DATA, &limit);
    const char* patch = std::getenv(PatchVariable);
    // Run by hand without the variable, the test ends here.
    ASSERT_TRUE(patch);
    GameWorld world;
    Store(patch);
    Engine::Scenes::Load("Game");
    for (int start = 0; start < 3; start++) {
        Core::Initialize();
        AwaitStart(world);
        ASSERT_TRUE(Core::IsInitialized());
        EXPECT_TRUE(ConfigTools::HasStoredPatch()) << "The game could start only without the patch.";
        world.RunFrames(50);
        // Each round takes down what it started, so the second and third starts also show whether
        // a patched shutdown leaves anything behind that hinders them.
        Core::Deinitialize();
        world.RunFrames(5);
    }
    // Leaving out the first letter matches both "Exception" and "exception".
    EXPECT_FALSE(world.HasLogged("xception")) << testing::PrintToString(world.problems);
    // Other complaints about a patched number are allowed, so they are taken without being looked
    // at.
    world.TakeProblems();
}

TEST(LongPatchedStart, NoNumberKeepsTheGameFromStarting)
{
    const std::vector<Path> numbers = AllNumbers();
    // If the search found nothing, the loop below would pass without starting a single game.
    EXPECT_GT(numbers.size(), 50u);
    for (const char* value : {"0", "-3", "2000000000"})
        ExpectStartWith(numbers, value);
}

// Together they may hide what one of them does.
TEST(LongPatchedStart, NoNumberOfOneModuleKeepsTheGameFromStarting)
{
    std::map<std::string, std::vector<Path>> modules;
    for (const Path& number : AllNumbers())
        modules[number.front()].push_back(number);
    for (const auto& [module, numbers] : modules) {
        // Besides zero and a negative number these are the two ends of a 32-bit integer, 70000,
        // which is too large for 16 bits, and 1e30, which fits a float but no 64-bit integer.
        for (const char* value : {"0", "-3", "70000", "2147483647", "-2147483648", "1e30"})
            ExpectStartWith(numbers, value);
    }
}

TEST(PatchedStart, NoPatchKeepsTheServicesFromComingUp)
{
    // Covers values of the wrong kind, nulls in place of whole nodes, names of types that do not
    // exist, a registered service in the place of another, and an index too large for 32 bits.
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
            // The first two patches put an object and a list where a flag belongs, and the flag
            // has to keep its value.
            EXPECT_TRUE(Exceptions::ThrowsExceptions()) << patch;
            if (start == 0) {
                // The second start is asked for in the callback of the shutdown, so it follows
                // directly on its end.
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
    // Names one field of the first container only. The others have to keep their configured
    // values, or the start would report problems.
    Store(R"({"data":{"dataContainers":[{"saveBatchingDuration":5}]}})");
    world.StartServices();
    EXPECT_TRUE(ConfigTools::HasStoredPatch());
    EXPECT_EQ(world.TakeProblems(), std::vector<std::string>());
}

TEST(PatchedStart, TheLoadingCoverComesFromACanvasThatIsSwitchedOff)
{
    ScreenWorld world;
    Store(R"({"UI":{"useCanvasHierarchy":true,"disableInactiveCanvas":true}})");
    world.Start();
    EXPECT_TRUE(GameManager::HasPlayBegun());
    EXPECT_TRUE(world.Window<GameplayWindow>().IsVisible());
}

TEST(PatchedStart, ThrowingAndTheEventSystemCanBeSwitchedOff)
{
    GameWorld world;
    Store(R"({"inputConfig":{"createEventSystem":false}})");
    world.StartServices();
    EXPECT_FALSE(Core::Input()->HasEventSystem());
    EXPECT_FALSE(Engine::Pointer::IsEnabled());

    // Applied to the running game without dropping the cache, so it has to take effect at once.
    ConfigTools::ApplyPatch(R"({"diagnostics":{"throwExceptions":false}})", true);
    EXPECT_FALSE(Exceptions::ThrowsExceptions());
    // A new patch replaces the one before instead of adding to it, so an empty one brings the
    // configured value back.
    ConfigTools::ApplyPatch("{}", true);
    EXPECT_TRUE(Exceptions::ThrowsExceptions());
}

TEST(PatchedStart, AfterAnyTwoPatchesTheConfigurationIsThatOfARestart)
{
    GameWorld world;
    // The places lie inside one another on purpose: one patch may put a plain value where the next
    // one goes deeper, as with "UI" and "UI", "safeAreaMode".
    const std::vector<std::vector<std::string>> places{{"UI"}, {"UI", "safeAreaMode"}, {"UI", "safeAreaMode", "x"},
        {"audio", "soundsData"}, {"audio", "soundsData", "1"}, {"audio", "soundsData", "1", "key"},
        {"audio/predefinedSounds"}, {"data"}, {"data", "dataContainers"}};
    const std::vector<std::string> values{"null", "7", "{}", R"({"x":{"y":1}})", R"([{"key":"a"},2])"};
    // The seed is fixed and the generator's sequence is laid down by the standard, so each run
    // tries the same 80 patches.
    std::mt19937 random(1);
    for (int i = 0; i < 80; i++) {
        std::string patch = values[random() % values.size()];
        // Wraps from the innermost key outwards: 7 at "UI", "safeAreaMode" becomes
        // {"safeAreaMode":7} and then {"UI":{"safeAreaMode":7}}.
        for (const std::string& key : places[random() % places.size()] | std::views::reverse)
            patch = Halvern::Format(R"({{"{0}":{1}}})", key, patch);
        ConfigTools::ApplyPatch(patch, true);
        std::map<std::string, std::string> running, restarted;
        // The cache is not dropped between rounds, so this side has lived through all patches so
        // far, while the other is built anew as at a restart. A trace of an earlier patch shows up
        // as a difference.
        Flatten(*ConfigTools::LoadConfig(), "", running);
        Flatten(*ConfigTools::LoadConfigFromFile(), "", restarted);
        ASSERT_TRUE(running == restarted) << i << patch;
    }
    world.TakeProblems();
    ConfigTools::ResetConfigCache();
}
