/*
 * Downloads configuration patches from a local server and checks what Core's configuration holds
 * afterwards. Settings points the service at that server, Serve sets what it answers, and Download
 * notes in the fixture's journal how it ended. TakeJournal runs frames until no download is under
 * way and then hands the journal over, so it has to come before the checks of a result. The
 * witness is limit: 1 in the written configuration, another number where a patch is in force.
 */
#include "RemoteRun.h"

#include "Core/Serialization/Json.h"
#include "Core/Services/Interfaces/IRemoteConfigHandler.h"
#include "RemoteConfig/Diff/DiffAnalytics.h"
#include "RemoteConfig/Diff/RemoteDiffConfigNode.h"
#include "RemoteConfig/Diff/TesterModeController.h"
#include "RemoteConfig/Diff/WebConfiguratorAttributionAdditionalDataSource.h"
#include "RemoteConfig/Diff/WebConfiguratorService.h"
#include "TestSupport/LocalServer.h"
#include "TestSupport/WaitFor.h"

#include <mutex>

using namespace Halvern;
using namespace WebConfigurator;
using namespace std::chrono_literals;

namespace {

struct ConfigDiffTest : RemoteRun {
    // The service's settings, with these members in front.
    std::string Settings(const std::string& members = R"("waitForConsentBeforeDiffDownload":false,)")
    {
        // The outer braces are left to whoever writes the file. Members stand before
        // panelApplicationId and have to end in a comma; the default ones let a download begin
        // without waiting for consent.
        return R"("limit":1,"ConfigServiceConfigNode":{)" + members + R"("panelApplicationId":"town",
            "webRequestConfiguration":{"requestUrl":")"
            + server.Address("/api/v1/") + R"("}})";
    }
    static std::string Handler(const char* name)
    {
        return R"("remoteConfigHandlerTypeName":"Halvern.WebConfigurator.)" + std::string(name) + "\"";
    }

    void Serve(LocalServer::Answer next)
    {
        const std::scoped_lock guard(lock);
        answer = std::move(next);
    }
    static WebConfiguratorService& Service() { return *Core::GetService<WebConfiguratorService>(); }
    // Adds to the journal how the download has ended.
    void Download()
    {
        Service().DownloadAndApplyConfigDiff([this](bool success) { journal += success ? "done " : "failed "; });
    }
    std::string TakeJournal()
    {
        // Frames run during the wait, so that the download can go on and its callback be called.
        // Tests that never call Download use this merely to wait and get an empty text.
        EXPECT_TRUE(WaitFor([] { return !Service().IsDownloadingConfigDiff(); }, [this] { world.RunFrames(1); }));
        return std::exchange(journal, {});
    }
    static std::string Limit() { return Core::Config().GetProperty("limit")->Value(); }

    std::string journal;
    std::mutex lock;
    LocalServer::Answer answer{.body = "{}"};
    // Declared last, the server is made after the lock and the answer and is gone before them, so
    // its handler does not reach for dead members.
    LocalServer server{[this](const LocalServer::Request&) {
        const std::scoped_lock guard(lock);
        return answer;
    }};
};

} // namespace

