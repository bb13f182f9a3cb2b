/*
 * Divides the effect's time into octaves and blends the object from the pose at one octave's start
 * to the pose at its end. Apply picks a random pose when the octave changes and keeps both ends in
 * origin and target between steps. The octaves can be passed in either direction, and the
 * outermost ends are the rest pose.
 */
#include "UI/Effects/Effectors/ShakeEffector.h"

#include "Engine/Base/Maths.h"
#include "Engine/Base/Random.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <utility>

namespace Halvern::Effects {
namespace {

// A good way off, and within -1 to 1.
float Jump(float from)
{
    const float distance = Engine::Random::Range(0.3f, 0.8f);
    const float sign = Engine::Random::Range(0, 2) == 0 ? -1 : 1;
    // Wraps around at the ends: 0.9 with a jump of +0.5 comes out at -0.6.
    return Engine::Repeat(from + distance * sign + 1, 2) - 1;
}

} // namespace

void ShakeEffector::Reset()
{
    currentOctave = -1;
    origin = target = {};
    if (!object)
        return;
    Move({});
    Turn({});
}

void ShakeEffector::Apply(EffectorStep step)
{
    if (step.t <= 0 || step.t >= 1 || data.octaveCount < 1)
        return Reset();
    const auto octaves = static_cast<float>(data.octaveCount);
    const int octave = std::min(static_cast<int>(step.t * octaves), data.octaveCount - 1);
    // With no octave before it, the position decides the direction: of 8 octaves, 0 to 4 count as
    // going on and 5 to 7 as going back.
    if (const int before = std::exchange(currentOctave, octave); before != octave) {
        // An effect that plays in reverse passes through the octaves from the last to the first.
        const bool goesOn = before < 0 ? octave < data.octaveCount / 2 + 1 : octave > before;
        const int end = goesOn ? octave + 1 : octave;
        const float share = static_cast<float>(octave) / octaves;
        const bool isRest = end == 0 || end == data.octaveCount;
        // The strength fades in the direction of play: octave 2 of 8 gives 0.75 forward, and
        // octave 6 gives 0.75 in reverse.
        const Pose next = isRest ? Pose() : RecalculateShake(step.isReversed ? share : 1 - share);
        // The end that was being approached becomes the one to leave from, so the motion carries
        // on from there.
        if (goesOn)
            origin = std::exchange(target, next);
        else
            target = std::exchange(origin, next);
    }
    const float along = step.t * octaves - static_cast<float>(octave);
    Move(Engine::Lerp(origin.position, target.position, along));
    Turn(Engine::Lerp(origin.rotation, target.rotation, along));
}

ShakeEffector::Pose ShakeEffector::RecalculateShake(float strength)
{
    lastPositionOnSphere = {Jump(lastPositionOnSphere.x), Jump(lastPositionOnSphere.y), Jump(lastPositionOnSphere.z)};
    rotationSign = -rotationSign;
    return {lastPositionOnSphere * data.positionAmplitude * strength,
        Engine::Quaternion::Euler(data.rotationAmplitude * (rotationSign * strength))};
}

void DescribeShakeEffector(Engine::Types& types)
{
    types.Add<ShakeEffectorData>("Halvern.Effects.ShakeEffectorData")
        .Base<EffectorData>()
        .Field("octaveCount", &ShakeEffectorData::octaveCount)
        .Field("positionAmplitude", &ShakeEffectorData::positionAmplitude)
        .Field("rotationAmplitude", &ShakeEffectorData::rotationAmplitude);
}

} // namespace Halvern::Effects
