/*
 * Checks which services ChooseServices picks, the order it puts them in and what it logs when it
 * refuses. The fixture describes the core types, gathers the marked service types among them, and
 * describes a few small services of its own in a separate registry. A test may first name
 * implementations in the configuration through Implement. It then calls Choose with the extra
 * types to consider, and compares the returned names or the log kept by the test world.
 */
#include "Core/Services/ServiceChoice.h"
#include "Core/Describe.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/ILocalizationService.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Core/Trees/PropertyTree.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace Halvern;

namespace {

// Stands for the implementation of a standard service: only its description counts here.
template<class Interface>
struct Stand : Interface { };

// The empty overrides leave the test services with nothing but their base and their marks to
// influence the choice.
template<class Interface = ICoreService>
struct Idle : CoreService<Interface> {
    void Initialize() override { }
    void Deinitialize() override { }
};
// Has two implementations, Rain and Snow, so a test can leave the need for it unmet, meet it once
// or meet it twice.
struct IWeather : ICoreService { };
struct Rain : Idle<IWeather> { };
struct Snow : Idle<IWeather> { };
struct Traveller : Idle<> { };
// Hen and Egg are each marked to start after the other, which makes a cycle as soon as both are
// offered.
struct Hen : Idle<> { };
struct Egg : Idle<> { };
struct IGuest : ICoreService { };
struct Guest : Idle<IGuest> { };
struct IFarAway : ICoreService { }; // Nobody describes it.
struct Homesick : Idle<> { };
// Its only constructor wants an argument, so it cannot be made by default.
struct Demanding : Idle<> {
    explicit Demanding(int) { }
};

struct ServiceChoiceTest : testing::Test {
    ServiceChoiceTest()
    {
        // Has to come before the loop, which finds only types that the shared registry already
        // knows.
        DescribeCore(Engine::Types::Registry());
        for (const Engine::Type* type : Engine::Types::Registry().Deriving(Engine::TypeOf<ICoreService>(), true)) {
            // Types without this mark are left out. The test's own services are not collected here
            // either; they reach the choice only as arguments of Choose.
            if (type->FindMark<ServiceTypeKey>())
                types.push_back(type);
        }
        ownTypes.Add<IWeather>("Tests.IWeather").Base<ICoreService>().Interface().With(ServiceIdentifyingType());
        ownTypes.Add<Rain>("Tests.Rain").Base<IWeather>().With(RequiredServices<>());
        ownTypes.Add<Snow>("Tests.Snow").Base<IWeather>().With(RequiredServices<>());
        ownTypes.Add<Traveller>("Tests.Traveller").Base<ICoreService>().With(RequiredServices<IWeather>());
        ownTypes.Add<Hen>("Tests.Hen").Base<ICoreService>().With(InitializeAfterServices<Egg>());
        ownTypes.Add<Egg>("Tests.Egg").Base<ICoreService>().With(InitializeAfterServices<Hen>());
        ownTypes.Add<IGuest>("Tests.IGuest").Base<ICoreService>();
        ownTypes.Add<Guest>("Tests.Guest").Base<IGuest>();
        // IFarAway is never added to ownTypes, so the log can only show its C++ name, not one that
        // starts with "Tests.".
        ownTypes.Add<Homesick>("Tests.Homesick").Base<ICoreService>().With(RequiredServices<IFarAway>());
        ownTypes.Add<Demanding>("Tests.Demanding").Base<ICoreService>();
    }

    template<class Interface, class... Marks>
    void Implement(const std::string& key, const std::string& name, Marks... marks)
    {
        auto builder = ownTypes.Add<Stand<Interface>>("Order." + name).template Base<Interface>();
        (builder.With(marks), ...);
        configuration.AddOrUpdateProperty("servicesFacade/servicesConfig/" + key, "Order." + name);
    }

    // Works on a copy of the gathered types, so services offered in one call do not linger in the
    // next. Each name is followed by a space, which is why the expected texts end with one; "none"
    // means that the whole choice was refused.
    template<class... Services>
    std::string Choose()
    {
        auto all = types;
        all.insert(all.end(), {&Engine::TypeOf<Services>()...});
        const auto services = ChooseServices(all, configuration);
        if (!services)
            return "none";
        std::string names;
        for (const Service& service : *services)
            names += service.type->ShortName() + " ";
        return names;
    }

