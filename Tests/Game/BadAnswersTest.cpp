/*
 * Plays the real game while plug-ins or servers answer late, badly or not at all, and checks that
 * it stays playable and that its questions are not answered twice. PlayWith holds the whole
 * course: it sets the conduct, starts the game, walks, asks through AskAll and waits. Then it
 * makes everyone behave, restarts the services and asks again. ServedWorld leads the game's
 * requests to local servers, and Count and the callbacks in AskAll gather the answers. The tests
 * differ in who fails together: all plug-ins, all servers, or one at a time.
 */
#include "Core/Application/Application.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/ICrossPromoService.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Bridge/Conduct.h"
#include "Engine/Objects/Resources.h"
#include "RemoteConfig/Diff/WebConfiguratorService.h"
#include "ScreenWorld.h"
#include "TestSupport/LocalServer.h"
#include "TestSupport/WaitFor.h"

#include <gtest/gtest.h>

#include <map>

using namespace std::chrono_literals;
using Engine::Bridge::Conduct;
using Halvern::Privacy::ConsentType;

namespace {

constexpr std::pair<Conduct, const char*> BadConducts[] = {{Conduct::Late, "late"}, {Conduct::Silent, "silent"},
    {Conduct::Failing, "failing"}, {Conduct::Nonsense, "nonsense"}, {Conduct::Throwing, "throwing"}};

// ServedWorld makes a server for each of these names, and SetConduct finds it by the same name.
constexpr const char* Servers[] = {"patches", "promotion", "downloads"};

std::vector<std::string> AllPlugins()
{
    GameWorld().StartServices(); // Describes them.
    std::vector<std::string> names;
    for (const Engine::Type* type : Engine::Types::Registry().Deriving(Engine::TypeOf<Engine::Bridge::Object>())) {
        // Types that cannot be created, such as interfaces, are not plug-ins that could misbehave.
        if (type->CanCreate())
            names.push_back(type->FullName());
    }
    return names;
}

// The real game, with servers of its own on this machine for whatever it fetches.
class ServedWorld : public ScreenWorld {
public:
    ServedWorld()
    {
        for (const char* name : Servers)
            servers.try_emplace(name, [content = Halvern::Vantor::Application::DataPath()](const auto& request) {
                // The catalogue that comes with the game. Nobody else asks for a file.
                const auto path = content / ("CrossPromo" + request.path + (request.method == "POST" ? ".json" : ""));
                // A POST to /a/b is answered from CrossPromo/a/b.json, a GET from the path as it
                // is. Where there is no such file, the answer is an empty JSON object, so a server
                // of good conduct never sends anything unreadable.
                return LocalServer::Answer{.body = is_regular_file(path) ? TestFolders::Read(path) : "{}"};
            });
        std::string settings = Resources::Read("Core/config", {".json"}).value();
        // Each pair is a piece of the game's settings and what takes its place. A piece that is no
        // longer there makes replace throw, so the tests cannot go on unnoticed with the addresses
        // the game came with.
        for (const auto& [part, members] : {
                 std::pair("\"requestUrl\": \"\"",
                     R"("timeoutSeconds": 1, "requestUrl": ")" + servers.at("patches").Address() + "\""),
                 std::pair("\"queryForMoreGames\": true",
                     R"("useProductionServer": false, "customServerUrl": ")" + servers.at("promotion").Address("")
                         + "\""),
                 std::pair("\"firebase\": {}", std::string(R"("firebase": {}, "CoreAssets": { "timeout": 1000 })")),
             })
            settings.replace(settings.find(part), std::string_view(part).size(), members);
        // The game must find this file when it starts, so the world writes it on construction and
        // PlayWith calls Start only afterwards.
        TestFolders::Write(folders.content / "Core/config.json", settings);
    }

    // Of a server or a plug-in.
    void SetConduct(const std::string& name, Conduct conduct)
    {
        // Names of servers go first; any other name is handed on as that of a plug-in.
        if (const auto server = servers.find(name); server != servers.end())
            server->second.SetConduct(conduct);
        else
            Engine::Bridge::SetConduct(name, conduct);
    }
    // Every download has a path of its own, so a file fetched earlier cannot pass for the answer
    // to a new request.
    std::string NextDownload() { return servers.at("downloads").Address("/" + std::to_string(downloads++)); }

private:
    std::map<std::string, LocalServer> servers;
    int downloads = 0;
};

// How often each question was answered, and how often well.
struct Answers {
    int consent = 0, advertisingId = 0, remoteValues = 0, patch = 0, download = 0, good = 0;
};

// Waits for one question and raises the chosen counter, whether the answer comes as a value or as
// an exception; only a value without an error text is good. AskAll drops the task, so nobody would
// see an exception that left it. The arguments are taken by value because they must live as long
// as the coroutine.
template<class Question>
Engine::Task<> Count(Question question, std::shared_ptr<Answers> answers, int Answers::* counter)
{
    try {
        const auto answer = co_await question;
        (*answers).*counter += 1;
        // Some answers name their error Error, others ErrorMessage; which it is gets decided at
        // compile time.
        if constexpr (requires { answer.Error; })
            answers->good += answer.Error.empty();
        else
            answers->good += answer.ErrorMessage.empty();
    } catch (const std::exception&) {
        (*answers).*counter += 1;
    }
}

