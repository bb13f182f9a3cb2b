/*
 * Plays the jobs done on the ground: felling a copse, levelling a heap, rolling a lane and pushing
 * boulders into a pit. Place sets up a site and returns its controller, whose job must be enabled
 * before a machine has any effect on it. Most tests then drive with held keys and compare the
 * progress with the metres or seconds driven. PlaceAnew swaps a finished site for a new one of the
 * same name, which has to come up finished from what was saved.
 */
#include "DrivingKeys.h"
#include "Engine/Render/Renderer.h"
#include "Game/Missions/Ground/BulldozerAreaController.h"
#include "Game/Missions/Ground/BulldozerGround.h"
#include "Game/Missions/Ground/BulldozerObject.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaController.h"
#include "Game/Missions/Ground/ClearArea/ClearAreaMovingPart.h"
#include "Game/Missions/Ground/CompactorVehicleController.h"
#include "Game/Missions/MissionTypes.h"
#include "Town/Vehicles/Machines/MachineYard.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace std::chrono_literals;

namespace {

template<class Site>
Site& Place(GameWorld& world, const std::string& name, Vector3 place)
{
    // The true takes in inactive objects as well. A heap or a lane that is done switches itself
    // off when placed again, and would not be found without it.
    return *world.Spawn("Sites/" + name, place).GetComponentsInChildren<Site>(true).front();
}

// As after a restart.
template<class Site>
Site& PlaceAnew(GameWorld& world, const std::string& name, Site& old)
{
    // The controller may sit on a child of the site, and then the parent has to go. The old
    // reference is dead after this. The new site stands elsewhere, so what is remembered cannot
    // hang on the position.
    SceneObject* root = &old.Object();
    DestroyNow(root->Parent() ? root->Parent() : root);
    return Place<Site>(world, name, {100, 0, 100});
}

// Of those that the test lets pass; none when there is none.
template<class T, class Test>
T* Nearest(const std::vector<Ref<T>>& things, Vector3 place, Test passes)
{
    T* nearest = nullptr;
    const auto way = [&](const T& thing) { return (thing.Object().Position() - place).Length(); };
    for (const auto& thing : things) {
        // Things already destroyed are skipped before the test sees them. Of two at the same
        // distance the earlier one stays.
        if (thing && passes(*thing) && (!nearest || way(*thing) < way(*nearest)))
            nearest = thing.Get();
    }
    return nearest;
}

// The seconds that it took, or the limit.
double Fell(MachineYard& yard, const SceneObject& machine, const BulldozerAreaController& copse, double limit)
{
    const double start = Clock::Time();
    Ref<BulldozerObject> next;
    while (!copse.IsBulldozerAreaCompleted() && Clock::Time() < start + limit) {
        // A target is kept until it is felled or gone; choosing anew each frame could make the
        // machine swing between two trees. Distance is taken from two metres ahead of it, which
        // favours what lies in front.
        if (!next || next->isDemolished)
            next = Nearest(copse.bulldozerObjects, machine.ToWorld({0, 0, 2}),
                [](const auto& object) { return !object.isDemolished; });
        if (next)
            DrivingKeys::HeadFor(machine, next->Object().Position());
        yard.RunFrames(1);
    }
    // Lets go of the keys, or the machine would drive on in whatever the caller runs next.
    DrivingKeys::Hold(0, 0);
    return Clock::Time() - start;
}

} // namespace

