/*
 * Keeps each effector's contribution under its id and rebuilds the object's pose from the rest
 * pose and all of them, so nothing piles up from frame to frame. The setters only store a value
 * and mark its channel dirty; ApplyTransform writes the dirty channels and clears the marks.
 * Before that, OnLateUpdate looks for a move that came from elsewhere and takes it as the new rest
 * position. Rotation and scale have no such check.
 */
#include "UI/Effects/TransformationsController.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

using Engine::Quaternion;
using Engine::Vector3;

namespace Halvern::Effects {

template<class Value>
void TransformationsController::Contributions<Value>::Set(int id, const Value& value)
{
    // An id that is known keeps its place in the list. For rotations the order matters, since they
    // are multiplied one after another.
    const auto found = std::ranges::find(byId, id, &std::pair<int, Value>::first);
    if (found == byId.end())
        byId.emplace_back(id, value);
    else
        found->second = value;
    isDirty = true;
}

template<class Value>
void TransformationsController::Contributions<Value>::Remove(int id)
{
    // Removing an id without an entry must not clear a mark that is still waiting, hence the |=.
    isDirty |= std::erase_if(byId, [id](const auto& entry) { return entry.first == id; }) > 0;
}

TransformationsController& TransformationsController::Of(Engine::SceneObject& object)
{
    auto* controller = object.GetComponent<TransformationsController>();
    if (!controller)
        controller = &object.AddComponent<TransformationsController>();
    // Also one that came with the copy of an object.
    if (controller->lastId == 0)
        controller->FullRecache();
    return *controller;
}

void TransformationsController::Unregister(int id)
{
    positions.Remove(id);
    rotations.Remove(id);
    scales.Remove(id);
}

void TransformationsController::UpdatePosition(int id, Vector3 offset)
{
    positions.Set(id, offset);
}

void TransformationsController::UpdateRotation(int id, const Quaternion& turn)
{
    rotations.Set(id, turn);
}

void TransformationsController::UpdateRelativeScale(int id, Vector3 factor)
{
    scales.Set(id, factor);
}

void TransformationsController::SetAbsoluteScale(Vector3 scale)
{
    absoluteScale = scale;
    // The absolute scale is the base that the factors multiply, so it shares their mark.
    scales.isDirty = true;
}

void TransformationsController::FullRecache()
{
    defaultLocalPosition = lastAssignedPosition = LocalPosition();
    defaultRotation = Object().LocalRotation();
    defaultScale = Object().LocalScale();
}

void TransformationsController::Reparent(Engine::SceneObject* newParent)
{
    // The effectors' part is taken off before the parent changes. Otherwise FullRecache would read
    // the displaced pose as the rest pose, and the contributions would be added a second time.
    SetLocalPosition(defaultLocalPosition);
    Object().SetLocalRotation(defaultRotation);
    Object().SetLocalScale(defaultScale);
    Object().SetParent(newParent);
    FullRecache();
    positions.isDirty = rotations.isDirty = scales.isDirty = true;
    ApplyTransform();
}

Vector3 TransformationsController::Displacement() const
{
    // After a move from elsewhere the present place is about to become the rest position, so
    // nothing counts as displacement.
    return WasMoved() ? Vector3() : lastAssignedPosition - defaultLocalPosition;
}

bool TransformationsController::WasMoved() const
{
    // Smaller differences on an axis, such as those from rounding, do not shift the rest position.
    constexpr float leastMove = 0.05f;
    const Vector3 moved = LocalPosition() - lastAssignedPosition;
    return std::max({std::abs(moved.x), std::abs(moved.y), std::abs(moved.z)}) >= leastMove;
}

void TransformationsController::OnLateUpdate()
{
    // The mark matters when the last contribution has just been removed: the rest position still
    // has to be written back, and a move from elsewhere respected.
    if (!positions.byId.empty() || positions.isDirty) {
        if (WasMoved())
            defaultLocalPosition = lastAssignedPosition = LocalPosition();
    }
    ApplyTransform();
}

void TransformationsController::ApplyTransform()
{
    if (std::exchange(positions.isDirty, false)) {
        // A rest position of (100, 0) with offsets (10, 0) and (0, 5) gives (110, 5), whatever was
        // written in the frame before.
        Vector3 position = defaultLocalPosition;
        for (const auto& [id, offset] : positions.byId)
            position += offset;
        SetLocalPosition(position);
        // Read back rather than copied, since WasMoved compares it with what LocalPosition
        // returns.
        lastAssignedPosition = LocalPosition();
    }
    if (std::exchange(scales.isDirty, false)) {
        Vector3 scale = absoluteScale.value_or(defaultScale);
        for (const auto& [id, factor] : scales.byId)
            scale = scale * factor;
        Object().SetLocalScale(scale);
    }
    if (std::exchange(rotations.isDirty, false)) {
        Quaternion rotation = defaultRotation;
        for (const auto& [id, turn] : rotations.byId)
            rotation = rotation * turn;
        Object().SetLocalRotation(rotation);
    }
}

Vector3 TransformationsController::LocalPosition() const
{
    const Vector3 position = Object().LocalPosition();
    const auto* rect = Object().GetComponent<Engine::LayoutRect>();
    return rect ? Vector3{rect->AnchoredPosition().x, rect->AnchoredPosition().y, position.z} : position;
}

void TransformationsController::SetLocalPosition(Vector3 value)
{
    auto* rect = Object().GetComponent<Engine::LayoutRect>();
    if (!rect)
        return Object().SetLocalPosition(value);
    rect->SetAnchoredPosition({value.x, value.y});
    // Placing the rect sets x and y, so these are read afresh and only the depth is replaced.
    if (const Vector3 placed = Object().LocalPosition(); placed.z != value.z)
        Object().SetLocalPosition({placed.x, placed.y, value.z});
}

void DescribeTransformationsController(Engine::Types& types)
{
    types.Add<TransformationsController>("Halvern.Effects.TransformationsController").Base<Engine::Component>();
}

} // namespace Halvern::Effects
