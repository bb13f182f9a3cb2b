/*
 * Runs the remote values service against a values file, as on a desktop, or against a fake phone
 * plug-in provided through the bridge. A test lays out the file or the plug-in first, because the
 * service looks for them once Start or Core::Initialize runs, then fetches and lets the chosen
 * source answer. Callbacks append to one shared journal, and TakeJournal runs a frame before
 * emptying it, so a compared string shows which callbacks came, in what order and how often. Later
 * tests add consent, tester overrides and configuration patches that arrive as a remote value.
 */
#include "RemoteRun.h"

#include "RemoteConfig/Values/FirebaseRemoteConfigConfigNode.h"

#include <thread>

using namespace Halvern;
using Firebase::RemoteValues;
using namespace std::chrono_literals;

namespace {

namespace Bridge = Engine::Bridge;

// A phone's plug-in that answers when the test says so, on a thread of its own.
class ScriptedPlugin {
public:
    // The methods given to the bridge capture this, so the object has to stay where it was built
    // for as long as the service may call it.
    ScriptedPlugin()
    {
        const auto instance = MakeObject({{"setVantorProxyListener",
                                              [this](Bridge::Arguments arguments) {
                                                  // Tell needs this listener, so the service has to
                                                  // set it before it calls initialize or before a test
                                                  // sends an answer.
                                                  listener = Bridge::ToObject(arguments[0]);
                                                  return Bridge::Value();
                                              }},
            {"initialize",
                [this](Bridge::Arguments) {
                    // Success is reported from inside the initialize call: Tell waits for its
                    // thread, so the listener has been told before initialize returns.
                    Tell("InitializeSucceeded");
                    return Bridge::Value();
                }},
            {"fetch", [this](Bridge::Arguments) {
                 // Only counts. The fetch stays open until the test calls Fetched or Tell, which
                 // lets a test act while an answer is outstanding.
                 fetches++;
                 return Bridge::Value();
             }}});
        // Each getInstance call hands out the same instance, so the count and the listener carry
        // on when the core is stopped and started again.
        Bridge::Provide(
            std::make_shared<Bridge::Object>("com.halvern.firebase.remoteconfig.FirebaseRemoteConfigWrapper",
                Methods{{"getInstance", [instance](Bridge::Arguments) { return Bridge::Value(instance); }}}));
    }

    // With fetched false the plug-in reports success without anything new, and the service is
    // expected to go on with the values it holds.
    void Fetched(const RemoteValues& values, bool fetched = true) const
    {
        Tell("FetchSucceeded", MakeFetchData(values, {}, fetched));
    }
    void Updated(const RemoteValues& values, const std::vector<std::string>& removed) const
    {
        Tell("UpdateValues", MakeFetchData(values, removed, false));
    }
    template<class... Args>
    void Tell(const char* method, Args... arguments) const
    {
        // Joining at once keeps the captured references valid and means the listener has returned
        // before the test goes on. What it passes to the game still shows up only in a later
        // frame.
        std::thread([&] { listener->Call(method, arguments...); }).join();
    }

    int fetches = 0;

private:
    using Methods = std::map<std::string, Bridge::Object::Method>;

    static std::shared_ptr<Bridge::Object> MakeObject(Methods methods)
    {
        return std::make_shared<Bridge::Object>("Object", std::move(methods));
    }
    static Bridge::Object::Method Field(Bridge::Value value)
    {
        return [value = std::move(value)](Bridge::Arguments) { return value; };
    }
    static Bridge::Value MakeList(const std::vector<Bridge::Value>& elements)
    {
        // The elements are copied into the lambda because the list outlives this call. A wrong
        // index throws from at().
        return MakeObject({{"size", Field(std::int64_t(elements.size()))},
            {"get", [elements](Bridge::Arguments index) { return elements.at(Bridge::ToInteger(index[0])); }}});
    }
    // Builds the object the listener reads through getters, each of which returns a value fixed
    // here. With nothing removed, getRemovedEntries gives an empty bridge value instead of an
    // empty list, so the service has to accept both forms.
    static std::shared_ptr<Bridge::Object> MakeFetchData(
        const RemoteValues& values, const std::vector<std::string>& removed, bool fetched)
    {
        std::vector<Bridge::Value> entries;
        for (const auto& [key, value] : values)
            entries.emplace_back(MakeObject({{"key", Field(key)}, {"value", Field(value)}}));
        return MakeObject({{"fetched", Field(fetched)}, {"getChangedEntries", Field(MakeList(entries))},
            {"getRemovedEntries",
                removed.empty() ? Field({})
                                : Field(MakeList(std::vector<Bridge::Value>(removed.begin(), removed.end())))}});
    }