TEST(GroundJobs, ACopseTakesHitsOnlyInItsJobAndATreeLosesItsCrownFirst)
{
    MachineYard yard;
    auto& copse = Place<BulldozerAreaController>(yard, "Copse", {100, 0, 0});
    SceneObject& oak = yard.Spawn("Sites/Ground/Oak", {0, 0, 5});
    oak.SetParent(copse.bulldozerAreaContainer.Get());
    oak.SetPosition({0, 0, 5});
    auto& tree = *oak.GetComponent<BulldozerObject>();
    // The copse has 26 objects of its own and the oak makes 27, so an even share is 8 seconds
    // each. The oak must be in the container before the area is configured.
    copse.totalBulldozingTime = 27 * 8;
    copse.ConfigureBulldozerArea();
    yard.Board("Crawler");
    yard.Hold({Key::W}, 3s);
    EXPECT_EQ(tree.bulldozerTime, 8);

    copse.EnableBulldozerArea();
    // Four a second for 1.25 seconds takes 5 of the 8 and leaves 3. The three seconds of pushing
    // before the job was enabled took nothing.
    yard.Hold({Key::W}, 1250ms);
    EXPECT_NEAR(tree.bulldozerTime, 3, 0.5f) << "Twice its two a second.";
    EXPECT_EQ(oak.ChildCount(), 1);
    EXPECT_TRUE(oak.GetComponent<RigidBody>()->IsKinematic());
    tree.HitByBulldozer(oak, 1.5f);
    EXPECT_TRUE(tree.isDemolished) << "A bare trunk does not stay.";

    const Ref<SceneObject> trunk = oak;
    yard.Run(12s);
    EXPECT_FALSE(trunk);
    EXPECT_FLOAT_EQ(copse.GetMissionProgress(MissionTypes::Bulldozer), 1.0f / 27) << "It counts after it is gone.";
}

TEST(GroundJobs, ACopseIsDoneWithOneLeftAndStaysCleared)
{
    GameWorld world;
    auto& copse = Place<BulldozerAreaController>(world, "Copse", {});
    int completed = 0;
    const auto token = copse.OnBulldozerAreaCompleted.Subscribe([&] { completed++; });
    copse.EnableBulldozerArea();
    ASSERT_EQ(copse.bulldozerObjects.size(), 26);
    // One hit a frame on 25 of the 26. The last is never touched and yet is gone at the end, since
    // the area clears what remains when it is completed.
    for (int i = 0; i < 25; i++) {
        EXPECT_EQ(completed, 0);
        copse.bulldozerObjects[i]->HitByBulldozer(copse.Object(), 5);
        world.RunFrames(1);
    }
    world.Run(6500ms);
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(copse.bulldozerObjects.back());

    auto& again = PlaceAnew(world, "Copse", copse);
    again.EnableBulldozerArea();
    world.RunFrames(1);
    EXPECT_FALSE(again.Object().Find("Growth") || again.Object().Find("Marker")->IsActive());
}

TEST(GroundJobs, ABulldozerLevelsTheHeapByTheMetresThatItDrivesPastOneThatIsParked)
{
    MachineYard yard;
    const SceneObject& crawler = yard.Board("Crawler").Object();
    ASSERT_TRUE(DrivingKeys::RollTo(yard, crawler, {0, 0, -14}));
    auto& heap = Place<BulldozerGround>(yard, "Heap", {});
    // Parked beside the lane of travel and touching the heap's surroundings, it must add nothing
    // to the metres that the crawler drives.
    yard.Park("SkidSteer", {6, 0.6f, 0});
    ASSERT_TRUE(DrivingKeys::RollTo(yard, crawler, {0, 0, -7}));
    EXPECT_EQ(heap.distanceBulldozer, 0) << "Before its job.";

    heap.EnableBulldozer();
    const float start = crawler.Position().z;
    ASSERT_TRUE(DrivingKeys::RollTo(yard, crawler, {0, 0, 8}));
    EXPECT_NEAR(heap.distanceBulldozer, crawler.Position().z - start, 0.8f);
    // The shape follows the distance in hundredths: 15 metres give a weight of 0.15, and at 100
    // the heap is flat with a weight of 1.
    EXPECT_NEAR(heap.bulldozerGroundRenderers[0]->blendShapeWeights[0], heap.distanceBulldozer / 100, 0.001f);
    // Eight passes of about 16 metres make 128, which with the first crossing is well over the 100
    // needed.
    for (int pass = 0; pass < 8; pass++)
        DrivingKeys::RollTo(yard, crawler, {0, 0, pass % 2 ? 8.0f : -8.0f});
    EXPECT_TRUE(heap.IsBulldozerGroundCompleted());
    EXPECT_FALSE(heap.bulldozerHighlights->IsActive());

    const auto& again = PlaceAnew(yard, "Heap", heap);
    EXPECT_FALSE(again.Object().IsActive());
    EXPECT_EQ(again.bulldozerGroundRenderers[0]->blendShapeWeights[0], 1);
}

