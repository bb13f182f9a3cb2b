#pragma once

#include "Engine/Meshes/Mesh.h"
#include "Game/Base/Names.h"

#include <optional>
#include <vector>

namespace Engine {
class WheelCollider;
}

// Stripes on the ground where the wheels below its object slide. The oldest make way for new ones.
class SkidMarks final : public Component {
public:
    void Clear();

    void OnStart() override;
    void OnPhysicsStep() override;
    void OnDestroyed() override { Clear(); }

    Ref<Material> material;
    float width = 0.3f;        // Metres.
    float slidingSpeed = 0.6f; // Metres a second, from which on a wheel leaves its mark. It ends at half of it.

private:
    // Across a stripe: the next piece joins on there.
    struct Edge {
        Vector3 middle;
        Vector3 toRight; // None where the stripe begins or ends in a point.
    };

    void Lay(const Edge& from, const Edge& to);

    std::vector<Ref<Engine::WheelCollider>> wheels;
    Mesh mesh;                             // In the world.
    Ref<SceneObject> canvas;               // Draws it, and stays behind.
    std::vector<std::optional<Edge>> ends; // Of each wheel's stripe, while it slides.
    std::size_t laid = 0;
};
