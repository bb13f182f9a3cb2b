/*
 * Follows a building from its first hit to the last of its rubble. Tests draw a wall with
 * BlockFrame, enable it, hit or free blocks and compare the drawing of what still stands after
 * some time. The building events go into one string that shows their order. Progress is also
 * stored under the building's name, so tests write that entry to restore a state or use new names
 * to avoid an old one.
 */
#include "BlockFrame.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Store/Preferences.h"
#include "Game/Base/GameLayers.h"
#include "Game/Missions/MissionController.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Missions/Story/Mission.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

using Rows = std::vector<std::string>;

struct Demolition : testing::Test {
    // Runs after every test, so a problem the world has noted fails a test whose own checks
    // passed.
    ~Demolition() override { EXPECT_EQ(world.problems, Rows()); }

    DemolitionBuilding& Enable(BlockFrame& frame)
    {
        // Listens before the wall wakes, so that events raised during waking or enabling are
        // recorded too.
        Hear(*frame.building);
        frame.Wake().EnableDemolition();
        world.RunFrames(1);
        return *frame.building;
    }
    void Hear(DemolitionBuilding& building)
    {
        building.OnBuildingDemolishedEvent.Subscribe(listening, [this] { events += "demolished "; });
        building.OnAllRubbleTakenEvent.Subscribe(listening, [this] { events += "taken "; });
        building.OnAllRubbleDestroyedEvent.Subscribe(listening, [this] { events += "destroyed "; });
    }
    // Counts fallen parts as well as fixed ones, which makes it a measure of the rubble left.
    static std::size_t PartsInSight() { return Scenes::FindAll<DemolitionBuildingPart>().size(); }

    GameWorld world{"FlatGround"};
    std::string events;
    Subscriptions listening;
};

} // namespace

TEST_F(Demolition, AHitBreaksOutAsMuchAsItIsWorthRoundItsPlace)
{
    struct Case {
        float damage;
        Rows standing;
    };
    // Ten blocks share a durability of 10, so each is worth 1. The block that is hit always goes,
    // even for 0.01; 3.1 takes four, as a begun block counts whole, and a huge hit stops at the
    // last block.
    for (const auto& [damage, standing] : {Case{0.01f, {"aaaaa", "aa.aa"}}, {1, {"aaaaa", "aa.aa"}},
             {3.1f, {"aa.aa", "a...a"}}, {1e9f, {".....", "....."}}}) {
        BlockFrame frame({"aaaaa", "aaaaa"});
        Enable(frame);
        frame.At(2, 0).Hit(nullptr, damage);
        EXPECT_EQ(frame.Standing(), standing) << damage;
        // The next wall stands in the same place, so this one has to be gone at once and not at
        // the end of a frame.
        DestroyNow(&frame.building->Object());
    }
}

TEST_F(Demolition, HitsCountOnlyOnceItIsEnabled)
{
    BlockFrame frame({"aaa"});
    DemolitionBuilding& building = frame.Wake();
    // The wall is awake but not enabled, so even ten times its durability does nothing.
    frame.At(0, 0).Hit(nullptr, 100);
    world.Run(6s);
    EXPECT_EQ(frame.Standing(), Rows{"aaa"});

    building.EnableDemolition();
    EXPECT_EQ(DemolitionBuilding::CurrentDemolitionBuilding.Get(), &building);
    EXPECT_EQ(frame.At(2, 0).Object().Layer(), GameLayers::Demolition);
    frame.At(0, 0).Hit(nullptr, 1);
    // A damage of 1 out of 10 breaks one of three blocks. Progress follows the blocks that are
    // out, not the damage dealt.
    EXPECT_NEAR(building.GetMissionProgress("mining"), 1 / 3.0f, 1e-5f);
    EXPECT_EQ(building.GetMissionProgress("roadroller"), 0);
    MissionDetails withoutSite{.missionType = "demolition"};
    // Details without a site of their own fall back on the current building.
    EXPECT_NEAR(withoutSite.GetProgress(), 1 / 3.0f, 1e-5f);
}

