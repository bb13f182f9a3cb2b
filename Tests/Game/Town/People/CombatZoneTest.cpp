/*
 * Checks when a combat zone sets its guards on the player, when it lets go of him and when it
 * counts as cleared. ZoneYard builds the volume, the guards and a visitor; a test then moves the
 * visitor in or out, runs the clock and reads two results, the static CombatZone::CurrentZone and
 * the first guard's enemyTarget. Later tests add pedestrians, who are no guards, to see how a
 * fight affects them.
 */
#include "Game/Town/People/CombatZone.h"
#include "Engine/Input/Input.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Missions/Triggers/TriggerYard.h"

namespace {

// The volume is a zone with three boxers.
class ZoneYard : public TriggerYard {
public:
    explicit ZoneYard(Visitor kind = Visitor::Walker)
        : TriggerYard(kind)
    {
        // The boxers go below the volume before the zone is added, and nothing here enters them in
        // its guards: the zone finds them itself. Those spawned later have to be put into guards
        // by hand.
        for (const float x : {-4.0f, 0.0f, 4.0f})
            Spawn("Characters/Boxer", Inside + Vector3{x, 0, 5}).SetParent(&volume);
        zone = volume.AddComponent<CombatZone>();
        RunFrames(2);
    }

    SceneObject& Guard(std::size_t index) const { return zone->guards.at(index)->Object(); }
    SceneObject* Target() const { return zone->guards.front()->enemyTarget.Get(); }

    Ref<CombatZone> zone;
};

void Kill(const SceneObject& guard)
{
    guard.GetComponent<Health>()->TakeDamage(1000, AttackType::MMA, {}, true);
}

} // namespace

TEST(CombatZone, GuardsGoForThePlayerWhileHeIsInsideOnFootOrInACar)
{
    for (const auto [visitor, counts] : {std::pair{Visitor::Walker, true}, {Visitor::Motorist, true},
             {Visitor::Machinist, false}, {Visitor::EmptyCar, false}}) {
        SCOPED_TRACE(static_cast<int>(visitor));
        ZoneYard yard(visitor);
        yard.Enter();
        EXPECT_EQ(CombatZone::CurrentZone == yard.zone, counts);
        EXPECT_EQ(yard.Target(), counts ? yard.visitor.Get() : nullptr);
        yard.Leave();
        EXPECT_FALSE(CombatZone::CurrentZone);
        EXPECT_EQ(yard.Target(), nullptr);
    }
}

TEST(CombatZone, LetsGoOfOneWhoBoardsAMachineInsideButNotOfOneWhoBoardsACar)
{
    for (const auto [vehicle, counts] : {std::pair{Visitor::Motorist, true}, {Visitor::Machinist, false}}) {
        ZoneYard yard;
        yard.Enter();
        yard.Become(vehicle, TriggerYard::Inside + Vector3{3.5f, 0, -2});
        EXPECT_EQ(CombatZone::CurrentZone == yard.zone, counts);
        EXPECT_EQ(yard.Target(), counts ? yard.visitor.Get() : nullptr);
    }
}

TEST(CombatZone, OutsideTheFightGoesOnUntilHeRunsAndWhereItStoppedWhenHeComesBack)
{
    ZoneYard yard;
    const Vector3 street = TriggerYard::Outside;
    // The guard stands two units from the visitor, yet has no target until the volume has been
    // entered once.
    yard.Guard(0).SetPosition(street + Vector3{0, 0, 2});
    yard.Run(0.1s);
    EXPECT_EQ(yard.Target(), nullptr);
    yard.Enter();
    // At 0 the player is outside but close to the moved guard and the fight goes on; at 12 it is
    // dropped. Back at 0 it resumes without another entry into the volume.
    for (const auto [away, isFought] : {std::pair{0.0f, true}, {12.0f, false}, {0.0f, true}}) {
        Player::Instance->Teleport(street + Vector3{away, 0, 0});
        yard.Run(0.1s);
        EXPECT_EQ(CombatZone::CurrentZone == yard.zone, isFought);
        EXPECT_EQ(yard.Target(), isFought ? yard.visitor.Get() : nullptr);
    }
    yard.Become(Visitor::Motorist, street + Vector3{-3, 0, 0});
    EXPECT_EQ(yard.Target(), nullptr);
}

