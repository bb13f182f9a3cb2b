#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IConsentView.h"
#include "Engine/Store/Preferences.h"
#include "Platform/AdvertisingId/AndroidAdvertisingIdService.h"
#include "Platform/Consent/AndroidUsercentrics.h"
#include "Platform/Consent/UsercentricsConsentView.h"
#include "PlatformRun.h"

#include <gmock/gmock.h>

using namespace Halvern;
using namespace Halvern::Privacy;
using Halvern::Privacy::Usercentrics::AndroidUsercentricsNativeProxy;
using Halvern::Privacy::Usercentrics::UsercentricsConsentView;
using testing::ElementsAre;

namespace {

// Says at once what the test wants.
struct TestView : IConsentView {
    // A view that throws here never comes into being, which is a different failure from one that
    // exists and then throws in Show. MayThrow is static, so calling it during construction
    // touches no unfinished object.
    TestView() { MayThrow("constructor"); }
    Engine::Task<ConsentViewResult> Show() override
    {
        // Counted before the throw, so that a call that fails still shows up in the count.
        shown++;
        MayThrow("Show");
        co_return answer;
    }
    Engine::Task<ConsentViewResult> ShowLegalConsentManagement() override { co_return answer; }
    // Throws when broken holds the name of the calling function. An empty broken matches none of
    // the names passed, so nothing throws.
    static void MayThrow(std::string_view call)
    {
        if (call == broken)
            throw std::runtime_error("The plug-in is broken.");
    }
    // The service creates the view from its type name, so a test has no object to set up and
    // speaks to it through static fields. They outlive a single test, which is why the fixture's
    // constructor resets them.
    static inline ConsentViewResult answer;
    static inline std::string broken; // The call that throws.
    static inline int shown = 0;
};
struct LegalView final : TestView {
    ConsentType SupportedConsentTypes() const override
    {
        // Lets a view be created and yet fail at the question of what it can serve.
        MayThrow("SupportedConsentTypes");
        return ConsentType::Legal;
    }
};
struct WholeView final : TestView {
    // Covers both types, so this view may stand in both configuration entries, or report consents
    // of a type it was not configured for.
    ConsentType SupportedConsentTypes() const override { return ConsentType::All; }
};

class ConsentTest : public PlatformRun {
protected:
    ConsentTest()
    {
        // Must come before the start, because the configuration names views by these strings and
        // not by C++ type.
        Engine::Types::Registry().Add<LegalView>("Tests.LegalView").Base<IConsentView>();
        Engine::Types::Registry().Add<WholeView>("Tests.WholeView").Base<IConsentView>();
        TestView::answer = {};
        TestView::broken.clear();
        TestView::shown = 0;
    }

    // Doubled braces are literal braces to Format. The flag is turned into text by hand because
    // Format writes a bool as "True", which JSON does not accept.
    static std::string Entry(const std::string& type, const std::string& view, bool isAutomatic)
    {
        return Format(R"({{"consentType":"{0}","consentViewTypeName":"{1}","askForConsentAutomatically":{2}}})", type,
            view, std::string(isAutomatic ? "true" : "false"));
    }
    // The text in others is put right behind the consent object, so it must be empty or begin with
    // a comma, as in ,"usercentrics":{...}. Without the comma the JSON would not parse.
    void StartWith(const std::string& entries, const std::string& others = {})
    {
        Start(R"({"consent":{"consentTypeViewConfigurations":[)" + entries + "]}" + others + "}");
    }
    // As the game is configured.
    void StartAsAlways(const std::string& others = {})
    {
        // The identifier is listed first, yet the service tells of Legal first: the order of the
        // entries does not decide the order of the answers.
        StartWith(Entry("AdvertisingIdentifier", "Halvern.Privacy.AdvertisingIdentifierConsentView", true) + ","
                + Entry("Legal", "Halvern.Privacy.Usercentrics.UsercentricsConsentView", true),
            others);
    }
    // Looked up anew on each call, so that a test which restarts the services does not keep hold
    // of the service from before.
    static IConsentService& Consents() { return *Core::GetService<IConsentService>(); }
    // Gives one text per consent. An empty identifier leaves two spaces in a row, hence the
    // expected "AdvertisingIdentifier  Granted".
    static std::vector<std::string> Identifiers(const std::vector<Consent>& consents)
    {
        std::vector<std::string> texts;
        for (const Consent& consent : consents)
            texts.push_back(Format("{0} {1} {2}", consent.Type, consent.ServiceIdentifier, consent.Status));
        return texts;
    }
    // Asks the player nothing but what the call needs.
    ConsentViewResult Wait(const Engine::Task<ConsentViewResult>& task)
    {
        // Stops after 50 frames at the latest, so a task that never ends cannot keep the loop
        // running. A task that is done already costs no frame.
        for (int i = 0; i < 50 && !task.IsDone(); i++)
            world.RunFrames(1);
        return task.Result();
    }
};

} // namespace

