/*
 * Runs the platform's services against plug-ins and checks what reaches them, mostly by the log
 * lines they leave. A test starts the services, gives or refuses consents, and takes the log after
 * each step, so every check covers just the lines since the last one. Screens are answered by the
 * number of a button. Several tests restart the core while something is still open, to see that
 * its answer arrives at the services of the new run.
 */
#include "Core/Application/SystemLocaleProvider.h"
#include "Core/Configuration/ConfigTools.h"
#include "Core/Services/Interfaces/IApplicationMetadataService.h"
#include "Core/Services/Interfaces/IAttributionService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IFacebookService.h"
#include "Core/Services/Interfaces/IFirebaseCrashlyticsService.h"
#include "Core/Services/Interfaces/IFirebaseMessagingService.h"
#include "Core/Services/Interfaces/INativePermissionsService.h"
#include "Platform/CrashReports/AndroidFirebaseCrashlyticsService.h"
#include "Platform/Social/FacebookResults.h"
#include "PlatformRun.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <thread>

using namespace Halvern;
using Privacy::ConsentType;
using testing::ElementsAre;

namespace {

// Has to begin with a brace directly followed by a member, because one test cuts off that brace
// and puts a section of its own in front.
constexpr const char* Settings = R"({"consent":{"consentTypeViewConfigurations":[
    {"consentType":"Legal","consentViewTypeName":"Halvern.Privacy.Usercentrics.UsercentricsConsentView"},
    {"consentType":"AdvertisingIdentifier","consentViewTypeName":"Halvern.Privacy.AdvertisingIdentifierConsentView"}]},
    "core_applicationMetadata":{"privacyPolicyUrl":"p","termsOfServiceUrl":"t?a=1",
        "localizedUrls":[{"isoLanguageCode":"DE","privacyPolicyUrl":"datenschutz","termsOfServiceUrl":""}]}})";

class PlatformPlugins : public PlatformRun {
protected:
    void Ask(ConsentType type)
    {
        // The result of the call is not waited for; the four frames give the consent time to reach
        // the services before the test looks at the log.
        Core::GetService<Privacy::IConsentService>()->AskForConsentAsync(type);
        world.RunFrames(4);
    }
    // In the settings.
    void DenyAll()
    {
        Core::GetService<Privacy::IConsentService>()->OpenConsentManagementAsync();
        // The screen is used without a check, so it has to be open as soon as the call above
        // returns.
        Engine::StandInScreen::Current()->Answer(2);
        world.RunFrames(4);
    }
    // The log's lines since the last time that begin so, without that.
    std::vector<std::string> Take(const std::string& beginning)
    {
        std::vector<std::string> lines;
        // Takes the whole log, so lines that begin otherwise are dropped here and a later Take
        // cannot find them. With "Crash reports: ", the line "Crash reports: setCustomKey level 3"
        // gives "setCustomKey level 3".
        for (const std::string& line : world.TakeLog()) {
            if (line.starts_with(beginning))
                lines.push_back(line.substr(beginning.size()));
        }
        return lines;
    }
};

} // namespace

TEST_F(PlatformPlugins, CrashReportsFollowTheLegalConsent)
{
    Start(Settings);
    auto& service = *Core::GetService<Firebase::IFirebaseCrashlyticsService>();
    // The advertising consent alone must leave crash reporting untouched; the first line is due
    // after the legal one.
    Ask(ConsentType::AdvertisingIdentifier);
    EXPECT_THAT(Take("Crash reports: "), ElementsAre());
    Ask(ConsentType::Legal);
    EXPECT_THAT(Take("Crash reports: "), ElementsAre("setCrashlyticsCollectionEnabled true"));
    service.SetCustomKey("module", "1.2");
    service.SetCustomKey("level", 3);
    service.SetCustomKey("rich", true);
    service.LogException(std::runtime_error("broken"));
    service.LogException(std::string("broken"));
    // Keys of every type arrive as text, the number 3 as "3" and true as "true". Of the two
    // exceptions logged above, one report is expected.
    EXPECT_THAT(Take("Crash reports: "),
        ElementsAre(
            "setCustomKey module 1.2", "setCustomKey level 3", "setCustomKey rich true", "reportException broken"));
    DenyAll();
    EXPECT_THAT(Take("Crash reports: "), ElementsAre("setCrashlyticsCollectionEnabled false"));
}

