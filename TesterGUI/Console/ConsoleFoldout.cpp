/*
 * Fills the console's page with controls and ties them to the shared OutputPanel. Simple switches
 * write a field of the panel's lineConfig, which the line handler reads whenever it draws a line,
 * and then ask for a redraw. Text filters go further: ApplyFilters collects the chosen texts and
 * hands them to the panel, which builds its filtered list anew. Since the controls bring their own
 * starting values, FillContent copies these into the configuration and ends with one ApplyFilters,
 * so that page and panel agree from the start.
 */
#include "TesterGUI/Console/ConsoleFoldout.h"

#include "Core/Services/Core.h"
#include "Engine/Types/Types.h"
#include "TesterGUI/Service/PrefsParam.h"
#include "TesterGUI/Service/TesterGUIService.h"

#include <memory>

namespace Halvern::TesterGUI {
namespace {

// Kept by the section that it makes.
template<class Filter, class... Args>
Filter& AddFilter(IElementFactory& factory, Args&&... args)
{
    auto filter = std::make_unique<Filter>(factory, std::forward<Args>(args)...);
    // Taken before the move below, which leaves the pointer empty; the object itself stays where
    // it is, so the reference remains good.
    Filter& result = *filter;
    factory.Add(result.GetVisualElement());
    result.GetVisualElement().Keep(std::move(filter));
    return result;
}

void AddZoom(IElementFactory& factory, OutputPanel& panel)
{
    constexpr int shortest = 10;
    ConsoleLineHandlerConfiguration& config = panel.lineConfig;
    config.useMessageZoom = false;
    IElementFactory& zoom = factory.AddSubFactory("Substring zoom");
    zoom.AddToggle("Enabled", [&panel](bool value) {
        panel.lineConfig.useMessageZoom = value;
        panel.RefreshItems();
    });
    // Shared, because the slider callbacks outlive this function and go on writing to the same
    // parameters.
    const auto from = std::make_shared<FloatParam>("zoomFrom", static_cast<float>(config.zoomStart));
    const auto length = std::make_shared<FloatParam>("zoomTo", static_cast<float>(config.zoomLength));
    config.zoomStart = static_cast<int>(from->Value());
    config.zoomLength = static_cast<int>(length->Value());
    Slider& start = zoom.AddSlider("〖    Start", 0, 160, from->Value(), [&panel, from](float value) {
        // The whole number is stored, not the slider's fraction: 20.7 is used and remembered as
        // 20.
        panel.lineConfig.zoomStart = static_cast<int>(value);
        from->SetValue(static_cast<float>(panel.lineConfig.zoomStart));
        panel.RefreshItems();
    });
    // Made without a callback, since the listener below needs the slider itself to correct its
    // value.
    Slider& end = zoom.AddSlider("       Len    〗", 20, 300, length->Value());
    end.Listen(end.Changed(), [&panel, &start, &end, length](float value) {
        const float least = start.Value() + shortest;
        if (value < least && end.Value() < least)
            return end.SetValue(least);
        panel.lineConfig.zoomLength = static_cast<int>(value);
        length->SetValue(static_cast<float>(panel.lineConfig.zoomLength));
        panel.RefreshItems();
    });
}

} // namespace

void ConsoleFoldout::ApplyFilters()
{
    // Empty until FillContent has made the text section; the toggles above that section share this
    // method and may not rely on it.
    if (!strings)
        return;
    OutputPanel& panel = Core::GetService<TesterGUIService>()->Console();
    const std::vector<std::string> texts = strings->CurrentFilter();
    panel.SetFrameVisible(!texts.empty());
    // Also hands the case switch on to the filter, so a change of that flag has to come through
    // here to take effect.
    panel.SetFilters(texts, panel.lineConfig.invertFilter);
    panel.RefreshItems();
}

void ConsoleFoldout::FillContent(IElementFactory& factory)
{
    OutputPanel& panel = Core::GetService<TesterGUIService>()->Console();
    ConsoleLineHandlerConfiguration& config = panel.lineConfig;
    factory.AddToggle("Show console", panel.IsVisible(), [&panel](bool value) { panel.SetVisible(value); });
    factory.AddButton("Clear", [&panel] {
        panel.Clear();
        panel.DisplayStatusViaService("Cleared console");
    });
    factory.AddButton("Clear half of messages", [&panel] {
        panel.DisplayStatusViaService(panel.ClearHalf() ? "Cleared half of messages" : "Not enough messages");
    });
    factory.AddButton("Copy to clipboard", [&panel] {
        panel.CopyToClipboard();
        panel.DisplayStatusViaService("Copied Console to Clipboard");
    });
    factory.AddToggle("Auto scroll", panel.autoScroll, [&panel](bool value) { panel.autoScroll = value; });
    // Makes a callback that sets one field and applies the filters again. The inner capture refers
    // to the field itself, not to the parameter, so it stays valid after this function has
    // returned.
    const auto change = [this](bool& flag) {
        return [this, &flag](bool value) {
            flag = value;
            ApplyFilters();
        };
    };
    Toggle& numbers = factory.GetToggle("Line numbers", "lineNumbers", change(config.lineNumbers), config.lineNumbers);
    factory.Add(numbers);
    // Read back from the toggle, so that the panel starts with what the switch shows and not with
    // the default.
    config.lineNumbers = numbers.Value();
    Toggle& ignoresCase = factory.GetToggle("Case insensitive", "filterCase", change(config.caseInsensitive), false);
    factory.Add(ignoresCase);
    config.caseInsensitive = ignoresCase.Value();
    config.invertFilter = false;
    factory.AddToggle("Exclude (invert)", false, change(config.invertFilter));

    auto& colors = AddFilter<ColorSubFilter>(factory, config);
    const auto applyColors = [&panel, &colors] {
        // Needs the section switched on and at least one colour selected. Otherwise the lines keep
        // the colours of their log types instead of all being dimmed.
        panel.lineConfig.enableColorFiltering = !colors.CurrentFilter().empty();
        panel.RefreshItems();
    };
    colors.GetVisualElement().Listen(colors.OnChanged(), applyColors);
    applyColors();
    strings = AddFilter<StringFilter>(factory, config, "Text match");
    strings->GetVisualElement().Listen(strings->OnChanged(), [this] { ApplyFilters(); });
    AddZoom(factory, panel);
    ApplyFilters();
}

} // namespace Halvern::TesterGUI

namespace Halvern {

void DescribeConsoleFoldout(Engine::Types& types)
{
    types.Add<TesterGUI::ConsoleFoldout>("Halvern.TesterGUI.ConsoleFoldout").Base<TesterGUI::ITesterGUIFoldout>();
}

} // namespace Halvern
