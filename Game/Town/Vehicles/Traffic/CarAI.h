#pragma once

#include "Game/Base/Names.h"

class AIWaypointSystem;
class CarController;

// The computer at the wheel of an arcade car that isControlledByCarAi. It steers straight for one point at one speed;
// the road waypoints that it touches name the next point.
class CarAI final : public Component {
public:
    void AllowDriving() { canDrive = true; }
    void StopDriving();
    // 0 to 1. Holds until the next driving step.
    void Brake(float brakingForceInput);
    void SetWaypoint(AIWaypointSystem* waypoint);

    void OnWake() override;
    void OnPhysicsStep() override;

    bool canDrive = false;   // Otherwise it holds the car with the brake.
    float desiredSpeed = 12; // Kilometres an hour.
    float steeringSensitivity = 1;
    bool ignoreObstacles = false; // Its sensor neither brakes nor honks.
    bool blockCar = false;        // It does nothing at all.
    Ref<SceneObject> currentWaypoint;
    // Given: it heeds only the waypoints below this, so that a race can lead across the town's lanes.
    Ref<SceneObject> route;
    Ref<CarController> carController;
};
