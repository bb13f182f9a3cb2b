#pragma once

#include "Engine/Base/Ref.h"
#include "Engine/Base/Vectors.h"
#include "Engine/Input/Input.h"

namespace Engine {

class SceneObject;

// What a mouse button or a finger does, from its press to its release.
struct PointerEvent {
    static constexpr int Mouse = -1;

    int id = Mouse; // Of the touch.
    MouseButton button = MouseButton::Left;
    Vector2 position; // Pixels of the screen from the lower left corner.
    Vector2 movement; // Since the last frame.
    Vector2 wheel;
    Vector2 pressPosition;
    double pressTime = 0;      // Real time.
    Ref<SceneObject> target;   // What lies under the pointer.
    Ref<SceneObject> dragged;  // What is being dragged.
    bool usesThreshold = true; // Cleared in the press, a drag begins with the first movement.
};

// Components answer these for the rectangles of a canvas, and for colliders in the world that no canvas covers. A call
// goes to the topmost object under the pointer or, if that has no component to answer, to the nearest of its parents
// that has one.

struct IPointerDown {
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};

// To the object that was pressed, wherever the pointer is by then.
struct IPointerUp {
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};

// A release over the object that was pressed.
struct IPointerClick {
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};

// Enter and exit are for canvases only. Every parent of an entered object is entered too.
struct IPointerEnter {
    virtual ~IPointerEnter() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};

struct IPointerExit {
    virtual ~IPointerExit() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};

// An object can be dragged when a component answers this. It gets all movements until the release. The press of
// another object ends when the drag begins.
struct IDrag {
    virtual ~IDrag() = default;
    virtual void OnDrag(PointerEvent& event) = 0;
};

struct IBeginDrag {
    virtual ~IBeginDrag() = default;
    virtual void OnBeginDrag(PointerEvent& event) = 0;
};

struct IEndDrag {
    virtual ~IEndDrag() = default;
    virtual void OnEndDrag(PointerEvent& event) = 0;
};

// To the object on which another one was let go, before the end of the drag.
struct IDrop {
    virtual ~IDrop() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};

struct IScroll {
    virtual ~IScroll() = default;
    virtual void OnScroll(PointerEvent& event) = 0;
};

// The object pressed last is the selected one, if a component on it or above it answers this.
struct ISelection {
    virtual ~ISelection() = default;
    virtual void OnSelected() = 0;
    virtual void OnDeselected() = 0;
};

// The return key, for the selected object.
struct ISubmit {
    virtual ~ISubmit() = default;
    virtual void OnSubmit() = 0;
};

// The escape key, for the selected object.
struct ICancel {
    virtual ~ICancel() = default;
    virtual void OnCancel() = 0;
};

} // namespace Engine
