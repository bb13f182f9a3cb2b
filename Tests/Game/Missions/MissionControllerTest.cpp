/*
 * Plays a small book of story, generic and bonus missions through the controller and checks which
 * missions it lists, which it offers next and which object is switched on. MissionBook builds the
 * missions as inactive objects, so that an active one tells what the controller did. The main test
 * wins missions in a given order and compares the outcome with a table. The others cover a changed
 * save suffix, a save that names no mission, empty references and a book with no missions to
 * offer.
 */
#include "Game/Missions/MissionController.h"
#include "Engine/Store/Preferences.h"
#include "Game/Missions/Generic/MissionGenericBase.h"
#include "Game/Missions/Story/Mission.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

namespace {

constexpr int Bonus = MissionDetails::FirstBonusId;
constexpr int StoryLength = 5;

// The story 0 to 4, the generic missions 100 to 102, of which 101 comes only once, and a bonus mission.
class MissionBook : public GameWorld {
public:
    MissionBook()
    {
        for (int id = 0; id < StoryLength; id++)
            controller.missions.emplace_back(Add<Mission>(id));
        for (const int id : {100, 101, 102})
            controller.genericMissions.emplace_back(Add<MissionGenericBase>(id));
        controller.genericMissions[1]->missionDetails.oneTimeMissions = true;
        controller.bonusMissions.emplace_back(Add<MissionGenericBase>(Bonus))->missionDetails.isBonusMission = true;
    }

    // The ids in the order of the controller's list, which the tests compare as strictly as the
    // content.
    std::vector<int> Listed() const
    {
        std::vector<int> ids;
        for (const MissionDetails* details : controller.GetAvailableMissions())
            ids.push_back(details->id);
        return ids;
    }
    // Of the mission whose object is on; -1 without one.
    int Live() const
    {
        // A live bonus is found here as well, since it is not among the story missions searched
        // below.
        if (controller.currentGenericMission)
            return controller.currentGenericMission->missionDetails.id;
        const auto live = std::ranges::find_if(
            controller.missions, [](const Ref<Mission>& mission) { return mission->Object().IsActiveInTree(); });
        return live == controller.missions.end() ? -1 : (*live)->missionDetails.id;
    }

    // Initialized before the constructor's body runs, which already fills its lists.
    MissionController& controller = SceneObject::Create("Missions").AddComponent<MissionController>();

private:
    template<class T>
    static T& Add(int id)
    {
        SceneObject& object = SceneObject::Create("Mission");
        // Live() takes an active story object for the current mission, so none may start out
        // active.
        object.SetActive(false);
        T& mission = object.AddComponent<T>();
        mission.missionDetails.id = id;
        return mission;
    }
};

} // namespace

TEST(MissionController, ListsOffersActivatesAndDescribesByWhatWasWon)
{
    struct Case {
        const char* story;
        std::vector<int> won;
        std::vector<int> listed;
        int next;
    };
    // The next mission follows the number of wins, but a finished one is not offered again. After
    // 0, 1, 2 and the bonus, four wins lead to 4, while 3 stays in the list. After the story the
    // generic ones take turns: with 100, 101, 102 and 100 won, 101 would follow, but it comes
    // once, so 102 is next.
    const std::vector<Case> cases = {
        {"a fresh start", {}, {0, 1, 2, Bonus, 3, 4, 100, 101, 102}, 0},
        {"the bonus is due", {0, 1, 2}, {Bonus, 3, 4, 100, 101, 102}, 3},
        {"a missed bonus does not return", {0, 1, 2, 3}, {4, 100, 101, 102}, 4},
        {"a bonus win passes over a mission", {0, 1, 2, Bonus}, {3, 4, 100, 101, 102}, 4},
        {"a completed mission is not offered again", {0, 2, 1}, {Bonus, 3, 4, 100, 101, 102}, 3},
        {"a bonus win cannot pass over the last mission", {0, 1, 2, 3, Bonus}, {4, 100, 101, 102}, 4},
        {"the story is over", {0, 1, 2, 3, 4}, {100, 101, 102}, 100},
        {"the list begins with the next", {0, 1, 2, 3, 4, 100}, {101, 102, 100}, 101},
        {"a one-time mission is passed over", {0, 1, 2, 3, 4, 100, 101, 102, 100}, {102, 100}, 102},
    };
    for (const auto& [story, won, listed, next] : cases) {
        SCOPED_TRACE(story);
        MissionBook book;
        MissionController& controller = book.controller;
        for (const int id : won) {
            controller.ActivateMission(id);
            // Stops the case here, as a win credited to another mission would make the later
            // checks meaningless.
            ASSERT_EQ(book.Live(), id);
            controller.MissionCompleted();
        }
        EXPECT_EQ(MissionController::MissionsCompletedAmount(), std::ssize(won));
        EXPECT_EQ(book.Listed(), listed);
        EXPECT_EQ(controller.GetCurrentMissionDetails()->id, next);
        // Switching the mission on must neither choose another one nor move the offer along.
        controller.ActiveCurrentMissionAssets();
        EXPECT_EQ(book.Live(), next);
        EXPECT_EQ(controller.GetCurrentMissionDetails()->id, next);
    }
}

