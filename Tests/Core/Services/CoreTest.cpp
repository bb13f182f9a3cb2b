/*
 * Drives the start and stop of Core with scripted services and compares one journal of what
 * happened, word by word. Framework registers the services and writes a configuration that names
 * them; a test then sets script, calls Core and lets frames pass, because some requests are
 * carried out in a later frame. Services, event listeners and callbacks write into the same
 * journal, so its text fixes their order among each other. Framework clears the script when it is
 * built, so answers must be set after it.
 */
#include "Core/Services/Core.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Describe.h"
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IActivityService.h"
#include "Core/Services/Interfaces/IDateTimeProviderService.h"
#include "Core/Services/Interfaces/IPluginsService.h"
#include "Core/Services/Interfaces/IRemoteConfigHandler.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"
#include "Core/Services/Interfaces/IStateService.h"
#include "Core/Services/Interfaces/IStoreService.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Core/Services/ServicesFacadeConfigNode.h"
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
    // Words end with a blank: + for a start, - for a stop, ~ for a destructor, and bare words for
    // events and callbacks.
    std::string journal;
    enum class Answer { Success, Failure, Exception, Later } activity = Answer::Success;
    bool clockThrows = false;
    bool clockThrowsANumber = false;
    bool handlerThrows = false;
    std::function<void(bool)> answerLater;
    std::function<void()> handlerAnswer;
    std::string throwsIn; // A call to one of those below that are no part of the start or stop.
};
// Global, because Core makes the services from their names, and the script has to be set before
// they exist.
Script script;

void Reach(const std::string& call)
{
    if (call == script.throwsIn)
        throw std::runtime_error("Nobody is in.");
}

// The destructor writes too, which lets tests tell the stop of a service from its destruction.
class ScriptedActivity final : public AsyncCoreService<IActivityService> {
public:
    ~ScriptedActivity() override { script.journal += "~activity "; }

    bool IsEntered() const override { return false; }
    void Enter(bool, std::function<void(bool)>) override { }
    void Exit(bool, std::function<void(bool)>) override { }

private:
    void Initialize(std::function<void(bool)> callback) override
    {
        script.journal += "+activity ";
        if (script.activity == Script::Answer::Exception)
            throw std::runtime_error("The curtain is torn.");
        // The start stays open until the test calls the stored callback.
        if (script.activity == Script::Answer::Later)
            script.answerLater = callback;
        else
            callback(script.activity == Script::Answer::Success);
    }
    void Deinitialize(std::function<void()> callback) override
    {
        script.journal += "-activity ";
        callback();
    }
};

class ScriptedStore final : public AsyncCoreService<Store::IStoreService> {
    void Initialize(std::function<void(bool)> callback) override
    {
        script.journal += "+store ";
        callback(true);
    }
    void Deinitialize(std::function<void()> callback) override
    {
        script.journal += "-store ";
        callback();
    }
};

class ScriptedClock final : public CoreService<IDateTimeProviderService> {
    void Initialize() override
    {
        // Both throws come before the journal entry, so a clock that failed leaves no +clock.
        if (script.clockThrowsANumber)
            throw 7; // NOLINT(hicpp-exception-baseclass)
        if (script.clockThrows)
            throw std::runtime_error("No date.");
        script.journal += "+clock ";
    }
    void Deinitialize() override { script.journal += "-clock "; }
};

// Serves as its own tracking; the private base converts because Tracking is a member of the class.
class ScriptedPlugins final : public CoreService<Plugins::IPluginsService>, Plugins::ITracking {
    void Initialize() override { }
    void Deinitialize() override { }
    Engine::Event<>& Initialized() override { return initialized; }
    Plugins::IConfig& Config() override { throw std::logic_error("Nobody needs it."); }
    Plugins::ITracking& Tracking() override
    {
        Reach("Tracking");
        return *this;
    }
    void LogEvent(const std::string&) override { Reach("LogEvent"); }