TEST(CombatZone, GuardsWhoCannotGetAtHimKeepFacingTheFight)
{
    ZoneYard yard;
    for (int i = 0; i < 27; i++) {
        // Steps of 137.5 degrees spread the newcomers around a ring of radius 6 without two on one
        // spot. With the first three there are thirty, too many to reach him at once.
        const Vector3 aside = Quaternion::Euler(0, 137.5f * static_cast<float>(i), 0) * Vector3::Forward() * 6;
        yard.zone->guards.emplace_back(
            yard.Spawn("Characters/Boxer", TriggerYard::Inside + aside).GetComponent<PlayerAI>());
    }
    yard.RunFrames(2);
    // Without this much health he might fall before the measurement ends.
    Player::Instance->healthModule->UpdateHealth(100000);
    yard.Enter();
    yard.Run(4s);
    float turned = 0;
    float waited = 0;
    for (int frame = 0; frame < 250; frame++) {
        std::vector<std::pair<const SceneObject*, Vector3>> waiting;
        for (const Ref<PlayerAI>& guard : yard.zone->guards) {
            // Headings are noted before the frame and compared after it, for guards more than 2.2
            // away at its start. Dividing the sum of turns by the guard-seconds waited gives a
            // mean rate, and the check on waited keeps the test from passing with nobody waiting.
            if (Distance(guard->Object().Position(), yard.visitor->Position()) > 2.2f)
                waiting.emplace_back(&guard->Object(), guard->Object().Forward());
        }
        yard.RunFrames(1);
        for (const auto& [guard, heading] : waiting)
            turned += Angle(heading, guard->Forward());
        waited += Clock::FrameTime() * static_cast<float>(waiting.size());
    }
    EXPECT_GT(waited, 20);
    // Over forty seeds 62 at most; 130 at least if they turned with each step to and fro.
    EXPECT_LT(turned / waited, 95) << "Degrees a second.";
}

TEST(CombatZone, AGuardWhoIsStruckFromOutsideStrikesBack)
{
    ZoneYard yard;
    yard.Enter();
    yard.Leave();
    // Leaving has cleared the targets, so it is the blow alone that brings this one back.
    yard.Guard(0).GetComponent<Health>()->TakeDamage(10, AttackType::MMA, {}, false);
    EXPECT_EQ(yard.Target(), yard.visitor.Get());
}

TEST(CombatZone, BystandersRunAwayFromTheFight)
{
    ZoneYard yard;
    SceneObject& stroller = yard.Spawn("Characters/Pedestrian", TriggerYard::Inside + Vector3{2, 0, -2});
    auto& near = *yard.Spawn("Worlds/Footpath", stroller.Position()).GetComponent<AIWaypointSystem>();
    auto& far =
        *yard.Spawn("Worlds/Footpath", stroller.Position() + Vector3{25, 0, 0}).GetComponent<AIWaypointSystem>();
    near.nextWaypoints = {far};
    // The far waypoint leads to itself, so the path offers no way back. Even 2 units a second
    // would bring her to x = 11 in the 4.5 seconds, 11.2 away, so a distance above 12 takes a run.
    far.nextWaypoints = {far};
    stroller.GetComponent<PlayerAI>()->targetedWaypoint = near;
    yard.Run(0.5s);
    yard.Enter();
    yard.Run(4s);
    EXPECT_GT(Distance(stroller.Position(), TriggerYard::Inside), 12);
}

