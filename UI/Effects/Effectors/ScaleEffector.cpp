/*
 * Blends between two scales and hands the result to the object's controller, either as a factor
 * that is multiplied with those of other effectors or as a new base scale.
 */
#include "UI/Effects/Effectors/ScaleEffector.h"

#include "Engine/Types/Types.h"

namespace Halvern::Effects {

void ScaleEffector::Reset()
{
    if (object)
        Apply({});
}

void ScaleEffector::Apply(EffectorStep step)
{
    // From 2 to 4, a share of 0.25 gives 2.5. The share is not clamped here.
    const Engine::Vector3 scale = data.ReflectedFrom() + (data.ReflectedTo() - data.ReflectedFrom()) * step.Share();
    if (data.useRelativeScale)
        Scale(scale);
    else
        Transform().SetAbsoluteScale(scale);
}

void DescribeScaleEffector(Engine::Types& types)
{
    types.Add<ScaleEffectorData>("Halvern.Effects.ScaleEffectorData")
        .Base<EffectorData>()
        .Field("useRelativeScale", &ScaleEffectorData::useRelativeScale)
        .Field("useUnifiedScale", &ScaleEffectorData::useUnifiedScale)
        .Field("unifiedFrom", &ScaleEffectorData::unifiedFrom)
        .Field("unifiedTo", &ScaleEffectorData::unifiedTo)
        .Field("customFrom", &ScaleEffectorData::customFrom)
        .Field("customTo", &ScaleEffectorData::customTo);
}

} // namespace Halvern::Effects
