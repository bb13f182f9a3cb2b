#pragma once

#include "Engine/Meshes/Mesh.h"
#include "Game/Names.h"

#include <optional>
#include <vector>

// Stripes on the ground where the wheels of the VehicleController beside it slide. The oldest make way for new ones.
class SkidMarks final : public Component {
public:
    void Clear();

    void OnPhysicsStep() override;
    void OnDestroyed() override { Clear(); }

    Ref<Material> material;
    float width = 0.3f; // Metres.

private:
    void Lay(Vector3 from, Vector3 to);

    Mesh mesh;                                // In the world.
    Ref<SceneObject> canvas;                  // Draws it, and stays behind.
    std::vector<std::optional<Vector3>> ends; // Of each wheel's stripe, while it slides.
    std::size_t laid = 0;
};
