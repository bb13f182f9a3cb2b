/*
 * Keeps the switched-on virtual cameras in a list that belongs to the current world, and works out
 * a camera's view on request. View starts from the object's pose, lets Place move it by the damped
 * followed point, then turns it to lookAt and hands it to the extensions.
 */
#include "Engine/CameraRig/VirtualCamera.h"

#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace Engine {
namespace {

constexpr float LeapMetres = 5;

struct ActiveCameras {
    std::vector<VirtualCamera*> cameras; // In the order of switching on.
};

std::vector<VirtualCamera*>& Active()
{
    return World::Current().Room<ActiveCameras>().cameras;
}

} // namespace

VirtualCamera* VirtualCamera::Foremost()
{
    VirtualCamera* foremost = nullptr;
    for (VirtualCamera* camera : Active()) {
        // The list grows at its end, so on equal priority the later entry wins.
        if (!foremost || camera->priority >= foremost->priority)
            foremost = camera;
    }
    return foremost;
}

void VirtualCamera::OnEnabled()
{
    Active().push_back(this);
}

void VirtualCamera::OnDisabled()
{
    std::erase(Active(), this);
}

CameraView VirtualCamera::View()
{
    if (lastFrame == Clock::FrameCount())
        return view; // To another real camera.
    // A camera that was not asked in the frame before counts as not shown, and so starts without
    // lag.
    const bool wasShown = std::exchange(lastFrame, Clock::FrameCount()) == Clock::FrameCount() - 1;
    view = {Object().Position(), Object().Rotation(), fieldOfView};
    if (follow) {
        const Vector3 target = follow->Position();
        const bool isFresh = !wasShown || Distance(target, followed) > LeapMetres;
        // After damping seconds exp(-3) of the lag is left, about 5 percent, whatever the frame
        // rate.
        if (isFresh || damping <= 0)
            followed = target;
        else
            followed = Lerp(target, followed, std::exp(-3 * Clock::FrameTime() / damping));
        Place(view, followed, isFresh);
    }
    // Has to follow Place, which settles the position that the direction starts from.
    if (lookAt && lookAt->Position() != view.position)
        view.rotation = Quaternion::LookRotation(lookAt->Position() - view.position);
    for (const auto& component : Object().Components()) {
        if (auto* extension = dynamic_cast<CameraExtension*>(component.get()); extension && extension->IsEnabled())
            extension->Finish(view);
    }
    return view;
}

void VirtualCamera::Place(CameraView&, Vector3, bool) { }

void DescribeVirtualCamera(Types& types)
{
    types.Add<VirtualCamera>("VirtualCamera")
        .Base<Component>()
        .Field("follow", &VirtualCamera::follow)
        .Field("lookAt", &VirtualCamera::lookAt)
        .Field("fieldOfView", &VirtualCamera::fieldOfView)
        .Field("priority", &VirtualCamera::priority)
        .Field("damping", &VirtualCamera::damping);
}

} // namespace Engine
