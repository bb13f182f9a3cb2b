#pragma once

#include "Game/Base/Names.h"

class AIWaypointSystem;
class PlayerAI;
class VehicleSync;

// Keeps one bot in the world: when it is destroyed, the next appears where this stands. One who died goes once the
// player has left him.
class BotSpawner final : public Component {
public:
    void OnUpdate() override;

    Ref<SceneObject> playerPrefab;
    Ref<VehicleSync> targetedVehicle;       // The bot runs to this car and drives it,
    Ref<AIWaypointSystem> targetedWaypoint; // or else walks off from here.

    // Running state.
    Ref<PlayerAI> spawnedBot;
    Ref<Component> instance; // The multiplayer instance that it populates, if any.

private:
    void ClearAwayTheDead() const;
};
