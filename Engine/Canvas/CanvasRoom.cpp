#include "Engine/Canvas/CanvasRoom.h"

#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/CanvasPart.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Objects/World.h"

#include <algorithm>

namespace Engine {

CanvasNode::CanvasNode(const SceneObject& object)
{
    for (const auto& component : object.Components()) {
        if (!component->IsEnabled())
            continue;
        if (auto* part = dynamic_cast<CanvasPart*>(component.get()))
            part->Join(*this);
    }
}

CanvasRoom& CanvasRoom::Current()
{
    return World::Current().Room<CanvasRoom>();
}

CanvasRoom::CanvasRoom()
    : layingOut(World::Current().LayingOut.Subscribe([this] { Draw(); }))
{
    Pointer::Open();
}

void CanvasRoom::Add(Canvas& canvas)
{
    canvases.push_back(&canvas);
}

void CanvasRoom::Remove(Canvas& canvas)
{
    std::erase(canvases, &canvas);
}

void CanvasRoom::ForgetTrees()
{
    for (Canvas* canvas : canvases)
        canvas->knowsTree = false;
}

const std::vector<Canvas*>& CanvasRoom::Sorted()
{
    std::stable_sort(
        canvases.begin(), canvases.end(), [](const Canvas* a, const Canvas* b) { return a->order < b->order; });
    return canvases;
}

void CanvasRoom::Draw()
{
    for (Canvas* canvas : Sorted()) {
        canvas->Refresh();
        if (!canvas->Drawing().indices.empty())
            DrawOverlay(canvas->Drawing());
    }
}

} // namespace Engine
