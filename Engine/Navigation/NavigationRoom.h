#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Vectors.h"
#include "Engine/Objects/Layers.h"

#include <memory>
#include <optional>
#include <vector>

class dtCrowd;
class dtNavMeshQuery;

namespace Engine {

class NavigationAgent;
class NavigationMesh;
class NavigationObstacle;
class NavigationTiles;

// All that walk, and the ground on which they do. Moves the agents once a frame, after the updates.
class NavigationRoom {
public:
    NavigationRoom();
    ~NavigationRoom();

    // Builds the ground anew at the end of this frame, if there is anyone to walk on it.
    void Rebuild() { isStale = true; }
    void Leave(NavigationAgent& agent);
    void SetVelocity(const NavigationAgent& agent, Vector3 value);
    void GiveBack(NavigationObstacle& obstacle);
    std::optional<Vector3> NextTurn(Vector3 from, Vector3 goal) const;

    std::vector<NavigationAgent*> agents;
    std::vector<NavigationObstacle*> obstacles;
    std::vector<NavigationMesh*> meshes; // The latest counts.

private:
    void Step();
    void Build();
    void Follow(NavigationObstacle& obstacle);
    void Instruct(NavigationAgent& agent);
    void Enter(NavigationAgent& agent);
    void Move(NavigationAgent& agent);

    std::unique_ptr<NavigationTiles> tiles;
    std::unique_ptr<dtCrowd, void (*)(dtCrowd*)> crowd;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> wayfinder; // For long ways.
    Subscriptions subscriptions;
    LayerMask groundLayers;
    bool isStale = true;
};

} // namespace Engine
