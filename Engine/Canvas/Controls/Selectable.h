#pragma once

#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Engine/Objects/SceneEvent.h"

namespace Engine {

// Whether a change made by code is told to those who listen.
enum class Notify { Yes, No };

// What the controls share: they can be switched off, and show by a tint what the pointer does with them.
class Selectable : public Component,
                   public IPointerDown,
                   public IPointerUp,
                   public IPointerEnter,
                   public IPointerExit,
                   public ISelection {
public:
    bool isInteractable = true;
    Ref<Graphic> tinted; // None: the one on this object.
    Color highlightedTint{0.93f, 0.93f, 0.93f, 1};
    Color pressedTint{0.75f, 0.75f, 0.75f, 1};
    Color disabledTint{0.75f, 0.75f, 0.75f, 0.5f};
    float fadeSeconds = 0.1f; // Of real time.

    // Also asks the groups above.
    bool IsInteractable() const;
    bool IsSelected() const { return isSelected; }

    // A class that overrides these calls them too.
    void OnWake() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnSelected() override { isSelected = true; }
    void OnDeselected() override { isSelected = false; }

protected:
    // Looks pressed for a moment, as after a key.
    void ShowPress();

private:
    double pressShownUntil = 0;
    int pointersOver = 0;
    bool isPressed = false;
    bool isSelected = false;
};

} // namespace Engine