TEST_F(ConsentTest, StartAsksForAllWithoutAQuestionAndLegalConsentFirst)
{
    std::vector<std::string> events;
    Engine::Subscriptions subscriptions;
    // The subscriptions follow after the start, so the events of the automatic asking are not in
    // the list. What is compared below comes from the second asking alone.
    StartAsAlways();
    Consents().ConsentStatusChanged().Subscribe(
        subscriptions, [&](ConsentType type, const std::string& id, ConsentStatus status) {
            events.push_back(Format("{0} {1} {2}", type, id, status));
        });
    Consents().ConsentChanged().Subscribe(
        subscriptions, [&](ConsentType type) { events.push_back(Format("{0}", type)); });
    EXPECT_TRUE(Consents().DidAskForConsent(ConsentType::All));
    // An empty mask counts as not asked, rather than as trivially fulfilled.
    EXPECT_FALSE(Consents().DidAskForConsent(ConsentType::None));
    EXPECT_EQ(Consents().GetConsentStatus("87kOzksuF78P-Z"), ConsentStatus::Granted);
    EXPECT_EQ(Consents().GetConsentStatus("nobody"), ConsentStatus::Unknown);
    EXPECT_THAT(Identifiers(Consents().GetConsents(ConsentType::AdvertisingIdentifier)),
        ElementsAre("AdvertisingIdentifier  Granted"));
    EXPECT_FALSE(Engine::StandInScreen::Current());

    Wait(Consents().AskForConsentAsync(ConsentType::All));
    // The statuses come first, one service at a time, and the types follow once the statuses are
    // out: four Legal services and one identifier make five entries, then comes one entry for each
    // of the two types.
    EXPECT_THAT(events,
        ElementsAre("Legal 87kOzksuF78P-Z Granted", "Legal TxvAsQ-mvunhHh Granted", "Legal k4Rw8mQz2 Granted",
            "Legal ocv9HNX_g Granted", "AdvertisingIdentifier  Granted", "Legal", "AdvertisingIdentifier"));

    // GetConsents takes a single type. A mask such as All gives an empty list and a log entry, not
    // the consents of both types together.
    EXPECT_TRUE(Consents().GetConsents(ConsentType::All).empty());
    EXPECT_TRUE(world.HasLogged("does not support 'consentType' parameter in form of bitmask."));
}

TEST_F(ConsentTest, AForcedQuestionAndTheManagementScreenDecideForLaterStartsToo)
{
    StartAsAlways(R"(,"usercentrics":{"forcePopupDisplay":true})");
    // The question is open as soon as the start returns, because the Legal entry is asked
    // automatically and the popup is forced. Until it is answered the time scale is 0.
    auto* question = Engine::StandInScreen::Current();
    ASSERT_TRUE(question);
    EXPECT_FALSE(question->MayBeClosed());
    EXPECT_EQ(Engine::Clock::TimeScale(), 0);
    EXPECT_FALSE(Consents().DidAskForConsent(ConsentType::Legal));
    // Button 1 refuses on this screen. On the settings screen below the same number grants, so
    // button numbers cannot be carried over from one screen to the other.
    question->Answer(1);
    world.RunFrames(3);
    EXPECT_TRUE(Consents().DidAskForConsent(ConsentType::All));
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Denied);

    const auto managed = Consents().OpenConsentManagementAsync();
    auto* settings = Engine::StandInScreen::Current();
    ASSERT_TRUE(settings);
    ASSERT_EQ(settings->Request().switches.size(), 4);
    // The switches start from the refusal just given, so the screen shows the present state and
    // not a default.
    EXPECT_FALSE(settings->Request().switches[0].isOn);
    settings->Answer(1);
    EXPECT_EQ(Wait(managed).Consents.size(), 4);
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Granted);
    EXPECT_EQ(Engine::Clock::TimeScale(), 1);
}

