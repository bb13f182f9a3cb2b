#pragma once

#include "Game/Base/Names.h"

class AIWaypointSystem;

// A car that is only seen from afar: it glides from waypoint to waypoint, without physics, and picks them itself.
class VehicleNPC final : public Component {
public:
    void Initialize(AIWaypointSystem* waypoint);

    void OnWake() override;
    void OnUpdate() override;

    Ref<AIWaypointSystem> targetedWaypoint;
    float animationSpeed = 1.5f; // 1 is five metres a second.

    // Running state.
    Ref<SceneObject> modelContainer; // Its first child.
};
