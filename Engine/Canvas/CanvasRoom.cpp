/*
 * Keeps the canvases of the world and draws them when the world lays out. Parts that come, go or
 * move clear the canvases' knowsTree. Draw refreshes the active canvases, lowest first, starts
 * over when the glyph atlas has changed under them, and then hands the drawings that are not empty
 * to DrawOverlay.
 */
#include "Engine/Canvas/CanvasRoom.h"

#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/CanvasPart.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Canvas/Text/GlyphAtlas.h"
#include "Engine/Objects/TreeChanges.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <utility>

namespace Engine {

CanvasNode::CanvasNode(const SceneObject& object)
{
    for (const auto& component : object.Components()) {
        // A disabled part leaves its pointer null. Of two enabled groups on one object the later
        // one wins, as Join overwrites.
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
    watchingParents = World::Current().Room<TreeChanges>().parentChanged.Subscribe([this](const SceneObject& object) {
        if (object.GetComponentInChildren<CanvasPart>())
            ForgetTrees();
    });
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

std::vector<Ref<Canvas>> CanvasRoom::Sorted()
{
    // Stable, so canvases of equal order keep their places from frame to frame instead of
    // swapping.
    std::stable_sort(
        canvases.begin(), canvases.end(), [](const Canvas* a, const Canvas* b) { return a->order < b->order; });
    return {canvases.begin(), canvases.end()};
}

void CanvasRoom::Draw()
{
    // Any canvas may fill the atlas, which spoils what the others have laid out. One too small for all texts ends this.
    for (int attempt = 0; attempt < 4; attempt++) {
        // Read before the refresh and compared after it: when 3 has become 4 on the way, the next
        // attempt raises atlasRenewed and refreshes again.
        const std::uint32_t atlas = GlyphAtlas::Current().Version();
        if (std::exchange(seenAtlas, atlas) != atlas)
            atlasRenewed.Raise();
        for (const Ref<Canvas>& canvas : Sorted()) {
            if (canvas && canvas->IsActiveAndEnabled())
                canvas->Refresh();
        }
        if (atlas == GlyphAtlas::Current().Version())
            break;
    }
    for (const Ref<Canvas>& canvas : Sorted()) {
        if (!canvas->Drawing().indices.empty())
            DrawOverlay(canvas->Drawing());
    }
}

} // namespace Engine