TEST_F(Demolition, ABridgeStaysAndAnOrphanFalls)
{
    BlockFrame frame({"bbb.c", "a.a.c", "a.a.c"}, 30);
    Enable(frame);
    // Both hits are below the 3 that a block is worth, so each takes out just one foot.
    frame.At(0, 0).Hit(nullptr, 0.1f);
    frame.At(4, 0).Hit(nullptr, 0.1f);
    world.Run(0.9s);
    // The left column hangs on the bridge and reaches the ground through the other foot. The right
    // column has no such link, but it falls only when support is checked, between 0.9 and 1.1
    // seconds after the hit.
    EXPECT_EQ(frame.Standing(), (Rows{"bbb.c", "a.a.c", "..a.."}));
    world.Run(0.2s);
    EXPECT_EQ(frame.Standing(), (Rows{"bbb..", "a.a..", "..a.."}));
    EXPECT_EQ(events, "");

    // With the last foot gone nothing reaches the ground, so the whole rest falls and the building
    // is done.
    frame.At(2, 0).Free();
    world.Run(3s);
    EXPECT_EQ(frame.Standing(), Rows(3, "....."));
    EXPECT_EQ(events, "demolished ");
    EXPECT_EQ(Preferences::GetText("DemolitionCurrentStep Frame"), "demolished");
    EXPECT_FALSE(frame.building->Object().GetComponent<Engine::NavigationObstacle>()->IsEnabled());
}

TEST_F(Demolition, ABayFallsWhenItsOwnFootIsGone)
{
    BlockFrame frame({"aaaa", "a..a"});
    frame.building->bays = 2;
    Enable(frame);
    frame.At(3, 0).Hit(nullptr, 0.1f);
    world.Run(1.1s);
    // Two bays split four columns into pairs. The right pair falls although the top row still ties
    // it to the left foot, because a bay needs a foot of its own.
    EXPECT_EQ(frame.Standing(), (Rows{"aa..", "a..."}));
}

TEST_F(Demolition, ABayFallsWithTwoThirdsOfItsFoundations)
{
    BlockFrame frame({"aaaaaa", "a.aa.a", "aaaaaa"});
    frame.building->bays = 2;
    Enable(frame);
    frame.At(0, 0).Hit(nullptr, 0.1f);
    world.Run(1.1s);
    // The left bay has lost one of its three foundations and stands.
    EXPECT_EQ(frame.Standing(), (Rows{"aaaaaa", "a.aa.a", ".aaaaa"}));
    // Sixteen blocks share 10, so each is worth 0.625 and this hit again takes just one. Two of
    // three foundations are then gone, and the bay falls with the third.
    frame.At(1, 0).Hit(nullptr, 0.6f);
    world.Run(1.1s);
    EXPECT_EQ(frame.Standing(), (Rows{"...aaa", "...a.a", "...aaa"}));
}

TEST_F(Demolition, WithoutFoundationsNothingFallsByItselfAndATenthCountsAsDone)
{
    // The lower row is empty, so the wall starts without a block on the ground and may not fall
    // for lack of support.
    BlockFrame frame({"aaaaaaaaaa", ".........."});
    Enable(frame);
    frame.At(0, 1).Hit(nullptr, 8);
    world.Run(2s);
    EXPECT_EQ(frame.Standing()[0], "........aa");
    // Eight of ten blocks out was not enough; the ninth leaves a tenth standing, and that counts
    // as demolished.
    frame.At(8, 1).Hit(nullptr, 1);
    world.Run(0.6s);
    EXPECT_EQ(events, "demolished ");
}

TEST_F(Demolition, AChunkKeepsOnlySoMuchRubble)
{
    BlockFrame frame({"aaaaaa", "aaaaaa"});
    frame.building->numberActivedRigidBodies2 = 5;
    Enable(frame).DestroyAll();
    world.Run(9.5s);
    EXPECT_EQ(PartsInSight(), 5);
}