    std::shared_ptr<Bridge::Object> listener;
};

// Puts a space after each pair, so one value reads "a=1 " and an empty set reads "". That is why
// the expected strings have a space before the semicolon.
std::string Shown(const RemoteValues& values)
{
    std::string text;
    for (const auto& [key, value] : values)
        text += key + "=" + value + " ";
    return text;
}

struct RemoteValuesTest : RemoteRun {
    // Each fetch adds to the journal how it has ended.
    void Fetch()
    {
        RemoteConfig().FetchRemoteConfig(
            [this](const RemoteValues& values) { journal += Shown(values) + "; "; }, [this] { journal += "failed; "; });
    }
    // Each change without a fetch too.
    Engine::Subscription NoteUpdates()
    {
        // Callers keep the returned subscription in a local for the rest of the test.
        return RemoteConfig().RemoteConfigUpdated().Subscribe(
            [&](const RemoteValues& values, const std::vector<std::string>& keys) {
                // One entry holds all values after the change, then "by", then the keys that
                // changed, as in "c=3 by a c b ".
                journal += Shown(values) + "by ";
                for (const std::string& key : keys)
                    journal += key + " ";
            });
    }
    std::string TakeJournal()
    {
        // Callbacks are delivered in a frame, not inside the fetch or the plug-in's call, so one
        // has to run first. The exchange leaves the journal empty, and the next comparison sees
        // new entries only.
        world.RunFrames(1);
        return std::exchange(journal, {});
    }

    std::string journal;
};

} // namespace

TEST_F(RemoteValuesTest, ComeFromAFileOnADesktop)
{
    TestFolders::Write(folders.content / "Core/RemoteValues.json", R"({"CORE_CONFIG_DIFF":"","speed":"2"})");
    Start();
    EXPECT_TRUE(RemoteConfig().IsRemoteConfigInitialized());
    EXPECT_EQ(RemoteConfig().GetCoreDiffKey(), "CORE_CONFIG_DIFF");
    Fetch();
    // Even a file that can be read at once is not answered inside the fetch call; the service
    // counts as fetching until the next frame.
    EXPECT_EQ(journal, "");
    EXPECT_TRUE(RemoteConfig().IsFetching());
    EXPECT_EQ(TakeJournal(), "CORE_CONFIG_DIFF= speed=2 ; ");
    EXPECT_TRUE(RemoteConfig().IsRemoteConfigLoaded());

    TestFolders::Write(folders.content / "Core/RemoteValues.json", "{broken");
    Fetch();
    EXPECT_EQ(TakeJournal(), "failed; ");
    EXPECT_TRUE(world.HasLogged("The remote values are broken"));
    EXPECT_TRUE(world.HasLogged("OnFetchFailed"));
    // A failed fetch leaves the values of the last good one in place.
    EXPECT_EQ(Shown(RemoteConfig().RemoteConfig()), "CORE_CONFIG_DIFF= speed=2 ");
}

