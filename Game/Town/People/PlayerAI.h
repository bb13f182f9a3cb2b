#pragma once

#include "Game/Base/Names.h"

#include <limits>
#include <string>

class AIWaypointSystem;
class Health;
class ManageTPController;
class MMAModule;
class PlayerInteraction;
class VehicleSync;
class WeaponsController;

// The brain of everybody whom the computer plays: strollers, boxers, patrols and guards. Bodies of the player carry one
// too, unset, so that searches and groups work on them.
class PlayerAI final : public Component {
public:
    enum class BotTypeEnum {
        Pedestrian,    // Strolls along footpaths; runs away when hurt.
        PatrolShooter, // Looks for enemies within 100 m, shoots, and runs on to its next place.
        Boxer,         // Walks up to its enemy and strikes.
        GuardShooter,  // Stays beside what it protects; shoots within 35 m.
    };
    enum class ActionsEnum { None, Walking, Shooting, Idle, Running, FearfulRunning, Boxing };
    enum class Enemies { All, Attackers }; // Attackers are after this very character.

    Event<> OnDestinationTargetReachedEvent;

    void Initializing();
    void ChangeBotType(BotTypeEnum newType);
    void SetEnemyTarget(SceneObject* enemy);
    void SetProtectedObject(SceneObject* object) { protectedObject = object; }
    // Movement: "Walking" or "Running".
    void SetNextWaypoint(AIWaypointSystem& waypoint, const std::string& movement);
    void SetCurretWaypoint(AIWaypointSystem* waypoint);
    void SetMovePosition(Vector3 position, float moveSpeed);
    // Runs to the driver's seat, or to the last free one, and gets in.
    void GetInTheVehicle(VehicleSync& vehicle, bool freeSeat);
    void ForceExitVehicle();
    // It has left a seat, for whatever reason: it runs to the object tagged "BOTWAYPOINT", or stays without one.
    void ServerEvent_GotKickedOutOfCar();
    void RunToCar();
    void RunOutOfVehicle();
    void TakedDamage(float damage);
    void ForceIdle();
    void ForceIdleState(bool state);
    void ForceFearfulRunning();
    void StartKeepShooting();
    // Until its next decision, unless HasHandsUp keeps them there.
    void HandsUp();
    // It runs off, out of its car too, and is fearful for half a minute.
    void EndHandsUp();
    // Along its footpath, and as fearful.
    void FleeFrom(Vector3 danger);
    bool IsFleeingFrom(Vector3 danger) const;
    void FearfulWalk();
    // It runs, also past a waypoint.
    bool isfearful() const { return Clock::Time() < fearfulUntil; }
    void Stop();
    void Idle();
    void Moving(float moveSpeed);
    // The nearest standing character of another group on these layers; none when there is none so near.
    Health* FindClosestEnemy(LayerMask layers, float distance, Enemies enemies = Enemies::All) const;

    void OnWake() override;
    void OnStart() override;
    void OnUpdate() override;

    BotTypeEnum botType = BotTypeEnum::Pedestrian;
    int allyGroupID = 1; // Characters of one group leave each other alone.
    bool allowAIWaypoint = true;
    float distanceToTarget = 1.5f;          // Metres.
    float maxMoveSpeed = 6;                 // Metres a second.
    Ref<AIWaypointSystem> targetedWaypoint; // The first to walk to.
    Ref<VehicleSync> targetedVehicle;       // The car that it boards.
    bool takeFreeSeat = false;
    bool stopAfterOutOfVehicle = false;
    bool runToWaypointAfterOutOfVehicle = false; // And on along the footpaths.
    bool HasHandsUp = false;                     // It stands so, whatever it decides.
    bool isfearfulWalking = false;               // As if it were fearful for good.
    Ref<SceneObject> protectedObject;
    Vector3 protectedObjectOffset; // The guard's post, in the space of what it protects.

    // Running state.
    float farthestFromPlayer = std::numeric_limits<float>::infinity(); // Metres. Who strolls turns back before it.
    bool isSetAsAi = false;                                            // The brain has taken over the body.
    bool forceIdle = false;
    bool forceRunning = false;
    bool keepShooting = false;
    ActionsEnum CurrentAction = ActionsEnum::None;
    Ref<AIWaypointSystem> currentWaypoint;
    Ref<SceneObject> enemyTarget;

private:
    void CheckAction();
    void DecideAsPedestrian();
    void DecideAsPatrol();
    void DecideAsBoxer();
    void ChangeAction(ActionsEnum action);
    void Guard();
    void Travel();
    void Arrive();
    void GoOn(const std::string& movement);
    bool HasClearShot() const;
    void Shoot();
    void SetNavmeshTarget(SceneObject& target);
    void Board();
    Routine PanicSoon();
    void ResumeAgent();
    void SetLayerWeights(float weapon, float fear);

    Ref<NavigationAgent> agent;
    Ref<Animator> animator;
    Ref<Health> health;
    Ref<MMAModule> mmaModule;
    Ref<WeaponsController> weaponsController;
    Ref<ManageTPController> controls;
    Ref<PlayerInteraction> interaction;
    Subscription arrival; // What it does at the end of its way to or from a car.
    int seatID = 0;
    bool take = false; // It has been sent to its vehicle.
    Vector3 targetPosition;
    Ref<SceneObject> targetObject; // It follows this one: a car may drive off while somebody runs to its door.
    double fearfulUntil = 0;       // Game time.
    float moveSpeedTarget = 0;
    float currentActionTime = 0;        // Seconds until the next decision.
    float enemyTargetCheckInterval = 0; // Seconds until a guard looks round again.
    bool travellingToTarget = false;
    bool isStopped = true;
    bool isInitialized = false;
};
