#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Objects/SceneObject.h"

#include <vector>

namespace Engine {

class Canvas;
class CanvasGroup;
class ClipMask;
class Graphic;
class LayoutGroup;
class LayoutRect;

// The parts of one object.
struct CanvasNode {
    LayoutRect* rect = nullptr;
    Graphic* graphic = nullptr;
    CanvasGroup* group = nullptr;
    ClipMask* mask = nullptr;
    LayoutGroup* layout = nullptr;

    explicit CanvasNode(const SceneObject& object);
};

// All canvases of the world.
class CanvasRoom {
public:
    static CanvasRoom& Current();
    CanvasRoom();

    void Add(Canvas& canvas);
    void Remove(Canvas& canvas);
    // Parts came or went: what the canvases know of their trees no longer holds.
    void ForgetTrees();
    // The lowest first. A copy: laying out calls handlers, which may switch canvases on and off.
    std::vector<Ref<Canvas>> Sorted();

    // The glyph atlas has started anew; raised before the frame is drawn.
    Event<> atlasRenewed;

private:
    void Draw();

    std::vector<Canvas*> canvases;
    std::uint32_t seenAtlas = 0;
    Subscription layingOut;
    Subscription watchingParents;
};

} // namespace Engine
