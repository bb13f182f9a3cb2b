/*
 * Turns an object between two sets of Euler angles by way of rotations in between, which are
 * computed on the first step after a Reset, so changed data counts only from then.
 */
#include "UI/Effects/Effectors/RotateEffector.h"

#include "Engine/Base/Maths.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>

namespace Halvern::Effects {

void RotateEffector::Recache()
{
    constexpr float shortestPiece = 80;
    const Engine::Vector3 turn = data.targetRotation - data.startRotation;
    const float degrees = std::max({std::abs(turn.x), std::abs(turn.y), std::abs(turn.z)});
    // A turn of 200 degrees makes 2 pieces of 100, while one of 159 stays whole. No piece reaches
    // 160 degrees on an axis.
    const float pieces = std::max(std::floor(degrees / shortestPiece), 1.0f);
    for (float piece = 0; piece <= pieces; piece++)
        controlPoints.push_back(Engine::Quaternion::Euler(data.startRotation + turn * (piece / pieces)));
}

void RotateEffector::Apply(EffectorStep step)
{
    if (controlPoints.empty())
        Recache();
    const std::size_t pieces = controlPoints.size() - 1;
    const float along = Engine::Clamp01(step.Share()) * static_cast<float>(pieces);
    // At the full share this stays on the last piece and blends it to its end, in place of reading
    // past the last point.
    const std::size_t piece = std::min(static_cast<std::size_t>(along), pieces - 1);
    Turn(Engine::Lerp(controlPoints[piece], controlPoints[piece + 1], along - static_cast<float>(piece)));
}

void DescribeRotateEffector(Engine::Types& types)
{
    types.Add<RotateEffectorData>("Halvern.Effects.RotateEffectorData")
        .Base<EffectorData>()
        .Field("startRotation", &RotateEffectorData::startRotation)
        .Field("targetRotation", &RotateEffectorData::targetRotation);
}

} // namespace Halvern::Effects