    Engine::Event<> initialized;
};

class ScriptedStates final : public AsyncCoreService<States::IStateService> {
    void Initialize(std::function<void(bool)> callback) override { callback(true); }
    void Deinitialize(std::function<void()> callback) override { callback(); }
    void StartUp() override { Reach("StartUp"); }
    void ShutDown(std::function<void()> callback) override
    {
        Reach("ShutDown");
        callback();
    }
    void ProcessBackRequest() override { }
};

class ScriptedHandler final : public IRemoteConfigHandler {
public:
    ScriptedHandler() { Reach("constructor"); }

private:
    bool IsAwaitable() const override
    {
        Reach("IsAwaitable");
        return true;
    }
    void Initialize(std::function<void()> callback) override
    {
        Reach("Initialize");
        // The callback is empty when Core does not wait, and the journal keeps the two cases
        // apart.
        script.journal += callback ? "+handler(awaited) " : "+handler ";
        script.handlerAnswer = callback;
    }
    void Deinitialize(std::function<void()> callback) override
    {
        // Written first, so the attempt to stop shows even when the answer is an exception.
        script.journal += "-handler ";
        if (script.handlerThrows)
            throw std::runtime_error("No answer.");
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
        // The marks fix the order that the journals expect: store after activity, clock after
        // store, and the stop in reverse. The activity also requires the host, so a host that
        // can't be made ends the start before the activity begins.
        ownTypes.Add<ScriptedActivity>("Tests.Activity")
            .Base<IActivityService>()
            .With(RequiredServices<IStagehandHostService>());
        ownTypes.Add<ScriptedStore>("Tests.Store")
            .Base<Store::IStoreService>()
            .With(InitializeAfterServices<IActivityService>());
        ownTypes.Add<ScriptedClock>("Tests.Clock")
            .Base<IDateTimeProviderService>()
            .With(InitializeAfterServices<Store::IStoreService>());
        ownTypes.Add<ScriptedPlugins>("Tests.Plugins").Base<Plugins::IPluginsService>().With(RequiredServices<>());
        ownTypes.Add<ScriptedStates>("Tests.States").Base<States::IStateService>().With(RequiredServices<>());
        ownTypes.Add<ScriptedHandler>("Tests.Handler").Base<IRemoteConfigHandler>();
        // Drops what an earlier Framework may have left, such as journal entries written while its
        // services were destroyed.
        script = {};
        // settings is inserted before servicesConfig. If it brings its own servicesConfig, the
        // name is doubled and the first one counts, so the three services below are replaced as a
        // whole.
        TestFolders::Write(
            folders.content / "Core/config.json", R"({"servicesFacade":{)" + settings + R"("servicesConfig":{
            "activityModuleType":"Tests.Activity","storeServiceType":"Tests.Store","dateTimeServiceType":"Tests.Clock"}}})");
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

// Keeps Core from starting at the first touch, so the test chooses the moment. The trailing comma
// is needed where Framework inserts it.
const std::string ByHand = R"("initializeCoreAutomatically":false,)";

void NoteOutcome(bool hasSucceeded)
{
    script.journal += hasSucceeded ? "true " : "false ";
}

void NoteStop()
{
    script.journal += "done ";
}

// Also empties the journal, so the next check sees just what came after this one.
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
        // Asking for a service starts Core within the call, so the journal already holds the three
        // starts when it is compared below. The text "TRUE" counts as true and "yes" as false.
        EXPECT_EQ(Core::Activity() != nullptr, starts) << settings;
        EXPECT_EQ(Core::IsInitialized(), starts);
        EXPECT_EQ(TakeJournal(), starts ? "+activity +store +clock " : "");
    }
    EXPECT_EQ(TakeJournal(), "");
}

