#pragma once

#include "Game/Base/Names.h"

#include <vector>

class AIWaypointSystem;
class AudioPlayer;

// An animal that wanders over waypoints, idles and calls now and then, and bolts from what bumps into it. Its animator
// has the trigger "Walk" and the number "Idle": 0 to 4, or -1 while it moves. Without a waypoint it stays where it is.
class AnimalController final : public Component {
public:
    SceneEvent<> OnCollisionAction; // At its first fright.

    void OnStart() override;
    void OnUpdate() override;
    void OnContactBegin(const Contact& contact) override;
    void OnContactStay(const Contact& contact) override;

    Ref<AIWaypointSystem> targetedWaypoint;
    Ref<AIWaypointSystem> roadSideWaypoint; // It goes on from there after a fright.
    LayerMask collisionLayers;
    std::vector<Ref<AudioPlayer>> audioPlayer;
    float distanceToTarget = 2; // Metres.

private:
    bool IsFrightenedBy(const Contact& contact) const;
    void GoOn(Vector3 direction);
    void ChangeBehaviour();
    void Rest();
    void Move(float metresPerSecond, float playbackSpeed);
    void FleeFrom(const SceneObject& danger);
    void Call() const;

    Ref<NavigationAgent> agent;
    Ref<Animator> animator;
    Vector3 targetPosition;
    float changeAnimStateTime = 0; // Seconds.
    bool isIdle = false;
    bool isFleeing = false; // It heads away from the danger, not for a waypoint.
    bool scared = false;
};
