/*
 * Enters the slider into the type registry, based on the engine's own.
 */
#include "UI/Controls/Slider.h"

#include "Engine/Types/Types.h"

namespace Halvern::UI {

void DescribeSlider(Engine::Types& types)
{
    types.Add<Slider>("Halvern.UI.Slider").Base<Engine::Slider>();
}

} // namespace Halvern::UI