TEST_F(RemoteValuesTest, AreFetchedOnceForAllWhoAsk)
{
    ScriptedPlugin plugin;
    Start();
    Engine::Subscriptions subscriptions;
    RemoteConfig().RemoteConfigLoadingSucceeded().Subscribe(
        subscriptions, [&](const RemoteValues& values) { journal += "event " + Shown(values) + "; "; });
    RemoteConfig().RemoteConfigLoadingFailed().Subscribe(subscriptions, [&] { journal += "event failed; "; });

    // Four requests are made before any answer: two with callbacks, one with none and one awaited.
    // They share a single plug-in fetch, and its answer raises the event first and then calls the
    // two callbacks.
    Fetch();
    Fetch();
    RemoteConfig().FetchRemoteConfig();
    const auto awaited = RemoteConfig().FetchRemoteConfigAsync();
    EXPECT_EQ(plugin.fetches, 1);
    plugin.Fetched({{"a", "1"}});
    EXPECT_EQ(TakeJournal(), "event a=1 ; a=1 ; a=1 ; ");
    EXPECT_EQ(Shown(awaited.Result().value()), "a=1 ");
    EXPECT_FALSE(RemoteConfig().IsFetching());

    // Here answer plays the plug-in's part, expected is the journal entry, and left is what the
    // service holds afterwards.
    struct Case {
        const char* what;
        std::function<void()> answer;
        std::string expected;
        std::string left;
    };
    // The order matters, since each case starts from what the one before left. The value b=2
    // survives "nothing new" and both failures until an empty answer clears it. After that the
    // same "nothing new" answer fails, because there is nothing left to fall back on.
    for (const auto& [what, answer, expected, left] : {
             Case{"new values replace the old ones", [&] { plugin.Fetched({{"b", "2"}}); }, "b=2 ; ", "b=2 "},
             Case{"nothing new", [&] { plugin.Fetched({}, false); }, "b=2 ; ", "b=2 "},
             Case{"no answer from the server", [&] { plugin.Tell("FetchFailed"); }, "failed; ", "b=2 "},
             Case{"rubbish", [&] { plugin.Tell("FetchSucceeded", "text"); }, "failed; ", "b=2 "},
             Case{"no values at all", [&] { plugin.Fetched({}); }, "failed; ", ""},
             Case{"still none", [&] { plugin.Fetched({}, false); }, "failed; ", ""},
         }) {
        Fetch();
        answer();
        EXPECT_EQ(TakeJournal(), expected) << what;
        EXPECT_EQ(Shown(RemoteConfig().RemoteConfig()), left) << what;
    }
    EXPECT_TRUE(world.HasLogged("OnFetchFailed"));
    // Comes from the rubbish case, which passes a text where the listener takes an object.
    EXPECT_TRUE(world.HasLogged("A plug-in was to give or take an object"));

    RemoteConfig().FetchRemoteConfig();
    Fetch();
    Engine::World::Current().Quit();
    EXPECT_EQ(TakeJournal(), "event failed; "); // The other callbacks are forgotten.
    // An answer that arrives after the game has quit must reach nobody.
    plugin.Fetched({{"late", "1"}});
    EXPECT_EQ(TakeJournal(), "");
}

// Stopping the core ends the open fetch as failed, and the next start must be able to fetch afresh
// with the same plug-in.
TEST_F(RemoteValuesTest, ComeAgainAfterAStopInTheMiddle)
{
    const ScriptedPlugin plugin;
    Start();
    Fetch();
    Core::Deinitialize();
    world.RunFrames(2);
    EXPECT_EQ(TakeJournal(), "failed; ");
    // Both calls reach the listener while the core is stopped. They must neither leave the late
    // value behind nor make the next fetch look finished already: the count rises to 2 and only
    // a=1 is reported.
    plugin.Fetched({{"late", "1"}});
    plugin.Tell("InitializeSucceeded");
    world.RunFrames(1);
    Core::Initialize();
    Fetch();
    EXPECT_EQ(plugin.fetches, 2);
    plugin.Fetched({{"a", "1"}});
    EXPECT_EQ(TakeJournal(), "a=1 ; ");
}

TEST_F(RemoteValuesTest, ChangeWhileTheGameRuns)
{
    const ScriptedPlugin plugin;
    Start();
    const auto updated = NoteUpdates();
    // The key a is both changed and removed: the removal wins, so only c=3 is left, yet a is named
    // once. Changed keys come first, then the removed ones not yet named, which gives "a c b".
    plugin.Updated({{"a", "1"}, {"c", "3"}}, {"b", "a"});
    EXPECT_EQ(TakeJournal(), "c=3 by a c b ");
    // An update without any entries is still announced, with the values as they were and no keys.
    plugin.Updated({}, {});
    EXPECT_EQ(TakeJournal(), "c=3 by ");
}

