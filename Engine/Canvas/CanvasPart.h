#pragma once

#include "Engine/Objects/SceneObject.h"

namespace Engine {

struct CanvasNode;

// Everything that shapes a canvas: rectangles, pictures, texts, groups, masks, layouts. Change its fields as you like:
// the canvas sees it before it draws.
class CanvasPart : public Component {
public:
    // A class that overrides these calls them too.
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Canvas;
    friend struct CanvasNode;

    virtual void Join(CanvasNode& node) = 0;
    // Since the last call.
    virtual bool TakeChange() = 0;
};

} // namespace Engine
