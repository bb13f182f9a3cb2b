#pragma once

#include "Game/Base/Names.h"

namespace Engine {
class FreeLookCamera;
}

// Turns the free-look camera on its object with the mouse, but for while a menu or a wheel needs the mouse.
class TPCameraController final : public Component {
public:
    // Half way up, looking north. Does nothing in a scene without such a camera.
    static void ResetAxis();
    // Frees and shows the cursor, whatever the value: the kit's menus have no other way to be clicked.
    static void LockCursor(bool value);

    void OnWake() override;
    void OnUpdate() override;

    float _mouseSensitivity = 0.9f; // Degrees to the side for each pixel.

private:
    static inline Ref<Engine::FreeLookCamera> freeLook;
};
