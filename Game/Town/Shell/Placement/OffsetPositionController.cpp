/*
 * Copies the target's world coordinates on the chosen axes in each late update and keeps its own
 * on the others. No distance to the target is added.
 */
#include "Game/Town/Shell/Placement/OffsetPositionController.h"

#include "Engine/Types/Types.h"

void OffsetPositionController::OnLateUpdate()
{
    if (!targetTransform)
        return;
    const Vector3 goal = targetTransform->Position();
    const Vector3 own = Object().Position();
    // With the default axes, own (1, 2, 3) and target (7, 8, 9) give (7, 2, 9).
    Object().SetPosition({followX ? goal.x : own.x, followY ? goal.y : own.y, followZ ? goal.z : own.z});
}

void DescribeOffsetPositionController(Engine::Types& types)
{
    types.Add<OffsetPositionController>("OffsetPositionController")
        .Base<Component>()
        .Field("targetTransform", &OffsetPositionController::targetTransform)
        .Field("followX", &OffsetPositionController::followX)
        .Field("followY", &OffsetPositionController::followY)
        .Field("followZ", &OffsetPositionController::followZ);
}
