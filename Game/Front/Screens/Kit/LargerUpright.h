#pragma once

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Game/Base/Names.h"

// For what lies over the running game. The width of an upright screen decides how small all is; there its rectangle
// grows, margins and all, to the size of thumbs. One that stretches still fills the same room.
class LargerUpright final : public Component {
public:
    float factor = 1.4f;
    Vector2 offset; // Units of its parent that it moves there, to make room.

    void OnWake() override;

private:
    void Fit();

    Ref<LayoutRect> rect;
    Ref<LayoutRect> room; // Its parent's.
    Vector2 place;        // As authored, like the size.
    Vector2 size;
    Vector3 ownScale;
};
