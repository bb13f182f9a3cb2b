#pragma once

#include "Engine/CameraRig/VirtualCamera.h"

namespace Engine {

// Takes the real camera on its object to the foremost virtual camera, after the late updates that move what the cameras
// follow. To the first one it cuts, to every further one it glides. While no virtual camera is active it leaves the
// camera alone.
class CameraBrain final : public Component {
public:
    static constexpr int CallOrder = 1000;

    float blendSeconds = 0.6f;

    // To the next camera it glides from this view.
    void ComeFrom(const CameraView& view);

    void OnDisabled() override { isShowing = false; }
    void OnLateUpdate() override;

private:
    struct Difference {
        Vector3 position;
        Vector3 angles;
        float fieldOfView = 0;
    };

    Ref<VirtualCamera> shown;
    bool isShowing = false; // In the last frame.
    CameraView last;
    Difference difference; // To the view from which it glides away.
    float blendLeft = 0;
};

} // namespace Engine