TEST_F(PlatformPlugins, TheSocialNetworkStartsWithTheAdvertisingConsentAndGetsWhatHasWaited)
{
    Start(Settings);
    auto& service = *Core::GetService<Social::IFacebookService>();
    // Holds quotes and a backslash, so that the JSON sent later shows whether they are escaped:
    // "x" has to arrive as \"x\" and C:\new as C:\\new.
    EventParameters parameters{{"name", R"("x" in C:\new)"}};
    service.LogEvent("first", 2.5f, parameters);
    // Changes the caller's map while the event is still waiting. The event must arrive with the
    // old name, so the service has to keep a copy and not a reference.
    parameters["name"] = "changed";
    service.LogLevelEvent(4);
    service.LogCompletedTutorial("drive", true);
    bool isAnswered = false;
    // Unlike the events, a share before the start is not kept for later: no screen opens, the
    // callback is not called, and nothing of it appears after the start.
    service.ShareLink("https://example.com", [&](const Social::ShareResult&) { isAnswered = true; });
    EXPECT_TRUE(
        world.HasLogged("LogLevelEvent :: Facebook is not Initialized, check if method is not invoked too fast"));
    EXPECT_FALSE(isAnswered || Engine::StandInScreen::Current() || service.IsSdkInitialized());
    // Logs with the same beginning as the plug-in, so its place among the lines taken shows that
    // waiting events are sent before subscribers hear of the start.
    const auto subscription = service.SdkInitialized().Subscribe([] { Log::Info("Social network: the game goes on"); });
    Ask(ConsentType::AdvertisingIdentifier);
    // The order counts: automatic events are switched off first, tracking is set next, and the
    // waiting events follow activateApp in the order they were logged. An event logged without a
    // sum shows "none", and the flag true of the tutorial arrives as 1.
    EXPECT_THAT(Take("Social network: "),
        ElementsAre("setAutoLogAppEventsEnabled false", "setAdvertiserTrackingEnabled true", "activateApp",
            R"(logAppEvent first 2.5 {"name":"\"x\" in C:\\new"})",
            R"(logAppEvent fb_mobile_level_achieved none {"fb_level":4})",
            R"(logAppEvent fb_mobile_tutorial_completion none {"fb_content_id":"drive","fb_success":1})",
            "the game goes on"));
    Ask(ConsentType::Legal);
    EXPECT_THAT(
        Take("Social network: "), ElementsAre("setDataProcessingOptions []", "setAutoLogAppEventsEnabled true"));
    DenyAll();
    EXPECT_THAT(Take("Social network: "), ElementsAre("setAutoLogAppEventsEnabled false"));
    // Makes the next question for the advertising consent come out as denied, which has to switch
    // off tracking and nothing else.
    ConfigTools::ApplyPatch(R"({"advertising_id":{"editorAdvertisingIdConsentStatus":"Denied"}})", false);
    Ask(ConsentType::AdvertisingIdentifier);
    EXPECT_THAT(Take("Social network: "), ElementsAre("setAdvertiserTrackingEnabled false"));

    std::string told;
    std::vector<std::string> views;
    const auto opened = service.ViewWillShow().Subscribe([&] { views.emplace_back("open"); });
    const auto closed = service.ViewClosed().Subscribe([&] { views.emplace_back("closed"); });
    service.FacebookLogin({"public_profile"}, [&](const Social::LoginResult& result) { told = result.ToString(); });
    // The answer has to reach the callback within this call, since no frame runs before the
    // checks.
    Engine::StandInScreen::Current()->Answer(0);
    EXPECT_EQ(told, "LoginResult :: IsLoggedIn=True, UserId=guest, ExpirationTime=1970-01-01T00:00:00");
    EXPECT_THAT(views, ElementsAre("open", "closed"));
    service.Invite("Come!", [&](const Social::InviteResult& result) { told = Format("{0}", result.Cancelled); });
    Engine::StandInScreen::Current()->Answer(Engine::StandInAnswer::Closed);
    EXPECT_EQ(told, "True");
    // Keeps the first 35 characters, which is the first line with its line break; what follows is
    // not compared. The result is there without a frame or a screen.
    service.GraphApiCall("me", Social::HttpMethod::Get,
        [&](const Social::GraphApiResult& result) { told = result.ToString().substr(0, 35); });
    EXPECT_EQ(told, "GraphApiResult :: HasTexture=False\n");

    // Leaves the login screen open over a restart. The answer must still reach the callback given
    // before it, while the closing is told to the service of the new run.
    service.FacebookLogin({"public_profile"}, [&](const Social::LoginResult& result) { told = result.UserId; });
    Core::Deinitialize();
    Core::Initialize();
    world.RunFrames(5);
    // Fetches the service again instead of using the reference from before the restart. The
    // handler replaces the whole list, so the "open" and "closed" from earlier do not get into the
    // check.
    const auto closedLater =
        Core::GetService<Social::IFacebookService>()->ViewClosed().Subscribe([&] { views = {"closed later"}; });
    Engine::StandInScreen::Current()->Answer(0);
    EXPECT_EQ(told, "guest");
    EXPECT_THAT(views, ElementsAre("closed later"));
}

