#include "Core/Services/Core.h"
#include "Core/Configuration/Config.h"
#include "Core/Describe.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/IDateTimeProviderService.h"
#include "Core/Services/Interfaces/IRemoteConfigHandler.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Names.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Halvern;
using Vantor::IStagehandHostService;

namespace {

// What the services below have lived through, and how they shall answer.
struct Script {
    std::string journal;
    enum class Answer { Success, Failure, Exception, Later } data = Answer::Success;
    bool clockThrows = false;
    std::function<void(bool)> answerLater;
    std::function<void()> handlerAnswer;
};
Script script;

class ScriptedData final : public AsyncCoreService<Data::IDataService> {
public:
    ~ScriptedData() override { script.journal += "~data "; }

private:
    void Initialize(std::function<void(bool)> callback) override
    {
        script.journal += "+data ";
        if (script.data == Script::Answer::Exception)
            throw std::runtime_error("The save is broken.");
        if (script.data == Script::Answer::Later)
            script.answerLater = callback;
        else
            callback(script.data == Script::Answer::Success);
    }
    void Deinitialize(std::function<void()> callback) override
    {
        script.journal += "-data ";
        callback();
    }
};

class ScriptedAssets final : public AsyncCoreService<Assets::IAssetsService> {
    void Initialize(std::function<void(bool)> callback) override
    {
        script.journal += "+assets ";
        callback(true);
    }
    void Deinitialize(std::function<void()> callback) override
    {
        script.journal += "-assets ";
        callback();
    }
};

class ScriptedClock final : public CoreService<IDateTimeProviderService> {
    void Initialize() override
    {
        if (script.clockThrows)
            throw std::runtime_error("No date.");
        script.journal += "+clock ";
    }
    void Deinitialize() override { script.journal += "-clock "; }
};

class ScriptedHandler final : public IRemoteConfigHandler {
    bool IsAwaitable() const override { return true; }
    void Initialize(std::function<void()> callback) override
    {
        script.journal += callback ? "+handler(awaited) " : "+handler ";
        script.handlerAnswer = callback;
    }
    void Deinitialize(std::function<void()> callback) override
    {
        script.journal += "-handler ";
        callback();
    }
};

// A world whose locator finds the services above.
struct Framework {
    // With further members of the locator's settings, each followed by a comma.
    explicit Framework(const std::string& settings = {})
    {
        DescribeCore(Engine::Types::Registry());
        Engine::Types ownTypes; // Found by name, but not by the locator's own search.
        ownTypes.Add<ScriptedData>("Tests.Data")
            .Base<Data::IDataService>()
            .With(RequiredServices<IStagehandHostService>());
        ownTypes.Add<ScriptedAssets>("Tests.Assets")
            .Base<Assets::IAssetsService>()
            .With(InitializeAfterServices<Data::IDataService>());
        ownTypes.Add<ScriptedClock>("Tests.Clock")
            .Base<IDateTimeProviderService>()
            .With(InitializeAfterServices<Assets::IAssetsService>());
        ownTypes.Add<ScriptedHandler>("Tests.Handler").Base<IRemoteConfigHandler>();
        script = {};
        TestFolders::Write(
            folders.content / "Core/config.json", R"({"servicesFacade":{)" + settings + R"("servicesConfig":{
            "dataServiceType":"Tests.Data","assetsServiceType":"Tests.Assets","dateTimeServiceType":"Tests.Clock"}}})");
    }

    // Notes the locator's events from now on.
    void Listen()
    {
        const auto note = [](const char* word) { return [word] { script.journal += word; }; };
        Core::WillInitialize().Subscribe(subscriptions, note("will "));
        Core::InitializationSucceeded().Subscribe(subscriptions, note("succeeded "));
        Core::InitializationFailed().Subscribe(subscriptions, note("failed "));
        Core::WillDeinitialize().Subscribe(subscriptions, note("willStop "));
        Core::Deinitialized().Subscribe(subscriptions, note("stopped "));
    }

    TestWorld world;
    TestFolders folders;
    Engine::Subscriptions subscriptions;
};

const std::string ByHand = R"("initializeCoreAutomatically":false,)";

void NoteOutcome(bool hasSucceeded)
{
    script.journal += hasSucceeded ? "true " : "false ";
}

void NoteStop()
{
    script.journal += "done ";
}

std::string TakeJournal()
{
    return std::exchange(script.journal, {});
}

} // namespace

TEST(CoreStart, HappensAtTheFirstTouchUnlessToldOtherwise)
{
    struct Case {
        std::string settings;
        bool starts;
    };
    for (const auto& [settings, starts] : {Case{"", true}, {R"("initializeCoreAutomatically":"TRUE",)", true},
             {R"("initializeCoreAutomatically":"yes",)", false}, {ByHand, false}}) {
        const Framework framework(settings);
        EXPECT_EQ(script.journal, "");
        EXPECT_EQ(Core::Data() != nullptr, starts) << settings;
        EXPECT_EQ(Core::IsInitialized(), starts);
        EXPECT_EQ(TakeJournal(), starts ? "+data +assets +clock " : "");
    }
    EXPECT_EQ(TakeJournal(), "");
}

