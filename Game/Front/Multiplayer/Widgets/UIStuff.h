#pragma once

#include "Game/Base/Names.h"

#include <functional>

// Changes of the kit's screens over some seconds. Each ends the tweens that run on the same object, and tells nobody.
class UIStuff {
public:
    // Cleared, every change is made at once.
    static bool& useTween();

    static void ModifyAlpha(
        Picture& targetImage, float from, float to, float tweenTime, std::function<void()> onComplete = {});
    static void ModifyColor(Picture& targetImage, Color from, Color to, float tweenTime);
    static void ModifyLocalScale(SceneObject& targetTransform, float from, float to, float tweenTime);
    // Clockwise.
    static void ModifyLocalEulerAnglesZ(SceneObject& targetTransform, float from, float to, float tweenTime);
    static void ModifyAnchoredPosX(LayoutRect& targetTransform, float from, float to, float tweenTime);
};
