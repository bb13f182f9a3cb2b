/*
 * Checks what fills the streets: spawners for pedestrians, vehicles and single bots, the
 * relocation of bots, animals and sound emitters. Most tests set up a Green, hang waypoints and a
 * spawner on its path object, and move the player to bring things into or out of his reach.
 * Distance to him decides who is active and when the dead may be replaced. A Ref that turns false
 * shows that its object has been destroyed.
 */
#include "Engine/Input/Input.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Sound/AudioSource.h"
#include "Game/Base/Economy/Settings.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/People/Animals/AnimalController.h"
#include "Game/Town/People/PlayerAI.h"
#include "Game/Town/People/Spawners/BotSpawner.h"
#include "Game/Town/People/Spawners/SpawnNPC.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Effects/AudioPlayer.h"
#include "Game/Town/Shell/World/RemoteParametersController.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"
#include "Game/Town/Vehicles/Traffic/SpawnVehiclesNPC.h"
#include "Game/Town/Vehicles/Traffic/VehicleNPC.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// Level ground from z = -20 to 50, with the player near the origin.
class Green : public GameWorld {
public:
    Green()
        : GameWorld("CarYard")
    {
        Run(0.6s);
    }

    // Two waypoints below the path's object that lead to each other.
    AIWaypointSystem& AddPath(Vector3 from, Vector3 to)
    {
        std::vector<AIWaypointSystem*> ends;
        for (const Vector3 place : {from, to}) {
            SceneObject& end = Spawn("Worlds/Footpath", place);
            // The spawners are added to the path object and get no list of waypoints, so they find
            // them below themselves.
            end.SetParent(&path);
            ends.push_back(end.GetComponent<AIWaypointSystem>());
        }
        // Linked only now, as each end needs the other to exist. The partner stays the first
        // entry, which the long street below relies on.
        ends[0]->nextWaypoints = {ends[1]};
        ends[1]->nextWaypoints = {ends[0]};
        return *ends[0];
    }

    SceneObject& path = SceneObject::Create("Path");
};

} // namespace

TEST(SpawnNPC, PeopleWalkNearThePlayerAndTheFallenAreReplacedOnceHeHasLeft)
{
    Green world;
    world.AddPath({-10, 0, 45}, {10, 0, 45});
    auto& spawner = world.path.AddComponent<SpawnNPC>();
    spawner.npcPrefabs = {Resources::Load<SceneObject>("Characters/Pedestrian")};
    // Otherwise the remote density would set the number instead of npcAmount.
    spawner.useRemoteParameters = false;
    spawner.npcAmount = 3;
    spawner.activatePedestriansInDistance = 30;
    world.Run(2s);
    ASSERT_EQ(spawner.npcSpawned.size(), 3u);
    // The path is 45 away from the player, beyond the 30 for activation: the three exist but are
    // inactive. From z = 30 its farthest end is about 18 away, so all three wake.
    EXPECT_EQ(spawner.activePedestrians(), 0);

    Player::Instance->Teleport({0, 0, 30});
    world.Run(7s);
    EXPECT_EQ(spawner.activePedestrians(), 3);
    EXPECT_TRUE(std::ranges::any_of(
        spawner.npcSpawned, [](const Ref<PlayerAI>& one) { return std::abs(one->Object().Position().x) < 6; }));

    const std::vector<Ref<PlayerAI>> before = spawner.npcSpawned;
    before[1]->targetedWaypoint = nullptr; // Whoever takes his place needs another.
    before[1]->Object().GetComponent<Health>()->TakeDamage(1000, AttackType::Gun, {}, false);
    world.Run(3s);
    // The dead one keeps his place in the list while the player is near to see him.
    EXPECT_EQ(spawner.npcSpawned, before);

    Player::Instance->Teleport({});
    world.Run(1s);
    // Now 45 away, the body may go. A newcomer takes the same place in the list, and the others
    // are left alone.
    EXPECT_FALSE(before[1]);
    ASSERT_TRUE(spawner.npcSpawned[1]);
    EXPECT_EQ(spawner.npcSpawned[0], before[0]);
    EXPECT_EQ(spawner.activePedestrians(), 0);
}