TEST_F(RemoteValuesTest, FollowTheirFileOnADesktop)
{
    const auto write = [&](const char* text) { TestFolders::Write(folders.content / "Core/RemoteValues.json", text); };
    write(R"({"a":"1","b":"1","c":"1"})");
    Start();
    const auto updated = NoteUpdates();
    Fetch();
    // Three seconds with the file untouched must add nothing beyond the fetch's own entry.
    world.Run(3s);
    EXPECT_EQ(TakeJournal(), "a=1 b=1 c=1 ; ");
    // The text stops in the middle, like a file caught while being written. It announces no change
    // and leaves the old values for the next comparison.
    write(R"({"a":"1","b":"2",)");
    world.Run(2s);
    EXPECT_EQ(TakeJournal(), "");
    write(R"({"a":"1","b":"2","d":"1"})");
    world.Run(2s);
    // Compared with the last readable file, b has a new value, d is new and c is gone. The
    // unchanged a is among the values but not among the keys.
    EXPECT_EQ(TakeJournal(), "a=1 b=2 d=1 by b d c ");
    // The unfinished text is reported once, though the file stays broken for two seconds.
    EXPECT_EQ(world.TakeProblems().size(), 1);
}

TEST_F(RemoteValuesTest, WaitForConsentWhenToldTo)
{
    const ScriptedPlugin plugin;
    Start(R"("core_firebaseRemoteConfig":{"delayFetchUntilConsent":true})");
    // All three wait together: one warning is logged for them, a refusal does not end them, and
    // the later consent starts one plug-in fetch that answers all three.
    for (int i = 0; i < 3; i++)
        Fetch();
    Consents().Answer(ConsentStatus::Denied);
    EXPECT_EQ(plugin.fetches, 0);
    EXPECT_TRUE(RemoteConfig().IsFetching());
    EXPECT_EQ(world.TakeProblems(),
        std::vector<std::string>{
            "[FirebaseRemoteConfig] Waiting for consent. Fetch will be started when consent is granted."});
    Consents().Answer(ConsentStatus::Granted);
    EXPECT_EQ(plugin.fetches, 1);
    plugin.Fetched({{"a", "1"}});
    EXPECT_EQ(TakeJournal(), "a=1 ; a=1 ; a=1 ; ");
}

TEST_F(RemoteValuesTest, AskNoAnalyticsForConsentUnlessToldTo)
{
    const ScriptedPlugin plugin;
    // Has to come before Start. Without delayFetchUntilConsent a fetch must succeed even when the
    // analytics throw.
    BreakAnalytics();
    Start();
    Fetch();
    EXPECT_EQ(plugin.fetches, 1);
    plugin.Fetched({{"a", "1"}});
    EXPECT_EQ(TakeJournal(), "a=1 ; ");

    // Changed on the live node, so it counts from the next fetch on. That fetch asks the
    // analytics, which throw, and it fails without reaching the plug-in.
    Core::Config().GetConfigNode<Firebase::FirebaseRemoteConfigConfigNode>()->delayFetchUntilConsent = true;
    Fetch();
    EXPECT_EQ(TakeJournal(), "failed; ");
    EXPECT_EQ(plugin.fetches, 1);
    EXPECT_TRUE(world.HasLogged("The analytics are broken."));
    world.TakeProblems();
}

