#pragma once

#include "Engine/Base/Vectors.h"

namespace Engine {

class SceneObject;
struct Touch;

// Turns the mouse and touches into the calls of PointerEvents.h, and tells where they are.
class Pointer {
public:
    // Listens to the devices from now on. The first canvas does the same.
    static void Open();

    // Switched off, nothing hears of the mouse, of fingers or of the return and escape keys; presses are cancelled.
    static bool IsEnabled();
    static void SetEnabled(bool enabled);

    // The topmost object of any canvas that takes the pointer at this pixel of the screen.
    static SceneObject* ObjectAt(Vector2 screenPoint);
    // A finger is broader, see Graphic::fingerReach.
    static SceneObject* ObjectAt(const Touch& touch);
    // The mouse, or any finger on the screen, is over one.
    static bool IsOverInterface();
    // Pixels of this screen that a press may slip before it counts as a drag.
    static float DragThreshold();

    // Gets what the keyboard sends to the interface, see ISelection.
    static SceneObject* Selected();
    static void Select(SceneObject* object);
};

} // namespace Engine
