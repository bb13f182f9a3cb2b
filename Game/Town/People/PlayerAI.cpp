/*
 * Drives a computer-played character frame by frame: a timed decision picks an action, a goal and
 * a wanted speed, then Travel hands the goal to the navigation agent, and the speeds of agent and
 * animator follow gradually. ChangeAction links these steps, as it records the action, starts its
 * movement and sets the time until the next decision. Reaching a goal raises
 * OnDestinationTargetReachedEvent, which boarding a car waits for, and then leads on to the next
 * waypoint. Nothing moves before Initializing has run, and that needs the components that OnWake
 * looks up.
 */
#include "Game/Town/People/PlayerAI.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/Shell/Chance/RandomVector3.h"
#include "Game/Town/Shell/Character/Health.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/ManageTPController.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "Game/Town/Shell/Placement/Turning.h"
#include "Game/Town/Shell/Weapons/Weapon.h"
#include "Game/Town/Shell/Weapons/WeaponsController.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>

namespace {

constexpr float WalkingSpeed = 2; // Metres a second.
constexpr float FearfulSpeed = 3;
constexpr float RunningSpeed = 6;
constexpr float FrightSeconds = 30;
constexpr float Acceleration = 12; // Metres a second, each second.
constexpr float PatrolSight = 100; // Metres.
constexpr float GuardSight = 90;
constexpr float GuardRange = 35; // From here on a guard shoots.
constexpr float GuardChase = 30; // Beyond this it follows, but never far
constexpr float GuardLeash = 20; // from what it protects.
constexpr float AimHeight = 1;   // At the chest, not at the feet.
// SetNextWaypoint compares these by text. Another word would still set the goal but leave the
// speed as it was.
constexpr const char* Walking = "Walking";
constexpr const char* Running = "Running";

} // namespace

void PlayerAI::OnWake()
{
    agent = Object().GetComponentInChildren<NavigationAgent>(true);
    animator = Object().GetComponent<Animator>();
    health = Object().GetComponent<Health>();
    mmaModule = Object().GetComponent<MMAModule>();
    weaponsController = Object().GetComponent<WeaponsController>();
    controls = Object().GetComponent<ManageTPController>();
    interaction = Object().GetComponent<PlayerInteraction>();
}

// The player's own body stays out: isSetAsAi remains false there, so OnUpdate returns at once.
void PlayerAI::OnStart()
{
    if (!Player::IsPlayer(Object()))
        Initializing();
}

void PlayerAI::Initializing()
{
    // The flag is set by the first call, so a call before OnStart is possible and OnStart then
    // does nothing more.
    if (std::exchange(isInitialized, true))
        return;
    if (auto* controller = Object().GetComponent<ThirdPersonController>())
        controller->SetEnabled(false);
    if (controls)
        controls->SetEnabled(false);
    // Stop comes before the first goal is given. After it, it would cancel the speed that the goal
    // has just set.
    Stop();
    isSetAsAi = true;
    // A car goes before a waypoint when both are set.
    if (targetedVehicle)
        GetInTheVehicle(*targetedVehicle, takeFreeSeat);
    else if (targetedWaypoint)
        SetNextWaypoint(*targetedWaypoint, Walking);
    else
        Idle();
    if (botType != BotTypeEnum::Boxer || !weaponsController)
        return;
    if (weaponsController->weaponsParent)
        weaponsController->weaponsParent->SetActive(false);
    SceneObject* holder = weaponsController->meleeWeaponParent.Get();
    if (!holder)
        return;
    holder->SetActive(true);
    constexpr float armed = 0.6f;
    // In 60 of 100 cases one child is picked, otherwise -1, which matches no index and hides them
    // all. With four children and a pick of 2, only the third is shown.
    const int shown = Random::Value() < armed ? Random::Range(0, holder->ChildCount()) : -1;
    for (int i = 0; i < holder->ChildCount(); i++)
        holder->Child(i).SetActive(i == shown);
}

