/*
 * Each late update asks the foremost virtual camera for its view and writes pose and field of view
 * to the object it sits on. When another camera becomes foremost, the gap between the last view
 * and the new one is stored, then added to the new view with a shrinking weight. So a glide still
 * ends exactly on a camera that moves meanwhile.
 */
#include "Engine/CameraRig/CameraBrain.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace Engine {

// With no camera shown but isShowing true, the next update takes the gliding branch instead of the
// cut.
void CameraBrain::ComeFrom(const CameraView& view)
{
    last = view;
    shown = nullptr;
    isShowing = true;
}

void CameraBrain::OnLateUpdate()
{
    VirtualCamera* camera = VirtualCamera::Foremost();
    const bool wasShowing = std::exchange(isShowing, camera != nullptr);
    if (!camera)
        return;
    CameraView view = camera->View();
    const Vector3 angles = view.rotation.EulerAngles();
    if (!wasShowing) {
        blendLeft = 0;
    } else if (shown != camera) {
        const Vector3 lastAngles = last.rotation.EulerAngles();
        blendLeft = blendSeconds;
        difference = {last.position - view.position,
            {DeltaAngle(angles.x, lastAngles.x), DeltaAngle(angles.y, lastAngles.y),
                DeltaAngle(angles.z, lastAngles.z)},
            last.fieldOfView - view.fieldOfView};
    }
    shown = camera;
    blendLeft -= Clock::FrameTime();
    if (blendLeft > 0) {
        const float part = blendLeft / blendSeconds;
        // Eased at both ends: with a quarter of the time left the weight is 0.0625 * 2.5, about
        // 0.16.
        const float weight = part * part * (3 - 2 * part);
        view.position += difference.position * weight;
        view.rotation = Quaternion::Euler(angles + difference.angles * weight); // By angles, so that it never rolls.
        view.fieldOfView += difference.fieldOfView * weight;
    }
    last = view;
    Object().SetPose(view.position, view.rotation);
    if (auto* real = Object().GetComponent<Camera>())
        real->fieldOfView = view.fieldOfView;
}

void DescribeCameraBrain(Types& types)
{
    types.Add<CameraBrain>("CameraBrain").Base<Component>().Field("blendSeconds", &CameraBrain::blendSeconds);
}

} // namespace Engine
