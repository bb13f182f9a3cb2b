#pragma once

#include "Game/Base/Names.h"

class AIWaypointSystem;

// Lets a scene move the bot on its object.
class PlayerAIWrapper final : public Component {
public:
    // He stands there at once, and goes on along its path.
    void MoveToAIWaypoint(AIWaypointSystem* waypoint);
    void Teleport(Vector3 position);
};
