#include "Core/Services/Core.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "ScreenWorld.h"
#include "UI/Controls/Label.h"

#include <benchmark/benchmark.h>

namespace {

// From the choice to the frame that shows it, through all languages in turn: 600 labels, of which 100 can be seen.
void ChangeOfLanguage(benchmark::State& state)
{
    GameWorld world;
    world.StartServices();
    auto& canvas = SceneObject::Create("Canvas").AddComponent<Engine::Canvas>();
    const char* keys[] = {"common.back", "common.cancel", "common.language", "common.loading"};
    for (int i = 0; i < 600; i++) {
        auto& object = SceneObject::Create("Label", &canvas.Object());
        object.AddComponent<Engine::LayoutRect>().SetSize({static_cast<float>(80 + i % 7 * 30), 50});
        object.AddComponent<Halvern::UI::Label>().SetText(keys[i % 4]);
        object.SetActive(i < 100);
    }
    const auto languages = Core::Localization()->GetAllLanguages();
    std::size_t turn = 0;
    for ([[maybe_unused]] auto _ : state) {
        Core::Localization()->SetActiveLanguage(languages[++turn % languages.size()]);
        world.RunFrames(1);
    }
}
BENCHMARK(ChangeOfLanguage)->Unit(benchmark::kMillisecond);
// Each language for the first time: its font is read and checked, its glyphs are drawn.
BENCHMARK(ChangeOfLanguage)->Name("FirstChangeOfLanguage")->Unit(benchmark::kMillisecond)->Iterations(9);

// The same with the game's own windows and texts, every window having been open once.
void ChangeOfLanguageInTheGame(benchmark::State& state)
{
    ScreenWorld world;
    world.Start();
    for (Halvern::UI::IWindow* window : Core::UI()->GetWindows()) {
        if (window->IsVisible() || window->SourceScene().empty())
            continue;
        window->Show();
        world.Settle();
        window->Hide();
        world.Settle();
    }
    const auto languages = Core::Localization()->GetAllLanguages();
    std::size_t turn = 0;
    for ([[maybe_unused]] auto _ : state) {
        Core::Localization()->SetActiveLanguage(languages[++turn % languages.size()]);
        world.RunFrames(1);
    }
}
BENCHMARK(ChangeOfLanguageInTheGame)->Unit(benchmark::kMillisecond);
BENCHMARK(ChangeOfLanguageInTheGame)
    ->Name("FirstChangeOfLanguageInTheGame")
    ->Unit(benchmark::kMillisecond)
    ->Iterations(9);

} // namespace
