#pragma once

#include "Engine/Canvas/CanvasPart.h"

#include <array>
#include <optional>

namespace Engine {

struct JsonValue;

// The rectangle of an object on a canvas, held by anchors in its parent's rectangle. Lengths are in units of the
// canvas, x to the right and y up. The object stands at the pivot; its z rotation and scale turn and stretch what lies
// below. A position that is given to the object wins, and the anchored position follows it; before the first wake,
// (0, 0) counts as none.
//
// Scene files write it short, as the member "rect" of the object:
//
//     [420, 80]                          width and height, in the middle of the parent
//     ["UpperLeft", 48, -48, 420, 36]    an Alignment for anchors and pivot; x, y, width, height
//     ["Top", 0, -20, -40, 90]           the same along an edge (Top, Bottom, Left, Right) or through the middle (Row,
//                                        Column); the length along it is added to the parent's
//     "Fill", ["Fill", 8], ["Fill", 8, 4, 8, 4]    the parent less a margin: all round, or left, bottom, right, top
class LayoutRect final : public CanvasPart {
public:
    // Points of the parent's rectangle, (0, 0) its lower left and (1, 1) its upper right corner. Where they lie apart,
    // the rectangle stretches with its parent.
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    // The anchored position and the size delta stay.
    void SetAnchors(Vector2 minimum, Vector2 maximum);
    void SetAnchors(Vector2 both) { SetAnchors(both, both); }
    // The point of this rectangle that it is placed by and turns about, 0 to 1.
    Vector2 Pivot() const { return pivot; }
    void SetPivot(Vector2 value);

    // Of the pivot, from the point that lies between the anchors as the pivot lies in this rectangle.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 value);
    // The size without what the anchors give.
    Vector2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vector2 value);
    // Of the lower left corner from the first anchor, and of the upper right corner from the second.
    Vector2 OffsetMin() const { return AnchoredPosition() - pivot * sizeDelta; }
    Vector2 OffsetMax() const { return AnchoredPosition() + (Vector2::One() - pivot) * sizeDelta; }
    void SetOffsets(Vector2 minimum, Vector2 maximum);
    // Over the whole parent.
    void Fill();

    Vector2 Size() const;
    // Whatever the anchors are.
    void SetSize(Vector2 value);
    // Its size has changed, whatever the reason; also when it is laid out for the first time. Before it is drawn.
    Event<>& Resized() { return resized; }
    // In its own space, where the pivot is (0, 0).
    Rect Rectangle() const;
    // A point of the screen (pixels from the lower left corner) in its own space.
    Vector2 ToLocalPoint(Vector2 screenPoint) const;
    // Or lies so many units beside it at most.
    bool Contains(Vector2 screenPoint, float margin = 0) const;
    // Given this width at most: of its layout group, else of its picture or text.
    Vector2 PreferredSize(float width) const;

    // Takes over the preferred width or height of its content.
    bool fitsWidth = false;
    bool fitsHeight = false;
    // A layout group leaves it where it is.
    bool ignoresLayout = false;

    void OnWake() override;

private:
    friend class Canvas;
    friend class LayoutGroup;
    friend void DescribeLayoutRect(class Types&);

    static bool ReadShort(Component& component, const JsonValue& value);
    void Join(CanvasNode& node) override;
    bool TakeChange() override;
    LayoutRect* ParentRect() const;
    Vector2 AnchorPoint() const;
    // After a change of this rectangle, or of its parent's.
    void Place();
    void Fit();
    // Puts it there, in the parent's space; its anchors go to the parent's lower left corner. While the place is
    // the same as last time, the object stays where an effect has moved it.
    void PutAt(const Rect& place);

    Vector2 anchorMin{0.5f, 0.5f};
    Vector2 anchorMax{0.5f, 0.5f};
    Vector2 pivot{0.5f, 0.5f};
    mutable Vector2 anchoredPosition;
    Vector2 sizeDelta{100, 100};
    mutable Vector2 placed; // Where the object was put last; it may have been moved since.
    std::optional<Rect> arrangedAt;
    Ref<SceneObject> arrangedIn;
    bool isChanged = false;
    std::uint32_t seenPose = 0;
    Vector2 seenSize;
    std::array<bool, 3> seenRules{};
    Event<> resized;
};

} // namespace Engine