TEST_F(Demolition, RubbleLeavesInLoadsAndEndsAtTheShredder)
{
    BlockFrame frame({"aaaaabbbbb"});
    DemolitionBuilding& building = Enable(frame);
    EXPECT_EQ(building.GetRubble(1), 0);
    building.DestroyAll();
    // One call gives at most 2 here, however much is asked. It comes off the far end, which is why
    // block 9 is gone and eight are left.
    EXPECT_EQ(building.GetRubble(100), 2);
    world.RunFrames(1);
    EXPECT_EQ(PartsInSight(), 8);
    EXPECT_FALSE(frame.parts.at({9, 0}));

    float taken = 2;
    // Thirty calls ask for 9 while 8 are left, so the last ones get less or nothing and the sum
    // stays at 10.
    for (int i = 0; i < 30; i++)
        taken += building.GetRubble(0.3f);
    EXPECT_NEAR(taken, 10, 1e-4f);
    EXPECT_EQ(events, "demolished taken ");
    EXPECT_TRUE(building.IsDemolishedAndRubblesTaken());

    // A negative amount is ignored; otherwise the 9.5 that follow would not make 0.95.
    building.DestroyingRubble(-1);
    building.DestroyingRubble(9.5f);
    EXPECT_NEAR(building.GetMissionProgress("transport_rubble"), 0.95f, 1e-5f);
    EXPECT_EQ(building.DemolitionCurrentStep(), "demolished");
    // 9.75 of 10 is near enough to finish. Only now does the stored step move on: taking the
    // rubble away was not enough, it has to be destroyed.
    building.DestroyingRubble(0.25f);
    EXPECT_EQ(events, "demolished taken destroyed taken ");
    EXPECT_EQ(building.GetMissionProgress("transport_ore"), 1);
    EXPECT_EQ(building.DemolitionCurrentStep(), "all_rubble_taken");
}

TEST_F(Demolition, SomeBuildingsLeaveNoRubble)
{
    for (const bool onlyDemolish : {true, false}) {
        events.clear();
        // Each pass needs its own name, or the second wall would wake with the step that the first
        // one stored.
        BlockFrame frame({"aaa"}, 10, onlyDemolish ? "Clears itself" : "Keeps no parts");
        frame.building->onlyDemolish = onlyDemolish;
        frame.building->numberActivedRigidBodies2 = onlyDemolish ? 30 : 0;
        DemolitionBuilding& building = Enable(frame);
        frame.At(0, 0).Hit(nullptr, 10);
        world.Run(1.1s);
        EXPECT_EQ(events, "demolished destroyed ");
        EXPECT_EQ(building.DemolitionCurrentStep(), "all_rubble_taken");
        EXPECT_EQ(building.GetRubble(1), 0);
        // A building that clears itself keeps its three pieces for a while; one that may keep none
        // loses them at once. After the longer wait below both are empty.
        EXPECT_EQ(PartsInSight(), onlyDemolish ? 3 : 0);
        world.Run(9.1s);
        EXPECT_EQ(PartsInSight(), 0);
    }
}

TEST_F(Demolition, TheStoredStepRestoresIt)
{
    struct Case {
        const char* step;
        bool forceDestroyed;
        bool stands;
        std::size_t parts;
        float rubble;
    };
    for (const auto& [step, forced, stands, parts, rubble] :
        {Case{"initial", false, true, 2, 0}, {"demolished", false, false, 2, 2},
            {"all_rubble_taken", false, false, 0, 0}, {"all_rubble_taken", true, false, 2, 2}}) {
        // The step is stored before Wake, which reads it. The last case overrides a cleared
        // building: it comes back as rubble and its step returns to demolished.
        SCOPED_TRACE(step);
        Preferences::SetText("DemolitionCurrentStep Frame", step);
        BlockFrame frame({"a", ".", "a"});
        frame.building->forceDestroyed = forced;
        SceneObject& way = *(frame.building->wayBehind = SceneObject::Create("Way"));
        way.SetActive(false);
        DemolitionBuilding& building = frame.Wake();
        world.Run(1s);
        EXPECT_EQ(building.isDemolished, !stands);
        EXPECT_EQ(way.IsActive(), !stands);
        EXPECT_EQ(PartsInSight(), parts);
        // The upper block starts at 2.5 above the ground, so a height over 2 tells standing from
        // fallen. Cases without parts have no block to ask.
        if (parts > 0)
            EXPECT_EQ(frame.At(0, 2).Object().Position().y > 2, stands);
        EXPECT_EQ(building.GetRubble(2), rubble);
        EXPECT_EQ(building.DemolitionCurrentStep(), forced ? "demolished" : step);
        DestroyNow(&building.Object());
    }
}

