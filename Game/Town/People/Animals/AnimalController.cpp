/*
 * Drives an animal through a timer that alternates between resting and walking, and through
 * contacts that override both with flight. Each frame counts the timer down and, unless the animal
 * rests, picks the next waypoint on arrival. A contact sets a point away from the danger as target
 * and restarts the timer, so no new behaviour is drawn until the fright has run out. Both ways of
 * moving pass through Move, which keeps animator and agent in step.
 */
#include "Game/Town/People/Animals/AnimalController.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Physics/Contact.h"
#include "Engine/Types/Types.h"
#include "Game/Town/People/AIWaypointSystem.h"
#include "Game/Town/Shell/Effects/AudioPlayer.h"

namespace {

constexpr int IdleAnimations = 5;
constexpr float IdleChance = 0.5f;
constexpr float CallChance = 0.3f;
constexpr float WalkingSpeed = 1; // Metres a second.
constexpr float WalkingPlayback = 2;
constexpr float FleeingSpeed = 6;
constexpr float FleeingPlayback = 6;
constexpr float FleeingAcceleration = 8;
constexpr float FleeingTurn = 360; // Degrees a second.
constexpr float FleeingDistance = 6;
constexpr float FrightSeconds = 6;

} // namespace

void AnimalController::OnStart()
{
    agent = Object().GetComponent<NavigationAgent>();
    animator = Object().GetComponent<Animator>();
    if (!agent || !animator) {
        Log::Error("The animal \"" + Object().Path() + "\" needs an agent and an animator.");
        // Rest and Move use both without a test, so an animal that lacks one must not be updated.
        return SetEnabled(false);
    }
    // Without a waypoint GoOn changes nothing, and this stays the target until a fright.
    targetPosition = Object().Position();
    GoOn(Random::InsideUnitSphere());
    // The second step starts from the waypoint that the first has drawn, which spreads out animals
    // that share a starting waypoint.
    GoOn(Random::InsideUnitSphere());
}

void AnimalController::GoOn(Vector3 direction)
{
    if (!targetedWaypoint)
        return;
    targetedWaypoint = targetedWaypoint->GetNextAIWaypoint(direction);
    targetPosition = targetedWaypoint->GetRandomPosition();
}

void AnimalController::OnUpdate()
{
    if (!agent || !animator)
        return;
    // The timer starts at 0, so the first frame that takes any time already draws a behaviour.
    changeAnimStateTime -= Clock::FrameTime();
    if (changeAnimStateTime < 0)
        ChangeBehaviour();
    if (isIdle)
        return;
    // The place that it flees to may lie behind a fence, where it would never arrive.
    const bool isCornered =
        isFleeing && changeAnimStateTime < FrightSeconds - 1 && agent->Velocity().Length() < WalkingSpeed;
    if (isCornered || Distance(Object().Position(), targetPosition) < distanceToTarget) {
        isFleeing = false;
        GoOn(Object().Forward());
        // The agent's speed is left alone: after a flight it runs on towards the waypoint until
        // the timer draws a new behaviour.
        agent->SetDestination(targetPosition);
    }
}

void AnimalController::ChangeBehaviour()
{
    if (Random::Value() < IdleChance)
        Rest();
    else
        Move(WalkingSpeed, WalkingPlayback);
    changeAnimStateTime = Random::Range(3.0f, 5.0f);
    if (Random::Value() < CallChance)
        Call();
}

void AnimalController::Rest()
{
    isIdle = true;
    // A "Walk" still pending from Move could otherwise pull the animator out of the idle
    // animation.
    animator->ResetTrigger("Walk");
    // The upper bound is excluded, which gives 0 to 4.
    animator->SetInteger("Idle", Random::Range(0, IdleAnimations));
    animator->speed = 1;
    agent->speed = 0;
}

void AnimalController::Move(float metresPerSecond, float playbackSpeed)
{
    isIdle = false;
    animator->SetTrigger("Walk");
    animator->SetInteger("Idle", -1);
    animator->speed = playbackSpeed;
    agent->speed = metresPerSecond;
    agent->SetDestination(targetPosition);
}

void AnimalController::Call() const
{
    // An empty list is tested first, so Pick always has something to choose from.
    if (AudioPlayer* voice = audioPlayer.empty() ? nullptr : Random::Pick(audioPlayer).Get())
        voice->PlayAudio();
}

bool AnimalController::IsFrightenedBy(const Contact& contact) const
{
    // Contacts can also reach an animal whose agent or animator was not found; FleeFrom needs
    // both.
    return agent && animator && collisionLayers.Has(contact.otherObject->Layer());
}

void AnimalController::OnContactBegin(const Contact& contact)
{
    if (!IsFrightenedBy(contact))
        return;
    // Only the waypoint changes here. FleeFrom sets the target position, and GoOn continues from
    // this waypoint once the flight ends.
    if (roadSideWaypoint)
        targetedWaypoint = roadSideWaypoint;
    FleeFrom(*contact.otherObject);
    // Every contact makes it flee, but the call and the event belong to the first alone.
    if (std::exchange(scared, true))
        return;
    Call();
    OnCollisionAction.Raise();
}

void AnimalController::OnContactStay(const Contact& contact)
{
    // Lasting contact keeps the timer full and moves the target along with the danger.
    if (IsFrightenedBy(contact))
        FleeFrom(*contact.otherObject);
}

void AnimalController::FleeFrom(const SceneObject& danger)
{
    isFleeing = true;
    changeAnimStateTime = FrightSeconds;
    // The distance is measured from the danger, not from the animal: if it stands 2 metres away,
    // it runs 4 more.
    targetPosition = danger.Position() + (Object().Position() - danger.Position()).Normalized() * FleeingDistance;
    agent->angularSpeed = FleeingTurn;
    agent->acceleration = FleeingAcceleration;
    Move(FleeingSpeed, FleeingPlayback);
}

void DescribeAnimalController(Engine::Types& types)
{
    types.Add<AnimalController>("AnimalController")
        .Base<Component>()
        .Field("OnCollisionAction", &AnimalController::OnCollisionAction)
        .Field("targetedWaypoint", &AnimalController::targetedWaypoint)
        .Field("roadSideWaypoint", &AnimalController::roadSideWaypoint)
        .Field("collisionLayers", &AnimalController::collisionLayers)
        .Field("audioPlayer", &AnimalController::audioPlayer)
        .Field("distanceToTarget", &AnimalController::distanceToTarget);
}