TEST(GroundJobs, BothBulldozersClimbTheHeapFromAnySideUntilItIsFlat)
{
    for (const char* name : {"Crawler", "SkidSteer"}) {
        SCOPED_TRACE(name);
        MachineYard yard;
        auto& heap = Place<BulldozerGround>(yard, "Heap", {0, 0, 30});
        VehicleDriver& vehicle = yard.Board(name);
        const SceneObject& machine = vehicle.Object();
        // Starts 13 metres before the middle of the heap, drives straight on for 350 frames and
        // returns the greatest height reached. The dot product measures progress along the
        // heading, so one check serves all eight directions.
        const auto cross = [&](float degrees) {
            const Quaternion heading = Quaternion::Euler({0, degrees, 0});
            vehicle.SetPositionAndRotation(heap.Object().Position() + heading * Vector3{0, 0, -13}, heading);
            float highest = 0;
            Input::Press(Key::W);
            for (int frame = 0; frame < 350; frame++) {
                yard.RunFrames(1);
                highest = std::max(highest, machine.Position().y);
            }
            Input::Release(Key::W);
            EXPECT_GT(Dot(machine.Position() - heap.Object().Position(), heading * Vector3{0, 0, 1}), 9) << degrees;
            EXPECT_GT(machine.Up().y, 0.9f) << degrees;
            return highest;
        };
        for (const float degrees : {0.0f, 45.0f, 90.0f, 135.0f, 180.0f, 225.0f, 270.0f, 315.0f})
            EXPECT_GT(cross(degrees), 0.8f) << degrees;
        // The job was never enabled, so the crossings above left the heap at its full height. Only
        // now is it flattened, and the same drive must stay below 0.2.
        heap.BulldozerCompleted();
        EXPECT_LT(cross(0), 0.2f);
    }
}

TEST(GroundJobs, OnlyTheRollerSmoothsTheLane)
{
    MachineYard yard;
    auto& lane = Place<CompactorVehicleController>(yard, "Lane", {0, 0, 28});
    int celebrated = 0;
    const auto token = lane.OnCompactedCompletedAnimationEndEvent.Subscribe([&] { celebrated++; });
    lane.ActivateCompactor();
    VehicleDriver& crawler = yard.Board("Crawler");
    yard.Hold({Key::W}, 2s);
    EXPECT_EQ(lane.distanceCompactor, 0);
    crawler.SetPositionAndRotation({30, 0, 0}, {});

    const SceneObject& roller = yard.Board("RoadRoller").Object();
    for (const float end : {56.0f, 0.0f})
        ASSERT_TRUE(DrivingKeys::RollTo(yard, roller, {0, 0, end}));
    EXPECT_NEAR(lane.GetMissionProgress(MissionTypes::RoadRoller), 0.73f, 0.04f);
    const SceneObject& gravel = *lane.compactingArea->Find("Gravel");
    // Pieces of gravel lose their colliders as they are rolled in, so after two passes fewer than
    // two thirds of them still have one.
    EXPECT_LT(gravel.GetComponentsInChildren<Collider>().size(), gravel.ChildCount() * 2 / 3);
    yard.Hold({Key::W}, 11s);
    EXPECT_TRUE(lane.IsCompleted());
    // The lane is complete before its closing animation is over, and the event waits for the end
    // of that.
    EXPECT_EQ(celebrated, 0);
    yard.Run(10s);
    EXPECT_EQ(celebrated, 1);

    const auto& again = PlaceAnew(yard, "Lane", lane);
    EXPECT_TRUE(again.compactedArea->IsActive());
    EXPECT_FALSE(again.compactingArea->IsActive() || again.Object().IsActive());
}

