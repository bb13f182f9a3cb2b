/*
 * Takes the services down and starts them again while requests are under way, and checks that the
 * player can still walk and that whoever asked is answered exactly once. PlayThroughRestarts draws
 * its questions, pauses and checks from one seeded generator, and keeps a story of them for the
 * failure messages. The remaining tests write settings into the world's content before the
 * services start, and look at a remote configuration that stays silent and at a service that fails
 * late in the start.
 */
#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IAdvertisementsService.h"
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IAssetsService.h"
#include "Core/Services/Interfaces/IAudioService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Core/Services/Interfaces/IStoreService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Bridge/Conduct.h"
#include "Engine/Objects/Resources.h"
#include "Engine/StandIns/StandInScreen.h"
#include "ScreenWorld.h"
#include "TestSupport/LocalServer.h"
#include "TestSupport/WaitFor.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

using Engine::StandInScreen;
using namespace std::chrono_literals;

namespace {

// Somebody who has asked a service for something.
struct Asker {
    std::string what;
    // Has to be exactly 1 in the end: 0 means forgotten, 2 means answered twice.
    int answers = 0;
};

// A task ends those who wait when its service has gone, which is an answer too.
template<class Question>
Engine::Task<> CountAnswer(Question question, std::shared_ptr<Asker> asker)
{
    // Counts in its destructor, which runs when the question is answered, when it throws, and also
    // when the waiting coroutine is destroyed. In that last case a line after co_await would not
    // be reached.
    struct End {
        ~End() { asker->answers++; }
        std::shared_ptr<Asker> asker;
    };
    const End end{asker};
    try {
        co_await question;
    } catch (const std::exception&) {
    }
}

// Plays, and asks the services for whatever they do, one after another.
class PlayThroughRestarts {
public:
    explicit PlayThroughRestarts(unsigned seed)
        : random(seed)
    {
        world.Start();
    }

    void Go(int restarts)
    {
        for (int i = 0; i < restarts; i++) {
            // Up to three questions, each followed by 0 to 29 frames, so the restart meets them at
            // different stages.
            for (auto deeds = random() % 4; deeds > 0; deeds--) {
                Ask();
                world.RunFrames(static_cast<int>(random() % 30));
            }
            Restart();
            ASSERT_TRUE(world.RunUntil([] { return Core::IsInitialized(); })) << story;
            // Sometimes the next one comes before everything is at rest again.
            if (random() % 2)
                ExpectPlay();
        }
        ExpectPlay();
        // Screens are closed while waiting, since a question may depend on one. The result of the
        // wait is dropped because the counts below say who was left without an answer.
        const auto isAnswered = [](const auto& asker) { return asker->answers > 0; };
        (void)WaitFor([&] { return std::ranges::all_of(askers, isAnswered) || Clock::RealTime() > 600; },
            [&] {
                CloseScreens();
                world.RunFrames(1);
            });
        world.Run(15s); // A second answer may come late.
        for (const auto& asker : askers)
            EXPECT_EQ(asker->answers, 1) << asker->what << " of" << story;
        world.TakeProblems();
    }

private:
    void Ask()
    {
        using namespace Halvern;
        const char* names[] = {"fetch", "save", "download", "consent", "identifier", "show"};
        const auto choice = random() % std::size(names);
        // The number in front makes the name unique, as in "0fetch" or "3download", so each
        // download also asks for an address of its own.
        const auto asker = askers.emplace_back(std::make_shared<Asker>(std::to_string(askers.size()) + names[choice]));
        // Takes whatever arguments a callback brings, and shares the asker so that an answer long
        // after this call still has something to count on.
        const auto answer = [asker](const auto&...) { asker->answers++; };
        story += " " + asker->what;
        switch (choice) {
        case 0:
            // The same callback serves success and failure, since either one is the answer.
            return Core::GetService<Firebase::IFirebaseRemoteConfigService>()->FetchRemoteConfig(answer, answer);
        case 1:
            return Core::Data()->SaveAll(answer);
        case 2:
            return Core::Assets()->DownloadTemporaryResource(
                server.Address("/" + asker->what), 1, {.succeeded = answer, .failed = answer});
        case 3:
            CountAnswer(
                Core::GetService<Privacy::IConsentService>()->AskForConsentAsync(Privacy::ConsentType::Legal), asker);
            return;
        case 4:
            CountAnswer(Core::GetService<Privacy::IAdvertisingIdService>()->GetAdvertisingIdInfoAsync(), asker);
            return;
        default: // Sounds end with their service without a word.
            return Advertisements::AdvertisementsServiceExtensions::GetRewardedController(
                Core::GetService<Advertisements::IAdvertisementsService>())
                ->Show(answer);
        }
    }

    void Restart()
    {
        story += " restart";
        const auto asker = askers.emplace_back(std::make_shared<Asker>("start"));
        // The new start is asked for without waiting for the shutdown to finish. The start is
        // itself an asker and must be answered once too.
        Core::Deinitialize();
        Core::Initialize([asker](bool) { asker->answers++; });
        world.RunFrames(2);
    }

    static void CloseScreens()
    {
        // A screen that may not be closed yet is left alone; the callers come back each frame.
        if (auto* screen = StandInScreen::Current(); screen && screen->MayBeClosed())
            screen->Answer(Engine::StandInAnswer::Closed);
    }