TEST(CoreStart, TellsThoseWhoAskedFirst)
{
    for (const bool calls : {false, true}) {
        Framework framework;
        framework.Listen();
        // This question is a first touch too, but it leaves the start to the next frame.
        // Initialize does not wait for that frame, and the frame that follows must not start a
        // second time.
        EXPECT_FALSE(Core::IsInitialized());
        EXPECT_TRUE(Core::IsInitializing());
        if (calls)
            Core::Initialize(NoteOutcome);
        EXPECT_EQ(script.journal, calls ? "will +activity +store +clock succeeded true " : "");
        framework.world.RunFrames(1);
        EXPECT_EQ(TakeJournal(), "will +activity +store +clock succeeded " + std::string(calls ? "true " : ""));
    }
}

TEST(CoreStart, FollowsTheFirstScene)
{
    Framework framework;
    TestFolders::Write(framework.folders.content / "Scenes/Empty.json", R"({"objects":[]})");
    // Puts off the automatic start until a scene is loaded, so frames alone do nothing; a second
    // load changes nothing more.
    Core::StartWithFirstScene();
    framework.world.RunFrames(2);
    EXPECT_EQ(script.journal, "");
    Engine::Scenes::Load("Empty");
    EXPECT_EQ(script.journal, "+activity +store +clock ");
    Engine::Scenes::Load("Empty");
    EXPECT_EQ(script.journal, "+activity +store +clock ");
}

TEST(CoreStart, EndsWithOneOutcome)
{
    using enum Script::Answer;
    struct Case {
        std::string settings;
        Script::Answer activity;
        bool clockThrows;
        std::string journal;
    };
    // A failing or throwing activity ends the start before the store has its turn, unless the
    // activity is named in ignoredInitializationFailureTypes. Without a host not even the activity
    // is tried.
    for (const auto& [settings, activity, clockThrows, journal] : {
             Case{"", Success, false, "will +activity +store +clock succeeded true "},
             {"", Success, true, "will +activity +store succeeded true "}, // The game can do without it.
             {"", Failure, false, "will +activity failed false "},
             {"", Exception, false, "will +activity failed false "},
             {R"("ignoredInitializationFailureTypes":["Tests.Activity"],)", Failure, false,
                 "will +activity +store +clock succeeded true "},
             {R"("servicesConfig":{"stagehandHostServiceType":"Nothing","activityModuleType":"Tests.Activity"},)",
                 Success, false, "will failed false "},
         }) {
        Framework framework(ByHand + settings);
        framework.Listen();
        script.activity = activity;
        script.clockThrows = clockThrows;
        Core::Initialize(NoteOutcome);
        // A start asked for while Core runs must not call back; FAIL would report it.
        if (Core::IsInitialized())
            Core::Initialize([](bool) { FAIL(); });
        framework.world.RunFrames(3);
        EXPECT_EQ(TakeJournal(), journal) << settings;
        EXPECT_EQ(Core::IsInitialized(), journal.ends_with("true "));
        EXPECT_FALSE(Core::IsInitializing());
        if (clockThrows || !Core::IsInitialized())
            EXPECT_FALSE(framework.world.TakeProblems().empty());
    }
}

TEST(CoreStart, FailsWithABrokenBuiltInConfiguration)
{
    Framework framework;
    framework.world.ExpectProblem("Corrupted config file.");
    framework.world.ExpectProblem("a name in quotes is missing");
    // Replaces the file that Framework wrote. An unreadable configuration must still end in one
    // outcome and not leave the start open.
    TestFolders::Write(framework.folders.content / "Core/config.json", "{");
    framework.Listen();
    Core::Initialize(NoteOutcome);
    EXPECT_EQ(TakeJournal(), "will failed false ");
    EXPECT_FALSE(Core::IsInitialized() || Core::IsInitializing());
}

