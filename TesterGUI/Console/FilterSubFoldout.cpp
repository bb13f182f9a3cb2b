/*
 * Builds the page's sections of filter toggles and tells which texts are selected. The base class
 * makes a toggle for each option and remembers its state; the derived classes add a free text or
 * the colours of the presets. A changed option is stored first, then passed to the virtual hook,
 * and then announced by the event, upon which the owner asks for CurrentFilter again. Switching a
 * section off disables its toggles but keeps their values.
 */
#include "TesterGUI/Console/FilterSubFoldout.h"

#include "TesterGUI/Service/PrefsParam.h"

#include <algorithm>

namespace Halvern::TesterGUI {
namespace {

std::vector<std::string> PresetsOf(const ConsoleConfiguration& settings)
{
    std::vector<std::string> options = settings.predefinedFilters;
    // An empty preset could never match, since ConsoleMessageFilter passes over empty texts.
    std::erase(options, "");
    return options;
}

std::vector<std::string> ColorsOf(const ConsoleConfiguration& settings)
{
    std::vector<std::string> options;
    for (const ColorFilterConfiguration& filter : settings.colorFilters)
        options.push_back(filter.filterString);
    return options;
}

} // namespace

// The virtual hook must not be called from here, because the derived part does not exist yet and
// the base's empty version would run. ColorSubFilter therefore calls it in its own constructor.
FilterSubFoldout::FilterSubFoldout(
    IElementFactory& factory, const std::string& name, const std::vector<std::string>& options)
    : factory(factory)
    , content(factory.GetSubFoldout(name))
    , enableToggle(factory.GetToggle("Enabled", [this](bool value) { OnEnabledChanged(value); }, false))
{
    content.Add(enableToggle);
    factory.AddLabelTo("Filters:", content);
    for (const std::string& option : options) {
        // The section's name keeps equal texts apart: "error" is stored as "errorCustom colors" in
        // one section and as "errorPreconfigured Filters" in the other. Renaming a section loses
        // its remembered choices.
        const auto stored = std::make_shared<BoolParam>(option + name, true);
        Toggle& toggle = factory.GetToggle(
            option,
            [this, option, stored](bool value) {
                stored->SetValue(value);
                // Comes before the event, since ColorOf reads the enabled flag that this sets, and
                // the event leads to the redraw.
                OnOptionChanged(option, value);
                onChanged.Raise();
            },
            stored->Value());
        toggle.isEnabled = false;
        createdToggles.push_back(&toggle);
        content.Add(toggle);
    }
}

std::vector<std::string> FilterSubFoldout::SelectedTexts() const
{
    std::vector<std::string> texts;
    for (const Toggle* toggle : createdToggles) {
        // The caption doubles as the search text, so changing one changes the other.
        if (toggle->Value())
            texts.push_back(toggle->text);
    }
    return texts;
}

void FilterSubFoldout::OnEnabledChanged(bool isEnabled)
{
    for (Toggle* toggle : createdToggles)
        toggle->isEnabled = isEnabled;
    onChanged.Raise();
}

StringFilter::StringFilter(
    IElementFactory& factory, const ConsoleLineHandlerConfiguration& config, const std::string& label)
    : FilterSubFoldout(factory, "Preconfigured Filters", PresetsOf(config.settings))
    , useCustomFilter(factory.GetToggle("Use Custom Filter", {}, false))
    , customFilter(factory.GetTextField("Custom:"))
{
    // Replaces only the caption; the preference keys keep the name given to the base.
    content.text = label;
    content.Add(useCustomFilter);
    content.Add(customFilter);
    useCustomFilter.isEnabled = customFilter.isEnabled = false;
    const auto stored = std::make_shared<StringParam>("Custom Filter");
    // Set without notice, so that a remembered text does not switch the custom filter on by
    // itself.
    customFilter.SetValueWithoutNotify(stored->Value());

    useCustomFilter.Listen(useCustomFilter.Changed(), [this](bool) { OnChanged().Raise(); });
    customFilter.Listen(customFilter.Changed(), [this, stored](const std::string& text) {
        stored->SetValue(text);
        // Typing switches the custom filter on, and emptying the field switches it off. Done
        // without notice, so that the event is raised once and not twice.
        useCustomFilter.SetValueWithoutNotify(!text.empty());
        OnChanged().Raise();
    });
}

void StringFilter::OnEnabledChanged(bool isEnabled)
{
    useCustomFilter.isEnabled = customFilter.isEnabled = isEnabled;
    FilterSubFoldout::OnEnabledChanged(isEnabled);
}

std::vector<std::string> StringFilter::SelectedTexts() const
{
    std::vector<std::string> texts = FilterSubFoldout::SelectedTexts();
    // An empty text must stay out: a list holding only that would turn filtering on and match
    // nothing.
    if (useCustomFilter.Value() && !customFilter.Value().empty())
        texts.push_back(customFilter.Value());
    return texts;
}

ColorSubFilter::ColorSubFilter(IElementFactory& factory, ConsoleLineHandlerConfiguration& config)
    : FilterSubFoldout(factory, "Custom colors", ColorsOf(config.settings))
    , config(config)
{
    if (createdToggles.empty()) {
        factory.AddLabelTo("No color filtering presets found.", content);
        factory.AddLabelTo("Please add color filters in config node", content);
        enableToggle.isVisible = false;
    }
    for (Toggle* toggle : createdToggles) {
        // Carries the remembered state into the configuration, whose own flag may differ.
        OnOptionChanged(toggle->text, toggle->Value());
        Element& swatch = toggle->Make<Element>();
        swatch.SetStyle("swatch");
        for (const ColorFilterConfiguration& filter : config.settings.colorFilters) {
            // Of filters with equal texts the first gives the colour, the same one that
            // OnOptionChanged finds.
            if (filter.filterString == toggle->text && !swatch.background)
                swatch.background = filter.color;
        }
        toggle->Add(swatch);
    }
}

void ColorSubFilter::OnOptionChanged(const std::string& option, bool value)
{
    // Looked for each time, since a patch of the configuration makes the list anew.
    std::vector<ColorFilterConfiguration>& filters = config.settings.colorFilters;
    const auto filter = std::ranges::find(filters, option, &ColorFilterConfiguration::filterString);
    if (filter != filters.end())
        filter->enabled = value;
}

} // namespace Halvern::TesterGUI