TEST_F(PlatformPlugins, TheSocialNetworkStartsOnceThroughARestart)
{
    Start(Settings);
    for (int i = 0; i < 2; i++) {
        Core::GetService<Social::IFacebookService>()->InitializeSdk();
        // Initializes from the callback, so the new start follows the end of the old run. The
        // frames below let it finish before the second round asks for the service.
        if (i == 0)
            Core::Deinitialize([] { Core::Initialize(); });
        world.RunFrames(5);
    }
    // Takes the log once, after both rounds, so the count covers the time before and after the
    // restart.
    const auto told = Take("Social network: ");
    EXPECT_EQ(std::ranges::count(told, "activateApp"), 1);
}

TEST_F(PlatformPlugins, PermissionsAreAskedForOnTheMainThreadAndTold)
{
    Start(Settings);
    auto& service = *Core::GetService<Permissions::INativePermissionsService>();
    std::vector<std::string> answers;
    const auto subscription =
        service.PermissionRequestCompleted().Subscribe([&](const Permissions::NativePermission& permission) {
            answers.push_back(
                permission.Name + (permission.Status == Permissions::PermissionStatus::Granted ? "+" : "-"));
        });
    // Button 1 refuses and button 0 grants: the first round adds "CAMERA-" and leaves the
    // permission missing, the second adds "CAMERA+" and it is there.
    for (const int button : {1, 0}) {
        // The thread has ended before the next line, so a missing screen means that the request
        // waits for a frame of the main thread and not that it is late.
        std::thread([&] { service.RequestRuntimePermission("CAMERA"); }).join();
        EXPECT_FALSE(Engine::StandInScreen::Current());
        world.RunFrames(1);
        ASSERT_TRUE(Engine::StandInScreen::Current());
        Engine::StandInScreen::Current()->Answer(button);
        EXPECT_EQ(service.IsPermissionGranted("CAMERA"), button == 0);
    }
    EXPECT_THAT(answers, ElementsAre("CAMERA-", "CAMERA+"));

    answers.clear();
    // Two refusals each show a screen. The third request shows none but must still be answered
    // with a refusal, or its caller would wait forever.
    for (const bool isAsked : {true, true, false}) { // Then the phone has learned.
        service.RequestRuntimePermission("MICROPHONE");
        EXPECT_EQ(Engine::StandInScreen::Current() != nullptr, isAsked);
        if (isAsked)
            Engine::StandInScreen::Current()->Answer(1);
    }
    EXPECT_THAT(answers, ElementsAre("MICROPHONE-", "MICROPHONE-", "MICROPHONE-"));

    // Asked on the main thread, so the screen opens without a frame. It stays open over the
    // restart, and its answer has to reach a subscriber of the new run.
    service.RequestRuntimePermission("CONTACTS");
    Core::Deinitialize();
    Core::Initialize();
    world.RunFrames(5);
    std::string later;
    const auto laterSubscription =
        Core::GetService<Permissions::INativePermissionsService>()->PermissionRequestCompleted().Subscribe(
            [&](const Permissions::NativePermission& permission) { later = permission.Name; });
    Engine::StandInScreen::Current()->Answer(0);
    EXPECT_EQ(later, "CONTACTS");
}