TEST(CoreStart, WaitsForTheRemoteConfigurationWhenTold)
{
    const std::string handler = ByHand + R"("remoteConfigHandlerTypeName":"Tests.Handler",)";
    {
        // Without waitForRemoteConfig the handler gets no callback, and the services start in the
        // same call.
        const Framework framework(handler);
        Core::Initialize();
        EXPECT_EQ(TakeJournal(), "+handler +activity +store +clock ");
    }
    Framework framework(handler + R"("waitForRemoteConfig":true,)");
    framework.world.ExpectProblem("No answer.");
    Core::Initialize(NoteOutcome);
    // The services hold back for as long as the handler has not answered.
    framework.world.RunFrames(3);
    EXPECT_EQ(TakeJournal(), "+handler(awaited) ");
    EXPECT_TRUE(Core::IsInitializing());
    const auto answer = script.handlerAnswer;
    answer();
    answer(); // Only the first one counts.
    framework.world.RunFrames(2);
    EXPECT_EQ(TakeJournal(), "+activity +store +clock true ");
    // An exception from the handler is logged and must not keep the stop from reaching its
    // callback. The journal shows the handler stopping after the services and before the activity
    // is destroyed.
    script.handlerThrows = true;
    Core::Deinitialize(NoteStop);
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "-clock -store -activity -handler ~activity done ");
    EXPECT_EQ(Core::RemoteConfigHandler(), nullptr);
}

TEST(CoreStart, IsRepeatedOnlyAfterTheOldServicesHaveStopped)
{
    Framework framework(ByHand);
    framework.world.ExpectProblem("Core initialization failed.");
    framework.Listen();
    script.activity = Script::Answer::Failure;
    Core::Initialize();
    // The failed start leaves the host running, so it has to be stopped before a new one is made.
    IStagehandHostService* const oldHost = Core::StagehandHost();
    ASSERT_TRUE(oldHost->IsInitialized());
    EXPECT_EQ(TakeJournal(), "will +activity failed ");

    script.activity = Script::Answer::Success;
    const auto disabled = oldHost->Disable().Subscribe([] { script.journal += "-host "; });
    // Nothing happens within the call; the next frame first stops and destroys the old services
    // and then starts. There is no -activity, since that service never got started.
    Core::Initialize(NoteOutcome);
    EXPECT_EQ(TakeJournal(), "");
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "willStop -host ~activity stopped will +activity +store +clock succeeded true ");
}

TEST(CoreStart, MayBeAskedForAgainByWhoeverLearnsThatItHasFailed)
{
    // A service that is missing is noticed before any other is made.
    Framework framework(
        ByHand + R"("servicesConfig":{"stagehandHostServiceType":"Nothing","activityModuleType":"Tests.Activity"},)");
    // Asks again from inside the event. Were the start carried out at once, it would fail and ask
    // again without end; it waits instead, so there is one try per frame and two after
    // RunFrames(2).
    Core::InitializationFailed().Subscribe(framework.subscriptions, [] {
        script.journal += "failed ";
        Core::Initialize();
    });
    Core::Initialize();
    EXPECT_EQ(TakeJournal(), "failed ");
    framework.world.RunFrames(2);
    EXPECT_EQ(TakeJournal(), "failed failed ");
    framework.world.TakeProblems();
}

TEST(CoreStart, EndsWhateverAServiceThrows)
{
    Framework framework(ByHand);
    script.clockThrowsANumber = true;
    Core::Initialize(NoteOutcome);
    // The start has to end even when the exception can't be caught as std::exception.
    EXPECT_FALSE(Core::IsInitializing());
    EXPECT_TRUE(framework.world.HasLogged("An exception of an unknown type."));
    framework.world.TakeProblems();
}