TEST(GroundJobs, WhoFollowsTheArrowAtFullSpeedPushesHalfOfTheBouldersIntoThePit)
{
    for (const char* name : {"SkidSteer", "Crawler"}) {
        SCOPED_TRACE(name);
        MachineYard yard;
        auto& area = Place<ClearAreaController>(yard, "BoulderPit", {16, 0, 0});
        int cleared = 0;
        const auto token = area.OnAreaClearedEvent.Subscribe([&] { cleared++; });
        area.ActivateMissionType(0);
        ASSERT_EQ(area.missionParts.size(), 12);
        // A copy, because the area's own list changes as boulders go. The references in it turn
        // false one by one, which the last check relies on.
        const auto boulders = area.missionParts;
        const SceneObject& machine = yard.Board(name).Object();

        float lightest = 300;
        for (const double end = Clock::Time() + 180; cleared == 0 && Clock::Time() < end; yard.RunFrames(1)) {
            lightest = boulders.front()->Object().GetComponent<RigidBody>()->Mass();
            DrivingKeys::Hold(1, DrivingKeys::SignOf(DrivingKeys::TurnTo(machine, area.NextPlaceFor(machine)), 4));
        }
        DrivingKeys::Hold(0, 0);
        EXPECT_EQ(cleared, 1);
        EXPECT_LT(lightest, 300);
        EXPECT_TRUE(std::ranges::none_of(boulders, [](const auto& boulder) { return boulder.Get(); }));
    }
}

TEST(GroundJobs, TheArrowLeavesABoulderThatLiesBehindThePitUntilTheLast)
{
    MachineYard yard;
    auto& area = Place<ClearAreaController>(yard, "BoulderPit", {});
    area.ActivateMissionType(0);
    const SceneObject& pit = *area.Object().Find("Pit");
    area.missionParts.front()->Object().SetPosition(pit.ToWorld({7, 0.8f, 2}));
    VehicleDriver& crawler = yard.Board("Crawler");
    crawler.SetPositionAndRotation(pit.ToWorld({14, 0, 2}), Quaternion::Euler(0, -90, 0));
    const auto next = [&] { return pit.ToLocal(area.NextPlaceFor(crawler.Object())); };
    EXPECT_LT(next().x, 0);
    // Keeps only the first, the boulder that was moved to the near side of the pit. While others
    // were left the arrow pointed to the far side, at negative x.
    area.missionParts.resize(1);
    EXPECT_GT(next().x, 0);
}

TEST(GroundJobs, AMetreCountsMoreWithUpgradesAndAJumpNothing)
{
    // Three more for every hundred levels, up to 200: 1 + 3 * 2 = 7, and 300 gives no more.
    for (const auto& [level, counts] : {std::pair{0.0f, 1.0f}, {100, 4}, {200, 7}, {300, 7}})
        EXPECT_FLOAT_EQ(EffectivenessAt(level), counts);
    Odometer odometer;
    // The first place only sets the start. The step from 3 to 6 is a jump and counts nothing, but
    // it still moves the mark: going back to 5 then counts 1, where from 3 it would have been 2.
    for (const auto& [x, metres] : {std::pair{1.0f, 0.0f}, {3, 2}, {3, 0}, {6, 0}, {5, 1}})
        EXPECT_FLOAT_EQ(odometer.AdvanceTo({x, 0, 0}), metres);
}

TEST(LongGroundJobs, BothBulldozersClearTheCopseInTime)
{
    for (const auto& [machine, seconds] : {std::pair{"Crawler", 150}, {"SkidSteer", 260}}) {
        MachineYard yard;
        auto& copse = Place<BulldozerAreaController>(yard, "Copse", {0, 0, 16});
        // Shares out the bulldozing time among the trees, so it comes before the job is opened to
        // hits.
        copse.ConfigureBulldozerArea();
        copse.EnableBulldozerArea();
        const SceneObject& vehicle = yard.Board(machine).Object();
        EXPECT_LT(Fell(yard, vehicle, copse, seconds), seconds) << machine;
        EXPECT_GT(vehicle.Up().y, 0.9f);
    }
}

// As their missions do when the game was closed between the last metre and the win.
TEST(GroundJobs, AHeapAndALaneThatAreDoneDoNotOpenAgain)
{
    GameWorld world;
    auto& heap = Place<BulldozerGround>(world, "Heap", {});
    auto& lane = Place<CompactorVehicleController>(world, "Lane", {100, 0, 0});
    heap.EnableBulldozer();
    heap.BulldozerCompleted();
    lane.ActivateCompactor();
    lane.CompactorCompleted();

    // Enabling a finished job must change nothing: the highlights stay off and the gravel stays
    // hidden.
    heap.EnableBulldozer();
    lane.ActivateCompactor();
    EXPECT_FALSE(heap.bulldozerHighlights->IsActive());
    EXPECT_FALSE(lane.compactingArea->IsActive());
}