TEST_F(ConsentTest, WhoLeavesTheChoiceWithoutSavingHasAcceptedNothing)
{
    // Choose is a button of the question, Save one of the screen that it opens.
    enum Button { Save = 0, Choose = 2 };
    StartAsAlways(R"(,"usercentrics":{"forcePopupDisplay":true})");
    // The first pass closes the choice, which brings the question back, so the second pass can
    // press Choose again. The second pass saves with the switches off, which ends the asking as a
    // refusal.
    for (const int button : {int(Engine::StandInAnswer::Closed), int(Save)}) {
        Engine::StandInScreen::Current()->Answer(Choose);
        for (const Engine::StandInSwitch& service : Engine::StandInScreen::Current()->Request().switches)
            EXPECT_FALSE(service.isOn) << service.text;
        // Opening the choice is not yet an answer.
        EXPECT_FALSE(Consents().DidAskForConsent(ConsentType::Legal));
        Engine::StandInScreen::Current()->Answer(button);
        world.RunFrames(3);
    }
    EXPECT_FALSE(Engine::StandInScreen::Current());
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Denied);
    EXPECT_EQ(Engine::Clock::TimeScale(), 1);
}

TEST_F(ConsentTest, AFailedViewCountsAsAskedAndLeavesTheOthersAlone)
{
    // Neither entry is automatic, so nothing has been asked yet and the view's answer can still be
    // set after the start.
    StartWith(Entry("Legal", "Tests.LegalView", false) + ","
        + Entry("AdvertisingIdentifier", "Halvern.Privacy.AdvertisingIdentifierConsentView", false));
    EXPECT_FALSE(Consents().DidAskForConsent(ConsentType::Legal));
    std::vector<std::string> errors;
    const auto subscription =
        Consents().AskForConsentFailed().Subscribe([&](const std::string& error) { errors.push_back(error); });
    TestView::answer = {.Error = "no network"};
    const ConsentViewResult result = Wait(Consents().AskForConsentAsync(ConsentType::All));
    // The result carries a general text. The view's own text is filed under its type, and it is
    // also what the failure event passes on.
    EXPECT_EQ(result.Error, "Error while showing consents in at least one consent view.");
    EXPECT_EQ(result.ConsentErrors.at(ConsentType::Legal), "no network");
    // The one consent is the advertising identifier's: the failure of the Legal view did not stop
    // the view after it.
    EXPECT_EQ(result.Consents.size(), 1);
    EXPECT_THAT(errors, ElementsAre("no network"));
    // A failure counts as asked, but it is no refusal either: the status of the service stays
    // Unknown.
    EXPECT_TRUE(Consents().DidAskForConsent(ConsentType::All));
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Unknown);

    // Asking for None ends without an error and without showing a view, so the count stays at the
    // one from before.
    const ConsentViewResult nothing = Wait(Consents().AskForConsentAsync(ConsentType::None));
    EXPECT_TRUE(nothing.Error.empty() && nothing.Consents.empty());
    EXPECT_EQ(TestView::shown, 1);
}