TEST_F(PlatformPlugins, HearWhatAnotherServiceWantsAsItStarts)
{
    // Runs inside the start of the services, before the platform's own are ready. It captures
    // nothing, so it may be called after this statement.
    EarlyService::task = [] {
        Core::GetService<Attribution::IAttributionService>()->SetCustomUserId("Ada");
        Core::GetService<Permissions::INativePermissionsService>()->RequestRuntimePermission("CAMERA");
        Core::GetService<Privacy::IConsentService>()->AskForConsentAsync(ConsentType::All);
    };
    // Joins two objects into one: the new part ends with a comma, and Settings + 1 skips the
    // opening brace of the other.
    Start(std::string(R"({"appsFlyer":{"startRequiresCustomUserId":true},)") + (Settings + 1));
    // The consent asked for too early is reported as a problem and does not count as asked, so the
    // test asks again below.
    world.ExpectProblem("Supported consent types are 'None'");
    EXPECT_FALSE(Core::GetService<Privacy::IConsentService>()->DidAskForConsent(ConsentType::Legal));
    Ask(ConsentType::All);
    // The configuration makes the start wait for a custom user id. None is set after the early
    // task, so the id given there must have been kept.
    EXPECT_TRUE(Core::GetService<Attribution::IAttributionService>()->IsAttributionProviderStarted());

    std::string answered;
    const auto subscription =
        Core::GetService<Permissions::INativePermissionsService>()->PermissionRequestCompleted().Subscribe(
            [&](const Permissions::NativePermission& permission) { answered = permission.Name; });
    ASSERT_TRUE(Engine::StandInScreen::Current());
    Engine::StandInScreen::Current()->Answer(0);
    EXPECT_EQ(answered, "CAMERA");
}

TEST_F(PlatformPlugins, ThatAreAllBrokenKeepNobodyWaitingAndTheGameRunning)
{
    // Goes through the plug-in classes that the fixture's constructor has registered. They are
    // replaced before Start, so the services meet the broken ones from the beginning.
    for (const Engine::Type* plugin : Engine::Types::Registry().Deriving(Engine::TypeOf<Bridge::Object>()))
        Record(plugin->FullName(), {}); // Each call throws.
    Start(Settings);
    Ask(ConsentType::All);
    EXPECT_TRUE(Core::GetService<Privacy::IConsentService>()->DidAskForConsent(ConsentType::All));

    auto& attribution = *Core::GetService<Attribution::IAttributionService>();
    EXPECT_TRUE(attribution.IsAttributionProviderStarted());
    EXPECT_EQ(attribution.UniqueDeviceId(), "");
    attribution.SendEvent("won");
    Core::GetService<Firebase::IFirebaseCrashlyticsService>()->SetUserId("Ada");
    Core::GetService<Firebase::IFirebaseMessagingService>()->ClearMessages();
    auto& social = *Core::GetService<Social::IFacebookService>();
    social.InitializeSdk();
    social.LogEvent("won");
    int denials = 0;
    auto& permissions = *Core::GetService<Permissions::INativePermissionsService>();
    const auto subscription = permissions.PermissionRequestCompleted().Subscribe(
        [&](const auto& permission) { denials += int(permission.Status); });
    permissions.RequestRuntimePermission("CAMERA");
    EXPECT_EQ(denials, 1);
    EXPECT_FALSE(permissions.IsPermissionGranted("CAMERA"));
    world.TakeProblems();
}

TEST_F(PlatformPlugins, LegalTextsAreFoundInTheLanguageOfTheDevice)
{
    // Makes a plug-in method that ignores its arguments and returns the same value each time, held
    // by copy.
    const auto give = [](const Bridge::Value& value) { return [value](Bridge::Arguments) { return value; }; };
    using Methods = std::map<std::string, Bridge::Object::Method>;
    const auto german =
        std::make_shared<Bridge::Object>("Locale", Methods{{"getLanguage", give("de")}, {"getCountry", give("DE")}});
    // Stands in for the static call that yields the device's locale; the object it returns then
    // answers for language and country.
    Bridge::Provide(std::make_shared<Bridge::Object>("java.util.Locale", Methods{{"getDefault", give(german)}}));
    Start(Settings);
    const auto& service = *Core::GetService<Metadata::IApplicationMetadataService>();
    EXPECT_EQ(service.GetPrivacyPolicyUrl(), "datenschutz");
    EXPECT_EQ(service.GetTermsOfServiceUrl(true), "?layout=mobile");
}

TEST_F(PlatformPlugins, OtherLanguagesGetTheUsualLegalTexts)
{
    Start(Settings);
    const auto& service = *Core::GetService<Metadata::IApplicationMetadataService>();
    EXPECT_EQ(service.GetPrivacyPolicyUrl(), "p");
    EXPECT_EQ(service.GetTermsOfServiceUrl(true), "t?a=1?layout=mobile");
}
