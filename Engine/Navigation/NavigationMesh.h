#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Objects/Layers.h"

#include <optional>

namespace Engine {

struct NavigationSettings {
    float agentRadius = 0.35f; // Metres that everyone keeps from the walls.
    float agentHeight = 1.8f;
    float stepHeight = 0.4f;
    float slopeLimit = 45;    // Degrees.
    float cellSize = 0.25f;   // Metres. Smaller is more exact and slower to build.
    float vehicleRoom = 2.5f; // Metres on each side of the middle of a vehicle's way.
    LayerMask layers = LayerMask::Everything();
    Vector3 size; // Of the box around the object that is built; none: everything.
};

// Where agents can walk: built from all solid colliders that no body moves, once the scene is loaded. A scene with
// agents has one in any case; this component gives it other measures than the usual ones.
class NavigationMesh final : public Component, public NavigationSettings {
public:
    // After the measures or the colliders have changed: in the next frame.
    void Rebuild();

    // The first turn on the way on foot, or the goal where it is straight. First a step away from a wall that is too
    // near. None where the scene has no mesh, and away from all ground.
    static std::optional<Vector3> NextTurn(Vector3 from, Vector3 goal);
    // No way on foot leads there. False where the scene has no mesh.
    static bool IsCutOff(Vector3 from, Vector3 goal);
    // So many metres ahead on the way of a vehicle, which needs more room and is no obstacle to itself; at most the
    // goal. Where there is no such room, the next turn on the way on foot.
    static std::optional<Vector3> PlaceAhead(const SceneObject& vehicle, Vector3 goal, float distance);
    // Where a vehicle steers for that turns only as it rolls: to that place or, if it has to turn round, clearly to the
    // side where there is more room.
    static Vector3 OverFreeShoulder(const SceneObject& vehicle, Vector3 place);
    // About the nearest to the goal of all places to which one can walk. None where the scene has no mesh, and away
    // from all ground.
    static std::optional<Vector3> PlaceWithinReach(Vector3 from, Vector3 goal);

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace Engine
