/*
 * Spreads the visible windows over pooled canvases so that their drawing order holds even when
 * neighbours need different canvas settings. The constructor makes one pool for each configuration
 * and takes one canvas from it for good as the parking place. Whenever the visible windows change,
 * SortWindows gives back the canvases of the last layout, takes one for each new run, and parks
 * the windows that dropped out.
 */
#include "UI/Hierarchy/CanvasHierarchy.h"

#include "Engine/Canvas/Canvas.h"
#include "UI/Windows/Window.h"

#include <algorithm>
#include <utility>

namespace Halvern::UI {
namespace {

constexpr std::uint32_t SpareCanvases = 3;
constexpr int IdleOrder = -1;

void PutOn(const Engine::Canvas& canvas, Window& window)
{
    window.Object().SetParent(&CanvasUtility::WindowsRoot(canvas), Engine::KeepPose::Local);
}

} // namespace

CanvasHierarchy::CanvasHierarchy(
    Engine::SceneObject& root, std::shared_ptr<const UIConfigNode> configNode, HierarchyEvents& events)
    : Hierarchy(root, std::move(configNode), events)
{
    AddKind(ConfigNode().mainCanvas);
    for (const CanvasConfiguration& configuration : ConfigNode().alternativeCanvases)
        AddKind(configuration);
}

void CanvasHierarchy::AddKind(const CanvasConfiguration& configuration)
{
    // The first of a name wins. The main canvas is added before the alternatives, so none of them
    // can replace it.
    if (kinds.contains(configuration.name))
        return Log::ErrorFormat("There is a duplicate Canvas under '{0}' name in the Config Node.", configuration.name);
    // Below 0, where SortWindows starts, so an idle or parked canvas does not come above one in
    // use.
    const auto reset = [](Engine::Canvas& canvas) { canvas.order = IdleOrder; };
    // The configuration is held by reference and used whenever the pool grows, so it must outlive
    // the pool. It belongs to the config node that the base class shares.
    const auto create = [this, &configuration, reset] {
        Engine::Canvas& canvas = CreateCanvas(configuration);
        reset(canvas);
        return &canvas;
    };
    const auto destroy = [](Engine::Canvas& canvas) { Engine::Destroy(&canvas.Object()); };

    // The runs keep pointers to these entries, which a std::map does not move when others are
    // added.
    Kind& kind = kinds[configuration.name];
    kind.pool = std::make_unique<ObjectPool<Engine::Canvas>>(create, destroy, reset, SpareCanvases);
    kind.parking = kind.pool->Get();
    kind.parking->takesPointer = false;
    kind.parking->Object().SetName(Format("Canvas - {0}(inactive)", configuration.name));
    kind.parking->Object().SetActive(!ConfigNode().disableInactiveCanvas);
}

CanvasHierarchy::Kind& CanvasHierarchy::KindOf(const Window& window)
{
    const auto found = kinds.find(window.alternativeCanvas);
    // An empty or unknown name leads to the main canvas, which must be registered under
    // MainCanvasKey, or at() throws.
    return found == kinds.end() ? kinds.at(UIConfigNode::MainCanvasKey) : found->second;
}

void CanvasHierarchy::AssignWindow(Window& window)
{
    if (!window.alternativeCanvas.empty() && !kinds.contains(window.alternativeCanvas))
        Log::WarningFormat(
            "The canvas {0} can't be found. Make sure it is defined in config.", window.alternativeCanvas);
    Park(window);
}

void CanvasHierarchy::Park(Window& window)
{
    PutOn(*KindOf(window).parking, window);
}

std::vector<CanvasHierarchy::SortedCanvas> CanvasHierarchy::FindRuns()
{
    std::vector<SortedCanvas> runs;
    for (Window* window : VisibleWindows()) {
        Kind& kind = KindOf(*window);
        // Windows of kinds A, A, B, A make three runs, with two canvases of kind A: a single one
        // could not be both below and above B.
        if (runs.empty() || runs.back().kind != &kind)
            runs.push_back({.kind = &kind});
        runs.back().windows.emplace_back(window);
    }
    return runs;
}

void CanvasHierarchy::SortWindows()
{
    const std::vector<Window*> visible = VisibleWindows();
    // The new runs are found before the old ones are swapped out, and the old canvases go back
    // before any is taken, so that they can be used again.
    const std::vector<SortedCanvas> before = std::exchange(sortedCanvases, FindRuns());
    // The pools hand out last what came back first, so a run mostly gets the canvas that it had.
    for (auto run = before.rbegin(); run != before.rend(); ++run)
        run->kind->pool->Release(*run->canvas);

    int order = 0;
    for (SortedCanvas& run : sortedCanvases) {
        run.canvas = run.kind->pool->Get();
        run.canvas->order = order;
        // With a distance of 10 the runs get the orders 0, 10, 20, which leaves room between them.
        order += ConfigNode().orderInLayerRelativeDistance;
        for (int index = 0; const Engine::Ref<Window>& window : run.windows) {
            PutOn(*run.canvas, *window);
            // Within a canvas, the order among siblings follows the order of the visible windows.
            window->Object().SetSiblingIndex(index++);
        }
    }
    // Only now, with the visible windows in place, do those of the last layout that are no longer
    // visible leave their canvas. Destroyed ones are passed over.
    for (const SortedCanvas& run : before) {
        for (const Engine::Ref<Window>& window : run.windows) {
            if (window && std::ranges::count(visible, window.Get()) == 0)
                Park(*window);
        }
    }
}

} // namespace Halvern::UI