void PlayerAI::OnUpdate()
{
    // While it is unconscious its timers stand still too, so a decision that was pending is still
    // pending afterwards.
    if (!isSetAsAi || !health || health->IsUnconscious())
        return;
    if (interaction && (interaction->IsBlocked() || interaction->isHandcuffed))
        return;
    CheckAction();
    // This catches a car that was assigned after Initializing. GetInTheVehicle sets take and
    // nothing resets it, so a further car needs a direct call.
    if (targetedVehicle && !take)
        GetInTheVehicle(*targetedVehicle, false);
    // Turning, aiming and guarding need every frame, not just the moments of decision. Shoot reads
    // enemyTarget and health unchecked, so its callers have to make sure of both.
    if (botType == BotTypeEnum::GuardShooter && protectedObject)
        Guard();
    else if (botType == BotTypeEnum::Boxer && enemyTarget && mmaModule)
        mmaModule->RotateTowardsEnemy(1);
    else if (botType == BotTypeEnum::PatrolShooter && CurrentAction == ActionsEnum::Shooting && enemyTarget)
        Shoot();
    Travel();
    // After the decision, so that whatever was chosen in this frame is overruled and the pose is
    // held.
    if (HasHandsUp)
        HandsUp();
    if (!agent)
        return;
    // The lower of wish and limit counts: a wish of 6 with a limit of 3 gives 3. At 12 metres a
    // second, each second, it takes half a second from standing to 6.
    agent->speed =
        MoveTowards(agent->speed, std::min(moveSpeedTarget, maxMoveSpeed), Acceleration * Clock::FrameTime());
    if (!animator)
        return;
    // What it really does: without a goal it stands, whatever it may do. Only its legs take a moment to come to rest.
    constexpr float slowing = 25; // Metres a second, each second.
    const float walked = std::min(agent->speed, agent->Velocity().Length());
    // A rise shows at once, a fall by at most 25 a second: from 6 to rest takes about 0.24
    // seconds, or 0.5 a frame at 50 frames a second.
    animator->SetFloat("Speed", std::max(walked, animator->GetFloat("Speed") - slowing * Clock::FrameTime()));
}

void PlayerAI::CheckAction()
{
    currentActionTime -= Clock::FrameTime();
    if (currentActionTime > 0)
        return;
    switch (botType) {
    case BotTypeEnum::Pedestrian:
        return DecideAsPedestrian();
    case BotTypeEnum::PatrolShooter:
        return DecideAsPatrol();
    case BotTypeEnum::Boxer:
        return DecideAsBoxer();
    // Guards decide in Guard, which has its own timer.
    case BotTypeEnum::GuardShooter:
        return;
    }
}

void PlayerAI::DecideAsPedestrian()
{
    constexpr float walks = 0.8f;
    // The pavement to which it walks lies higher. Who stops there holds up a whole street.
    const bool isOnRoad = travellingToTarget && targetPosition.y - Object().Position().y > 0.05f;
    // forceIdle wins over running and over fear, which is why TakedDamage and ForceFearfulRunning
    // clear it first.
    if (forceIdle)
        ChangeAction(ActionsEnum::Idle);
    else if (forceRunning || isfearful())
        ChangeAction(ActionsEnum::Running);
    else
        ChangeAction(isOnRoad || Random::Value() < walks ? ActionsEnum::Walking : ActionsEnum::Idle);
}

void PlayerAI::DecideAsPatrol()
{
    // For a patrol SetEnemyTarget switches to Shooting even with null, and that makes it stand. So
    // without an enemy or a forced state it waits where it is until it looks again 4 seconds
    // later. With an enemy it runs to its next waypoint first and shoots from there, unless
    // keepShooting holds it in place.
    SetEnemyTarget(nullptr);
    if (const Health* enemy = FindClosestEnemy(GameLayers::Characters, PatrolSight))
        SetEnemyTarget(&enemy->Object());
    if (forceIdle)
        ChangeAction(ActionsEnum::Idle);
    else if (forceRunning)
        ChangeAction(ActionsEnum::Running);
    else if (enemyTarget)
        ChangeAction(keepShooting ? ActionsEnum::Shooting : ActionsEnum::Running);
}

void PlayerAI::DecideAsBoxer()
{
    if (targetedVehicle)
        Moving(RunningSpeed);
    // A fight that is won is over for a passer-by too who was drawn into it.
    if (enemyTarget && MissionOutcome::Current().IsPending())
        return SetEnemyTarget(nullptr);
    if (!enemyTarget) {
        constexpr float walks = 0.1f;
        return ChangeAction(Random::Value() < walks ? ActionsEnum::Walking : ActionsEnum::Idle);
    }
    // Without a fighting module the enemy counts as beaten, and the boxer stands idle.
    const bool isAlive = mmaModule && mmaModule->IsEnemyAlive();
    if (isAlive && mmaModule->IsEnemyVeryClose(1))
        return ChangeAction(ActionsEnum::Boxing);
    if (!isAlive)
        return ChangeAction(ActionsEnum::Idle);
    constexpr float fast = 3.5f;
    ChangeAction(ActionsEnum::Walking);
    // SetMovePosition ends in the Running action, whatever was set before; only the speed tells
    // walk from run. A limit of 6 gives 6, a limit of 3 gives 2. The place is renewed at each
    // decision, so the boxer keeps up with an enemy who moves.
    SetMovePosition(enemyTarget->Position(), maxMoveSpeed > fast ? RunningSpeed : WalkingSpeed);
}