TEST(CoreStart, FollowsTheFirstScene)
{
    Framework framework;
    TestFolders::Write(framework.folders.content / "Scenes/Empty.json", "{}");
    Core::StartWithFirstScene();
    framework.world.RunFrames(2);
    EXPECT_EQ(script.journal, "");
    Engine::Scenes::Load("Empty");
    EXPECT_EQ(script.journal, "+data +assets +clock ");
    Engine::Scenes::Load("Empty");
    EXPECT_EQ(script.journal, "+data +assets +clock ");
}

TEST(CoreStart, EndsWithOneOutcome)
{
    using enum Script::Answer;
    struct Case {
        std::string settings;
        Script::Answer data;
        bool clockThrows;
        std::string journal;
    };
    for (const auto& [settings, data, clockThrows, journal] : {
             Case{"", Success, false, "will +data +assets +clock succeeded true "},
             {"", Success, true, "will +data +assets succeeded true "}, // The game can do without it.
             {"", Failure, false, "will +data failed false "},
             {"", Exception, false, "will +data failed false "},
             {R"("ignoredInitializationFailureTypes":["Tests.Data"],)", Failure, false,
                 "will +data +assets +clock succeeded true "},
             {R"("servicesConfig":{"stagehandHostServiceType":"Nothing","dataServiceType":"Tests.Data"},)", Success,
                 false, "will failed false "},
         }) {
        Framework framework(ByHand + settings);
        framework.Listen();
        script.data = data;
        script.clockThrows = clockThrows;
        Core::Initialize(NoteOutcome);
        if (Core::IsInitialized())
            Core::Initialize([](bool) { FAIL(); });
        framework.world.RunFrames(3);
        EXPECT_EQ(TakeJournal(), journal) << settings;
        EXPECT_EQ(Core::IsInitialized(), journal.ends_with("true "));
        EXPECT_FALSE(Core::IsInitializing());
    }
}

TEST(CoreStart, WaitsForTheRemoteConfigurationWhenTold)
{
    const std::string handler = ByHand + R"("remoteConfigHandlerTypeName":"Tests.Handler",)";
    {
        const Framework framework(handler);
        Core::Initialize();
        EXPECT_EQ(TakeJournal(), "+handler +data +assets +clock ");
    }
    Framework framework(handler + R"("waitForRemoteConfig":true,)");
    Core::Initialize(NoteOutcome);
    framework.world.RunFrames(3);
    EXPECT_EQ(TakeJournal(), "+handler(awaited) ");
    EXPECT_TRUE(Core::IsInitializing());
    const auto answer = script.handlerAnswer;
    answer();
    answer(); // Only the first one counts.
    framework.world.RunFrames(2);
    EXPECT_EQ(TakeJournal(), "+data +assets +clock true ");
    Core::Deinitialize();
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "-clock -assets -data -handler ~data ");
    EXPECT_EQ(Core::RemoteConfigHandler(), nullptr);
}

TEST(CoreStart, IsRepeatedOnlyAfterTheOldServicesHaveStopped)
{
    Framework framework(ByHand);
    framework.Listen();
    script.data = Script::Answer::Failure;
    Core::Initialize();
    IStagehandHostService* const oldHost = Core::StagehandHost();
    ASSERT_TRUE(oldHost->IsInitialized());
    EXPECT_EQ(TakeJournal(), "will +data failed ");

    script.data = Script::Answer::Success;
    const auto disabled = oldHost->Disable().Subscribe([] { script.journal += "-host "; });
    Core::Initialize(NoteOutcome);
    EXPECT_EQ(TakeJournal(), "");
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "-host ~data will +data +assets +clock succeeded true ");
}

TEST(CoreStop, WaitsForTheStartAndTellsEveryoneOnce)
{
    Framework framework(ByHand);
    framework.Listen();
    script.data = Script::Answer::Later;
    Core::Initialize(NoteOutcome);
    Core::Deinitialize(NoteStop);
    framework.world.RunFrames(3);
    Core::Deinitialize(NoteStop);
    EXPECT_EQ(TakeJournal(), "will +data ");

    const auto answer = script.answerLater;
    answer(true);
    answer(false); // Only the first one counts.
    framework.world.RunFrames(3);
    EXPECT_EQ(TakeJournal(), "+assets +clock succeeded true willStop -clock -assets -data ~data stopped done done ");
    EXPECT_EQ(Core::Data(), nullptr);
    EXPECT_EQ(Core::GetService<Data::IDataService>(), nullptr);

    Core::Deinitialize(NoteStop); // Nothing runs any more.
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "willStop stopped done ");
}

TEST(CoreStop, RestartsOutsideOfTheOldServices)
{
    Framework framework;
    const auto* const oldConfig = &Core::Config();
    auto& object = SceneObject::Create("Thing");
    Core::Scene().Adopt(object);
    const Engine::Ref<SceneObject> thing = object;
    TakeJournal();

    const auto updated = Core::StagehandHost()->Update().Subscribe([] {
        Core::Deinitialize([] { Core::Initialize(NoteOutcome); });
        script.journal += "asked ";
    });
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "asked ");
    EXPECT_TRUE(Core::IsInitialized());
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "-clock -assets -data ~data +data +assets +clock true ");
    EXPECT_NE(&Core::Config(), oldConfig);
    EXPECT_FALSE(thing);
    EXPECT_EQ(Core::GetService<Data::IDataService>(), Core::Data());
}
