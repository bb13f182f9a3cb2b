#pragma once

#include "Game/Base/Names.h"

#include <vector>

// A button in the world: presses of the mouse or a finger on the collider of its object.
class ColliderButton final : public Component {
public:
    void OnWake() override { ShowPress(false); }
    void OnUpdate() override;
    void OnDisabled() override;

    bool useEventSystem = false;                 // Hears no press on a part of the interface that covers it.
    float maxTimeToClick = 0.5f;                 // Seconds. A longer press is followed by no release; 0: any.
    std::vector<Ref<SceneObject>> onDownObjects; // Shown while it is held.
    SceneEvent<> OnButtonDown;
    SceneEvent<> OnButtonUp;         // Wherever the pointer is by then.
    SceneEvent<> OnButtonUpAsButton; // Still over the collider.

private:
    bool IsUnderPointer() const;
    void Release();
    void ShowPress(bool isShown) const;

    bool isHeld = false;
    double clickTime = 0;
};
