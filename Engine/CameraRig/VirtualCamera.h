#pragma once

#include "Engine/Objects/Component.h"
#include "Engine/Objects/SceneObject.h"

namespace Engine {

struct CameraView {
    Vector3 position;
    Quaternion rotation;
    float fieldOfView = 60; // Degrees from bottom to top.
};

// A place from which a camera may look. It draws nothing: a CameraBrain takes its real camera to the active virtual
// camera of highest priority, so that a view is chosen by switching objects on and off. This one stands where its
// object stands; others find their place by what they follow.
class VirtualCamera : public Component {
public:
    Ref<SceneObject> follow;
    Ref<SceneObject> lookAt;
    float fieldOfView = 60;
    int priority = 10;
    // Seconds in which most of a lag behind the followed object is made up. A leap is followed at once.
    float damping = 0.2f;

    // The highest priority, among equals the one that was switched on last. None when all are off.
    static VirtualCamera* Foremost();

    // As it wants to see in this frame.
    CameraView View();

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    // The followed point is damped already. Fresh: the camera was not shown in the last frame, or follows a leap.
    virtual void Place(CameraView& view, Vector3 followed, bool isFresh);

private:
    Vector3 followed;
    CameraView view; // In the last frame.
    int lastFrame = -1;
};

// Changes the view of the virtual camera on its object at the very end.
class CameraExtension : public Component {
public:
    virtual void Finish(CameraView& view) = 0;
};

} // namespace Engine