TEST(MissionController, ALiveBonusComesBackOnlyInItsOwnWorld)
{
    // The bonus is still live when the suffix changes, so the controller has to drop it instead of
    // carrying it into the other world's progress. The saved values are then read under keys that
    // end in the new suffix.
    MissionBook book;
    MissionController& controller = book.controller;
    controller.ActivateMission(Bonus);
    controller.ActiveCurrentMissionAssets();
    EXPECT_EQ(book.Live(), Bonus);

    controller.missionControllerSuffix = "_Elsewhere";
    controller.SetCurrentMission(2);
    EXPECT_EQ(controller.GetCurrentMissionDetails()->id, 2);
    controller.ActiveCurrentMissionAssets();
    EXPECT_EQ(book.Live(), 2);
    EXPECT_FALSE(controller.bonusMissions[0]->missionDetails.IsActive()) << "The list would not let him take it.";
    EXPECT_EQ(Preferences::GetInt("CurrentMission_Elsewhere"), 2);
    EXPECT_EQ(Preferences::GetInt("IsMissionInitialized_Elsewhere"), 5);
}

TEST(MissionController, ASaveThatNamesNoMissionGoesOnWithTheFirstThatIsNotDone)
{
    // With two missions marked as done the game goes on with 2; with all five done it goes on with
    // 100, the first generic one.
    for (const auto& [won, next] : {std::pair(0, 0), {2, 2}, {StoryLength, 100}}) {
        MissionBook book;
        // No mission of the book has the id -1.
        book.controller.SetCurrentMission(-1);
        for (int id = 0; id < won; id++)
            book.controller.missions[static_cast<std::size_t>(id)]->missionDetails.SetCompleted(true);
        book.RunFrames(1);
        ASSERT_TRUE(book.controller.GetCurrentMissionDetails());
        EXPECT_EQ(book.controller.GetCurrentMissionDetails()->id, next);
    }
}

TEST(MissionController, PlaysWithoutThoseThatItsSceneNamesWrongly)
{
    MissionBook book;
    const std::vector<int> listed = book.Listed();
    // Empty references go into the middle, the end and the front of the three lists, and waking
    // the controller again must yield the same list as before.
    book.controller.missions.emplace(book.controller.missions.begin() + 1);
    book.controller.genericMissions.emplace_back();
    book.controller.bonusMissions.emplace(book.controller.bonusMissions.begin());
    book.controller.OnWake();
    EXPECT_EQ(book.Listed(), listed);
}

TEST(MissionController, AWorldWithoutMissionsOffersNone)
{
    MissionBook book;
    book.controller.missions.clear();
    book.controller.genericMissions.clear();
    // Announced before the call that reports it. The bonus mission is still in the book, but it is
    // not offered on its own.
    book.ExpectProblem("no generic mission");
    book.controller.ActiveCurrentMissionAssets();
    EXPECT_FALSE(book.controller.GetCurrentMissionDetails());
    EXPECT_FALSE(book.controller.IsMissionInitialized());
    EXPECT_TRUE(book.Listed().empty());
}
