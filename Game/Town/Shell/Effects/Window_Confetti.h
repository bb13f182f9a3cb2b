#pragma once

#include "Game/Base/Names.h"

#include <vector>

namespace Engine {
class LayoutRect;
}

// Paper flakes that fall over a window: a dense burst at first, then one after another.
class Window_Confetti final : public Component {
public:
    // For so many seconds of real time. Does nothing while an earlier one goes on.
    void Show(float duration);

    void OnWake() override;
    void OnUpdate() override;
    void OnDisabled() override;

    Ref<SceneObject> pfConfetti; // A picture, anchored to the centre.
    std::vector<Color> colorArray;

private:
    struct Confetti {
        Ref<Engine::LayoutRect> rect;
        Vector2 initSizeDelta;
        Vector2 moveAmount; // Units of the canvas a second, before the multiplier.
        float eulerSpeed = 0;
        float moveSpeedMultiplier = 1;
        bool used = false;
    };
    void Spawn(Vector2 area);
    static void Move(Confetti& flake, float lowest);

    std::vector<Confetti> pool;
    float spawnTimer = 0;
    float currentMoveSpeedMultiplier = 0;
    double emissionEnd = 0; // Real time.
};
