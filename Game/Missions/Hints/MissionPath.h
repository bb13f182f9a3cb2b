#pragma once

#include "Game/Base/Names.h"

// While it is enabled, its target is the goal of the arrow and the minimap, unless another has a higher priority.
class MissionPath : public Component {
public:
    // As DirectionTo the goal; zero where there is none. Looks for the way anew each time.
    static Vector3 indicatorDirection();
    static Vector3& missionPosition();
    static int& currentPriority();
    // Where the player heads for on his way to a place, on foot or at the wheel: to that place, or to where the way
    // there turns. Of unit length, or zero.
    static Vector3 DirectionTo(Vector3 place);
    // He has come near a goal that wants him on foot, such as a car to take or a fight, or near the machine whose pad
    // is lit for him.
    static bool MustGetOut();
    // The goal is this object, or a part of it.
    static bool LeadsTo(const SceneObject& object);

    void OnWake() override;
    void OnEnabled() override { Claim(); }
    void OnDisabled() override;
    void OnUpdate() override;

    Ref<SceneObject> missionTarget; // None: this object.
    int priority = 0;

protected:
    // False when another goal comes first, or there is nobody or nothing to point from or to.
    bool WriteGoal();

private:
    bool Claim();
};
