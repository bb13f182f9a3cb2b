#pragma once

#include "Game/Base/Names.h"

#include <vector>

class CameraFollow;

// Beside the CameraFollow of the vehicle's camera: what stands before the vehicle and is too slim to stop the camera,
// such as the crown of a tree or a mast, becomes a shade of itself.
class SeeThrough final : public Component {
public:
    static constexpr int CallOrder = 110; // After the camera has moved.

    void OnWake() override;
    void OnLateUpdate() override;
    void OnDisabled() override;

private:
    struct Shade {
        Ref<MeshRenderer> thing;
        std::vector<Ref<Material>> materials; // Its usual ones.
    };
    std::vector<MeshRenderer*> FindHindrances() const;
    static Shade Begin(MeshRenderer& thing);
    static void End(const Shade& shade);

    Ref<CameraFollow> chase;
    std::vector<Shade> shades;
};