TEST(CoreStart, DoesWithoutAPatchThatMadeItFail)
{
    Framework framework(ByHand);
    framework.world.ExpectProblem("Nothing was not found");
    framework.world.ExpectProblem("Missing required services");
    // Loads the configuration early, so its messages are dropped on the next line and the check
    // after the patch sees just those of ApplyPatch.
    Core::Config().GetConfigNode<ServicesFacadeConfigNode>();
    framework.world.TakeLog();
    // The stored patch names a host that does not exist, so the first try fails. Core then drops
    // the patch and tries once more, and the caller hears of the second result alone: one true and
    // no false.
    ConfigTools::ApplyPatch(R"({"servicesFacade":{"servicesConfig":{"stagehandHostServiceType":"Nothing"}}})", true);
    EXPECT_TRUE(framework.world.log.empty());
    Core::Initialize(NoteOutcome);
    EXPECT_EQ(TakeJournal(), "+activity +store +clock true ");
    EXPECT_TRUE(framework.world.HasLogged("without the stored configuration patch"));
    EXPECT_FALSE(ConfigTools::HasStoredPatch());
}

TEST(CoreStart, AndStopComeToTheirEndWhateverThrowsBesideTheServices)
{
    struct Case {
        const char* call;
        bool isOfHandler;
    };
    for (const auto& [call, isOfHandler] : {Case{"constructor", true}, {"IsAwaitable", true}, {"Initialize", true},
             {"Tracking", false}, {"LogEvent", false}, {"StartUp", false}, {"ShutDown", false}}) {
        for (const bool isPatched : {false, true}) {
            SCOPED_TRACE(Format("{0}, {1}", call, isPatched));
            Framework framework(
                ByHand + R"("remoteConfigHandlerTypeName":"Tests.Handler","waitForRemoteConfig":true,)");
            framework.world.ExpectProblem("Nobody is in.");
            // The services come in through the patch in both rounds; isPatched decides whether it
            // is stored. The handler is named in the file itself, so it throws again after the
            // patch is gone, and the start must succeed all the same.
            ConfigTools::ApplyPatch(R"({"servicesFacade":{"servicesConfig":{
                "pluginsServiceType":"Tests.Plugins","stateServiceType":"Tests.States"}}})",
                isPatched);
            script.throwsIn = call;
            Core::Initialize(NoteOutcome);
            // A handler that threw before it kept the callback leaves nothing to answer.
            if (script.handlerAnswer)
                script.handlerAnswer();
            framework.world.RunFrames(2);
            // What stands before differs from case to case, as with +handler(awaited), so the end
            // alone is compared.
            EXPECT_TRUE(TakeJournal().ends_with("+activity +store +clock true "));
            // It may be the patch that makes the handler throw, and then no other would ever come.
            EXPECT_EQ(framework.world.HasLogged("without the stored configuration patch"), isPatched && isOfHandler);
            Core::Deinitialize(NoteStop);
            framework.world.RunFrames(2);
            EXPECT_TRUE(TakeJournal().ends_with("~activity done "));
        }
    }
}

TEST(CoreStop, WaitsForTheStartAndTellsEveryoneOnce)
{
    Framework framework(ByHand);
    framework.world.ExpectProblem("Cannot start deinitialization");
    framework.Listen();
    script.activity = Script::Answer::Later;
    Core::Initialize(NoteOutcome);
    // Core is still starting, so this stop and the ShutDown below wait for the activity's answer.
    // They share one stop: willStop and stopped appear once, done twice.
    Core::Deinitialize(NoteStop);
    framework.world.RunFrames(3);
    Core::ShutDown(true, NoteStop);
    EXPECT_TRUE(Core::IsShuttingDown());
    EXPECT_EQ(TakeJournal(), "will +activity ");

    const auto answer = script.answerLater;
    answer(true);
    answer(false); // Only the first one counts.
    framework.world.RunFrames(3);
    EXPECT_EQ(
        TakeJournal(), "+store +clock succeeded true willStop -clock -store -activity ~activity stopped done done ");
    EXPECT_FALSE(Core::IsShuttingDown());
    EXPECT_EQ(Core::Activity(), nullptr);
    EXPECT_EQ(Core::GetService<IActivityService>(), nullptr);

    Core::Deinitialize(NoteStop); // Nothing runs any more.
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "willStop stopped done ");
}

