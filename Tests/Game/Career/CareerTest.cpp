/*
 * Lets a simulated player win whole careers in the three titles and compares the ids of the
 * missions won, in their order, with the story and the endless jobs after it. WatchedGame adds to
 * Playthrough a list of the wins not yet told, a check that each was paid, and restarts at chosen
 * moments. The moments are plain functions that look at the running game and answer whether it is
 * time. The tests play straight through first, then with the game stopped again and again, which
 * must neither lose a win nor pay it twice.
 */
#include "Career/Me.h"
#include "Career/Playthrough.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Economy/VehicleParameter.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Missions/MissionWindow.h"
#include "Game/Front/Screens/Missions/MissionsWindow.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "Game/Front/Tutorials/DuskmereManager.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/Races/MissionGenericRacing.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

namespace {

constexpr int Race = MissionDetails::FirstBonusId;
constexpr int Brawl = 100;
constexpr int ShootOut = 101;
constexpr int Rematch = 102;
constexpr int PullDown = 110;
constexpr int PutUp = 111;

using Ids = std::vector<int>;

// Of the world that is played, and what follows it.
Ids StoryAnd(const Ids& endlessJobs)
{
    Ids ids;
    // Reads the missions of the world that is loaded now, so it has to be called while a mission
    // controller exists.
    for (const MissionDetails* mission : MissionController::Ins->GetAllMissionsDetails())
        ids.push_back(mission->id);
    ids.insert(ids.end(), endlessJobs.begin(), endlessJobs.end());
    return ids;
}

// Of the town, with a race before every fourth mission.
Ids Story()
{
    Ids ids;
    for (const MissionDetails* mission : MissionController::Ins->GetAllMissionsDetails()) {
        // Gives 0, 1, 2, Race, 3, 4, 5, 6, Race, 7 and so on.
        if (mission->id % 4 == 3)
            ids.push_back(Race);
        ids.push_back(mission->id);
    }
    return ids;
}

// Three times what a mission is meant to take.
double AllowedSeconds(int id)
{
    static const std::map<int, double> minutes{{0, 1.5}, {1, 2.5}, {2, 2.5}, {3, 1.5}, {5, 1.5}, {9, 2.5}, {Race, 1.5}};
    // Mission 0 gets 3 * 60 * 1.5 = 270 seconds; one without an entry counts as two minutes and
    // gets 360.
    return 3 * 60 * (minutes.contains(id) ? minutes.at(id) : 2);
}

class WatchedGame : public Playthrough {
public:
    WatchedGame(const char* title, unsigned seed)
        : Playthrough(title, seed)
    {
        allowedSeconds = AllowedSeconds;
    }

    // Those since it was asked last. Each must have been paid.
    Ids NewWins()
    {
        Ids ids;
        // The index outlives the call, so each win is told and checked once.
        for (; told < wins.size(); told++) {
            ids.push_back(wins[told].id);
            EXPECT_GT(wins[told].pay, 0) << "Mission " << ids.back();
        }
        return ids;
    }
    bool HasCollected(std::size_t missions) const
    {
        // A win counts as collected only when no outcome is pending any more.
        return wins.size() >= missions && !MissionOutcome::Current().IsPending();
    }
    // And stands in its world again.
    bool HasCollectedFor(int id) const { return MissionController::Ins && HasCollected(1) && wins.back().id == id; }
    Ids WinNext(int missions)
    {
        WinMissions(missions);
        return NewWins();
    }

    // Stops the game the first time that each of the moments comes in each mission.
    using Moment = bool (*)();
    void RestartAt(const std::vector<Moment>& moments, const std::function<bool()>& isDone)
    {
        // A moment is past together with the number of wins at that time, so it may come again
        // after the next win.
        std::set<std::pair<Moment, std::size_t>> past;
        while (!isDone()) {
            Step();
            // The moment is noted only if it has come. The search ends at the first such one, so
            // another that holds in the same step is left for later.
            const auto comes = [&](Moment moment) { return moment() && past.emplace(moment, wins.size()).second; };
            // The moments read the mission controller and the player without asking, so they are
            // tried only when both exist.
            if (MissionController::Ins && Player::Instance && std::ranges::any_of(moments, comes))
                Restart();
        }
        // A moment that never came would let the test pass without having tried it.
        for (const Moment moment : moments)
            EXPECT_NE(std::ranges::count(past, moment, &std::pair<Moment, std::size_t>::first), 0)
                << "A moment never came.";
    }

private:
    // How many of the wins NewWins has handed out.
    std::size_t told = 0;
};

class Brevantor : public WatchedGame {
public:
    explicit Brevantor(unsigned seed)
        : WatchedGame("Brevantor", seed)
    {
        destination = "Town";
    }

