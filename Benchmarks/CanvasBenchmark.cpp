/*
 * Times a crowded canvas in four cases: a refresh with no change, with one moved rectangle and
 * with everything changed, and a search under a pointer. Each benchmark builds its own Screen
 * ahead of its loop, so the making of objects is not timed.
 */
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <benchmark/benchmark.h>

#include <string>
#include <vector>

using namespace Engine;

namespace {

// 200 rectangles and 30 lines of text.
struct Screen {
    Screen()
    {
        for (int i = 0; i < 230; i++) {
            auto& object = SceneObject::Create("Thing", &canvas.Object());
            auto& rect = object.AddComponent<LayoutRect>();
            rect.SetSize({300, 40});
            // Ten columns stand 50 apart while each rectangle is 300 wide, so they overlap
            // heavily. Number 23 is placed at 150, 23.
            rect.SetAnchoredPosition({static_cast<float>(i % 10) * 50, static_cast<float>(i)});
            rects.push_back(&rect);
            if (i < 200) {
                object.AddComponent<Picture>();
            } else {
                labels.push_back(&object.AddComponent<Label>());
                labels.back()->text = "A line of text, number " + std::to_string(i);
            }
        }
        // The first refresh after the set-up is done here, so that it does not fall into the timed
        // loops.
        canvas.Refresh();
    }
    // Members are initialized in the order of their declaration, so the world has to stand before
    // the canvas that is created in it.
    TestWorld world;
    Canvas& canvas = SceneObject::Create("Canvas").AddComponent<Canvas>();
    std::vector<LayoutRect*> rects;
    std::vector<Label*> labels;
};

void Unchanged(benchmark::State& state)
{
    Screen screen;
    for (auto _ : state)
        screen.canvas.Refresh();
}
BENCHMARK(Unchanged)->Unit(benchmark::kMicrosecond);

// Where there is nothing, so that every rectangle is asked.
void PointerSearch(benchmark::State& state)
{
    Screen screen;
    for (auto _ : state)
        benchmark::DoNotOptimize(screen.canvas.ObjectAt({1, 1}));
}
BENCHMARK(PointerSearch)->Unit(benchmark::kMicrosecond);

void OneMoves(benchmark::State& state)
{
    Screen screen;
    float x = 0;
    for (auto _ : state) {
        // The first pass sets the place that the rectangle already has, 0, 0. Each later one moves
        // it a unit further.
        screen.rects[0]->SetAnchoredPosition({x++, 0});
        screen.canvas.Refresh();
    }
}
BENCHMARK(OneMoves)->Unit(benchmark::kMicrosecond);

// Every place, every color and every text.
void AllChange(benchmark::State& state)
{
    Screen screen;
    int count = 0;
    for (auto _ : state) {
        count++;
        for (LayoutRect* rect : screen.rects) {
            // The count changes with each pass and wraps from 99 to 0, so the place and the color
            // differ from those of the pass before.
            rect->SetAnchoredPosition({static_cast<float>(count % 100), 0});
            rect->Object().GetComponent<Graphic>()->color.r = static_cast<float>(count % 100) / 100;
        }
        for (Label* label : screen.labels)
            label->text = "A line of text, number " + std::to_string(count);
        screen.canvas.Refresh();
    }
}
BENCHMARK(AllChange)->Unit(benchmark::kMicrosecond);

} // namespace
