/*
 * Switching a part on or off makes the canvases forget their trees, as a CanvasNode takes in
 * enabled parts alone.
 */
#include "Engine/Canvas/CanvasPart.h"

#include "Engine/Canvas/CanvasRoom.h"

namespace Engine {

void CanvasPart::OnEnabled()
{
    CanvasRoom::Current().ForgetTrees();
}

void CanvasPart::OnDisabled()
{
    CanvasRoom::Current().ForgetTrees();
}

} // namespace Engine
