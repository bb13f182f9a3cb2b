#pragma once

#include "UI/Effects/Effectors/Effector.h"
#include "UI/Effects/TransformationsController.h"

namespace Halvern::Effects {

// Moves, turns or scales through the object's TransformationsController, so that several can at once.
class TransformEffector : public Effector {
public:
    ~TransformEffector() override
    {
        if (controller)
            controller->Unregister(transformationId);
    }

protected:
    // Only while the object lives. The id is valid afterwards.
    TransformationsController& Transform()
    {
        if (!controller) {
            controller = TransformationsController::Of(*object);
            transformationId = controller->Register();
        }
        return *controller;
    }
    void Move(Engine::Vector3 offset) { Transform().UpdatePosition(transformationId, offset); }
    void Turn(const Engine::Quaternion& turn) { Transform().UpdateRotation(transformationId, turn); }
    void Scale(Engine::Vector3 factor) { Transform().UpdateRelativeScale(transformationId, factor); }

private:
    Engine::Ref<TransformationsController> controller;
    int transformationId = 0;
};

} // namespace Halvern::Effects