TEST_F(ConfigDiffTest, AsksForThePlayersPatchAndAppliesIt)
{
    Start(Settings());
    Serve({.body = R"({"limit":2,"diffInfo":{"diffUuid":"d1","experimentUuid":"e1","experimentDiffShortId":"x"}})"});
    Download();
    // Joins the download under way: the server sees one request, while both callbacks are answered
    // and analytics are told twice.
    Download();
    EXPECT_EQ(TakeJournal(), "done done ");
    EXPECT_EQ(Limit(), "2");
    EXPECT_EQ(TakeAnalytics(),
        "property: groupDiffUuid \nproperty: diffUuid d1\nproperty: groupDiffUuid \nproperty: diffUuid d1\n");
    EXPECT_TRUE(world.HasLogged("Version Config was not uploaded for platform"));
    EXPECT_TRUE(world.HasLogged("Using less efficient request"));
    ASSERT_EQ(server.Requests().size(), 1);
    const auto byName = server.Requests().front();
    EXPECT_EQ(byName.method + " " + byName.path, "POST /api/v1/runtime/get-diff-by-name");
    EXPECT_NE(byName.head.find("Content-Type: application/json"), std::string::npos);
    const std::string seed = Format("{0}", Preferences::GetFloat("playerSeed"));
    EXPECT_EQ(byName.body,
        R"({"application_id":"town","platform_id":"linux","version":"1.0.0","player_seed":)" + seed
            + R"(,"has_consent":false,"is_editor":false,"parameters":{"tester-mode":"false"},)"
              R"("experiment_info":{"iteration":0,"experiment_uuid":"","experiment_diff_uuid":""}})");

    // The server knows this build, the user has answered, and a tester plays.
    Consents().hasAsked = true;
    TesterModeController::SetIsTesterModeEnabled(true);
    // With an identifier for this platform and version, the service asks get-diff and sends build1
    // in place of the names of application, platform and version.
    Core::Config().GetConfigNode<Configuration::WebConfiguratorConfigNode>()->SetVersionConfigUuid(
        "Linux", "1.0.0", "build1");
    Serve({.body = R"({"diffInfo":{"diffUuid":"d2"}})"});
    Download();
    EXPECT_EQ(TakeJournal(), "done ");
    // This patch says nothing of limit, and 1 returns: a patch is laid over the written
    // configuration, not over the patch before it.
    EXPECT_EQ(Limit(), "1");
    Consents().Answer(ConsentStatus::Granted);
    // A patch without an experimentUuid is told as groupDiffUuid, and diffUuid is emptied. With
    // d1, which had one, it was the other way round.
    EXPECT_EQ(TakeAnalytics(),
        "property: groupDiffUuid d2\nproperty: diffUuid \nevent: groupDiff {uuid=d2}\n"
        "consent: True\nproperty: allow_personalized_ads true\n");
    EXPECT_TRUE(world.HasLogged("Firebase Consent Status is 'Unknown'"));
    const auto byBuild = server.Requests().back();
    EXPECT_EQ(byBuild.path, "/api/v1/runtime/get-diff");
    EXPECT_TRUE(byBuild.body.starts_with(R"({"version_config_uuid":"build1","player_seed":)" + seed
        + R"(,"has_consent":true,"is_editor":false,"parameters":{"tester-mode":"true","os-version":"Linux )"));
    // What lies between depends on the machine, so the beginning and the end are compared. The
    // experiment named is that of the download before, e1 with d1.
    EXPECT_TRUE(byBuild.body.ends_with(R"("new-user":true},"experiment_info":{"iteration":0,"experiment_uuid":"e1",)"
                                       R"("experiment_diff_uuid":"d1"}})"));
}

TEST_F(ConfigDiffTest, LeavesEverythingAsItIsWhenTheServerFails)
{
    Start(Settings());
    Serve({.body = R"({"limit":2,"diffInfo":{"diffUuid":"d1"}})"});
    Download();
    EXPECT_EQ(TakeJournal(), "done ");
    // The answers fail by their status, by breaking off early, by being no JSON object and by
    // their size: (4 << 20) + 1 is 4194305 bytes, one more than 4 MiB. The patch downloaded above
    // has to outlast them.
    for (const auto& [what, bad, problem] : {
             std::tuple{"an error", LocalServer::Answer{.status = 500, .body = "sorry"}, "Response: 'sorry'"},
             {"half an answer", LocalServer::Answer{.body = "{\"limit\":3}", .breaksOffAfter = 4},
                 "Failure during fetching"},
             {"a page", LocalServer::Answer{.body = "<html>Welcome to our hotel</html>"}, "no configuration patch"},
             {"a list", LocalServer::Answer{.body = "[3]"}, "no configuration patch"},
             {"far too much", LocalServer::Answer{.body = std::string((4 << 20) + 1, ' ')}, "File too large"},
         }) {
        Serve(bad);
        Download();
        EXPECT_EQ(TakeJournal(), "failed ") << what;
        EXPECT_TRUE(world.HasLogged(problem)) << what;
        // After a failure the service no longer counts a patch as downloaded, yet the text of the
        // last good one is still there.
        EXPECT_FALSE(Service().HasDownloadedConfigDiff());
        EXPECT_EQ(WebConfiguratorService::GetLastDownloadedConfigDiff(), R"({"limit":2,"diffInfo":{"diffUuid":"d1"}})");
    }
    EXPECT_EQ(Limit(), "2");
    Service().ApplyConfigDiff("");
    EXPECT_EQ(Limit(), "2");

    // Silence: the request ends with the services, or by its own clock.
    Serve({.body = "{}", .breaksOffAfter = 0, .fallsSilent = true});
    Download();
    // Stopping Core ends the silent request and answers its callback with a failure.
    Core::Deinitialize([] { Core::Initialize(); });
    world.RunFrames(3);
    EXPECT_EQ(TakeJournal(), "failed ");
    // Changed after the restart, which reads the configuration anew and would undo it.
    Core::Config().GetConfigNode<Configuration::WebConfiguratorConfigNode>()->webRequestConfiguration.timeoutSeconds =
        1;
    Serve({.body = "{}", .breaksOffAfter = 0, .fallsSilent = true});
    Download();
    EXPECT_EQ(TakeJournal(), "failed ");
    world.TakeProblems();
}

TEST_F(ConfigDiffTest, WaitsForTheQuestionOfConsentAndForTheRemoteGate)
{
    TestFolders::Write(folders.content / "Core/RemoteValues.json", R"({"ENABLE_THORNLAKE_REMOTE_CONFIG":"true"})");
    // Takes the place of the default members, so the wait for consent is in force, and the remote
    // values can close the gate.
    Start(Settings(R"("enableFirebaseFallback":true,)"));
    Download();
    world.RunFrames(5);
    // A change of consent does not release the download as long as DidAskForConsent says false.
    Consents().ConsentChanged().Raise(Privacy::ConsentType::AdvertisingIdentifier);
    world.RunFrames(5);
    EXPECT_TRUE(Service().IsDownloadingConfigDiff());
    EXPECT_TRUE(server.Requests().empty());
    // What counts is that the user was asked; a denial lets the download go on as well.
    Consents().Answer(ConsentStatus::Denied);
    EXPECT_EQ(TakeJournal(), "done ");

    TestFolders::Write(folders.content / "Core/RemoteValues.json", R"({"ENABLE_THORNLAKE_REMOTE_CONFIG":"no"})");
    Download();
    EXPECT_EQ(TakeJournal(), "failed ");
    TestFolders::Write(folders.content / "Core/RemoteValues.json", "{broken");
    Download();
    EXPECT_EQ(TakeJournal(), "failed ");
    // The one request is that of the first download. A "no" closes the gate, and so does a file
    // that cannot be read, in both cases before anything is sent.
    EXPECT_EQ(server.Requests().size(), 1);
    // Readable values that lack the key leave the gate open.
    TestFolders::Write(folders.content / "Core/RemoteValues.json", "{\"speed\":\"1\"}");
    Download();
    EXPECT_EQ(TakeJournal(), "done ");
    world.TakeProblems();
}

TEST_F(ConfigDiffTest, APatchCannotKeepTheNextOneAway)
{
    Start(Settings());
    // Each patch tries to change what the next download depends on: its address, the nodes that
    // hold it, once by a path with slashes, the key of the remote patch, or the handler. The limit
    // beside it still has to take effect.
    for (const char* patch :
        {
            R"("ConfigServiceConfigNode":{"webRequestConfiguration":{"requestUrl":"http://127.0.0.1:9/","timeoutSeconds":5}})",
            R"("ConfigServiceConfigNode":{"webRequestConfiguration":null})",
            R"("ConfigServiceConfigNode":null)",
            R"("ConfigServiceConfigNode/webRequestConfiguration/requestUrl":"http://127.0.0.1:9/")",
            R"("core_firebaseRemoteConfig":{"coreDiffKey":"nowhere"})",
            R"("servicesFacade":{"remoteConfigHandlerTypeName":""})",
        }) {
        Serve({.body = Format(R"({{"limit":2,{0}}})", patch)});
        Download();
        EXPECT_EQ(TakeJournal(), "done ");
        EXPECT_TRUE(world.HasLogged("No patch of the configuration may change")) << patch;
        world.TakeLog();
        Core::Deinitialize([] { Core::Initialize(); });
        world.RunFrames(3);
        // No new download has run since the restart, so the 2 comes from the stored patch. The 3
        // that follows shows that the service still finds the server.
        EXPECT_EQ(Limit(), "2") << patch;
        Serve({.body = R"({"limit":3})"});
        Download();
        EXPECT_EQ(TakeJournal(), "done ") << patch;
        EXPECT_EQ(Limit(), "3") << patch;
        EXPECT_EQ(RemoteConfig().GetCoreDiffKey(), "CORE_CONFIG_DIFF");
    }
    world.TakeProblems();
}

TEST_F(ConfigDiffTest, IsLeftOutWithoutAnAddress)
{
    Start(R"("limit":1,"ConfigServiceConfigNode":{"waitForConsentBeforeDiffDownload":false})");
    Download();
    EXPECT_EQ(TakeJournal(), "failed ");
    EXPECT_TRUE(world.HasLogged("Remote Config Service url is not set up"));
}

TEST_F(ConfigDiffTest, ComesByItselfWithTheHandlerOfTheService)
{
    Serve({.body = R"({"limit":2,"diffInfo":{"diffUuid":"d1","experimentUuid":"e1","experimentDiffShortId":"x"}})"});
    // Start would run two frames, and here the download has to be still under way when the source
    // is asked for its data.
    TestFolders::Write(folders.content / "Core/config.json",
        "{" + Settings() + R"(,"servicesFacade":{)" + Handler("WebConfiguratorRemoteConfigHandler") + "}}");
    Core::Initialize();
    WebConfiguratorAttributionAdditionalDataSource source;
    EXPECT_TRUE(source.Enabled());
    const auto data = source.GetAdditionalDataAsync();
    EXPECT_FALSE(data.IsDone());
    EXPECT_EQ(TakeJournal(), "");
    EXPECT_EQ(Limit(), "2");
    EXPECT_EQ(data.Result(), (Attribution::AdditionalData{{"di", "x"}}));

    // It begins anew after a stop in the middle of a download.
    Serve({.body = "{}", .breaksOffAfter = 0, .fallsSilent = true});
    Core::Deinitialize([] { Core::Initialize(); });
    // The second request must have reached the server before Core stops, or the stop would not
    // fall into a download.
    EXPECT_TRUE(WaitFor([this] { return server.Requests().size() == 2; }, [this] { world.RunFrames(1); }));
    EXPECT_EQ(Limit(), "2"); // Stored.
    Serve({.body = R"({"limit":3})"});
    Core::Deinitialize([] { Core::Initialize(); });
    EXPECT_TRUE(WaitFor([] { return Limit() == "3"; }, [this] { world.RunFrames(1); }));
    world.TakeProblems();
}

TEST_F(ConfigDiffTest, TellsAnalyticsOfTheExperimentAgainForThoseWhoWantIt)
{
    Serve({.body = R"({"diffInfo":{"diffUuid":"d1","experimentUuid":"e1"}})"});
    Start(Settings());
    const WebConfigurator::Analytics::TrackEventsBehaviour behaviour;
    EXPECT_EQ(TakeJournal(), "");
    EXPECT_EQ(TakeAnalytics(), "property: groupDiffUuid \nproperty: diffUuid d1\n");
    // The behaviour tells the property again while the world runs, this time without the empty
    // groupDiffUuid.
    world.Run(200ms);
    EXPECT_EQ(TakeAnalytics(), "property: diffUuid d1\n");
    world.TakeProblems();
}

TEST_F(ConfigDiffTest, IsMergedWithTheRemoteValuesPatch)
{
    Serve({.body = R"({"limit":2,"web":1,"diffInfo":{"diffUuid":"d1"}})"});
    // The patch is a JSON text within a JSON text, so its quotes have to be escaped.
    const auto setRemote = [&](const std::string& patch) {
        TestFolders::Write(folders.content / "Core/RemoteValues.json",
            R"({"speed":"1","CORE_CONFIG_DIFF":")" + Json::Escape(patch) + "\"}");
    };
    // Restarts Core, waits for the handler and gives limit, web and remote in this order, with a
    // dash for what is missing: "2 1 - " means that there is no remote.
    const auto start = [&] {
        bool isDone = false;
        Core::Deinitialize([] { Core::Initialize(); });
        world.RunFrames(2);
        Core::RemoteConfigHandler()->Initialize([&isDone] { isDone = true; });
        EXPECT_TRUE(WaitFor([&isDone] { return isDone; }, [this] { world.RunFrames(1); }));
        const auto value = [](const char* key) {
            const auto property = Core::Config().GetProperty(key);
            return property ? property->Value() + " " : "- ";
        };
        return value("limit") + value("web") + value("remote");
    };
    setRemote(R"({"limit":3,"remote":1})");
    TestFolders::Write(folders.content / "Core/config.json",
        "{" + Settings() + R"(,"servicesFacade":{)" + Handler("WebConfiguratorAndFirebaseRemoteConfigHandler") + "}}");
    Core::Initialize();
    // Both patches set limit, and the 3 of the remote values wins over the server's 2. Of the
    // other two, web comes from the server and remote from the remote values.
    EXPECT_EQ(start(), "3 1 1 ");
    Serve({.status = 500});
    EXPECT_EQ(start(), "3 1 1 "); // What came last.
    // A remote patch that cannot be read leaves the last one in force. The empty one further down
    // withdraws it, so limit falls back to the server's 2 and remote is gone.
    setRemote("{broken");
    EXPECT_EQ(start(), "3 1 1 ");
    setRemote("");
    EXPECT_EQ(start(), "2 1 - ");
    world.TakeProblems();
}