TEST_F(RemoteValuesTest, WaitForAConsentThatCannotAlwaysBeAskedFor)
{
    // Throws while broken names the analytics and otherwise says there is no consent, so a test
    // can switch between the two at any moment.
    struct Analytics final : BrokenPhonesAnalytics {
        bool HasConsent() const override
        {
            MayThrow("analytics");
            return false;
        }
    };
    const ScriptedPlugin plugin;
    // A reference to the world's own slot, so analytics below still means the object the service
    // uses, and its consent event can be raised by hand.
    auto& analytics = Engine::World::Current().Room<std::unique_ptr<Firebase::IFirebase>>();
    analytics = std::make_unique<Analytics>();
    broken = "analytics";
    Start(R"("core_firebaseRemoteConfig":{"delayFetchUntilConsent":true})");
    // The failure callback repairs the analytics and fetches again from within itself. That fetch
    // and the one made below end up waiting for the same consent: raising false starts nothing,
    // raising true starts one plug-in fetch, and the journal gets two entries.
    RemoteConfig().FetchRemoteConfig({}, [this] {
        journal += "failed; ";
        broken.clear();
        Fetch();
    });
    broken = "analytics";
    Fetch();
    analytics->HasConsentChanged().Raise(false);
    EXPECT_EQ(TakeJournal(), "failed; ");
    EXPECT_EQ(plugin.fetches, 0);
    analytics->HasConsentChanged().Raise(true);
    EXPECT_EQ(plugin.fetches, 1);
    plugin.Fetched({{"a", "1"}});
    EXPECT_EQ(TakeJournal(), "a=1 ; a=1 ; ");
    world.TakeProblems();
}

TEST_F(RemoteValuesTest, GiveWayToOverridesWhereATesterWantsThem)
{
    const ScriptedPlugin plugin;
    // Five entries with one trait each to check: a is given twice and the later value wins, b is
    // disabled and stays "theirs", the entry without a key is skipped, and c is added although the
    // server never sent it.
    Start(R"("core_firebaseRemoteConfig":{"overrideValues":[{"key":"a","value":"first"},{"key":"a","value":"mine"},
        {"key":"b","value":"off","enabled":false},{"value":"nameless"},{"key":"c","value":"new"}]})");
    const auto node = Core::Config().GetConfigNode<Firebase::FirebaseRemoteConfigConfigNode>();
    EXPECT_EQ(node->overrideValues.at(2).ToString(), "b: off (Disabled)");
    EXPECT_EQ(node->overrideValues.at(4).ToString(), "c: new");
    const auto fetched = [&] {
        Fetch();
        plugin.Fetched({{"a", "theirs"}, {"b", "theirs"}});
        return TakeJournal();
    };
    EXPECT_EQ(fetched(), "a=theirs b=theirs ; ");
    // The list alone changes nothing until this switch is on, and switching takes effect with the
    // next fetch.
    node->SetUseOverrideValues(true);
    EXPECT_EQ(fetched(), "a=mine b=theirs c=new ; ");
    node->useOverrideValues = false;
    EXPECT_EQ(fetched(), "a=theirs b=theirs ; ");
}

TEST_F(RemoteValuesTest, BringPatchesOfTheConfiguration)
{
    constexpr const char* handler = R"("remoteConfigHandlerTypeName":"Halvern.Firebase.FirebaseRemoteConfigHandler")";
    // The patch is JSON inside a JSON string: unescaped, it reads {"limit":2} and is laid over the
    // configuration.
    TestFolders::Write(
        folders.content / "Core/RemoteValues.json", R"({"CORE_CONFIG_DIFF":"{\"limit\":2}","speed":"2"})");
    // Looks the property up on each call, because a patch may have changed it since.
    const auto limit = [] { return Core::Config().GetProperty("limit")->Value(); };
    Start(R"("limit":1)", handler);
    EXPECT_EQ(limit(), "2");

    // The services wait for the patch.
    ConfigTools::DeleteLastConfigPatch();
    // Start is not used for this second run, so the whole configuration is written here. The
    // stored patch was deleted above; otherwise the limit would already be 2 before the remote
    // values come.
    TestFolders::Write(folders.content / "Core/config.json",
        R"({"limit":1,"servicesFacade":{"waitForRemoteConfig":true,)" + std::string(handler) + "}}");
    std::string limitAtStart;
    Engine::Subscriptions subscriptions;
    // Initialize runs once the stop is complete. The limit is still 1 there, while the services
    // are held back.
    Core::Deinitialize([&] {
        Core::Initialize();
        EXPECT_TRUE(Core::IsInitializing());
        EXPECT_EQ(limit(), "1");
    });
    // Reads the limit at the very moment the start succeeds, which shows that the patch was in
    // place before the services were.
    Core::InitializationSucceeded().Subscribe(subscriptions, [&] { limitAtStart = limit(); });
    world.RunFrames(10);
    EXPECT_EQ(limitAtStart, "2");
}

