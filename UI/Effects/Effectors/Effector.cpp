/*
 * Turns the progress of a behaviour into a step for one effector: first the place within its span,
 * then the curve, then Apply.
 */
#include "UI/Effects/Effectors/Effector.h"

#include "Engine/Types/Types.h"
#include "UI/Effects/Math.h"

namespace Halvern::Effects {

void Effector::Process(const Engine::Curve& defaultCurve, float progress, EffectorStep step)
{
    if (!object)
        return;
    const EffectorData& settings = Settings();
    // With a span from 0.2 to 0.6, progress 0.4 lies halfway, so the curve is evaluated at 0.5.
    const float local = Math::TransformedLerp(settings.spanStart, settings.spanEnd, 0, 1, progress, true);
    step.t = (settings.overrideAnimationCurve ? settings.animationCurve : defaultCurve).Evaluate(local);
    Apply(step);
}

void DescribeEffector(Engine::Types& types)
{
    types.Add<EffectorData>("Halvern.Effects.EffectorData")
        .Field("spanStart", &EffectorData::spanStart)
        .Field("spanEnd", &EffectorData::spanEnd)
        .Field("overrideAnimationCurve", &EffectorData::overrideAnimationCurve)
        .Field("animationCurve", &EffectorData::animationCurve);
}

} // namespace Halvern::Effects