// Records the action and starts what belongs to it. A boxer with a car to reach is the exception:
// any action becomes Running, and the switch is passed over with None, so that no punch or pause
// holds him up.
void PlayerAI::ChangeAction(ActionsEnum action)
{
    const bool isPatrol = botType == BotTypeEnum::PatrolShooter;
    const bool onlyRuns = botType == BotTypeEnum::Boxer && targetedVehicle;
    CurrentAction = onlyRuns ? ActionsEnum::Running : action;
    if (onlyRuns)
        Moving(RunningSpeed);
    switch (onlyRuns ? ActionsEnum::None : action) {
    case ActionsEnum::Running:
        // The waypoint is set with "Walking", but the call of Moving below replaces that speed
        // with 6.
        if (isPatrol && currentWaypoint)
            SetNextWaypoint(currentWaypoint->GetNextAIWaypoint(Object().Forward()), Walking);
        // A boxer gets no speed here; SetMovePosition gives it after this call.
        if (botType != BotTypeEnum::Boxer)
            Moving(botType == BotTypeEnum::Pedestrian ? maxMoveSpeed : RunningSpeed);
        break;
    case ActionsEnum::Walking:
        Moving(WalkingSpeed);
        break;
    case ActionsEnum::Idle:
        Idle();
        break;
    case ActionsEnum::Shooting:
        // Only a patrol halts here. A guard comes to a stand inside Shoot.
        if (isPatrol)
            Stop();
        break;
    case ActionsEnum::Boxing:
        if (botType == BotTypeEnum::Boxer && mmaModule)
            mmaModule->ThrowPunch();
        break;
    case ActionsEnum::None:
    case ActionsEnum::FearfulRunning:
        break;
    }
    // The wait depends on the bot: a boxer in a fight thinks again after 0.2 to 0.5 seconds so as
    // to strike and follow in time, a stroller only after 3 to 6.
    if (isPatrol)
        currentActionTime = 4;
    else if (botType == BotTypeEnum::GuardShooter)
        currentActionTime = 1;
    else if (botType == BotTypeEnum::Boxer && enemyTarget)
        currentActionTime = Random::Range(0.2f, 0.5f);
    else
        currentActionTime = Random::Range(3.0f, 6.0f);
}

// Chooses anew in each frame between shooting, following and going home. An enemy within 35 m is
// shot at wherever the guard stands. One at 50 m is followed while the guard is less than 20 m
// from what it protects; once that is exceeded, it drops the enemy and returns to its post.
void PlayerAI::Guard()
{
    enemyTargetCheckInterval -= Clock::FrameTime();
    if (enemyTargetCheckInterval < 0) {
        enemyTargetCheckInterval = 1;
        const Health* enemy = FindClosestEnemy(GameLayers::Characters, GuardSight);
        SetEnemyTarget(enemy ? &enemy->Object() : nullptr);
    }
    // The offset is turned and moved along with the protected object, so the post travels with it.
    const Vector3 post = protectedObject->ToWorld(protectedObjectOffset);
    const float toEnemy = enemyTarget ? Distance(enemyTarget->Position(), Object().Position()) : 0;
    if (enemyTarget && toEnemy < GuardRange) {
        Shoot();
    } else if (enemyTarget && toEnemy > GuardChase
        && Distance(Object().Position(), protectedObject->Position()) < GuardLeash) {
        SetMovePosition(enemyTarget->Position(), maxMoveSpeed);
    } else if (Distance(Object().Position().Flat(), post.Flat()) > 1) {
        // ChangeAction inside this call would set the running speed, but maxMoveSpeed is applied
        // last and counts.
        SetMovePosition(post, maxMoveSpeed);
        enemyTarget = nullptr;
        enemyTargetCheckInterval = 30; // No search until it is home.
    } else {
        enemyTarget = nullptr;
        // Back at the post the long wait is cut to 0.3 seconds, so it looks round again almost at
        // once.
        enemyTargetCheckInterval = std::min(enemyTargetCheckInterval, 0.3f);
        ChangeAction(ActionsEnum::Idle);
    }
}

