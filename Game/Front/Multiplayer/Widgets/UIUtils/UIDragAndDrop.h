#pragma once

#include "Engine/Canvas/Controls/Button.h"
#include "Engine/Canvas/PointerEvents.h"
#include "Game/Base/Names.h"

namespace SaltmireStudio::UIUtils {

// A slot whose content can be dragged to another. Its number is the name of its object, -1 when that is no number.
class UIDragAndDrop final : public Component,
                            public Engine::IBeginDrag,
                            public Engine::IDrag,
                            public Engine::IEndDrag,
                            public Engine::IDrop {
public:
    // Let go outside the interface: the slot.
    static Event<int>& OnDragAndClearAction();
    // Let go on another slot: from where, to where.
    static Event<int, int>& OnDragAndDropAction();

    MouseButton _button = MouseButton::Left;
    // Follows the pointer, which it must not block. Its first picture shows the icon.
    Ref<SceneObject> dragTemplate;
    Ref<Picture> icon; // May be none.
    bool draggable = true;

    void OnWake() override;
    void OnDisabled() override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnDrop(PointerEvent& event) override;

private:
    int Number() const;
    // Leaves the slot as it was before the drag.
    void LetGo();

    Ref<Engine::Button> _uIButton;
    Ref<SceneObject> _currentGO;
    bool draggedToSlot = false;
};

} // namespace SaltmireStudio::UIUtils
