#pragma once

#include "Core/Services/Interfaces/TesterGUI/IElementFactory.h"
#include "TesterGUI/Console/ConsoleLineHandler.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::TesterGUI {

// A section of the console's page with a switch, and one toggle for each text that can be looked for. Which of them are
// on is remembered; the section itself is off at first.
class FilterSubFoldout : public Engine::Tracked, public IGetVisualElement {
public:
    Element& GetVisualElement() override { return content; }
    // None while it is switched off.
    std::vector<std::string> CurrentFilter() const
    {
        return enableToggle.Value() ? SelectedTexts() : std::vector<std::string>();
    }
    Engine::Event<>& OnChanged() { return onChanged; }

protected:
    // The name is also a part of the preferences' keys.
    FilterSubFoldout(IElementFactory& factory, const std::string& name, const std::vector<std::string>& options);

    virtual void OnEnabledChanged(bool isEnabled);
    virtual void OnOptionChanged(const std::string&, bool) { } // Before the event.
    virtual std::vector<std::string> SelectedTexts() const;

    IElementFactory& factory;
    Foldout& content;
    Toggle& enableToggle;
    std::vector<Toggle*> createdToggles; // In the order of the options.

private:
    Engine::Event<> onChanged;
};

// Finds messages by presets and by a text of one's own.
class StringFilter final : public FilterSubFoldout {
public:
    StringFilter(IElementFactory& factory, const ConsoleLineHandlerConfiguration& config, const std::string& label);

private:
    void OnEnabledChanged(bool isEnabled) override;
    std::vector<std::string> SelectedTexts() const override;

    Toggle& useCustomFilter;
    TextField& customFilter;
};

// Colours lines by what they hold.
class ColorSubFilter final : public FilterSubFoldout {
public:
    ColorSubFilter(IElementFactory& factory, ConsoleLineHandlerConfiguration& config);

private:
    void OnOptionChanged(const std::string& option, bool value) override;

    ConsoleLineHandlerConfiguration& config;
};

} // namespace Halvern::TesterGUI