void PlayerAI::Travel()
{
    const bool travels = CurrentAction == ActionsEnum::Running || CurrentAction == ActionsEnum::Walking;
    if (!travels || !travellingToTarget || HasHandsUp)
        return;
    // The goal is read afresh in each frame, as the object may move.
    if (targetObject)
        targetPosition = targetObject->Position();
    // One who is stopped gets no new destination but keeps his goal. The next call of Moving lets
    // him go on to it.
    if (!isStopped && agent && agent->IsActiveAndEnabled())
        agent->SetDestination(targetPosition);
    if (Distance(Object().Position(), targetPosition) < distanceToTarget)
        Arrive();
}

void PlayerAI::Arrive()
{
    if (!enemyTarget) {
        // The event comes before GoOn, because Board still has to see the goal that was reached.
        // Without a current waypoint travellingToTarget stays set and the event can come again in
        // the next frame, so both handlers here end their subscription first.
        OnDestinationTargetReachedEvent.Raise();
        return GoOn(forceRunning ? Running : Walking);
    }
    if (botType != BotTypeEnum::PatrolShooter)
        return;
    // A patrol that ran with an enemy in mind has reached its firing place: it stops and shoots,
    // without raising the event.
    if (CurrentAction == ActionsEnum::Running)
        return ChangeAction(ActionsEnum::Shooting);
    travellingToTarget = false;
    OnDestinationTargetReachedEvent.Raise();
    GoOn(Walking);
    ChangeAction(ActionsEnum::Walking);
}

void PlayerAI::GoOn(const std::string& movement)
{
    if (!currentWaypoint)
        return;
    const Vector3 ahead = Object().Forward();
    AIWaypointSystem* next = &currentWaypoint->GetNextAIWaypoint(ahead);
    // At a corner nothing lies ahead, and every other one would turn on his heel.
    if (Dot(next->Object().Position() - currentWaypoint->Object().Position(), ahead) < -1)
        next = &currentWaypoint->GetNextAIWaypoint(ahead);
    const SceneObject* player = Player::Instance ? &Player::Instance->Object() : nullptr;
    // By default the limit is infinite and this does not apply. With a limit of 60, a waypoint 75
    // m from the player is exchanged for one towards him. The fear has to end before
    // SetNextWaypoint, which would otherwise refuse the walking speed.
    if (player && Distance(next->Object().Position(), player->Position()) > farthestFromPlayer) {
        next = &currentWaypoint->GetNextTowards(player->Position());
        fearfulUntil = 0; // It has run far enough.
    }
    SetNextWaypoint(*next, movement);
}

// Sets goal and speed but not the action. Travel moves only those who are Walking or Running, so
// after Initializing the first decision is what sets it going.
void PlayerAI::SetNextWaypoint(AIWaypointSystem& waypoint, const std::string& movement)
{
    currentWaypoint = waypoint;
    // Otherwise Travel would overwrite the new place with that of the old object.
    targetObject = nullptr;
    targetPosition = waypoint.GetRandomPosition();
    travellingToTarget = true;
    if (agent && agent->IsActiveAndEnabled())
        agent->SetDestination(targetPosition);
    if (movement == Running)
        Moving(maxMoveSpeed);
    else if (movement == Walking && !isfearfulWalking && !isfearful())
        Moving(WalkingSpeed);
}

// Changes only where the path goes on after the present goal. With null the path ends there.
void PlayerAI::SetCurretWaypoint(AIWaypointSystem* waypoint)
{
    if (allowAIWaypoint)
        currentWaypoint = waypoint;
}

void PlayerAI::SetMovePosition(Vector3 position, float moveSpeed)
{
    // First, because for a patrol this picks a waypoint as goal and for others a speed of its own.
    // Both are replaced below.
    ChangeAction(ActionsEnum::Running);
    targetObject = nullptr;
    targetPosition = position;
    travellingToTarget = true;
    Moving(moveSpeed);
}

// Sets neither action nor speed; the callers do that themselves.
void PlayerAI::SetNavmeshTarget(SceneObject& target)
{
    targetObject = target;
    targetPosition = target.Position();
    travellingToTarget = true;
    if (agent && agent->IsActiveAndEnabled())
        agent->SetDestination(targetPosition);
}

