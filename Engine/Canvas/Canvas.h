#pragma once

#include "Engine/Objects/SceneObject.h"
#include "Engine/Render/Overlay.h"

#include <cstdint>
#include <vector>

namespace Engine {

class CanvasPart;
class Graphic;
class LayoutRect;

// How the reference size meets a screen of another shape.
enum class CanvasFit {
    Match,  // Between the two widths and the two heights, see matchWidthOrHeight.
    Expand, // All of the reference size can be seen.
    Shrink, // Nothing beyond the reference size can be seen.
};

// Draws what lies below its object over the picture: children over their parents, later siblings over earlier ones. Its
// own rectangle is the whole screen, and its world is the screen: an object below it stands at its pixel, counted from
// the lower left corner. Not to be put below another canvas.
class Canvas final : public Component {
public:
    int order = 0; // Higher ones are on top; of equal ones, the one that was switched on later.
    Vector2 referenceSize{1920, 1080};
    CanvasFit fit = CanvasFit::Expand;
    float matchWidthOrHeight = 1; // 0: the reference width always fits, 1: the height does.
    bool takesPointer = true;

    // Pixels of the screen in one unit.
    float Scale() const { return scale; }
    // Lays out at once what has changed. The layout stage does the same.
    void Refresh();
    // The topmost object that takes the pointer at this pixel, or has it within the reach of a finger.
    SceneObject* ObjectAt(Vector2 screenPoint, bool isWithinReach = false);
    // What was drawn last.
    const OverlayList& Drawing() const { return drawing; }

    // The canvas that an object lies on, none when there is no active one.
    static Canvas* Of(const SceneObject& object) { return object.GetComponentInParents<Canvas>(); }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class CanvasRoom;

    struct Inherited {
        float opacity = 1;
        bool blocksPointer = true;
        Rect clip; // In pixels; no size while nothing clips.
        bool isClipped = false;
        bool isArranged = false; // A layout group has placed it.
    };
    struct Target {
        const Graphic* graphic = nullptr;
        const LayoutRect* rect = nullptr;
        Rect clip;
        bool isClipped = false;
    };

    void FitScreen();
    bool HasChanged();
    void Compose();
    void Visit(SceneObject& object, Inherited inherited);
    void Draw(Graphic& graphic, const LayoutRect& rect, const Inherited& inherited);

    float scale = 1;
    Vector2 screenSize;
    bool knowsTree = false;
    std::uint32_t drawnAtlas = 0;
    std::vector<CanvasPart*> parts;
    std::vector<Target> targets; // In the order of drawing.
    std::vector<Ref<LayoutRect>> resized;
    OverlayList drawing;
};

} // namespace Engine
