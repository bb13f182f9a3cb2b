/*
 * Fades an object between two authored alphas, through a renderer that is looked up at the first
 * use and then kept.
 */
#include "UI/Effects/Effectors/AlphaEffector.h"

#include "Core/Logging/Log.h"
#include "Engine/Base/Maths.h"
#include "Engine/Types/Types.h"

#include <utility>

namespace Halvern::Effects {

RenderInfo* AlphaEffector::Renderer()
{
    // The flag is set even when the lookup fails, so the error is logged once.
    if (object && !std::exchange(isResolved, true)) {
        renderer = RenderInfo::Of(*object);
        if (!renderer)
            Log::Error("Can't find matching renderer in this effect's object!");
    }
    return renderer.get();
}

void AlphaEffector::Apply(EffectorStep step)
{
    // From 1 to 0, a share of 0.25 gives alpha 0.75.
    if (Renderer())
        renderer->SetAlpha(Engine::Lerp(data.startAlpha, data.endAlpha, step.Share()));
}

void DescribeAlphaEffector(Engine::Types& types)
{
    types.Add<AlphaEffectorData>("Halvern.Effects.AlphaEffectorData")
        .Base<EffectorData>()
        .Field("startAlpha", &AlphaEffectorData::startAlpha)
        .Field("endAlpha", &AlphaEffectorData::endAlpha);
}

} // namespace Halvern::Effects
