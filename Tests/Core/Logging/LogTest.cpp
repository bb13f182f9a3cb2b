#include "Core/Logging/Logger.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <memory>
#include <new>
#include <thread>

using namespace Halvern;
using FilteredLogger::CategoryConfig;

namespace {

struct Shape {
    std::string ToString() const { return "a shape"; }
};

struct FilterConfig final : FilteredLogger::ILoggerOutputConfig {
    FilterConfig(Severity filter, std::vector<CategoryConfig> categories)
        : filter(filter)
        , categories(std::move(categories))
    {
    }
    std::vector<CategoryConfig> Categories() const override { return categories; }
    Severity TypeFilter() const override { return filter; }
    const Engine::Type* OutputProviderType() const override { return &Engine::TypeOf<Shape>(); } // No output.
    bool DisableBuiltInOutput() const override { return true; }

    Severity filter;
    std::vector<CategoryConfig> categories;
};

// Stands in for the built-in output during a test.
struct Filtered {
    Filtered(Severity filter, std::vector<CategoryConfig> categories)
        : config(std::make_shared<FilterConfig>(filter, std::move(categories)))
    {
        Log::Logger().AddConfig(config);
    }
    ~Filtered() { Log::Logger().RemoveConfig(*config); }
    std::shared_ptr<FilterConfig> config;
};

thread_local int allocations = 0;

} // namespace

// The sanitizers bring their own; nothing is counted then.
#if !__has_feature(address_sanitizer) && !__has_feature(thread_sanitizer)
void* operator new(std::size_t size)
{
    allocations++;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}
#endif

namespace Halvern::UI {
struct UIService {
    static void Warn() { Log::Warning("service"); }
};
struct Hierarchy {
    static void Warn()
    {
        [] { Log::WarningFormat("{0}", "hierarchy"); }();
    }
};
} // namespace Halvern::UI

struct Door {
    static void Warn() { Log::Warning("door"); }
};

TEST(Log, FormatsValues)
{
    TestWorld world;
    Log::InfoFormat("{1} of {0}, {2}, {3}, {4}", 7, 2.5f, true, Shape(), Severity(99));
    Log::Warning([] { return std::string("built"); });
    EXPECT_EQ(world.TakeLog(), (std::vector<std::string>{"2.5 of 7, True, a shape, 99", "built"}));
}

TEST(Log, HiddenMessagesAreNeitherBuiltNorAllocated)
{
    TestWorld world;
    Filtered filtered(Severity::Error, {{"Halvern"}});
    const std::string name(100, 'x');
    const int before = allocations;
    Log::InfoFormat("{0} {1} {2} {3}", name, 1, 2.0, true);
    Log::Warning(name);
    Log::Warning([&] { return name + name; });
    EXPECT_EQ(allocations, before);
    EXPECT_TRUE(world.log.empty());
    EXPECT_FALSE(Log::CanDisplayLog(Severity::Warning));
    EXPECT_TRUE(Log::CanDisplayLog(Severity::Error));
}

TEST(Log, MostSpecificCategoryDecides)
{
    TestWorld world;
    const auto warn = [&world](std::vector<CategoryConfig> categories) {
        Filtered filtered(Severity::All, std::move(categories));
        world.TakeLog();
        UI::UIService::Warn();
        UI::Hierarchy::Warn();
        Door::Warn();
        return world.TakeLog();
    };
    using Shown = std::vector<std::string>;
    EXPECT_EQ(
        warn({{"Halvern.UI", Severity::Error}, {"Halvern.UI.UIService", Severity::All}}), (Shown{"service", "door"}));
    EXPECT_EQ(warn({{"Halvern.UI.Hierarchy.Warn", Severity::None}, {"Halvern.U", Severity::None}}),
        (Shown{"service", "door"}));
    EXPECT_EQ(warn({{"Door.Warn", Severity::None}, {"Halvern", Severity::All, 1}}), (Shown{"door"}));
    EXPECT_EQ(warn({{"Door", Severity::None}}), (Shown{"service", "hierarchy"}));

    Log::Logger().SetAutogenerateCategories(false);
    EXPECT_EQ(warn({{"Halvern", Severity::None}}).size(), 3u);
    Log::Logger().SetAutogenerateCategories(true);
}

TEST(Log, PassesPriorityAndContextOn)
{
    TestWorld world;
    const auto& hinge = Engine::SceneObject::Create("Hinge", &Engine::SceneObject::Create("Door"));
    Filtered filtered(Severity::All, {{"Log_PassesPriorityAndContextOn_Test", Severity::All, 2}});
    Log::WarningFormat({.priority = 1}, "Creaks {0}.", 1);
    Log::WarningFormat({.priority = 2, .context = &hinge}, "Creaks {0}.", 2);
    EXPECT_EQ(world.TakeLog(), std::vector<std::string>{"Creaks 2. (Door/Hinge)"});
}

TEST(Log, ConfigurationsReplaceTheBuiltInOutput)
{
    TestWorld world;
    {
        Filtered filtered(Severity::All, {{"A", Severity::None}, {"A.B"}, {"A"}});
        ASSERT_EQ(world.log.size(), 1u);
        EXPECT_TRUE(world.HasLogged("duplicate categories:\nA\nFirst"));
        Log::Logger().AddConfig(filtered.config);
        Log::Error("once");
        EXPECT_EQ(world.log,
            (std::vector{
                world.log[0], std::string("You are trying to load already loaded config."), std::string("once")}));
    }
    Log::Error("again");
    EXPECT_EQ(world.log.back(), "again");
    EXPECT_EQ(world.TakeLog().size(), 4u);
}

TEST(Log, OutputsMayChangeWhileOthersLog)
{
    TestWorld world;
    std::vector<std::jthread> writers;
    for (int i = 0; i < 4; i++)
        writers.emplace_back([] {
            for (int message = 0; message < 1000; message++)
                Log::Error("message");
        });
    for (int i = 0; i < 100; i++)
        Filtered filtered(Severity::All, {{"A"}});
    writers.clear();
    EXPECT_EQ(world.TakeLog().size(), 4000u);
}

TEST(Log, CategoriesComeFromTheFunctionsName)
{
    struct Case {
        const char* function;
        std::vector<std::string> categories;
    };
    for (const auto& [function, categories] : {
             Case{"static std::vector<std::string> Halvern::Config::ConfigTools::LoadConfig(const std::string &)",
                 {"Halvern", "Halvern.Config", "Halvern.Config.ConfigTools", "Halvern.Config.ConfigTools.LoadConfig"}},
             Case{"void Halvern::(anonymous namespace)::Pool<std::pair<int, int>>::Take(T) [T = int]",
                 {"Halvern", "Halvern.Pool", "Halvern.Pool.Take"}},
             Case{"auto Health::TakeDamage(int)::(anonymous class)::operator()(int) const", {"Health"}},
             Case{"int main()", {}},
         })
        EXPECT_EQ(FilteredLogger::CategoriesOf(function), categories) << function;
}
