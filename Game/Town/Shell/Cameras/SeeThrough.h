#pragma once

#include "Game/Base/Names.h"

#include <vector>

class CameraFollow;

// On a camera: what stands before the player or his vehicle and is too slim to stop the camera, such as the crown of a
// tree or a mast, becomes a shade of itself; so does a post beside him that is right before the lens.
class SeeThrough final : public Component {
public:
    static constexpr int CallOrder = 110; // After the camera has moved.

    void OnWake() override;
    void OnLateUpdate() override;
    void OnDisabled() override;

    Ref<SceneObject> target; // None: that of the CameraFollow beside it.
    float halfWidth = 1.3f;  // Metres of the target to either side that are to be seen.

private:
    struct Shade {
        Ref<MeshRenderer> thing;
        std::vector<Ref<Material>> materials; // Its usual ones.
    };
    std::vector<MeshRenderer*> FindHindrances(const SceneObject& seen) const;
    static Shade Begin(MeshRenderer& thing);
    static void End(const Shade& shade);

    Ref<CameraFollow> chase;
    std::vector<Shade> shades;
};