void PlayerAI::GetInTheVehicle(VehicleSync& vehicle, bool freeSeat)
{
    targetedVehicle = vehicle;
    // Set before the seat is checked, or OnUpdate would try again in each frame when there is no
    // seat to be had.
    take = true;
    seatID = freeSeat ? -1 : 0;
    // There is no break, so the last free seat wins: with seat 0 taken and 1 and 2 free it is 2.
    // In a full car it stays -1 and nobody sets out. Without freeSeat it is seat 0, even when
    // somebody sits there.
    for (int i = 0; freeSeat && i < std::ssize(vehicle.seats); i++) {
        if (!vehicle.seats[i].Player)
            seatID = i;
    }
    if (seatID < 0 || seatID >= std::ssize(vehicle.seats) || !vehicle.seats[seatID].EnterPoint)
        return;
    arrival = OnDestinationTargetReachedEvent.Subscribe([this] { Board(); });
    RunToCar();
    ChangeAction(ActionsEnum::Running);
    // Last, since running gives a patrol a waypoint and clears targetObject, which Board would
    // take for another errand.
    SetNavmeshTarget(*vehicle.seats[seatID].EnterPoint);
}

void PlayerAI::Board()
{
    arrival.End();
    // SetNextWaypoint and SetMovePosition clear targetObject. If it is empty on arrival, this is
    // not the car door, and no seat is asked for.
    const bool wasSentElsewhere = !targetObject;
    if (!wasSentElsewhere && targetedVehicle && interaction)
        targetedVehicle->RequestEntering(seatID, *interaction);
}

// One who sits in a car asks it to let him out. One who was only on his way to it starts his
// flight right here, and with neither nothing happens.
void PlayerAI::ForceExitVehicle()
{
    const Ref<VehicleSync> vehicle = std::exchange(targetedVehicle, nullptr);
    if (interaction && interaction->myVehicle())
        interaction->myVehicle()->RequestExiting(*interaction, false);
    else if (vehicle)
        ServerEvent_GotKickedOutOfCar();
}

void PlayerAI::ServerEvent_GotKickedOutOfCar()
{
    targetedVehicle = nullptr; // Or a boxer would go on running to it, and never strike.
    arrival = OnDestinationTargetReachedEvent.Subscribe([this] {
        arrival.End();
        Stop();
    });
    SceneObject* refuge = Scenes::FindWithTag(GameTags::BotWaypoint);
    // A waypoint that was given beforehand is kept; the tagged object only fills the gap.
    if (runToWaypointAfterOutOfVehicle && !targetedWaypoint && refuge)
        targetedWaypoint = refuge->GetComponent<AIWaypointSystem>();
    if (runToWaypointAfterOutOfVehicle && targetedWaypoint) {
        SetNextWaypoint(*targetedWaypoint, Running);
        // forceRunning stays set, so Arrive sends it on running from one waypoint to the next.
        ForceFearfulRunning();
    } else if (!runToWaypointAfterOutOfVehicle && refuge) {
        SetNavmeshTarget(*refuge);
        RunOutOfVehicle();
    } else {
        // Without a refuge the old goal must go as well, or the next decision to walk would take
        // it up again.
        travellingToTarget = false;
        if (agent)
            agent->ClearDestination();
        Stop();
    }
}

void PlayerAI::RunToCar()
{
    Moving(RunningSpeed);
    if (animator)
        animator->ResetTrigger("FearfulRunning");
}

void PlayerAI::RunOutOfVehicle()
{
    if (stopAfterOutOfVehicle)
        return ForceIdle();
    // Its next decision waits, or it would begin its flight at a stroll.
    ChangeAction(ActionsEnum::Running);
    // After ChangeAction, which gives a pedestrian maxMoveSpeed. The limit in OnUpdate still
    // holds.
    Moving(RunningSpeed);
    StartRoutine(PanicSoon());
}

Routine PlayerAI::PanicSoon()
{
    co_await Seconds(3);
    // While it is blocked the panic waits, but handcuffs end the waiting. Whoever has stopped by
    // then shows no panic.
    while (interaction && interaction->IsBlocked() && !interaction->isHandcuffed)
        co_await NextFrame();
    if (!animator || isStopped)
        co_return;
    animator->SetLayerWeight(2, 1);
    animator->Play("FearfulRunning");
}