TEST_F(ConsentTest, WhateverComesOfAViewNobodyWaitsForItAndTheOtherAnswersHold)
{
    StartWith(Entry("Legal", "Tests.LegalView", false) + ","
        + Entry("AdvertisingIdentifier", "Halvern.Privacy.AdvertisingIdentifierConsentView", false));
    std::string told;
    const auto changes = Consents().ConsentChanged().Subscribe([&](ConsentType type) { told += Format("{0} ", type); });
    const std::vector<Consent> refusal{{ConsentType::Legal, "a", ConsentStatus::Denied}};
    struct Case {
        const char* what;
        ConsentViewResult answer;
        const char* broken = "";
        bool pluginWorks = true;
    };
    // The cases share the same started services, so their order counts: the last one takes the
    // identifier's plug-in away and does not put it back. The "constructor" case works because the
    // view is created when it is asked, not during the start.
    for (const auto& [what, answer, broken, pluginWorks] : {
             Case{"no consents", {}},
             Case{"an error", {.Error = "no network"}},
             Case{"an exception", {}, "Show"},
             Case{"none at all", {}, "constructor"},
             Case{"nothing but an exception", {}, "SupportedConsentTypes"},
             Case{"an exception after a refusal", {.Consents = refusal}, "", false},
         }) {
        TestView::answer = answer;
        TestView::broken = broken;
        // Puts a plug-in without methods in place, so that fetching the identifier throws instead
        // of giving an answer.
        if (!pluginWorks)
            Record(AndroidAdvertisingIdService::NativeClassName, {});
        const ConsentViewResult result = Wait(Consents().AskForConsentAsync(ConsentType::All));
        // Whatever went wrong, both types are told once, Legal first. The exchange empties the
        // text for the next case.
        EXPECT_EQ(std::exchange(told, {}), "Legal AdvertisingIdentifier ") << what;
        EXPECT_TRUE(Consents().DidAskForConsent(ConsentType::All)) << what;
        // In the first five cases the one consent is the identifier's. In the last one its plug-in
        // fails, and what remains is the refusal "a".
        EXPECT_EQ(result.Consents.size(), 1) << what;
        // Going through std::string compares the characters, not the addresses of two literals.
        EXPECT_EQ(result.Error.empty(), std::string("no consents") == what) << what;
        EXPECT_EQ(Consents().GetConsentStatus("a"), pluginWorks ? ConsentStatus::Unknown : ConsentStatus::Denied);
    }
    world.ExpectProblem("has failed: ");
}

TEST_F(ConsentTest, PlugInsThatAnswerLateHoldNobodyBackAndAreHeard)
{
    // Recorded calls do not answer by themselves, so the test decides when an answer comes, if at
    // all.
    Record(AndroidAdvertisingIdService::NativeClassName, {"fetchAdvertisingIdInfo"});
    const auto plugin = std::make_shared<Bridge::Object>("manager",
        std::map<std::string, Bridge::Object::Method>{{"showFirstLayerIfNeeded", Recorder("showFirstLayerIfNeeded")},
            {"showSecondLayer", Recorder("showSecondLayer")}});
    Bridge::Provide(std::make_shared<Bridge::Object>(AndroidUsercentricsNativeProxy::JavaProxyClassName,
        std::map<std::string, Bridge::Object::Method>{
            {"getInstance", [plugin](Bridge::Arguments) -> Bridge::Value { return plugin; }}}));
    StartAsAlways();
    // The first argument of the recorded call is the listener through which the plug-in answers.
    // It is fetched now because later calls take over the back of the list.
    const auto manager = Bridge::ToObject(calls.back().arguments[0]);
    world.Run(15s);
    EXPECT_FALSE(Consents().DidAskForConsent(ConsentType::Legal));
    // The first layer has not answered yet, but that does not keep the settings from being opened.
    Consents().OpenConsentManagementAsync();
    EXPECT_EQ(calls.back().method, "showSecondLayer");
    // Makes 45 seconds in all. By then the silent plug-ins hold nobody back: both types count as
    // asked, and the identifier is Unavailable.
    world.Run(30s);
    EXPECT_TRUE(Consents().DidAskForConsent(ConsentType::All));
    EXPECT_THAT(Identifiers(Consents().GetConsents(ConsentType::AdvertisingIdentifier)),
        ElementsAre("AdvertisingIdentifier  Unavailable"));
    world.TakeProblems();

    std::string told;
    const auto changes = Consents().ConsentChanged().Subscribe([&](ConsentType type) { told += Format("{0} ", type); });
    // The same late answer comes twice, but told holds "Legal" once: a repeat that changes nothing
    // is not told again. Called on the test's own thread, the answer takes effect without a frame
    // being run.
    for (int i = 0; i < 2; i++)
        manager->Call("ResponseReceived", R"({"consents":[{"templateId":"ocv9HNX_g","status":false}]})");
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Denied);
    ASSERT_EQ(calls.back().method, "fetchAdvertisingIdInfo");
    // The first value says that tracking is limited, which counts as a refusal. It replaces
    // Unavailable even this late, and the log entry below shows that it is passed on.
    Bridge::ToObject(calls.back().arguments[0])->Call("AdvertisingIdInfoReceived", true, "", "");
    EXPECT_EQ(told, "Legal AdvertisingIdentifier ");
    EXPECT_TRUE(world.HasLogged("Social network: setAdvertiserTrackingEnabled false"));
}

