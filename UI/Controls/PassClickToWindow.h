#pragma once

#include "Engine/Canvas/PointerEvents.h"

namespace Halvern::UI {

// A control answers its clicks itself, so the window around it, which takes the focus by a click, must be told.
void PassClickToWindow(const Engine::SceneObject& control, Engine::PointerEvent& event);

} // namespace Halvern::UI