TEST(SpawnNPC, WhoStaysKeepsThePeopleAroundHim)
{
    Green world;
    std::vector<AIWaypointSystem*> ends;
    for (float x = -60; x < 60; x += 15) // A street far longer than the way that he sees.
        ends.push_back(&world.AddPath({x, 0, 10}, {x + 7.5f, 0, 10}));
    for (std::size_t i = 1; i < ends.size(); i++) {
        // front() is the far end of the previous pair, because further links are appended behind
        // it. Eight pairs thus form one street from x = -60 to 52.5, open in both directions.
        AIWaypointSystem& before = *ends[i - 1]->nextWaypoints.front();
        before.nextWaypoints.emplace_back(ends[i]);
        ends[i]->nextWaypoints.emplace_back(&before);
    }
    auto& spawner = world.path.AddComponent<SpawnNPC>();
    spawner.npcPrefabs = {Resources::Load<SceneObject>("Characters/Pedestrian")};
    spawner.activatePedestriansInDistance = 35;
    world.Run(15s);
    const int before = spawner.activePedestrians();
    EXPECT_GE(before, 3);
    spawner.npcSpawned.front()->Object().GetComponent<Health>()->TakeDamage(1, AttackType::Gun, {}, false);
    // In three minutes walkers, one of them in fright, drift out of the player's reach. The number
    // near him must not sink, although he never moves.
    world.Run(180s);
    EXPECT_GE(spawner.activePedestrians(), before);
}

TEST(SpawnNPC, FollowsTheRemoteDensityEvenFromNobody)
{
    Green world;
    auto& spawner = world.path.AddComponent<SpawnNPC>();
    spawner.npcPrefabs = {Resources::Load<SceneObject>("Characters/Pedestrian")};
    world.Run(1s);
    EXPECT_TRUE(spawner.npcSpawned.empty()); // It has no waypoints.
    world.AddPath({-10, 0, 45}, {10, 0, 45});
    // The number has to fall to 0 and rise again from there. The waypoints came after the spawner
    // had started, so it must look for them again.
    for (const int density : {4, 0, 2}) {
        RemoteParametersController::PedestriansDensity() = density;
        world.Run(1s);
        EXPECT_EQ(std::ssize(world.path.GetComponentsInChildren<PlayerAI>(true)), density);
    }
}

TEST(SpawnNPC, ThereArePeopleWhereverThePlayerIsInTheTown)
{
    GameWorld world;
    world.Spawn("Worlds/TownLife");
    world.Spawn("Samples/Stage");
    world.Run(1s);
    for (const Vector3 place :
        {Vector3{-30, 0.1f, 5}, {-5, 0.1f, 56}, {100, 0, 0}, {150, 0.1f, -56}, {0, 0.1f, -56}, {-76, 0.1f, 20}}) {
        Player::Instance->Teleport(place);
        world.Run(3s);
        int people = 0;
        // Several spawners share the town, so their active people are added up; any of them may
        // serve a place.
        for (const auto* spawner : Scenes::FindAll<SpawnNPC>())
            people += spawner->activePedestrians();
        EXPECT_GE(people, 3) << place.x << ", " << place.z;
    }
}

TEST(SpawnVehiclesNPC, CarsKeepApartGlideOnAndShowOnlyNearThePlayer)
{
    Green world;
    world.AddPath({0, 0, 120}, {8, 0, 120});
    auto& spawner = world.path.AddComponent<SpawnVehiclesNPC>();
    spawner.npcPrefabs = {Resources::Load<SceneObject>("Vehicles/Traffic/FarVan")};
    world.Run(2.1s);
    // Two waypoints only 8 apart have room for a single car.
    ASSERT_EQ(spawner.npcSpawned.size(), 1u);
    const VehicleNPC& car = *spawner.npcSpawned[0];
    EXPECT_FALSE(car.modelContainer->IsActive());
    const Vector3 before = car.Object().Position();
    world.RunFrames(1);
    // The hidden car still moves, at 7.5 units a second for a frame of 0.02 seconds, which makes
    // 0.15.
    EXPECT_NEAR(Distance(car.Object().Position(), before), 7.5f * 0.02f, 0.001f);

    Player::Instance->Teleport({0, 0, 25});
    // The player is now about 95 from the car instead of 120, and that is near enough to show the
    // model.
    world.Run(1.6s);
    EXPECT_TRUE(car.modelContainer->IsActive());
}

