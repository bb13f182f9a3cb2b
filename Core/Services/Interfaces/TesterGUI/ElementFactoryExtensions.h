/*
 * Gives every element factory its Add operations without making them virtual: they are written
 * once on top of the Get operations, and an implementation supplies just those and Content(). The
 * class holds no state and reaches the factory by casting itself to IElementFactory, so it works
 * only as the base of one.
 */
#pragma once

#include "Core/Services/Interfaces/TesterGUI/Widgets.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::TesterGUI {

// Declared only, since its own header includes this one and needs the class below complete in
// order to derive from it.
class IElementFactory;

// The short way to fill a page, which every factory has: each operation makes what the factory's Get… of the same name
// makes, and adds it below what is there.
class ElementFactoryExtensions {
public:
    Label& AddLabel(const std::string& label);
    Button& AddButton(const std::string& label, std::function<void()> callback);
    Toggle& AddToggle(const std::string& label, std::function<void(bool)> callback, bool defaultValue = false);
    Toggle& AddToggle(const std::string& label, bool defaultValue, std::function<void(bool)> callback);
    // Deleted because a string literal converts to bool: AddToggle("Fog", "fog", callback) would
    // otherwise compile as the overload above, with a default of true.
    Toggle& AddToggle(const std::string& label, const char* prefKey, std::function<void(bool)> callback) = delete;
    TextField& AddTextField(const std::string& textFieldLabel, const std::string& initialValue = {},
        std::function<void(const std::string&)> onChanged = {});
    Slider& AddSlider(const std::string& label);
    Slider& AddSlider(const std::string& label, float defaultValue, std::function<void(float)> callback);
    // Three numbers choose this overload even without a callback, in the order low, high, default.
    Slider& AddSlider(const std::string& label, float lowValue, float highValue, float defaultValue,
        std::function<void(float)> callback = {});
    DropdownField& AddDropdownField(const std::string& label, std::function<void(const std::string&)> callback,
        std::vector<std::string> choices, int defaultValueIndex = 0);
    // Taken when the default is a text; leaving the default out chooses the overload above, with
    // the first choice.
    DropdownField& AddDropdownField(const std::string& label, std::function<void(const std::string&)> callback,
        std::vector<std::string> choices, const std::string& defaultValue);
    Foldout& AddSubFoldout(const std::string& name);
    Foldout& AddConfirmation(const std::string& foldoutName, std::function<void()> confirmed);
    Element& AddCopiableValue(const std::string& label, const std::optional<std::string>& value);
    Element& AddValueLabel(const std::string& label, const std::optional<std::string>& value, bool copyable = false);
    IBoolStatusDisplay& AddBoolStatus(const std::string& name, bool value);
    IProgressBar& AddProgressBar(const std::string& name);
    ILogFoldout& AddLogFoldout(const std::string& name);
    Element& AddRoundedBox();
    IElementFactory& AddSubFactory(const std::string& name);
    IElementFactory& AddRow(const std::string& name = {});

    // These take the place to add to from the caller, and the plain operations of the same names
    // pass the factory's content to them.
    Label& AddLabelTo(const std::string& text, Element& target);
    Button& AddButtonTo(const std::string& text, std::function<void()> callback, Element& target);
    IProgressBar& AddProgressBarTo(const std::string& text, Element& target);
    ILogFoldout& AddLogFoldoutTo(const std::string& text, Element& target);

    // From the next frame on, while the console is open.
    void ExecuteEvery(std::function<void()> toExecute, int intervalMs, bool onlyWhenExpanded = false);

protected:
    // Both are protected, so that this class cannot be created alone, where the cast in Factory()
    // would be invalid, nor deleted through a pointer to it, as its destructor is not virtual.
    ElementFactoryExtensions() = default;
    ~ElementFactoryExtensions() = default;

private:
    IElementFactory& Factory();
};

} // namespace Halvern::TesterGUI