std::shared_ptr<Answers> AskAll(ServedWorld& world)
{
    // Shared with all callbacks, as answers may still come when AskAll has long returned.
    auto answers = std::make_shared<Answers>();
    Count(Core::GetService<Halvern::Privacy::IConsentService>()->AskForConsentAsync(ConsentType::Legal), answers,
        &Answers::consent);
    Count(Core::GetService<Halvern::Privacy::IAdvertisingIdService>()->GetAdvertisingIdInfoAsync(), answers,
        &Answers::advertisingId);
    Core::GetService<Halvern::Firebase::IFirebaseRemoteConfigService>()->FetchRemoteConfig(
        [answers](const auto&) { answers->remoteValues++, answers->good++; }, [answers] { answers->remoteValues++; });
    Core::GetService<Halvern::WebConfigurator::WebConfiguratorService>()->DownloadConfigDiff(
        [answers](bool success, const auto&) { answers->patch++, answers->good += success; });
    Core::Assets()->DownloadTemporaryResource(world.NextDownload(), 1,
        {.succeeded = [answers](auto&) { answers->download++, answers->good++; },
            .failed = [answers](auto&) { answers->download++; }});
    return answers;
}

void ExpectToWalk(ScreenWorld& world)
{
    EXPECT_TRUE(world.RunUntil([] { return GameInput::IsPlayerInControl(); }));
    // Taken only once the player is in control, so that movement before it does not count.
    const Vector3 before = Player::Instance->Object().Position();
    Input::Press(Engine::Key::W);
    world.Run(1s);
    Input::Release(Engine::Key::W);
    EXPECT_GT(Distance(before, Player::Instance->Object().Position()), 1);
}

void PlayWith(const std::vector<std::string>& names, Conduct conduct)
{
    ServedWorld world;
    // Set before the start, so that starting up has to cope with the bad conduct too.
    for (const std::string& name : names)
        world.SetConduct(name, conduct);
    world.Start();
    ExpectToWalk(world);
    const auto answers = AskAll(world);
    // The player may take his time with the question for consent, also beyond a restart of the services: nobody can
    // know that a silent manager never asked him. The patch waits for it.
    const bool isConsentOpen = conduct == Conduct::Silent && !answers->consent;
    const auto isAnswered = [&] {
        // Consent is not waited for here. If it is not open, it has to have come by the check
        // after the 15 seconds.
        return answers->advertisingId && answers->remoteValues && answers->download
            && (answers->patch || isConsentOpen);
    };
    EXPECT_TRUE(WaitFor(isAnswered, [&] { world.RunFrames(1); }));
    world.Run(15s); // A second answer would be late.
    if (!isConsentOpen) {
        // Exactly one: zero would be a question left hanging, two an answer given twice.
        EXPECT_EQ(answers->consent, 1);
        EXPECT_EQ(answers->patch, 1);
    }
    EXPECT_EQ(answers->advertisingId, 1);
    EXPECT_EQ(answers->remoteValues, 1);
    EXPECT_EQ(answers->download, 1);
    ExpectToWalk(world);

    // Everyone behaves before the services come back, so the new ones meet no bad conduct from
    // their first request on.
    for (const std::string& name : names)
        world.SetConduct(name, Conduct::Good);
    Core::Deinitialize();
    Core::Initialize();
    world.RunFrames(2); // Until then the old ones run.
    EXPECT_TRUE(world.RunUntil([] { return Core::IsInitialized(); }));
    // Counts in a new Answers, so late replies to the first questions cannot improve this result.
    const auto later = AskAll(world);
    // There are five questions. With consent open, neither it nor the patch that waits for it can
    // be counted on, which leaves three.
    const int mostGood = isConsentOpen ? 3 : 5;
    EXPECT_TRUE(WaitFor([&] { return later->good >= mostGood; }, [&] { world.RunFrames(1); })) << later->good;
    const auto hasAd = [] {
        return Core::GetService<Halvern::CrossPromo::ICrossPromoService>()->IsAdAvailable(
            Halvern::CrossPromo::AdUnit::Interstitial);
    };
    EXPECT_TRUE(WaitFor(hasAd, [&] { world.RunFrames(1); }));
    ExpectToWalk(world);
    // Bad conduct leaves problems behind, whose number and wording differ from case to case, so
    // they are taken without being compared.
    world.TakeProblems();
}

} // namespace

TEST(BadAnswers, TheGameGoesOnWhenAllPluginsFailInTheSameWay)
{
    for (const auto& [conduct, name] : BadConducts) {
        SCOPED_TRACE(name);
        PlayWith(AllPlugins(), conduct);
    }
}

TEST(BadAnswers, TheGameGoesOnWhenAllServersFailInTheSameWay)
{
    for (const auto& [conduct, name] : BadConducts) {
        SCOPED_TRACE(name);
        PlayWith({std::begin(Servers), std::end(Servers)}, conduct);
    }
}

TEST(LongBadAnswers, TheGameGoesOnWhenAnyoneFailsInAnyWay)
{
    std::vector<std::string> names = AllPlugins();
    names.insert(names.end(), std::begin(Servers), std::end(Servers));
    // Runs the whole course five times for each name, so the three servers alone make 15 rounds.
    // The trace names both, as in "downloads late", to tell which round failed.
    for (const std::string& whoever : names) {
        for (const auto& [conduct, name] : BadConducts) {
            SCOPED_TRACE(whoever + " " + name);
            PlayWith({whoever}, conduct);
        }
    }
}