TEST_F(ConsentTest, AllWaitForWhoReadsTheQuestionWhileTheGameRunsOn)
{
    StartAsAlways(R"(,"usercentrics":{"forcePopupDisplay":true,"shouldPauseVantor":false})");
    // Longer than the 45 seconds after which silent plug-ins no longer hold anybody back. Here a
    // question is open on the screen, so Legal does not count as asked until the player answers.
    // With shouldPauseVantor off the time scale stays 1 meanwhile.
    world.Run(60s);
    EXPECT_EQ(Engine::Clock::TimeScale(), 1);
    EXPECT_FALSE(Consents().DidAskForConsent(ConsentType::Legal));
    Engine::StandInScreen::Current()->Answer(1);
    world.RunFrames(3);
    EXPECT_TRUE(Consents().DidAskForConsent(ConsentType::All));
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Denied);
}

TEST_F(ConsentTest, AQuestionThatLiesOpenWhileTheServicesRestartIsAskedOnceAndCounts)
{
    StartAsAlways(R"(,"usercentrics":{"forcePopupDisplay":true})");
    world.Run(60s); // The player takes his time.
    for (int i = 0; i < 2; i++) {
        // Initialize is handed over as a callback to the shutdown, and the frames leave both time
        // to finish.
        Core::Deinitialize([] { Core::Initialize(); });
        world.RunFrames(10);
    }
    EXPECT_FALSE(Consents().DidAskForConsent(ConsentType::Legal));
    // One answer is enough for a question that has lived through three starts: no second question
    // follows, and the refusal reaches the service that runs now.
    Engine::StandInScreen::Current()->Answer(1);
    world.RunFrames(3);
    EXPECT_FALSE(Engine::StandInScreen::Current());
    EXPECT_TRUE(Consents().DidAskForConsent(ConsentType::All));
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Denied);
}

TEST_F(ConsentTest, SettingsThatLieOpenWhileTheServicesRestartCount)
{
    StartAsAlways();
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Granted);
    Consents().OpenConsentManagementAsync();
    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(10);
    // Button 2 refuses on this screen. The status was Granted before, so Denied shows that the
    // answer counted although the screen was opened before the restart.
    Engine::StandInScreen::Current()->Answer(2);
    world.RunFrames(3);
    EXPECT_FALSE(Engine::StandInScreen::Current());
    EXPECT_EQ(Consents().GetConsentStatus("ocv9HNX_g"), ConsentStatus::Denied);
}

TEST_F(ConsentTest, WhatTheConfigurationLacksIsReportedAndShowsNothing)
{
    // Two ways to lack a view: a type name that is not registered, and an empty name.
    StartWith(Entry("Legal", "Tests.Nowhere", true) + "," + Entry("AdvertisingIdentifier", "", true));
    world.ExpectProblem("ConsentService consent view type 'Tests.Nowhere' not found. Check 'ConsentConfigNode'.");
    world.ExpectProblem("Supported consent types are 'None'");
    world.ExpectProblem("FacebookService :: HasAdvertisingIdConsents :: Advertising ID Consent Status Unavailable.");
    world.ExpectProblem("AppsFlyerService :: HasRequiredConsents :: Advertising ID Consent Status Unavailable.");
    // The automatic asking counts as done although no view could be shown, so nobody waits for an
    // answer that cannot come.
    EXPECT_TRUE(Consents().DidAskForConsent(ConsentType::All));
    EXPECT_EQ(Identifiers(Consents().GetConsents(ConsentType::AdvertisingIdentifier)).front(),
        "AdvertisingIdentifier  Unavailable");
    // Both calls report through the Error of their result, with a text of its own for each reason.
    EXPECT_EQ(Wait(Consents().OpenConsentManagementAsync()).Error,
        "Unable to open consent management: legal consent view is not configured.");
    EXPECT_EQ(Wait(Consents().AskForConsentAsync(ConsentType::Legal)).Error,
        "Unable to ask for consent. Unsupported consent type.");
}

