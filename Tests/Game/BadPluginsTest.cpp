/*
 * Gives the plugins of the bridge a bad conduct, plays a world with them, and expects that the
 * player can walk and that the services answer all the same. PlayWith sets the conduct before the
 * world starts, asks three questions through AskAll, then makes the plugins good, restarts the
 * services and asks again. The answers are counted in a shared record, because they may come long
 * after the asking. One test spoils all plugins alike, the other a single plugin at a time.
 */
#include "Core/Services/Interfaces/IAdvertisingIdService.h"
#include "Core/Services/Interfaces/IConsentService.h"
#include "Core/Services/Interfaces/IFirebaseRemoteConfigService.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Bridge/Conduct.h"
#include "ScreenWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::Bridge::Conduct;
using Halvern::Privacy::ConsentType;

namespace {

constexpr std::pair<Conduct, const char*> BadConducts[] = {{Conduct::Late, "late"}, {Conduct::Silent, "silent"},
    {Conduct::Failing, "failing"}, {Conduct::Nonsense, "nonsense"}, {Conduct::Throwing, "throwing"}};

std::vector<std::string> AllPlugins()
{
    std::vector<std::string> names;
    for (const Engine::Type* type : Engine::Types::Registry().Deriving(Engine::TypeOf<Engine::Bridge::Object>())) {
        if (type->CanCreate())
            names.push_back(type->FullName());
    }
    return names;
}

// How often each question was answered, and how often well.
struct Answers {
    int consent = 0, advertisingId = 0, remoteValues = 0, good = 0;
};

// Awaits one question and counts its end, be it an answer or an exception. The pointer is taken by
// value, so the waiting coroutine keeps the record alive.
template<class Question>
Engine::Task<> Count(Question question, std::shared_ptr<Answers> answers, int Answers::* counter)
{
    try {
        const auto answer = co_await question;
        (*answers).*counter += 1;
        // The answer types name their fault differently; an empty text adds 1 to the good ones,
        // any other adds 0.
        if constexpr (requires { answer.Error; })
            answers->good += answer.Error.empty();
        else
            answers->good += answer.ErrorMessage.empty();
    } catch (const std::exception&) {
        (*answers).*counter += 1;
    }
}

std::shared_ptr<Answers> AskAll()
{
    auto answers = std::make_shared<Answers>();
    Count(Core::GetService<Halvern::Privacy::IConsentService>()->AskForConsentAsync(ConsentType::Legal), answers,
        &Answers::consent);
    Count(Core::GetService<Halvern::Privacy::IAdvertisingIdService>()->GetAdvertisingIdInfoAsync(), answers,
        &Answers::advertisingId);
    // Both callbacks count as an answer, but only the first as a good one. A fetch that calls back
    // twice shows as a count of 2.
    Core::GetService<Halvern::Firebase::IFirebaseRemoteConfigService>()->FetchRemoteConfig(
        [answers](const auto&) { answers->remoteValues++, answers->good++; }, [answers] { answers->remoteValues++; });
    return answers;
}

void ExpectToWalk(ScreenWorld& world)
{
    const Vector3 before = Player::Instance->Object().Position();
    Input::Press(Engine::Key::W);
    world.Run(1s);
    Input::Release(Engine::Key::W);
    EXPECT_GT(Distance(before, Player::Instance->Object().Position()), 1);
}

void PlayWith(const std::vector<std::string>& plugins, Conduct conduct)
{
    ScreenWorld world;
    // Comes before Start, so that the plugins misbehave already while the world starts.
    for (const std::string& plugin : plugins)
        Engine::Bridge::SetConduct(plugin, conduct);
    world.Start();
    ExpectToWalk(world);
    const auto answers = AskAll();
    constexpr double longestWait = 100; // Seconds; a fetch gives up after 90.
    // Consent is not waited for here, since it may rightly stay open.
    world.RunUntil([&] { return answers->advertisingId && answers->remoteValues; }, longestWait);
    world.Run(15s); // A second answer would be late.
    // The player may take his time with the question for consent, also beyond a restart of the services: nobody can
    // know that a silent manager never asked him.
    const bool isConsentOpen = conduct == Conduct::Silent;
    if (!isConsentOpen)
        EXPECT_EQ(answers->consent, 1);
    EXPECT_EQ(answers->advertisingId, 1);
    EXPECT_EQ(answers->remoteValues, 1);
    ExpectToWalk(world);

    for (const std::string& plugin : plugins)
        Engine::Bridge::SetConduct(plugin, Conduct::Good);
    // The services are taken down and set up anew, so that they meet the plugins in their good
    // conduct.
    Core::Deinitialize();
    Core::Initialize();
    EXPECT_TRUE(world.RunUntil([] { return Core::IsInitialized(); }));
    world.Run(2s);
    const auto later = AskAll();
    world.Run(2s);
    // Three questions can go well; where the one for consent may still be open, two are enough.
    EXPECT_GE(later->good, isConsentOpen ? 2 : 3);
    ExpectToWalk(world);
    world.TakeProblems();
}

} // namespace

TEST(BadPlugins, TheGameGoesOnWhenAllFailInTheSameWay)
{
    GameWorld().StartServices(); // Describes them.
    for (const auto& [conduct, name] : BadConducts) {
        SCOPED_TRACE(name);
        PlayWith(AllPlugins(), conduct);
    }
}

// Five worlds are played for each plugin, so the time grows with the number of plugins.
TEST(LongBadPlugins, TheGameGoesOnWhenAnyFailsInAnyWay)
{
    GameWorld().StartServices();
    for (const std::string& plugin : AllPlugins()) {
        for (const auto& [conduct, name] : BadConducts) {
            SCOPED_TRACE(plugin + " " + name);
            PlayWith({plugin}, conduct);
        }
    }
}