    void ExpectPlay()
    {
        EXPECT_TRUE(world.RunUntil(
            [] {
                CloseScreens();
                // The old world stays for a frame without windows.
                return !StandInScreen::Current() && !IsWindowHidden(WindowKeys::Gameplay)
                    && GameInput::IsPlayerInControl();
            },
            60))
            << story;
        // Fetched only after the wait, since the restart may have put another player in place.
        SceneObject& player = Player::Instance->Object();
        const Vector3 before = player.Position();
        Input::Press(Engine::Key::W);
        world.Run(1s);
        Input::Release(Engine::Key::W);
        EXPECT_GT(Distance(before, player.Position()), 1) << story;
        player.SetRotation(player.Rotation() * Quaternion::Euler(0, 180, 0)); // The way back is free.
    }

    std::mt19937 random;
    // Declared before the world and therefore destroyed after it, so downloads still have their
    // server while the world is taken down.
    LocalServer server{[](const LocalServer::Request&) { return LocalServer::Answer{.body = "0123456789"}; }};
    ScreenWorld world;
    std::vector<std::shared_ptr<Asker>> askers;
    std::string story;
};

// Starts after the windows, and nothing starts without it.
struct MoodyStore final : Halvern::AsyncCoreService<Halvern::Store::IStoreService> {
    // Static because the instance is made from its registered type, and the test holds no pointer
    // to it.
    static inline bool fails = false;
    void Initialize(std::function<void(bool)> callback) override { callback(!fails); }
    void Deinitialize(std::function<void()> callback) override { callback(); }
};

// The game's own configuration, with a further member of the locator's node.
void WriteSettings(const GameWorld& world, const std::string& member)
{
    std::string settings = Resources::Read("Core/config", {".json"}).value();
    // The settings must contain the node with exactly this spacing, and with at least one member,
    // because the inserted text ends in a comma.
    const std::string_view node = "\"servicesFacade\": {";
    settings.insert(settings.find(node) + node.size(), member + ",");
    TestFolders::Write(world.folders.content / "Core/config.json", settings);
}

} // namespace

TEST(Restart, AtAnyMomentThePlayerPlaysOnAndWhoeverWaitsIsAnsweredOnce)
{
    PlayThroughRestarts(2).Go(12);
}

TEST(Restart, RemoteValuesMayComeBeforeTheServicesThatWaitedForThem)
{
    GameWorld world;
    WriteSettings(world, R"("waitForRemoteConfig": true)");
    constexpr const char* plugin = "com.halvern.firebase.remoteconfig.FirebaseRemoteConfigWrapper";
    // The plugin gives no answer during the first start and answers properly from the second on,
    // so only the first runs into the time limit.
    Engine::Bridge::SetConduct(plugin, Engine::Bridge::Conduct::Silent);
    world.StartServices();
    world.Run(2s);
    Engine::Bridge::SetConduct(plugin, Engine::Bridge::Conduct::Good);
    Core::Deinitialize();
    world.RunFrames(2);
    world.StartServices();
    world.ExpectProblem("has not come in time");
}

TEST(Restart, AStartThatFailsHalfWayLeavesTheGameItsWindows)
{
    // Comes before the world so that the type stays registered until the world is gone.
    Engine::Types ownTypes;
    ownTypes.Add<MoodyStore>("Tests.MoodyStore")
        .Base<Halvern::Store::IStoreService>()
        .With(Halvern::InitializeAfterServices<Halvern::UI::IUIService>());
    ScreenWorld world;
    world.ExpectProblem("Service that failed to initialize is 'Tests.MoodyStore'");
    world.ExpectProblem("Unload the scene before deinitializing Core.");
    WriteSettings(world, R"("servicesConfig": { "storeServiceType": "Tests.MoodyStore" })");
    Scenes::Load("Game");
    std::size_t windows = 0;
    // Two failures in a row show whether the first leaves something that the second stumbles over;
    // the last round shows that a full start is still possible.
    for (const bool fails : {true, true, false}) {
        MoodyStore::fails = fails;
        Core::Initialize();
        world.Run(3s);
        EXPECT_EQ(Core::IsInitialized(), !fails);
        // Keeps the largest count so far, so the next line fails as soon as a start ends with
        // fewer windows than an earlier one: 25 and then 24 would fail, 25 and then 26 would not.
        windows = std::max(windows, Core::UI()->GetWindows<Halvern::UI::IWindow>().size());
        EXPECT_EQ(Core::UI()->GetWindows<Halvern::UI::IWindow>().size(), windows);
        EXPECT_TRUE(FindWindow(WindowKeys::Gameplay));
    }
    // Without a lower bound, no windows at all would also count as no loss.
    EXPECT_GT(windows, 20u);
}

TEST(LongRestart, AtAnyMomentThePlayerPlaysOnAndWhoeverWaitsIsAnsweredOnce)
{
    // Seeds 3 to 29, stopping at the first that fails so that its story stands last.
    for (unsigned seed = 3; seed < 30 && !HasFailure(); seed++)
        PlayThroughRestarts(seed).Go(12);
}