TEST_F(ConsentTest, OneViewForAllTypesIsShownOnce)
{
    // Set before the start, because the entries are automatic and the view is shown during it.
    TestView::answer.Consents = {{ConsentType::Legal, "a", ConsentStatus::Granted},
        {ConsentType::Legal, "b", ConsentStatus::Granted}, {ConsentType::Legal, "a", ConsentStatus::Denied}};
    StartWith(Entry("Legal", "Tests.WholeView", true) + "," + Entry("AdvertisingIdentifier", "Tests.WholeView", true));
    EXPECT_EQ(TestView::shown, 1);
    // "a" is reported twice and the later Denied replaces the earlier Granted, so three reported
    // consents become two.
    EXPECT_THAT(
        Identifiers(Consents().GetConsents(ConsentType::Legal)), ElementsAre("Legal a Denied", "Legal b Granted"));
    // The view would return answer, whose Error is empty, so this error is the service's own.
    EXPECT_FALSE(Wait(Consents().OpenConsentManagementAsync()).Error.empty());
}

TEST_F(ConsentTest, AllThatAViewReportsCountsAsAskedBeforeAnybodyHearsOfIt)
{
    TestView::answer.Consents = {{ConsentType::Legal, "a", ConsentStatus::Granted},
        {ConsentType::AdvertisingIdentifier, "", ConsentStatus::Granted}};
    // The entry names Legal alone, but the view reports a consent for the identifier as well. It
    // is not automatic, so the subscriptions below are in place before anything is asked.
    StartWith(Entry("Legal", "Tests.WholeView", false));
    std::string told;
    Engine::Subscriptions subscriptions;
    Consents().ConsentStatusChanged().Subscribe(subscriptions, [&](ConsentType type, const auto&, ConsentStatus) {
        // Asks back from inside the event. "True" at the very first status means that both
        // reported types were marked as asked before the first event was raised.
        told += Format("{0}: {1} ", type, Consents().DidAskForConsent(ConsentType::All));
    });
    Consents().ConsentChanged().Subscribe(subscriptions, [&](ConsentType type) { told += Format("{0} ", type); });
    Wait(Consents().AskForConsentAsync(ConsentType::Legal));
    EXPECT_EQ(told, "Legal: True AdvertisingIdentifier: True Legal AdvertisingIdentifier ");

    Core::GetService<IAdvertisingIdService>()->GetAdvertisingIdInfoAsync(); // It may come later than the answer.
    world.RunFrames(5);
    EXPECT_TRUE(Core::GetService<Attribution::IAttributionService>()->IsAttributionProviderStarted());
}

TEST_F(ConsentTest, AViewThatCannotServeItsTypesIsNotShown)
{
    // LegalView serves Legal but stands in the identifier's entry too. One wrong entry is enough
    // to stop the whole request: the view is not shown for Legal either.
    StartWith(
        Entry("Legal", "Tests.LegalView", false) + "," + Entry("AdvertisingIdentifier", "Tests.LegalView", false));
    world.ExpectProblem("'LegalView' does not support consent types 'AdvertisingIdentifier'.");
    EXPECT_EQ(Wait(Consents().AskForConsentAsync(ConsentType::All)).Error,
        "Configuration error. Invalid consent type for view.");
    EXPECT_EQ(TestView::shown, 0);
}

