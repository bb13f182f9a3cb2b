/*
 * Looks types up by names in several forms: current and former ones, with or without a module, and
 * nested in generic names. It also lists and creates the classes behind a base. The fixture
 * registers a small family around Tool, in which Saw has two former names, so the tests can tell a
 * plain lookup from one that knows the former names too.
 */
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Describe.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Trees/SmartProperty.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern;
using Utility::ReflectionUtility;

namespace {

struct Tool {
    virtual void Use() = 0;
    virtual ~Tool() = default;
};
struct Hammer : Tool {
    void Use() override { }
};
struct Saw : Tool {
    void Use() override { }
};

struct ReflectionUtilityTest : testing::Test {
    ReflectionUtilityTest()
    {
        Engine::Types& types = Engine::Types::Registry();
        types.SetModule("Tools");
        types.Add<Tool>("Tests.Tool").Interface();
        // One former name includes a module and the other does not, and a search has to give it in
        // the same form: Tests.Blade without OldTools finds nothing.
        types.Add<Saw>("Tests.Saw")
            .Base<Tool>()
            .FormerlyKnownAs("Tests.Blade, OldTools")
            .FormerlyKnownAs("Tests.Cutter");
        types.Add<Hammer>("Tests.Hammer").Base<Tool>();
        DescribeCore(types);
    }
    TestWorld world;
};

} // namespace

TEST_F(ReflectionUtilityTest, FindsTypesByAllTheirNames)
{
    const Engine::Type* saw = &Engine::TypeOf<Saw>();
    EXPECT_EQ(ReflectionUtility::GetType("Tests.Saw"), saw);
    // The module must match, while version, culture and key are passed over.
    EXPECT_EQ(
        ReflectionUtility::GetType("Tests.Saw, Tools, Version=1.0.0.0, Culture=neutral, PublicKeyToken=null"), saw);
    EXPECT_EQ(ReflectionUtility::GetType("Tests.Saw, Garage"), nullptr);
    EXPECT_EQ(ReflectionUtility::GetType("Tests.Cutter"), nullptr);
    EXPECT_EQ(ReflectionUtility::GetTypeIncludingFormerNames("Tests.Cutter"), saw);
    EXPECT_EQ(ReflectionUtility::GetTypeIncludingFormerNames("Tests.Blade, OldTools"), saw);
    EXPECT_EQ(ReflectionUtility::GetTypeIncludingFormerNames("Tests.Blade"), nullptr);
    EXPECT_EQ(ReflectionUtility::GetTypeIncludingFormerNames(""), nullptr);

    for (const auto& [former, current] : {std::pair{"Halvern.Data.Container", "Halvern.PropertyTree"},
             {"Halvern.Data.ISmartProperty", "Halvern.ISmartProperty"},
             {"Halvern.Vantor.StagehandHost", "Halvern.Vantor.StagehandHostService"},
             {"FilteredLoggerConfigurator.LoggerConfigurator",
                 "Halvern.FilteredLoggerConfigurator.LoggerConfiguratorService"}}) {
        const Engine::Type* type = ReflectionUtility::GetTypeIncludingFormerNames(former);
        EXPECT_TRUE(type && type->FullName() == current) << former;
    }
}

TEST_F(ReflectionUtilityTest, FindsFormerNamesInsideGenericOnes)
{
    const auto find = ReflectionUtility::GetTypeIncludingFormerNames;
    const Engine::Type* saws = &Engine::TypeOf<std::vector<Saw>>();
    EXPECT_EQ(find("List`1[[Tests.Saw, Tools]], Vantor"), saws);
    EXPECT_EQ(find("List`1[[Tests.Blade, OldTools]], Vantor"), saws);
    EXPECT_EQ(find("Tests.Saw[], Tools"), saws);
    EXPECT_EQ(find("Tests.Blade[], OldTools"), saws);
    EXPECT_EQ(find("Halvern.SmartProperty`1[[Float, Vantor]], Core"), &Engine::TypeOf<SmartProperty<float>>());
    // The type is found although its name is written with Core elsewhere and not with Game.
    EXPECT_EQ(find("Halvern.SmartProperty`1[[Float, Vantor]], Game"), &Engine::TypeOf<SmartProperty<float>>());

    // Here the inner name lacks a module, which generic names need, so the search ends with a
    // message.
    EXPECT_EQ(find("List`1[[Tests.Axe]]"), nullptr);
    EXPECT_TRUE(world.HasLogged("Generic types names are required to have assembly name specified"));
}

TEST_F(ReflectionUtilityTest, KeepsTheFirstMeaningOfAFormerName)
{
    // Repeating the same pair is silent. Giving Tests.Mallet to another type is refused with one
    // message, and Hammer keeps the name.
    ReflectionUtility::AddFormerTypeName("Tests.Hammer", "Tests.Mallet");
    ReflectionUtility::AddFormerTypeName("Tests.Hammer", "Tests.Mallet");
    EXPECT_TRUE(world.log.empty());
    ReflectionUtility::AddFormerTypeName("Tests.Saw", "Tests.Mallet");
    EXPECT_EQ(world.TakeLog().size(), 1u);
    EXPECT_EQ(ReflectionUtility::GetTypeIncludingFormerNames("Tests.Mallet"), &Engine::TypeOf<Hammer>());
}

TEST_F(ReflectionUtilityTest, ListsAndMakesWhatImplementsAType)
{
    // Tool is left out by default. The order is that of registration, Saw before Hammer, and not
    // of the alphabet.
    EXPECT_EQ(ReflectionUtility::GetInheritingTypes<Tool>(),
        (std::vector{&Engine::TypeOf<Saw>(), &Engine::TypeOf<Hammer>()}));
    // Tool needs the three switches because it is abstract, an interface and the base itself.
    // Excluding what derives from Saw also removes Saw.
    EXPECT_EQ(ReflectionUtility::GetInheritingTypes(Engine::TypeOf<Tool>(),
                  {.includeAbstract = true,
                      .includeInterfaces = true,
                      .includeBaseType = true,
                      .module = "Tools",
                      .excludingDerivingFrom = {&Engine::TypeOf<Saw>()}}),
        (std::vector{&Engine::TypeOf<Tool>(), &Engine::TypeOf<Hammer>()}));
    const auto tool = ReflectionUtility::CreateInstance<Tool>("Tests.Cutter");
    EXPECT_TRUE(dynamic_cast<Saw*>(tool.get()));
    // An interface, a type that is no Tool and an unknown name give null alike, without an
    // exception.
    EXPECT_FALSE(ReflectionUtility::CreateInstance<Tool>("Tests.Tool"));
    EXPECT_FALSE(ReflectionUtility::CreateInstance<Tool>("Halvern.PropertyTree"));
    EXPECT_FALSE(ReflectionUtility::CreateInstance<Tool>("Tests.Axe"));
}
