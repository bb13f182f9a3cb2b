#pragma once

#include "Core/Services/Interfaces/TesterGUI/ElementFactoryExtensions.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::TesterGUI {

// Makes the widgets of a section of the tester console. What a Get… returns is not shown until it is added somewhere;
// the Add… of the base do both. Both answer references that hold until the console closes; a page that needs one later
// keeps a Ref. Callbacks are told what changes afterwards, never the initial value.
class IElementFactory : public ElementFactoryExtensions {
public:
    virtual ~IElementFactory() = default;

    virtual IElementFactory& GetSubFactory(const std::string& name) = 0; // For a new, closed section.
    virtual IElementFactory& GetFactory(Element& element) = 0;           // For an element that is there.
    virtual IElementFactory& GetRow(const std::string& name) = 0;        // For widgets beside each other.

    virtual Label& GetLabel(const std::string& label) = 0;
    virtual Button& GetButton(const std::string& label, std::function<void()> callback) = 0;
    virtual Toggle& GetToggle(const std::string& label, std::function<void(bool)> callback, bool defaultValue) = 0;
    // Remembers its value in the preferences. Slider likewise.
    virtual Toggle& GetToggle(const std::string& label, const std::string& prefKey, std::function<void(bool)> callback,
        bool defaultValue) = 0;
    // A key in the place of the default would count as true, and remember nothing.
    Toggle& GetToggle(const std::string& label, const char* prefKey, std::function<void(bool)> callback) = delete;
    virtual TextField& GetTextField(const std::string& textFieldLabel, const std::string& initialValue = {},
        std::function<void(const std::string&)> onChanged = {}) = 0;
    virtual Slider& GetSlider(const std::string& label) = 0; // From 0 to 1.
    // From 0 to 1, and as far as the default needs.
    virtual Slider& GetSlider(const std::string& label, float defaultValue, std::function<void(float)> callback) = 0;
    virtual Slider& GetSlider(const std::string& label, const std::string& prefKey, float defaultValue,
        std::function<void(float)> callback) = 0;
    virtual Slider& GetSlider(const std::string& label, float lowValue, float highValue, float currentValue,
        std::function<void(float)> onChanged = {}) = 0;
    // The callback gets the text of the choice.
    virtual DropdownField& GetDropdownField(const std::string& label, std::function<void(const std::string&)> callback,
        std::vector<std::string> choices, int defaultValueIndex = 0) = 0;
    virtual Foldout& GetSubFoldout(const std::string& name) = 0;
    // A closed section with two buttons, of which one does it.
    virtual Foldout& GetConfirmation(const std::string& foldoutName, std::function<void()> confirmed) = 0;
    virtual Element& GetValueLabel(
        const std::string& label, const std::optional<std::string>& value, bool copyable = false) = 0;
    virtual IBoolStatusDisplay& GetBoolStatus(const std::string& name, bool value) = 0;
    virtual IProgressBar& GetProgressBar(const std::string& name) = 0;
    virtual ILogFoldout& GetLogFoldout(const std::string& name) = 0;
    virtual Element& GetRoundedBox() = 0;

    Toggle& GetToggle(const std::string& label, bool defaultValue, std::function<void(bool)> callback)
    {
        return GetToggle(label, std::move(callback), defaultValue);
    }
    // The first choice when the default is none of them.
    DropdownField& GetDropdownField(const std::string& label, std::function<void(const std::string&)> callback,
        std::vector<std::string> choices, const std::string& defaultValue);
    // With a button that puts the value on the clipboard.
    Element& GetCopiableValue(const std::string& label, const std::optional<std::string>& value)
    {
        return GetValueLabel(label, value, true);
    }

    // The title of a section, or the caption of a row, a button or a toggle; otherwise empty.
    virtual std::string Text() const = 0;
    virtual void SetText(const std::string& value) = 0;

    virtual Element& Content() = 0;               // What this factory fills.
    virtual TesterGUI::Foldout* Foldout() = 0;    // The same when it is a section.
    virtual IElementFactory* ParentFactory() = 0; // None for a page's own.
    virtual bool IsExpanded() const = 0;          // False when it is no section.
    virtual void SetIsExpanded(bool value) = 0;
    virtual bool IsBranchExpanded() const = 0; // With all factories above it.

    void Add(Element& element) { Content().Add(element); }
    void Clear() { Content().Clear(); }

    // Called once, when the console closes.
    virtual void SetDestroyed(std::function<void()> callback) = 0;

    // Tells the outcome of an action below everything else on the page, and in the log.
    virtual void LogResult(const std::string& message) = 0;
};

} // namespace Halvern::TesterGUI