// Layer 0 stays at full weight, 1 carries the weapon pose and 2 the fear. The second hand lets go
// of the weapon even if there is no animator.
void PlayerAI::SetLayerWeights(float weapon, float fear)
{
    if (controls)
        controls->LetGoWithSecondHand();
    if (!animator)
        return;
    animator->SetLayerWeight(0, 1);
    animator->SetLayerWeight(1, weapon);
    animator->SetLayerWeight(2, fear);
}

// Besides standing still, this drops the weapon and fear poses. Idle alone keeps them.
void PlayerAI::Stop()
{
    SetLayerWeights(0, 0);
    if (animator)
        animator->ResetTrigger("FearfulRunning");
    Idle();
}

// The agent is not halted here: its speed runs down in OnUpdate, from 2 to rest in about a sixth
// of a second. The goal stays as it is.
void PlayerAI::Idle()
{
    isStopped = true;
    moveSpeedTarget = 0;
    if (!animator)
        return;
    animator->ResetTrigger("FearfulWalk");
    animator->SetFloat("MotionSpeed", 0);
    animator->SetBool("Grounded", true);
}

void PlayerAI::Moving(float moveSpeed)
{
    // Raised hands refuse any movement, so HasHandsUp has to be cleared before a call that should
    // take effect.
    if (HasHandsUp)
        return;
    isStopped = false;
    ResumeAgent();
    SetLayerWeights(0, 0);
    moveSpeedTarget = moveSpeed;
    if (!animator)
        return;
    animator->ResetTrigger("FearfulWalk");
    animator->Play("FearfulRunning");
    animator->SetBool("Grounded", true);
}

void PlayerAI::FearfulWalk()
{
    // First, because Moving sets the fear layer to zero, which is raised again below.
    Moving(FearfulSpeed);
    if (!animator)
        return;
    animator->ResetTrigger("FearfulRunning");
    animator->SetLayerWeight(2, 1);
    animator->SetTrigger("FearfulWalk");
}

void PlayerAI::HandsUp()
{
    if (agent && agent->IsActiveAndEnabled()) {
        // Stopping the agent and taking its velocity halts it at once, without the usual slowing
        // down. Moving releases it again.
        agent->SetStopped(true);
        agent->SetVelocity({});
    }
    Stop();
    if (!animator)
        return;
    animator->SetLayerWeight(2, 1);
    animator->Play("HandsUp");
}

void PlayerAI::EndHandsUp()
{
    // Before everything else, since Moving does nothing while this is set.
    HasHandsUp = false;
    fearfulUntil = Clock::Time() + FrightSeconds;
    if (animator)
        animator->ResetTrigger("HandsUp");
    if (interaction && interaction->inVehicle()) {
        SetLayerWeights(0, 0);
        return ForceExitVehicle();
    }
    ChangeAction(ActionsEnum::Running);
    Moving(RunningSpeed);
}

void PlayerAI::FleeFrom(Vector3 danger)
{
    if (!currentWaypoint)
        return;
    // This also sets the Running action that Travel needs. Its place before SetNextWaypoint lets
    // the refuge be the final goal.
    EndHandsUp();
    constexpr float arrived = 3; // Metres.
    const Vector3 away = Object().Position() - danger;
    AIWaypointSystem* refuge = &currentWaypoint->GetNextAIWaypoint(away);
    // It has only just passed that one. There it would go on the way it faces, into the danger.
    if (Distance(refuge->Object().Position(), Object().Position()) < arrived)
        refuge = &refuge->GetNextAIWaypoint(away);
    SetNextWaypoint(*refuge, Running);
}

bool PlayerAI::IsFleeingFrom(Vector3 danger) const
{
    const Vector3 place = Object().Position();
    // True when the goal lies on the far side. With the danger at 0, itself at 5 and the goal at
    // 12, 7 times 5 is positive; with the goal at 2, -3 times 5 is not.
    return isfearful() && Dot(targetPosition - place, place - danger) > 0;
}

void PlayerAI::ResumeAgent()
{
    if (agent && agent->IsActiveAndEnabled())
        agent->SetStopped(false);
}

void PlayerAI::ForceIdle()
{
    // The limit stays at 0 afterwards, so clearing forceIdle alone does not get it walking.
    // ForceIdleState leaves the limit alone and can be undone.
    maxMoveSpeed = 0;
    forceIdle = true;
    forceRunning = false;
    Idle();
    if (animator)
        animator->SetLayerWeight(2, 0);
}

