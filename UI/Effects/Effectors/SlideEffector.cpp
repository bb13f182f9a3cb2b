/*
 * Moves an object between its rest position and a point away from it, which is either a fixed
 * offset or the place just outside the canvas. Apply works out how much of that way is left and
 * passes it on as an offset, so the rest position itself is not changed. The way off the screen is
 * measured anew at each step, and so follows a canvas that changes its size.
 */
#include "UI/Effects/Effectors/SlideEffector.h"

#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <iterator>

using Engine::Vector2;
using Engine::Vector3;

namespace Halvern::Effects {
namespace {

// Along one axis: from the middle of the object to where it touches the canvas's edge from outside.
float WayOut(float direction, float middle, float size, float canvasMiddle, float canvasSize)
{
    // A canvas 1920 wide around 0 and an object 200 wide with its middle at 50 give 1010 to the
    // right: the middle lands at 1060, the near edge at 960.
    return direction == 0 ? 0 : canvasMiddle + (direction * canvasSize + std::copysign(size, direction)) / 2 - middle;
}

} // namespace

Vector3 SlideEffectorData::ReflectedDirection() const
{
    // In the order of the enumerators, since the value serves as the index. Custom lies past the
    // end and so takes the vector from the data.
    constexpr Vector3 directions[] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}};
    const auto index = static_cast<std::size_t>(direction);
    return index < std::size(directions) ? directions[index] : customDirectionVector.Normalized();
}

void SlideEffector::Reset()
{
    if (object)
        Apply({});
}

void SlideEffector::Apply(EffectorStep step)
{
    const float away = step.isTransition || data.offScreen ? 1 - step.Share() : step.Share();
    Move((data.offScreen ? WayOffScreen() : data.offset) * away);
}

Vector3 SlideEffector::WayOffScreen()
{
    const auto* rect = object->GetComponent<Engine::LayoutRect>();
    const Engine::SceneObject* parent = object->Parent();
    const auto* canvas = parent ? parent->GetComponentInParents<Engine::Canvas>(true) : nullptr;
    const auto* canvasRect = canvas ? canvas->Object().GetComponent<Engine::LayoutRect>() : nullptr;
    const Vector3 direction = data.ReflectedDirection();
    // Dividing by the longer part makes the main axis count in full: a normalized diagonal of
    // about (0.71, 0.71) becomes (1, 1) and clears both edges.
    const float longest = std::max(std::abs(direction.x), std::abs(direction.y));
    if (!rect || !canvasRect || longest == 0)
        return {};

    const Vector2 half = canvasRect->Size() / 2;
    const Vector3 canvasMiddle = parent->ToLocal(canvas->Object().Position());
    // Half the size is taken through the world into the parent's space, so that scales between
    // canvas and parent are accounted for.
    const Vector3 canvasSize = (parent->ToLocal(canvas->Object().ToWorld({half.x, half.y, 0})) - canvasMiddle) * 2;
    const Engine::Rect own = rect->Rectangle();
    // What the effectors have already added is taken off again; otherwise each step would measure
    // from the place where the last one left the object.
    const Vector3 rest = object->LocalPosition() - Transform().Displacement();
    return {WayOut(direction.x / longest, rest.x + own.Center().x, own.width, canvasMiddle.x, canvasSize.x),
        WayOut(direction.y / longest, rest.y + own.Center().y, own.height, canvasMiddle.y, canvasSize.y), 0};
}

void DescribeSlideEffector(Engine::Types& types)
{
    using enum SlideDirection;
    types.AddEnumeration<SlideDirection>("Halvern.Effects.SlideDirection",
        {{"Top", Top}, {"TopRight", TopRight}, {"Right", Right}, {"BottomRight", BottomRight}, {"Bottom", Bottom},
            {"BottomLeft", BottomLeft}, {"Left", Left}, {"TopLeft", TopLeft}, {"Custom", Custom}});
    types.Add<SlideEffectorData>("Halvern.Effects.SlideEffectorData")
        .Base<EffectorData>()
        .Field("offset", &SlideEffectorData::offset)
        .Field("offScreen", &SlideEffectorData::offScreen)
        .Field("direction", &SlideEffectorData::direction)
        .Field("customDirectionVector", &SlideEffectorData::customDirectionVector);
}

} // namespace Halvern::Effects