TEST(CombatZone, WhoRunsIntoTheFightInFrightTurnsRound)
{
    ZoneYard yard;
    const Vector3 start = TriggerYard::Inside + Vector3{-25, 0, -2};
    auto& near = *yard.Spawn("Worlds/Footpath", start).GetComponent<AIWaypointSystem>();
    auto& far = *yard.Spawn("Worlds/Footpath", start + Vector3{50, 0, 0}).GetComponent<AIWaypointSystem>();
    near.nextWaypoints = {far};
    far.nextWaypoints = {near};
    SceneObject& stroller = yard.Spawn("Characters/Pedestrian", start);
    auto& brain = *stroller.GetComponent<PlayerAI>();
    brain.targetedWaypoint = near;
    yard.Enter();
    // The fright comes from just behind, which sends the stroller along a path that passes 2 units
    // from the fight. Coming nearer than 12 shows that the run led there, staying beyond 6 that it
    // was broken off.
    brain.FleeFrom(start - Vector3::Right());
    float nearest = 100;
    for (int i = 0; i < 50; i++) {
        yard.Run(0.1s);
        nearest = std::min(nearest, Distance(stroller.Position(), TriggerYard::Inside));
    }
    EXPECT_LT(nearest, 12);
    EXPECT_GT(nearest, 6);
}

TEST(CombatZone, InAFightHisBlowsFindOnlyWhoIsAfterHim)
{
    ZoneYard yard;
    // At 1.2 the pedestrian is closer than the boxers, who start 5 ahead, so blows aimed at
    // whoever is nearest would land here.
    const SceneObject& passerBy = yard.Spawn("Characters/Pedestrian", TriggerYard::Inside + Vector3{0, 0, 1.2f});
    yard.Enter();
    Input::Press(Key::Space);
    yard.Run(8s);
    Input::Release(Key::Space);
    EXPECT_EQ(passerBy.GetComponent<Health>()->normalizedCurrentHealth(), 1);
    EXPECT_LT(yard.Guard(1).GetComponent<Health>()->normalizedCurrentHealth(), 1);
}

TEST(CombatZone, APasserByWhoWasDrawnInLetsGoOfTheWinner)
{
    ZoneYard yard;
    SceneObject& passerBy = yard.Spawn("Characters/Pedestrian", TriggerYard::Inside + Vector3{3, 0, 0});
    yard.RunFrames(2);
    // Nobody has entered the zone: the blow alone gives the pedestrian a target, and the mission's
    // success must clear it.
    passerBy.GetComponent<Health>()->TakeDamage(1, AttackType::MMA, {}, true);
    yard.Run(1s);
    EXPECT_TRUE(passerBy.GetComponent<PlayerAI>()->enemyTarget);
    SceneObject::Create("Missions").AddComponent<MissionController>();
    ASSERT_TRUE(MissionOutcome::Current().Tell(true));
    yard.Run(1s);
    EXPECT_FALSE(passerBy.GetComponent<PlayerAI>()->enemyTarget);
}

TEST(CombatZone, SwitchedOffItIsNobodysZone)
{
    ZoneYard yard;
    yard.Enter();
    // The guards are below the volume and go off with it, so the target has to be cleared at once,
    // with no frame run in between.
    yard.volume.SetActive(false);
    EXPECT_FALSE(CombatZone::CurrentZone);
    EXPECT_EQ(yard.Target(), nullptr);
}

TEST(CombatZone, ClearsOnceWhenTheLastGuardIsDeadHandcuffedOrGone)
{
    ZoneYard yard;
    const int& clearings = yard.Count(yard.zone->OnCombatZoneCleaned);
    SceneObject& latecomer = yard.Spawn("Characters/Boxer", {10, 0, 40});
    yard.zone->guards.emplace_back(latecomer.GetComponent<PlayerAI>());
    Kill(yard.Guard(0));
    yard.Guard(1).GetComponent<PlayerInteraction>()->isHandcuffed = true;
    // One guard is dead, one handcuffed and one leaves an empty reference in guards. The latecomer
    // alone still keeps the zone from being cleared.
    Destroy(&yard.Guard(2));
    yard.Run(1s);
    EXPECT_EQ(clearings, 0);

    Kill(latecomer);
    // With game time stopped the zone must still notice the last death, so its check cannot wait
    // on scaled time.
    Clock::SetTimeScale(0);
    yard.Run(0.6s);
    EXPECT_EQ(clearings, 1);
    yard.Run(1.2s);
    EXPECT_EQ(clearings, 1);
}