void PlayerAI::ForceIdleState(bool state)
{
    forceIdle = state;
    if (state)
        ChangeAction(ActionsEnum::Idle);
}

// Sets no time of fear: the running lasts until ForceIdle or StartKeepShooting ends it, and a
// forced idle state goes before it.
void PlayerAI::ForceFearfulRunning()
{
    forceIdle = false;
    forceRunning = true;
    ChangeAction(ActionsEnum::Running);
    Moving(maxMoveSpeed);
}

void PlayerAI::StartKeepShooting()
{
    if (botType != BotTypeEnum::PatrolShooter)
        return;
    ChangeAction(ActionsEnum::Shooting);
    forceIdle = forceRunning = false;
    // From now on a decision that finds an enemy goes on shooting instead of running to the next
    // waypoint.
    keepShooting = true;
}

// The amount plays no part. It goes on to the goal it had, but at maxMoveSpeed.
void PlayerAI::TakedDamage(float)
{
    if (botType != BotTypeEnum::Pedestrian)
        return;
    fearfulUntil = Clock::Time() + FrightSeconds;
    forceIdle = false;
    ChangeAction(ActionsEnum::Running);
}

void PlayerAI::ChangeBotType(BotTypeEnum newType)
{
    if (newType == BotTypeEnum::Boxer) {
        if (!mmaModule)
            mmaModule = Object().AddComponent<MMAModule>();
        // The old type is still needed here, so botType is changed last. A passer-by gets strength
        // in proportion to the player: with a maxHealth of 100, between 30 and 50.
        if (botType == BotTypeEnum::Pedestrian && Player::Instance && Player::Instance->healthModule && health) {
            health->UpdateHealth(Player::Instance->healthModule->maxHealth * Random::Range(0.3f, 0.5f));
            mmaModule->defaultDmg = Player::Instance->GetDmgDPS() * Player::PowerMultiplier();
        }
    }
    botType = newType;
}

void PlayerAI::SetEnemyTarget(SceneObject* enemy)
{
    // Stored first, as ChangeAction picks the boxer's short wait by it. Pedestrians and guards
    // need nothing more than this.
    enemyTarget = enemy;
    if (botType == BotTypeEnum::PatrolShooter)
        return ChangeAction(ActionsEnum::Shooting);
    if (botType != BotTypeEnum::Boxer || !mmaModule)
        return;
    mmaModule->ChangeModuleState(enemy != nullptr);
    mmaModule->SetEnemy(enemy);
    // An unconscious boxer has his enemy noted but is not set in motion.
    if (!health || health->IsUnconscious())
        return;
    ChangeAction(ActionsEnum::Walking);
    if (enemy)
        SetMovePosition(enemy->Position(), WalkingSpeed);
}

Health* PlayerAI::FindClosestEnemy(LayerMask layers, float distance, Enemies enemies) const
{
    Health* nearest = nullptr;
    float nearestDistance = 0;
    for (const Collider* collider : Physics::OverlapSphere(Object().Position(), distance, layers, Triggers::Ignore)) {
        auto* other = collider->Object().GetComponent<Health>();
        const auto* brain = collider->Object().GetComponent<PlayerAI>();
        // Only an object that carries both Health and a brain counts, which is why the player's
        // body has one too. Its own body drops out through the equal group.
        if (!other || other->IsUnconscious() || !brain || brain->allyGroupID == allyGroupID)
            continue;
        if (enemies == Enemies::Attackers && brain->enemyTarget != &Object())
            continue;
        const float away = Distance(collider->Object().Position(), Object().Position());
        // Of 40, 12 and 25 m the 12 is kept. At equal distance the first one found stays.
        if (nearest && away >= nearestDistance)
            continue;
        nearest = other;
        nearestDistance = away;
    }
    return nearest;
}

// Nobody else stands in the line, nor a barrel or a wall.
bool PlayerAI::HasClearShot() const
{
    const Vector3 start = Object().Position() + Vector3::Up() * AimHeight;
    const Vector3 end = enemyTarget->Position() + Vector3::Up() * AimHeight;
    const auto hit = Physics::Raycast(start, end - start, Distance(start, end), Physics::QueryLayers, Triggers::Ignore);
    // A ray that meets nothing counts as clear too.
    return !hit || hit->object->IsBelow(*enemyTarget);
}