TEST(BotSpawner, ItsBotTakesTheWheelOrThePathAndIsReplaced)
{
    Green world;
    auto& car = *world.Spawn("Vehicles/Cars/Van", {10, 0, 10}).GetComponent<VehicleSync>();
    auto& spawner = SceneObject::Create("Spawner").AddComponent<BotSpawner>();
    spawner.Object().SetPosition({3, 0, 10});
    spawner.playerPrefab = Resources::Load<SceneObject>("Characters/Pedestrian");
    spawner.targetedVehicle = car;
    world.Run(4s);
    EXPECT_TRUE(car.AI);

    // The new goal is set before the bot is destroyed, since the replacement is expected within
    // one frame.
    spawner.targetedVehicle = nullptr;
    spawner.targetedWaypoint = world.AddPath({3, 0, 30}, {3, 0, 45});
    DestroyNow(&spawner.spawnedBot->Object());
    world.RunFrames(1);
    ASSERT_TRUE(spawner.spawnedBot);
    EXPECT_EQ(spawner.spawnedBot->currentWaypoint, spawner.targetedWaypoint);

    const Ref<PlayerAI> dead = spawner.spawnedBot;
    dead->Object().GetComponent<Health>()->TakeDamage(1000, AttackType::Gun, {}, false);
    world.Run(3s);
    // As with the pedestrians, the body stays while the player is near and is replaced once he is
    // far away.
    EXPECT_TRUE(dead);
    Player::Instance->Teleport({0, 0, -150});
    world.Run(2s);
    EXPECT_FALSE(dead);
    EXPECT_TRUE(spawner.spawnedBot);
}

TEST(BotRelocate, ItsBotStartsFromAWaypointEachTimeItWakes)
{
    Green world;
    SceneObject& square = world.Spawn("Worlds/TownLife/Square", {0, 0, 20});
    SceneObject& stroller = *square.Find("Stroller");
    for (int visit = 0; visit < 3; visit++) {
        square.SetActive(false);
        // Moved while switched off to a spot away from the square, so that only the relocation can
        // bring the stroller to within 0.5 of a waypoint.
        stroller.SetPosition({20, 0, -10});
        square.SetActive(true);
        world.RunFrames(3);
        EXPECT_TRUE(std::ranges::any_of(square.GetComponentsInChildren<AIWaypointSystem>(),
            [&](const auto* waypoint) { return Distance(waypoint->Object().Position(), stroller.Position()) < 0.5f; }));
    }
}

TEST(BotRelocate, ItsBotGetsUpOnceItIsBackAndTheDeadAndHandcuffedAreGone)
{
    enum State { KnockedOver, Dead, Handcuffed };
    for (const State state : {KnockedOver, Dead, Handcuffed}) {
        SCOPED_TRACE(state);
        Green world;
        SceneObject& square = world.Spawn("Worlds/TownLife/Square", {0, 0, 20});
        // Held as a Ref because two of the three cases destroy the stroller before the last
        // checks.
        const Ref<SceneObject> stroller = square.Find("Stroller");
        world.Run(1s);
        if (state == Handcuffed)
            stroller->GetComponent<PlayerInteraction>()->Handcuffed(Player::Instance->Object());
        else
            stroller->GetComponent<Health>()->TakeDamage(state == Dead ? 300 : 30, AttackType::Car, {}, true);
        world.Run(1s);
        square.SetActive(false);
        world.Run(1s);
        // Nothing is removed while the square is off; the dead and the handcuffed go after it is
        // switched on again.
        EXPECT_TRUE(stroller);
        square.SetActive(true);
        world.Run(3s);
        ASSERT_EQ(static_cast<bool>(stroller), state == KnockedOver);
        EXPECT_FALSE(stroller && stroller->GetComponent<Health>()->IsUnconscious());
    }
}