TEST_F(ConfigDiffTest, IsInForceThoughAnalyticsCannotBeTold)
{
    BreakAnalytics();
    Start(Settings());
    Serve({.body = R"({"limit":2,"diffInfo":{"diffUuid":"d1"}})"});
    Download();
    // Telling analytics of the patch throws, and the download still ends well with the patch
    // applied.
    EXPECT_EQ(TakeJournal(), "done ");
    EXPECT_EQ(Limit(), "2");
    EXPECT_TRUE(Service().HasAppliedConfigDiff());
    EXPECT_TRUE(world.HasLogged("An exception left Halvern::Firebase::IFirebaseService: The analytics are broken."));
    world.TakeProblems();
}

TEST_F(ConfigDiffTest, AnswersEachWhoWaitsWhateverAnotherDoesWithTheAnswer)
{
    for (const char* handler :
        {"WebConfiguratorRemoteConfigHandler", "WebConfiguratorAndFirebaseRemoteConfigHandler"}) {
        SCOPED_TRACE(handler);
        Start(Settings(), Handler(handler));
        EXPECT_EQ(TakeJournal(), "");
        // The waiters with the empty name throw when they are answered. Those after them, one at
        // the service and one at the handler, must still be told, which makes "second " twice.
        for (const char* name : {"", "second "}) {
            const auto answer = [this, name] {
                if (!*name)
                    throw std::runtime_error("He has left.");
                journal += name;
            };
            Service().DownloadConfigDiff([answer](bool, const std::string&) { answer(); });
            Core::RemoteConfigHandler()->Initialize(answer);
        }
        EXPECT_EQ(TakeJournal(), "second second ");
        Core::Deinitialize();
        world.RunFrames(2);
    }
    EXPECT_TRUE(world.HasLogged("He has left."));
    world.TakeProblems();
}

TEST_F(ConfigDiffTest, FailsWhenAServiceThrowsThatIsAskedFirst)
{
    BreakRemoteValues();
    Start(Settings(R"("enableFirebaseFallback":true,)"), Handler("WebConfiguratorAndFirebaseRemoteConfigHandler"));
    // The handler has to answer even though the remote values throw, or whoever waits for it would
    // wait without end.
    Core::RemoteConfigHandler()->Initialize([this] { journal += "both "; });
    Consents().Answer(ConsentStatus::Granted);
    EXPECT_EQ(TakeJournal(), "both ");
    for (const char* service : {"remote values", "consents"}) {
        // The remote values were broken before Start and stay so. With "consents", TestConsents
        // throws at its questions too.
        broken = service;
        Download();
        EXPECT_EQ(TakeJournal(), "failed ") << service;
    }
    // Both services are asked before the server is, so a failure there means that nothing is sent.
    EXPECT_TRUE(server.Requests().empty());
    world.TakeProblems();
}
