/*
 * Builds the controls for the frame time graph: showing and hiding, opacity, place, frame rate and
 * markers. The controls act directly on the running FpsCounterService and its displayer. When the
 * content is built, the buttons take their state from the service, while the positions go the
 * other way, from the sliders to the displayer.
 */
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/FrameTime/FpsCounterService.h"
#include "TesterGUI/Pages/FrameRate.h"

#include <array>

namespace Halvern::TesterGUI {

// Switches for the graph of frame times.
class FpsCounterFoldout final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "FPS Counter"; }

    void FillContent(IElementFactory& factory) override
    {
        auto* service = FpsCounterService::Running();
        // Without a running service there is no displayer to control, so the foldout stays empty.
        if (!service)
            return;
        // Both buttons are made without an action, because the action needs the two of them and
        // can only be attached once they exist.
        Button& show = factory.AddButton("Show Fps Counter", {});
        Button& hide = factory.AddButton("Hide Fps Counter", {});
        // Exactly one of the buttons is enabled at a time: Show while the graph is hidden, Hide
        // while it is visible.
        const auto setVisible = [service, &show, &hide](bool isVisible) {
            service->SetVisbile(isVisible);
            show.isEnabled = !isVisible;
            hide.isEnabled = isVisible;
        };
        show.Listen(show.Clicked(), [setVisible] { setVisible(true); });
        hide.Listen(hide.Clicked(), [setVisible] { setVisible(false); });
        // Passes the service the state it already has, which SetVisbile ignores, so this only sets
        // the buttons.
        setVisible(service->IsVisible());

        Slider& opacity = factory.GetSlider(
            "Opacity", "fpsOpacity", 0.8f, [service](float value) { service->Displayer().SetOpacity(value); });
        opacity.SetRange(0.2f, 1);
        factory.Add(opacity);
        FillPositioning(factory.AddSubFactory("Positioning"), service->Displayer());
        AddFrameRateSlider(factory);
        factory.AddButton("Place marker", [service] { service->PlaceFPSMarker(""); });
    }

private:
    static void FillPositioning(IElementFactory& factory, FpsGraphDisplayer& displayer)
    {
        using Corners = FpsGraphDisplayer::Corners;
        // The three arrays and the sliders share one index: entry 0 is xStart, "X Start" and
        // "fpsXStart". They must keep the same order and length.
        static constexpr std::array members{&Corners::xStart, &Corners::xEnd, &Corners::yStart, &Corners::yEnd};
        static constexpr std::array labels{"X Start", "X End", "Y Start", "Y End"};
        static constexpr std::array keys{"fpsXStart", "fpsXEnd", "fpsYStart", "fpsYEnd"};
        static constexpr Corners top{0.025f, 0.98f, 0.01f, 0.12f};
        static constexpr Corners bottom{0.02f, 0.98f, 0.86f, 0.95f};
        std::array<Slider*, members.size()> sliders{};
        for (std::size_t i = 0; i < members.size(); i++) {
            // Reads the current place on each call and replaces one edge, so moving X Start to 0.1
            // leaves the other three as they are. The member is captured by value, since i changes
            // with the loop.
            const auto move = [&displayer, member = members[i]](float value) {
                Corners corners = displayer.Place();
                corners.*member = value;
                displayer.SetPlace(corners);
            };
            sliders[i] = &factory.GetSlider(labels[i], keys[i], top.*members[i], move);
            factory.Add(*sliders[i]);
            // Brings the displayer to the value that the slider starts with, which need not be the
            // default.
            move(sliders[i]->Value());
        }
        // Goes through the sliders, so that they show the new place too. The array of pointers is
        // copied, as the local one is gone by the time a button is clicked.
        const auto moveTo = [sliders](const Corners& corners) {
            for (std::size_t i = 0; i < members.size(); i++)
                sliders[i]->SetValue(corners.*members[i]);
        };
        factory.AddButton("Position on top", [moveTo] { moveTo(top); });
        factory.AddButton("Position on Bottom", [moveTo] { moveTo(bottom); });
    }
};

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeFpsCounterFoldout(Engine::Types& types)
{
    types.Add<TesterGUI::FpsCounterFoldout>("Halvern.TesterGUI.FpsCounterFoldout").Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
