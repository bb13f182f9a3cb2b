#pragma once

#include "Engine/Objects/SceneObject.h"

namespace Halvern::Utility {

// Pairs of four are left, bottom, right and top, in units of the canvas.
struct ElementStyle {
    Engine::Vector4 margin;
    Engine::Vector4 padding;
    float borderWidth = 0;
    float borderRadius = 0; // Of the background; a border keeps its corners.
    Engine::Color borderColor{0, 0, 0, 1};
    Engine::Color backgroundColor{0, 0, 0, 0};
    bool hidesOverflow = false;
};

// A box of a tool page that code puts together: as high as the column of its children, and as wide as its parent lets
// it be. See UIElementExtensions.
class VisualElement final : public Engine::Component {
public:
    // The last child of this object, or a root.
    static VisualElement& Create(Engine::SceneObject* parent);

    const ElementStyle& Style() const { return style; }
    void SetStyle(const ElementStyle& value);

private:
    ElementStyle style;
};

} // namespace Halvern::Utility