    Ids WinIn(const std::string& world, int missions)
    {
        // Set before playing on, since it decides which world he makes for once the story is over.
        destination = world;
        return WinNext(missions);
    }
    void WinTheStory()
    {
        // These lead to the quarry. A longer story goes on.
        WinMissions(13);
        // The average level has to lie between 8 and 20 by then, so that the upgrades keep pace
        // with the missions.
        EXPECT_NEAR(UpgradeController::Instance->GetAvgUpgradeLevel(false), 14, 6);
        PlayUntil(IsStoryOver);
        EXPECT_EQ(NewWins(), Story());
        ExpectBought("Bulldozer Caterpillar", 3, 5);
        ExpectBought("Excavator", 8, 10);
    }

private:
    // By when the next job wants it, and not much earlier.
    void ExpectBought(const std::string& machine, int leastWins, int mostWins)
    {
        // Ends this check early, because reading a missing machine below would add it with 0 wins.
        ASSERT_TRUE(bought.contains(machine)) << machine;
        EXPECT_GE(bought[machine], leastWins) << machine;
        EXPECT_LE(bought[machine], mostWins) << machine;
    }
};

bool InABriefing()
{
    // Where the world has the list of missions, the list decides, otherwise the window of the
    // single mission.
    const auto* list = FindWindow<MissionsWindow>();
    return list ? list->IsVisible() : FindWindow<MissionWindow>()->IsVisible();
}

bool UnderALoad()
{
    // He has to sit in a machine with a hold that is full, and be moving with it.
    const auto* hold = Me::Machine() ? Me::Machine()->transportingVehicleController.Get() : nullptr;
    return hold && hold->IsFull() && Me::Speed() > 5;
}

bool InACarAtSpeed()
{
    return Me::Car() && Me::Speed() > 8;
}

float Progress()
{
    const MissionController& missions = *MissionController::Ins;
    // Without a mission under way there is no progress, so the two moments below stay false.
    return missions.IsMissionInitialized() ? missions.GetCurrentMissionDetails()->GetProgress() : 0;
}

bool HalfWay()
{
    return Progress() > 0.5f;
}

bool WhenTheSiteIsDone()
{
    return Progress() >= 1;
}

bool BeforeTheResults()
{
    // The mission is over and its outcome waits, but the page with the results is not up yet; a
    // race that still runs does not count.
    return MissionOutcome::Current().IsPending() && IsWindowHidden<ResultsWindow>() && !MissionGenericRacing::IsLive();
}

bool WhileAWorldLoads()
{
    return SceneLoader::IsChangingScene();
}

bool OnTheFirstWalk()
{
    return DuskmereManager::TutorialState() == DuskmereManager::UseJoystick;
}

bool BeforeTheArrest()
{
    return DuskmereManager::TutorialState() == DuskmereManager::HandcuffButton;
}

bool InAFight()
{
    const Health& health = *Player::Instance->healthModule;
    // He is in a combat zone and has already lost more than a tenth of his health.
    return CombatZone::CurrentZone && health.normalizedCurrentHealth() < 0.9f;
}

bool OnBoarding()
{
    // Only in the first mission, while none has been completed.
    return Me::Machine() && MissionController::MissionsCompletedAmount() == 0;
}

bool WithTheCrawlerHalfPaid()
{
    const VehicleParameter& crawler = *VehicleCatalogue::GetVehicleParameters("Bulldozer Caterpillar");
    // Some of the price has been paid in and less than 150 is still to pay, so a restart now would
    // show lost instalments.
    return !crawler.IsBought() && crawler.RemainingPrice() < 150;
}

} // namespace

// Lying and upright.
TEST(Career, TheFirstFiveJobsAreWonByThumbsAlone)
{
    for (const auto [width, height] : {std::pair{1200, 540}, {540, 1200}}) {
        SCOPED_TRACE(width);
        Brevantor game(1);
        game.PlayByThumbs(width, height);
        // Five wins reach only to mission 3, because the race before it is one of them.
        EXPECT_EQ(game.WinNext(5), (Ids{0, 1, 2, Race, 3}));
    }
}

TEST(Career, TheStoryLeadsIntoTheQuarry)
{
    Brevantor game(1);
    game.WinTheStory();
    EXPECT_EQ(game.WinIn("Quarry", 1), Ids{PullDown});
}

TEST(Career, TheStoryLeadsToTheEndlessJobsOfTheTown)
{
    Brevantor game(2);
    game.WinTheStory();
    EXPECT_EQ(game.WinIn("Town", 3), (Ids{Brawl, ShootOut, Rematch}));
}

TEST(Career, TheStoryLeadsIntoTheQuarryAndBack)
{
    Brevantor game(3);
    game.WinTheStory();
    // The second world is played with the same game, so NewWins tells only what came after the
    // story.
    EXPECT_EQ(game.WinIn("Quarry", 2), (Ids{PullDown, PutUp}));
    EXPECT_EQ(game.WinIn("Town", 1), Ids{Brawl});
}

