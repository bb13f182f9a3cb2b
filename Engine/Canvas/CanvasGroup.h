#pragma once

#include "Engine/Canvas/CanvasPart.h"

namespace Engine {

// Rules for everything on its object and below it, together with the groups above.
class CanvasGroup final : public CanvasPart {
public:
    float opacity = 1;
    bool isInteractable = true; // Controls answer.
    bool blocksPointer = true;  // Cleared, the pointer finds what lies behind.

    // False when any group on the object or above it says so.
    static bool IsInteractable(const SceneObject& object);

private:
    void Join(CanvasNode& node) override;
    bool TakeChange() override;

    float seenOpacity = 1;
    bool seenBlocksPointer = true;
};

} // namespace Engine