TEST_F(Demolition, ANewDurabilityBeginsAnewEvenWhileItIsSwitchedOff)
{
    Preferences::SetText("DemolitionCurrentStep Frame", "all_rubble_taken");
    BlockFrame frame({"bb", "aa"});
    SceneObject& shelf = SceneObject::Create("Shelf");
    frame.building->Object().SetParent(&shelf);
    frame.building->SetDurability(300, 40);

    EXPECT_FALSE(frame.building->Object().IsActive());
    EXPECT_EQ(frame.building->Object().Parent(), &shelf);
    EXPECT_EQ(frame.building->DemolitionCurrentStep(), "initial");
    // Two chunks with two of the four blocks each share 300, so each gets 150.
    EXPECT_EQ(frame.At(0, 1).demolitionChunk->maxDurability, 150);
    EXPECT_EQ(frame.At(0, 1).Rigid().Mass(), 40);
    // One neighbour beside it and one below. The diagonal block does not count, and the links
    // exist although the wall never woke.
    EXPECT_EQ(frame.At(0, 1).neighboringParts.size(), 2);
}

TEST_F(Demolition, NothingToDivideCountsAsDone)
{
    BlockFrame frame({"aa"}, 0);
    frame.building->totalRubbleSize = 0;
    DemolitionBuilding& building = Enable(frame);
    frame.At(0, 0).Hit(nullptr, 1);
    world.Run(1.1s);
    // Durability and rubble are both zero, so a plain division would give no number; progress has
    // to be 1.
    EXPECT_EQ(building.GetMissionProgress("demolition"), 1);
    EXPECT_EQ(building.GetMissionProgress("transport_rubble"), 1);
}

TEST_F(Demolition, ItGoesSilentlyAndTakesItsRubbleAlong)
{
    BlockFrame frame({"aaa"});
    Enable(frame);
    frame.At(0, 0).Hit(nullptr, 1);
    frame.At(0, 0).demolitionChunk->OnBuildingChunkDemolishedEvent.Subscribe(listening, [this] { events += "chunk"; });
    // One block is already loose and the others still fixed. Removal must take both kinds along
    // and raise none of the events, as nobody demolished anything.
    Destroy(&frame.building->Object());
    world.RunFrames(2);
    EXPECT_EQ(events, "");
    EXPECT_EQ(PartsInSight(), 0);
}

TEST_F(Demolition, ItAppearsWithItsMissionAndMarksWhatIsToDo)
{
    auto& missions = SceneObject::Create("Missions").AddComponent<MissionController>();
    BlockFrame frame({"a"});
    const Ref<SceneObject> knock = frame.building->demolitionHighlights = SceneObject::Create("Knock");
    const Ref<SceneObject> haul = frame.building->takeRubbleHighlights = SceneObject::Create("Haul");
    frame.building->disableGOUntilMission = 0;
    DemolitionBuilding& building = Enable(frame);
    // Waking it is not enough: it stays off while the mission it waits for has not been passed.
    EXPECT_FALSE(building.Object().IsActive());
    missions.SetCurrentMission(1);
    MissionController::OnMissionActivatedEvent().Raise(1);
    EXPECT_TRUE(building.Object().IsActive());

    missions.missions = {SceneObject::Create("Job").AddComponent<Mission>()};
    missions.SetCurrentMission(0);
    missions.SetMissionInitialized(true);
    const auto shown = [&] {
        building.ShowHighlights();
        return std::pair(knock->IsActive(), haul->IsActive());
    };
    EXPECT_EQ(shown(), std::pair(true, false));
    building.DestroyAll();
    // The wall is down, so there is nothing to knock, and hauling is marked only for a mission
    // that asks for it, as the next case shows.
    EXPECT_EQ(shown(), std::pair(false, false));
    missions.missions[0]->missionDetails.missionType = MissionTypes::TransportRubble;
    EXPECT_EQ(shown(), std::pair(false, true));
}