TEST(AnimalController, AGoatWandersAndBoltsFromThePlayerButNotFromOtherGoats)
{
    Green world;
    SceneObject& goat = world.Spawn("Animals/Goat", {0, 0, 20});
    auto& animal = *goat.GetComponent<AnimalController>();
    animal.targetedWaypoint = world.AddPath({0, 0, 35}, {8, 0, 35});
    int frights = 0;
    const Subscription counting = animal.OnCollisionAction.Subscribe([&] { frights++; });
    world.Spawn("Animals/Goat", {0, 0, 20.5f});
    // The time limit ends the loop if the goat never gets there, and the check below then fails.
    // The second goat starts half a unit away, so the two are sure to be close.
    while (goat.Position().z < 25 && Clock::Time() < 60)
        world.Run(1s);
    EXPECT_GE(goat.Position().z, 25);
    EXPECT_NEAR(goat.Position().y, 0, 0.01f);
    EXPECT_EQ(frights, 0);

    for (int bump = 0; bump < 2; bump++) {
        goat.GetComponent<NavigationAgent>()->Warp({-2, 0, 1.5f});
        Player::Instance->Teleport({-2, 0.05f, 0});
        // He walks straight at the goat, which has been put 1.5 ahead of him.
        GameInput::Ins->ChangelMoveInput({0, 1});
        world.Run(0.5s);
        GameInput::Ins->ChangelMoveInput({});
        world.Run(1.5s);
        EXPECT_GT(Distance(goat.Position(), {-2, 0, 1.5f}), 5);
        // The goat bolts at both bumps, but OnCollisionAction is raised at the first alone, so the
        // count stays at 1 in the second round.
        EXPECT_EQ(frights, 1);
        world.Run(6s);
        EXPECT_LE(goat.GetComponent<NavigationAgent>()->speed, 1);
    }
}

TEST(AudioPlayer, OnlyLoopsBeginWhileSoundIsOff)
{
    GameWorld world;
    Settings::SetAudioEnabled(false);
    for (const bool isLoop : {false, true}) {
        auto& emitter = SceneObject::Create("Emitter").AddComponent<AudioPlayer>();
        emitter.audioEntity.clip = Resources::Load<AudioClip>("Sounds/Outdoors/Fountain");
        emitter.audioEntity.loop = isLoop;
        emitter.playAutomatically = true;
        world.Run(0.1s);
        const auto* source = emitter.Object().GetComponent<AudioSource>();
        // An emitter that did not start may have no source at all, which counts as silent.
        EXPECT_EQ(source && source->IsPlaying(), isLoop);
    }
}

TEST(AudioPlayer, PlaysAfterItsDelayFromOneSource)
{
    GameWorld world;
    SceneObject& object = SceneObject::Create("Emitter");
    auto& emitter = object.AddComponent<AudioPlayer>();
    emitter.audioEntity.clip = Resources::Load<AudioClip>("Sounds/Outdoors/Fountain");
    emitter.audioEntity.loop = true;
    emitter.audioEntity.delay = 1;
    emitter.playAutomatically = true;
    // Stopping before anything has begun must neither fail nor cancel the automatic start.
    emitter.audioEntity.Stop();
    world.Run(0.9s);
    const AudioSource& source = *object.GetComponent<AudioSource>();
    EXPECT_FALSE(source.IsPlaying());
    world.Run(5s);
    EXPECT_TRUE(source.IsPlaying());
    object.SetActive(false);
    object.SetActive(true);
    // Switching the object off and on resumes the loop at once, without waiting for the delay of 1
    // second again.
    EXPECT_TRUE(source.IsPlaying());

    emitter.PlayAudio();
    // This stops the running loop and also the start still waiting for its delay, so there is
    // silence after 2 seconds, longer than the delay.
    emitter.audioEntity.Stop();
    world.Run(2s);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_EQ(object.GetComponents<AudioSource>().size(), 1u);
}
