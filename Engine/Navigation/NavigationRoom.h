#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Ref.h"
#include "Engine/Base/Vectors.h"
#include "Engine/Navigation/NavigationTiles.h"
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
class SceneObject;

// All that walk, and the ground on which they do. Moves the agents once a frame, after the updates.
class NavigationRoom {
public:
    NavigationRoom();
    ~NavigationRoom();

    // Builds the ground anew at the end of this frame, if there is anyone to walk on it, or a NavigationMesh.
    void Rebuild() { isStale = true; }
    void Leave(NavigationAgent& agent);
    void SetVelocity(const NavigationAgent& agent, Vector3 value);
    void GiveBack(NavigationObstacle& obstacle);
    bool IsCutOff(Vector3 from, Vector3 goal) const;
    // Nearer turns than so many metres are taken already.
    std::optional<Vector3> NextTurn(Vector3 from, Vector3 goal, float behind = 0.4f) const;
    std::optional<Vector3> PlaceAhead(const SceneObject& vehicle, Vector3 goal, float distance);
    std::optional<Vector3> PlaceWithinReach(Vector3 from, Vector3 goal) const;
    Vector3 OverFreeShoulder(const SceneObject& vehicle, Vector3 place);

    std::vector<NavigationAgent*> agents;
    std::vector<NavigationObstacle*> obstacles;
    std::vector<NavigationMesh*> meshes; // The latest counts.

private:
    enum Kind { OnFoot, Driving, Kinds };
    // For all that need the same room.
    struct Ground {
        NavigationTiles tiles;
        std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> wayfinder;
    };

    void Step();
    void Build();
    void Follow(NavigationObstacle& obstacle);
    void GiveBack(std::uint32_t& cut, Kind kind);
    void Instruct(NavigationAgent& agent);
    void Enter(NavigationAgent& agent);
    void Move(NavigationAgent& agent);
    // As far as there is room for vehicles, and to the next turn from there. Empty where he leaves it here already.
    std::vector<Vector3> FindRoad(Vector3 from, Vector3 goal, float ownSize) const;

    std::unique_ptr<Ground> grounds[Kinds];
    std::unique_ptr<dtCrowd, void (*)(dtCrowd*)> crowd;
    Ref<const SceneObject> driven;                 // The vehicle that asked last for its way.
    Vector3 turningPlace = -1e6f * Vector3::One(); // Where one last began to turn round; none yet.
    Vector3 turningHeading;
    bool turnsRight = false;
    Subscriptions subscriptions;
    LayerMask groundLayers;
    bool isStale = true;
};

} // namespace Engine