TEST_F(RemoteValuesTest, HoldTheServicesBackForAFewSecondsOnly)
{
    const ScriptedPlugin plugin;
    TestFolders::Write(folders.content / "Core/config.json",
        R"({"limit":1,"servicesFacade":{"waitForRemoteConfig":true,
            "remoteConfigHandlerTypeName":"Halvern.Firebase.FirebaseRemoteConfigHandler"}})");
    Core::Initialize();
    // The plug-in does not answer during the start, so only the time limit can end the wait: still
    // waiting after 5 seconds, started by 11. The answer that comes later is still applied as a
    // patch.
    world.Run(5s);
    EXPECT_TRUE(Core::IsInitializing());
    world.Run(6s);
    EXPECT_TRUE(Core::IsInitialized());
    plugin.Fetched({{"CORE_CONFIG_DIFF", R"({"limit":2})"}});
    world.RunFrames(2);
    EXPECT_EQ(Core::Config().GetProperty("limit")->Value(), "2");
    world.ExpectProblem("has not come in time");
}

TEST_F(RemoteValuesTest, AreMissedByNobodyWhenThePlugInsAreBroken)
{
    // Replaces each registered bridge type with an object that has no methods, so any call to a
    // plug-in finds nothing to call.
    for (const Engine::Type* plugin : Engine::Types::Registry().Deriving(Engine::TypeOf<Bridge::Object>()))
        Bridge::Provide(
            std::make_shared<Bridge::Object>(plugin->FullName(), std::map<std::string, Bridge::Object::Method>()));
    Start();
    Fetch();
    EXPECT_EQ(TakeJournal(), "failed; ");

    int failures = 0;
    // A named std::function, since a lambda cannot call itself by name. It is captured by
    // reference, so the frames below have to run before it goes out of scope.
    const std::function<void()> fetchUntilTheThird = [&] {
        RemoteConfig().FetchRemoteConfig({}, [&] {
            if (++failures < 3)
                fetchUntilTheThird();
        });
    };
    fetchUntilTheThird();
    // Read before each frame: 0 right after the first fetch, then one more failure per frame up to
    // 3. The last 3 shows that nothing fetches again after the third.
    for (const int expected : {0, 1, 2, 3, 3}) {
        EXPECT_EQ(failures, expected) << "Each comes later than its fetch.";
        world.RunFrames(1);
    }

    // Logging must survive the missing plug-in methods too; reaching the end without an exception
    // is the check.
    Analytics().LogEvent("won", {{"level", 3}});
    Analytics().SetUserId("Ada");
    world.TakeProblems();
}

TEST_F(RemoteValuesTest, CannotKeepTheGameFromStarting)
{
    // The patch names a service type that does not exist. The start has to finish regardless, and
    // the patch must not stay stored, or it would spoil the next start as well.
    TestFolders::Write(folders.content / "Core/RemoteValues.json",
        R"({"CORE_CONFIG_DIFF":"{\"servicesFacade\":{\"servicesConfig\":{\"stagehandHostServiceType\":\"Nothing\"}}}"})");
    TestFolders::Write(folders.content / "Core/config.json",
        R"({"servicesFacade":{"waitForRemoteConfig":true,
            "remoteConfigHandlerTypeName":"Halvern.Firebase.FirebaseRemoteConfigHandler"}})");
    Core::Initialize();
    world.RunFrames(20);
    EXPECT_TRUE(Core::IsInitialized());
    EXPECT_FALSE(ConfigTools::HasStoredPatch());
    world.TakeProblems();
}