    TestWorld world;
    Engine::Types ownTypes; // Known by name, but not to the locator's own search.
    std::vector<const Engine::Type*> types;
    PropertyTree configuration;
};

} // namespace

// Data waits for Logger and needs the Stagehand host, Localization waits for Data, and UI waits
// for Localization, which fixes their sequence. Services without a configured name, such as
// InputService, appear with their standard implementation.
TEST_F(ServiceChoiceTest, ServicesStartInTheOrderOfTheirNeeds)
{
    using Logging::ILoggerConfiguratorService;
    using Vantor::IStagehandHostService;
    Implement<ILoggerConfiguratorService>("loggerConfiguratorServiceType", "Logger", RequiredServices<>());
    Implement<Data::IDataService>("dataServiceType", "Data", RequiredServices<IStagehandHostService>(),
        InitializeAfterServices<ILoggerConfiguratorService>());
    Implement<Localization::ILocalizationService>("localizationServiceType", "Localization", RequiredServices<>(),
        InitializeAfterServices<ILoggerConfiguratorService, Data::IDataService>());
    Implement<UI::IUIService>("uiModuleType", "UI", RequiredServices<IStagehandHostService>(),
        InitializeAfterServices<ILoggerConfiguratorService, Localization::ILocalizationService>());
    Implement<Assets::IAssetsService>("assetsServiceType", "Assets", RequiredServices<IStagehandHostService>());
    Implement<Audio::IAudioService>("audioServiceType", "Audio", RequiredServices<IStagehandHostService>(),
        InitializeAfterServices<ILoggerConfiguratorService, Data::IDataService>());

    // The extra parentheses keep the macro from splitting its arguments at the comma between the
    // template arguments.
    EXPECT_EQ((Choose<IGuest, Guest>()),
        "Logger StagehandHostService Data Localization UI ActivityService InputService Assets Audio Guest ");
    // Rain is offered second but starts first, because Traveller requires IWeather. The 15
    // characters cover just these two names with their spaces; the rest is not compared.
    EXPECT_EQ((Choose<Traveller, Rain>().substr(0, 15)), "Rain Traveller ");
    EXPECT_THAT(world.log, testing::IsEmpty());
}

TEST_F(ServiceChoiceTest, WhatCannotStartIsRefusedWithItsReason)
{
    // Nothing offered here implements IWeather, and one unmet need refuses all services, not just
    // Traveller.
    EXPECT_EQ(Choose<Traveller>(), "none");
    EXPECT_EQ(world.TakeLog().back(),
        "Cannot Initialize Core. Services required by 'Tests.Traveller' are not set up correctly."
        "\nMissing required services: 'Tests.IWeather'."
        "\nCheck Service Facade Config Node, install missing services or remove redundant implementations of "
        "services.");

    EXPECT_EQ(Choose<Homesick>(), "none");
    EXPECT_TRUE(world.HasLogged("\nMissing required services: '(anonymous namespace)::IFarAway'."));
    // A service that cannot be made is left out with a message, while the others are chosen as if
    // it had not been offered.
    EXPECT_EQ(Choose<Demanding>(), Choose<>());
    EXPECT_TRUE(world.HasLogged("The service 'Tests.Demanding' cannot be made"));

    // Two implementations of one identifying type are refused rather than settled by order.
    EXPECT_EQ((Choose<Traveller, Rain, Snow>()), "none");
    EXPECT_TRUE(world.HasLogged("\nRedundant implementations found of required service types:\n'Tests.IWeather': "
                                "'Tests.Rain', 'Tests.Snow', \nCheck"));

    EXPECT_EQ((Choose<Hen, Egg>()), "none");
    EXPECT_TRUE(world.HasLogged("Cyclic dependency found on item 'Tests.Hen'"));
}

TEST_F(ServiceChoiceTest, AMisspeltImplementationGivesNoService)
{
    // An unknown name does not fall back to the standard InputService: that service is missing
    // from the result, yet the others still start.
    configuration.AddOrUpdateProperty("servicesFacade/servicesConfig/inputServiceType", "Halvern.InputServise");
    EXPECT_EQ(Choose(), "LoggerConfiguratorService StagehandHostService ActivityService ");
    EXPECT_TRUE(world.HasLogged("The reflected type Halvern.InputServise was not found in Assembly."));
}
