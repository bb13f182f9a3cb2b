/*
 * Declares the builder through which a page fills one element of the console with controls. For
 * and ForPage create a factory and hand it to the element it fills, so callers hold only a
 * reference, valid as long as that element. The Get methods make controls without adding them, so
 * nothing appears until the caller passes them to Add. A derived factory can override Caption to
 * choose which element holds its text.
 */
#pragma once

#include "Core/Services/Interfaces/TesterGUI/ITesterGUIFoldout.h"

#include <string>

namespace Halvern::TesterGUI {

// Kept by the element that it fills.
class ElementFactory : public IElementFactory, public Engine::Tracked {
public:
    // For a page's own section: a new, closed foldout that ends with its owner. Not added yet.
    static ElementFactory& ForPage(const ITesterGUIFoldout& page, Element& owner);
    // Each call makes a new factory, even for content that already has one.
    static ElementFactory& For(Element& content, IElementFactory* parent = nullptr);

    IElementFactory& GetSubFactory(const std::string& name) override;
    IElementFactory& GetFactory(Element& element) override { return For(element, this); }
    IElementFactory& GetRow(const std::string& name) override;

    using IElementFactory::GetDropdownField;
    using IElementFactory::GetToggle;
    Label& GetLabel(const std::string& label) override;
    Button& GetButton(const std::string& label, std::function<void()> callback) override;
    Toggle& GetToggle(const std::string& label, std::function<void(bool)> callback, bool defaultValue) override;
    // The value is kept under prefKey; the listener that stores it works beside the given
    // callback.
    Toggle& GetToggle(const std::string& label, const std::string& prefKey, std::function<void(bool)> callback,
        bool defaultValue) override;
    TextField& GetTextField(const std::string& textFieldLabel, const std::string& initialValue,
        std::function<void(const std::string&)> onChanged) override;
    Slider& GetSlider(const std::string& label) override;
    Slider& GetSlider(const std::string& label, float defaultValue, std::function<void(float)> callback) override;
    Slider& GetSlider(const std::string& label, const std::string& prefKey, float defaultValue,
        std::function<void(float)> callback) override;
    // The other overloads of the slider end up in this one.
    Slider& GetSlider(const std::string& label, float lowValue, float highValue, float currentValue,
        std::function<void(float)> onChanged) override;
    DropdownField& GetDropdownField(const std::string& label, std::function<void(const std::string&)> callback,
        std::vector<std::string> choices, int defaultValueIndex) override;
    TesterGUI::Foldout& GetSubFoldout(const std::string& name) override;
    TesterGUI::Foldout& GetConfirmation(const std::string& foldoutName, std::function<void()> confirmed) override;
    Element& GetValueLabel(const std::string& label, const std::optional<std::string>& value, bool copyable) override;
    IBoolStatusDisplay& GetBoolStatus(const std::string& name, bool value) override;
    IProgressBar& GetProgressBar(const std::string& name) override;
    ILogFoldout& GetLogFoldout(const std::string& name) override;
    Element& GetRoundedBox() override;
    // Two buttons of which the one that was pressed last is bright.
    Element& GetOnOffToggle(const std::string& parameterName, bool defaultValue, std::function<void()> onAction,
        std::function<void()> offAction);
    Element& AddOnOffToggle(const std::string& foldoutName, bool defaultValue, std::function<void()> onAction,
        std::function<void()> offAction);

    std::string Text() const override;
    void SetText(const std::string& value) override;
    Element& Content() override { return content; }
    // Null when the content is of another type.
    TesterGUI::Foldout* Foldout() override { return dynamic_cast<TesterGUI::Foldout*>(&content); }
    IElementFactory* ParentFactory() override { return parentFactory; }
    bool IsExpanded() const override;
    void SetIsExpanded(bool value) override;
    bool IsBranchExpanded() const override;
    // Replaces an earlier callback, which then is not called.
    void SetDestroyed(std::function<void()> callback) override { destroyed = std::move(callback); }
    void LogResult(const std::string& message) override;

protected:
    // Protected, so that plain factories come from For and ForPage, which see to the ownership.
    ElementFactory(Element& content, IElementFactory* parent);
    // The text that stands for the content; none when it has no such.
    virtual Element* Caption() const;

private:
    Element& content;
    // Not owned, and null at the top of a branch. It must live as long as this factory, as
    // IsBranchExpanded follows it.
    IElementFactory* parentFactory;
    std::string pageName; // Of a page's own section.
    std::function<void()> destroyed;
    // Ends with the factory, so that its callback, which captures this, cannot run afterwards.
    Engine::Subscription hidden;
};

} // namespace Halvern::TesterGUI