TEST(Career, StoppedInTheMiddleOfEveryMissionItStillEnds)
{
    Brevantor game(4);
    const std::vector moments{InABriefing, UnderALoad, InACarAtSpeed, HalfWay, WhenTheSiteIsDone, BeforeTheResults};
    game.RestartAt(moments, Playthrough::IsStoryOver);
    // The job that a won race passes over may come after later ones. Stopped in a briefing whose list begins with a
    // race, he may go on with the job behind it.
    Ids wins = game.NewWins();
    Ids jobs = Story();
    // The races are taken out on both sides, so that neither their number nor their place matters;
    // the other jobs must each be there exactly once.
    std::erase(wins, Race);
    std::erase(jobs, Race);
    EXPECT_TRUE(std::ranges::is_permutation(wins, jobs)) << testing::PrintToString(wins);

    game.destination = "Quarry";
    // HasCollected counts from the beginning of the career, so the two quarry jobs are added to
    // the wins there are already.
    const std::size_t wanted = game.wins.size() + 2;
    game.RestartAt({WhileAWorldLoads, InABriefing, UnderALoad, HalfWay, BeforeTheResults},
        [&] { return game.HasCollected(wanted); });
    EXPECT_EQ(game.NewWins(), (Ids{PullDown, PutUp}));
}

TEST(Career, StoppedOnEveryResultsPageItPaysEachMissionOnce)
{
    Brevantor game(5);
    // He is stopped once on each results page, and a mission paid again would stand twice in the
    // list.
    game.RestartAt({ResultsWindow::IsShown}, Playthrough::IsStoryOver);
    EXPECT_EQ(game.NewWins(), Story());
}

TEST(Career, FarrowindsFirstShiftLeadsToTheEndlessJobs)
{
    for (const unsigned seed : {1, 2, 3}) {
        SCOPED_TRACE(seed);
        WatchedGame game("Farrowind", seed);
        // Waits for the moments in this order, so the test also shows that the first shift takes
        // him through all three. The player is asked for first, since the moments read him.
        for (const auto stage : {InACarAtSpeed, OnTheFirstWalk, BeforeTheArrest})
            game.PlayUntil([stage] { return Player::Instance && stage(); });
        game.PlayUntil([&] { return game.HasCollectedFor(Brawl); });
        EXPECT_EQ(game.NewWins(), StoryAnd({Brawl}));
        EXPECT_FALSE(DuskmereManager::IsTutorialActive());
    }
}

TEST(Career, GlenmorvysFirstDayLeadsToTheEndlessJobs)
{
    for (const unsigned seed : {1, 2, 3}) {
        SCOPED_TRACE(seed);
        WatchedGame game("Glenmorvy", seed);
        // The last win must be PutUp, so PullDown has to come before it and both follow the story.
        game.PlayUntil([&] { return game.HasCollectedFor(PutUp); });
        EXPECT_EQ(game.NewWins(), StoryAnd({PullDown, PutUp}));
        EXPECT_TRUE(VehicleCatalogue::GetVehicleParameters("Bulldozer Caterpillar")->IsBought());
    }
}

TEST(Career, FarrowindStoppedAgainAndAgainStillEnds)
{
    WatchedGame game("Farrowind", 4);
    game.RestartAt({InACarAtSpeed, OnTheFirstWalk, InABriefing, InAFight, BeforeTheArrest, BeforeTheResults},
        [&] { return game.HasCollectedFor(Brawl); });
    EXPECT_EQ(game.NewWins(), StoryAnd({Brawl}));
}

TEST(Career, GlenmorvyStoppedAgainAndAgainStillEnds)
{
    WatchedGame game("Glenmorvy", 4);
    game.RestartAt(
        {OnBoarding, InABriefing, HalfWay, UnderALoad, WithTheCrawlerHalfPaid, WhenTheSiteIsDone, BeforeTheResults},
        [&] { return game.HasCollectedFor(PutUp); });
    EXPECT_EQ(game.NewWins(), StoryAnd({PullDown, PutUp}));
}

TEST(Career, TheOtherTitlesPayOnceWhenStoppedOnEveryResultsPage)
{
    for (const auto& [title, endlessJobs] : {std::pair{"Farrowind", Ids{Brawl}}, {"Glenmorvy", Ids{PullDown, PutUp}}}) {
        WatchedGame game(title, 5);
        // The last of the endless jobs ends the game, so the list compared below holds every one
        // of them.
        game.RestartAt({ResultsWindow::IsShown}, [&] { return game.HasCollectedFor(endlessJobs.back()); });
        EXPECT_EQ(game.NewWins(), StoryAnd(endlessJobs)) << title;
    }
}
