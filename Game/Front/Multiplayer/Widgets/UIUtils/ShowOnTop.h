#pragma once

#include "Engine/Canvas/Canvas.h"
#include "Game/Base/Names.h"

namespace SaltmireStudio::UIUtils {

// A copy of the template where the object stands, drawn over everything else on its canvas.
inline SceneObject& ShowOnTop(const SceneObject& original, SceneObject& at)
{
    const Engine::Canvas* canvas = Engine::Canvas::Of(at);
    SceneObject& copy = Engine::Clone(original, {.parent = canvas ? &canvas->Object() : &at.Root()});
    copy.SetPosition(at.Position());
    return copy;
}

} // namespace SaltmireStudio::UIUtils