TEST_F(ConsentTest, TheManagersAnswersBecomeConsentsOnTheMainThread)
{
    // No view is configured here, so the test creates one itself and asks it directly, without the
    // service in between.
    Start("{}");
    world.ExpectProblem("'ConsentConfigNode' is not set up. This is required for ConsentService to work.");
    const std::vector<std::string> methods = {"showFirstLayerIfNeeded", "showSecondLayer", "reinitialize"};
    std::map<std::string, Bridge::Object::Method> plugin;
    for (const std::string& method : methods)
        plugin[method] = Recorder(method);
    const auto manager = std::make_shared<Bridge::Object>("manager", plugin);
    Bridge::Provide(std::make_shared<Bridge::Object>(AndroidUsercentricsNativeProxy::JavaProxyClassName,
        std::map<std::string, Bridge::Object::Method>{
            {"getInstance", [manager](Bridge::Arguments) -> Bridge::Value { return manager; }}}));

    UsercentricsConsentView view;
    // The answer comes on another thread, and the join makes sure that the call has returned
    // before the check. The task is still not done then, because the answer waits for a frame on
    // the main thread. Wait runs that frame.
    const auto answerWith = [&](const char* method, const char* text) {
        const auto shown = view.Show();
        EXPECT_FALSE(shown.IsDone());
        const auto listener = Bridge::ToObject(calls.back().arguments[0]);
        std::thread([&] { listener->Call(method, text); }).join();
        EXPECT_FALSE(shown.IsDone());
        return Wait(shown);
    };
    EXPECT_THAT(Identifiers(answerWith("ResponseReceived",
                    R"({"consents":[{"templateId":"x","status":true},{"templateId":"y","status":false}]})")
                        .Consents),
        ElementsAre("Legal x Granted", "Legal y Denied"));
    // What the view sends behind the listener when the configuration has no usercentrics part.
    EXPECT_TRUE(Bridge::ToBool(calls[0].arguments[1]));
    EXPECT_EQ(Bridge::ToInteger(calls[0].arguments[2]), 0);
    EXPECT_FALSE(Bridge::ToBool(calls[0].arguments[3]));

    world.ExpectProblem("OnResponseFailed Error message:");
    EXPECT_EQ(answerWith("ResponseFailed", "offline").Error, "offline");
    // JSON that breaks off becomes an error in the result, not an exception, and the view can be
    // shown again afterwards.
    EXPECT_FALSE(answerWith("ResponseReceived", R"({"consents":[)").Error.empty());

    // Left without an answer, so the view stays busy. The second request is refused at once, needs
    // no frame and does not reach the plug-in: the last recorded call is still the one made here.
    const auto first = view.ShowLegalConsentManagement();
    EXPECT_EQ(view.Show().Result().Error, "Unable to show Usercentrics consent view: another view is already showing.");
    EXPECT_TRUE(world.HasLogged("unable to show consent view, this instance is already busy"));
    EXPECT_FALSE(first.IsDone());
    EXPECT_EQ(calls.back().method, "showSecondLayer");
}

TEST_F(ConsentTest, TheAdvertisingIdentifierIsAskedForOnceAtATime)
{
    StartWith(Entry("AdvertisingIdentifier", "", false));
    world.ExpectProblem("Advertising ID Consent Status Unavailable");
    // The type has no view, so changes that the identifier service reports must not turn into
    // events of the consent service.
    const auto unserved = Consents().ConsentChanged().Subscribe([](ConsentType) { ADD_FAILURE(); });
    Record(AndroidAdvertisingIdService::NativeClassName, {"fetchAdvertisingIdInfo"});
    auto& service = *Core::GetService<IAdvertisingIdService>();
    std::vector<ConsentStatus> changes;
    const auto subscription =
        service.ConsentStatusChanged().Subscribe([&](ConsentStatus status) { changes.push_back(status); });
    EXPECT_EQ(service.GetCachedConsentStatus(), ConsentStatus::Unknown);
    // The second request joins the one under way, so six requests make three calls and one answer
    // ends both tasks. Limited means Denied, not limited means Granted. The second pass repeats
    // Denied and raises no event, so three answers give two changes.
    for (const bool isLimited : {true, true, false}) {
        const auto first = service.GetAdvertisingIdInfoAsync();
        const auto second = service.GetAdvertisingIdInfoAsync();
        Bridge::ToObject(calls.back().arguments[0])->Call("AdvertisingIdInfoReceived", isLimited, "device-7", "slow");
        EXPECT_TRUE(first.IsDone() && second.IsDone());
        EXPECT_EQ(second.Result().Id + second.Result().ErrorMessage, "device-7slow");
    }
    // The identifier goes to the caller but must not appear in the log.
    EXPECT_FALSE(world.HasLogged("device-7"));
    EXPECT_EQ(calls.size(), 3);
    EXPECT_THAT(changes, ElementsAre(ConsentStatus::Denied, ConsentStatus::Granted));

    Record(AndroidAdvertisingIdService::NativeClassName, {});
    // Asked twice, because a failed request must not linger as the one under way: the next one has
    // to end as well.
    EXPECT_THROW(service.GetAdvertisingIdInfoAsync().Result(), Bridge::Error);
    EXPECT_THROW(service.GetAdvertisingIdInfoAsync().Result(), Bridge::Error);
}
