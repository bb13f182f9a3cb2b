#include "Core/Logging/Format.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"
#include "Engine/Application/Application.h"
#include "Engine/Base/Clock.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Pages/FrameRate.h"
#include "TesterGUI/Service/TesterGUIService.h"

#include <utility>

namespace Halvern::TesterGUI {

Slider& AddFrameRateSlider(IElementFactory& factory, std::function<void(int)> changed)
{
    Slider& slider = factory.AddSlider("Target Frame Rate", 5, 60, 60);
    slider.Listen(slider.Changed(), [&slider, changed = std::move(changed)](float value) {
        const int rate = static_cast<int>(value);
        if (Engine::Application::Exists())
            Engine::Application::Current().SetTargetFrameRate(rate);
        slider.SetValueWithoutNotify(static_cast<float>(rate));
        if (changed)
            changed(rate);
        if (auto* service = Core::GetService<TesterGUIService>())
            service->DisplayStatus(Format("Set target frame rate = {0} ", rate));
    });
    return slider;
}

// Makes the game run slower, faster or not at all.
class TimeFoldout final : public ITesterGUIFoldout {
public:
    std::string Name() const override { return "Time"; }

    void FillContent(IElementFactory& factory) override
    {
        Label& scale = factory.AddLabel("Time scale:");
        Slider& slider = factory.AddSlider("Time Scale:", 0, 2, Engine::Clock::TimeScale(), [&scale](float value) {
            Engine::Clock::SetTimeScale(value);
            scale.text = Format("Time scale: {0}", Engine::Clock::TimeScale());
        });
        Label& rate = factory.AddLabel("Target Frame Rate");
        AddFrameRateSlider(factory, [&rate](int value) { rate.text = Format("Target Frame Rate ={0}", value); });
        for (const auto& [caption, value] : {std::pair{"Freeze time", 0.0f}, {"Normal time", 1.0f},
                 {"Time Scale=0.25", 0.25f}, {"Time Scale=2", 2.0f}, {"Time Scale=4", 4.0f}}) {
            factory.AddButton(caption, [&slider, value] {
                slider.SetValueWithoutNotify(value);
                Engine::Clock::SetTimeScale(value);
            });
        }
    }
};

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeTimeFoldout(Engine::Types& types)
{
    types.Add<TesterGUI::TimeFoldout>("Halvern.TesterGUI.TimeFoldout").Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
