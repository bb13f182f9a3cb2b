#pragma once

#include "Core/Services/Interfaces/TesterGUI/IElementFactory.h"

#include <functional>

namespace Halvern::TesterGUI {

// A slider that limits the frames a second. The callback is told the new limit.
Slider& AddFrameRateSlider(IElementFactory& factory, std::function<void(int)> changed = {});

} // namespace Halvern::TesterGUI