void PlayerAI::Shoot()
{
    Weapon* weapon = weaponsController ? weaponsController->currentWeapon.Get() : nullptr;
    if (!weapon || health->IsUnconscious() || (interaction && interaction->isHandcuffed))
        return;
    // Idle and not Stop, which would lower the weapon and loosen the second hand in each frame.
    Idle();
    if (agent && agent->IsActiveAndEnabled())
        agent->SetStopped(true);
    if (animator) {
        animator->SetLayerWeight(1, 1);
        // The aiming pose must not cut short a shot that is still being shown.
        if (!animator->IsPlaying(weapon->WeaponShootAnimationName, 1))
            animator->Play(weapon->WeaponAimTriggerName);
    }
    // Flattened, so that the body does not tilt towards an enemy who stands higher or lower.
    const Vector3 toEnemy = (enemyTarget->Position() - Object().Position()).Flat().Normalized();
    TurnTowards(Object(), toEnemy, 20 * Clock::FrameTime());
    if (controls)
        controls->HoldWithSecondHand(*weapon);
    weapon->isAiming = true;
    // Up to here it only takes aim, so it stays on the enemy while it cannot fire or somebody is
    // in the way.
    if (!weaponsController->CanShoot() || !HasClearShot())
        return;
    // Half a degree to either side is about 0.3 m at a distance of 35 m.
    const RandomVector3 tremble{Vector3::One() * -0.5f, Vector3::One() * 0.5f}; // Degrees.
    Vector3 direction = enemyTarget->Position() - weapon->Muzzle();
    // Added before normalising, so it is a full metre at the target, however far away that is.
    if (enemyTarget->Layer() == GameLayers::Player)
        direction.y += AimHeight;
    weaponsController->ShootBullet(Quaternion::Euler(tremble.Random()) * direction.Normalized());
    if (animator)
        animator->Play(weapon->WeaponShootAnimationName);
}

void DescribePlayerAI(Engine::Types& types)
{
    using Type = PlayerAI::BotTypeEnum;
    types.AddEnumeration<Type>("PlayerAI.BotTypeEnum",
        {{"Pedestrian", Type::Pedestrian}, {"PatrolShooter", Type::PatrolShooter}, {"Boxer", Type::Boxer},
            {"GuardShooter", Type::GuardShooter}});
    // The names are texts of their own: renaming a member does not change them, and two of them
    // begin with an underscore that the member lacks. Running state such as enemyTarget and
    // currentWaypoint is not listed.
    types.Add<PlayerAI>("PlayerAI")
        .Base<Component>()
        .Field("botType", &PlayerAI::botType)
        .Field("allyGroupID", &PlayerAI::allyGroupID)
        .Field("allowAIWaypoint", &PlayerAI::allowAIWaypoint)
        .Field("distanceToTarget", &PlayerAI::distanceToTarget)
        .Field("maxMoveSpeed", &PlayerAI::maxMoveSpeed)
        .Field("_targetedWaypoint", &PlayerAI::targetedWaypoint)
        .Field("_targetedVehicle", &PlayerAI::targetedVehicle)
        .Field("takeFreeSeat", &PlayerAI::takeFreeSeat)
        .Field("stopAfterOutOfVehicle", &PlayerAI::stopAfterOutOfVehicle)
        .Field("runToWaypointAfterOutOfVehicle", &PlayerAI::runToWaypointAfterOutOfVehicle)
        .Field("HasHandsUp", &PlayerAI::HasHandsUp)
        .Field("isfearfulWalking", &PlayerAI::isfearfulWalking)
        .Field("protectedObject", &PlayerAI::protectedObject)
        .Field("protectedObjectOffset", &PlayerAI::protectedObjectOffset)
        .Operation("ForceExitVehicle", &PlayerAI::ForceExitVehicle)
        .Operation("HandsUp", &PlayerAI::HandsUp)
        .Operation("EndHandsUp", &PlayerAI::EndHandsUp)
        .Operation("FearfulWalk", &PlayerAI::FearfulWalk)
        .Operation("ForceIdle", &PlayerAI::ForceIdle)
        .Operation("ForceIdleState", &PlayerAI::ForceIdleState)
        .Operation("ForceFearfulRunning", &PlayerAI::ForceFearfulRunning)
        .Operation("StartKeepShooting", &PlayerAI::StartKeepShooting)
        .Operation("SetCurretWaypoint", &PlayerAI::SetCurretWaypoint)
        .Operation("SetEnemyTarget", &PlayerAI::SetEnemyTarget)
        .Operation("SetProtectedObject", &PlayerAI::SetProtectedObject);
}