TEST(CoreStop, IsFollowedByTheStartThatWasAskedForAfterIt)
{
    struct Case {
        std::string calls; // "+" starts, "-" stops.
        std::string journal;
    };
    // The calls come with no frame between them, and the last one decides how it ends. In "-+-"
    // the second stop takes back the start still waiting, whose caller hears false. In "-+-+" both
    // callers hear true from a single start.
    for (const auto& [calls, journal] :
        {
            Case{"+-+", "+activity +store +clock true -clock -store -activity ~activity +activity +store +clock true "},
            {"-+", "+activity +store +clock true "},
            {"-+-", "false "},
            {"-+-+", "+activity +store +clock true true "},
            {"-++", "+activity +store +clock true "},
        }) {
        Framework framework(ByHand);
        if (calls.starts_with('-')) // Nothing runs.
            framework.world.ExpectProblem("Cannot start deinitialization");
        for (const char call : calls)
            call == '+' ? Core::Initialize(NoteOutcome) : Core::Deinitialize();
        framework.world.RunFrames(3);
        EXPECT_EQ(TakeJournal(), journal) << calls;
        EXPECT_EQ(Core::IsInitialized(), calls.ends_with('+')) << calls;
        EXPECT_FALSE(Core::IsInitializing());
    }
}

TEST(CoreStop, MayBeFollowedByAnotherOneAndAStart)
{
    Framework framework(ByHand);
    framework.world.ExpectProblem("Cannot start deinitialization");
    // Both calls come from inside the callback of a stop. The start must follow the nested stop
    // and happen once.
    Core::Deinitialize([] {
        Core::Deinitialize();
        Core::Initialize(NoteOutcome);
    });
    framework.world.RunFrames(4);
    EXPECT_EQ(TakeJournal(), "+activity +store +clock true ");
    EXPECT_TRUE(Core::IsInitialized());
}

TEST(CoreStop, RestartsOutsideOfTheOldServices)
{
    Framework framework;
    const auto* const oldConfig = &Core::Config();
    auto& object = SceneObject::Create("Thing");
    Core::Scene().Adopt(object);
    const Engine::Ref<SceneObject> thing = object;
    // Drops the entries of the automatic start that the lines above caused.
    TakeJournal();

    // The request comes from an event of the host, itself one of the services to be stopped. Were
    // it carried out here, the host would be stopped in the middle of its own event; so this frame
    // adds just "asked " and the next one restarts.
    const auto updated = Core::StagehandHost()->Update().Subscribe([] {
        Core::Deinitialize([] { Core::Initialize(NoteOutcome); });
        script.journal += "asked ";
    });
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "asked ");
    EXPECT_TRUE(Core::IsInitialized());
    framework.world.RunFrames(1);
    EXPECT_EQ(TakeJournal(), "-clock -store -activity ~activity +activity +store +clock true ");
    // The restart must bring a new configuration and clear the scene: thing turns false once its
    // object is destroyed.
    EXPECT_NE(&Core::Config(), oldConfig);
    EXPECT_FALSE(thing);
    EXPECT_EQ(Core::GetService<IActivityService>(), Core::Activity());
}

TEST(CoreTry, TakesAServiceThatThrowsForAMissingOne)
{
    Framework framework;
    EXPECT_TRUE(Core::Try<IActivityService>([](IActivityService& activity) { activity.Exit(false, {}); }));
    // No UI service is configured here, so the function must not run at all.
    EXPECT_FALSE(Core::Try<UI::IUIService>([](auto&) { FAIL(); }));
    framework.world.ExpectProblem("An exception left Halvern::IActivityService: The curtain is torn.");
    // False, as for a missing service, and the exception stays inside Try as a logged message.
    EXPECT_FALSE(Core::Try<IActivityService>([](auto&) { throw std::runtime_error("The curtain is torn."); }));
}
