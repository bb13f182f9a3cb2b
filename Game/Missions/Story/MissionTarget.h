#pragma once

#include "Game/Base/Names.h"

class CombatZone;

// The goal of a story mission, which brings the results page. With a trigger it is a place to reach; without, its
// mission completes it.
class MissionTarget final : public Component {
public:
    void CheckIsCompleted(Collider& collider);
    // One of the completions that it needs.
    void MissionCompleted();
    void MissionFail();

    void OnTriggerEnter(Collider& collider) override { CheckIsCompleted(collider); }
    void OnTriggerStay(Collider& collider) override;

    SceneEvent<> OnMissionCompleted;
    Ref<CombatZone> combatZone; // Its guards must be down first. May be none.
    bool disableOnComplete = false;
    float completedDelay = 0;        // Seconds of real time until the results page.
    Ref<SceneObject> saveNameObject; // Where the player begins from then on. May be none.
    int stepsToComplete = 1;
    bool useOnColliderStay = false; // He need not enter anew after the last guard has fallen.

    bool isCompleted = false; // Won or lost.
    Ref<SceneObject> other;   // Of the player's collider that touched it last.
};
