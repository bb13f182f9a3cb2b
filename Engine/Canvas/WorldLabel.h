#pragma once

#include "Engine/Canvas/Text/TextBlock.h"
#include "Engine/Meshes/Mesh.h"
#include "Engine/Objects/SceneObject.h"

#include <memory>
#include <string>

namespace Engine {

// A text that stands in the world, read along the object's +z, unlit. The alignment tells which of its corners, edges
// or its middle lies at the object. It costs a draw call, and nothing else while it does not change.
class WorldLabel : public Component, public TextLook {
public:
    std::string text;
    Color color;
    float unitSize = 0.01f; // Metres for each unit of the font size.
    float width = 0;        // In units: where lines wrap; 0: nowhere.
    float height = 0;       // In units. With both given, the text shrinks to fit into them, its words whole.

    // Makes a MeshRenderer where there is none.
    void OnWake() override;
    void OnLateUpdate() override;

private:
    void Build();

    TextBlock block;
    std::unique_ptr<Mesh> mesh;
    TextLook drawn;
    std::string drawnText;
    Color drawnColor;
    float drawnUnitSize = 0;
    Vector2 drawnBox;
    std::uint32_t drawnAtlas = 0;
};

} // namespace Engine
