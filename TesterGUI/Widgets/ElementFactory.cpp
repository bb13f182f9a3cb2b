/*
 * Builds the controls of the console and hands them out as references. What a Get method makes
 * belongs to the element the factory fills, or to one made inside it, but it is not shown there
 * yet: the caller adds it, as AddOnOffToggle does. A factory is itself kept by its element through
 * Keep, so both end together. Sub-factories and rows know the factory they came from, which lets
 * IsBranchExpanded walk up to the page. Text goes through Caption, which a row redirects to its
 * label.
 */
#include "TesterGUI/Widgets/ElementFactory.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/TesterGUI/ITesterGUIService.h"
#include "Engine/Base/PlainLog.h"
#include "Engine/Input/Input.h"
#include "TesterGUI/Document/UIStyles.h"
#include "TesterGUI/Service/PrefsParam.h"
#include "TesterGUI/Widgets/BoolStatusDisplay.h"
#include "TesterGUI/Widgets/LogFoldout.h"
#include "TesterGUI/Widgets/ProgressBar.h"

#include <algorithm>
#include <memory>

namespace Halvern::TesterGUI {
namespace {

// Its caption stands before what it holds.
class RowFactory final : public ElementFactory {
public:
    // An empty name hides the label, and SetText shows it again once there is text.
    RowFactory(Element& row, const std::string& name, IElementFactory* parent)
        : ElementFactory(row, parent)
        , label(row.Make<Label>(name))
    {
        row.SetStyle(UIStyles::rowClass);
        row.isRow = true;
        row.Add(label);
        label.isVisible = !name.empty();
    }
    void SetText(const std::string& value) override
    {
        label.text = value;
        label.isVisible = !value.empty();
    }

protected:
    Element* Caption() const override { return &label; }

private:
    Label& label;
};

template<class T, class... Args>
T& Styled(T& element, const char* styleClass)
{
    element.SetStyle(styleClass);
    return element;
}

} // namespace

ElementFactory::ElementFactory(Element& content, IElementFactory* parent)
    : content(content)
    , parentFactory(parent)
{
    // The callback set by SetDestroyed runs when the service raises Hidden. It is taken out before
    // the call, so it runs once, and it may set a new one for the next close. Without a service it
    // is not called.
    if (auto* service = Core::GetService<ITesterGUIService>())
        hidden = service->Hidden().Subscribe([this] {
            if (const auto callback = std::exchange(destroyed, {}))
                callback();
        });
}

ElementFactory& ElementFactory::For(Element& content, IElementFactory* parent)
{
    // The constructor is protected, which make_unique cannot reach.
    auto factory = std::unique_ptr<ElementFactory>(new ElementFactory(content, parent));
    ElementFactory& result = *factory;
    content.Keep(std::move(factory));
    return result;
}

ElementFactory& ElementFactory::ForPage(const ITesterGUIFoldout& page, Element& owner)
{
    const std::string name = page.Name();
    // No parent is passed, so a page is the top of its branch. The type is qualified because the
    // method Foldout hides its name here.
    ElementFactory& factory = For(Styled(owner.Make<TesterGUI::Foldout>(name), UIStyles::toolbarFoldout));
    factory.pageName = name;
    return factory;
}

IElementFactory& ElementFactory::GetSubFactory(const std::string& name)
{
    return For(GetSubFoldout(name), this);
}

IElementFactory& ElementFactory::GetRow(const std::string& name)
{
    auto& row = content.Make<Element>();
    auto factory = std::make_unique<RowFactory>(row, name, this);
    IElementFactory& result = *factory;
    // The row keeps its factory; the reference was taken before the pointer is moved away.
    row.Keep(std::move(factory));
    return result;
}

Label& ElementFactory::GetLabel(const std::string& label)
{
    return content.Make<Label>(label);
}

Button& ElementFactory::GetButton(const std::string& label, std::function<void()> callback)
{
    auto& button = content.Make<Button>(label);
    // An empty function would throw when called, so none is attached.
    if (callback)
        button.Listen(button.Clicked(), std::move(callback));
    return button;
}

Toggle& ElementFactory::GetToggle(const std::string& label, std::function<void(bool)> callback, bool defaultValue)
{
    auto& toggle = Styled(content.Make<Toggle>(label, defaultValue), UIStyles::toggleClass);
    if (callback)
        toggle.Listen(toggle.Changed(), std::move(callback));
    return toggle;
}

Toggle& ElementFactory::GetToggle(
    const std::string& label, const std::string& prefKey, std::function<void(bool)> callback, bool defaultValue)
{
    // Shared with the listener, which keeps the parameter alive as long as it is attached. The
    // toggle starts with the value read here, not with defaultValue itself.
    const auto stored = std::make_shared<BoolParam>(prefKey, defaultValue);
    Toggle& toggle = GetToggle(label, std::move(callback), stored->Value());
    toggle.Listen(toggle.Changed(), [stored](bool value) { stored->SetValue(value); });
    return toggle;
}

TextField& ElementFactory::GetTextField(const std::string& textFieldLabel, const std::string& initialValue,
    std::function<void(const std::string&)> onChanged)
{
    auto& field = content.Make<TextField>(textFieldLabel, initialValue);
    if (onChanged)
        field.Listen(field.Changed(), std::move(onChanged));
    return field;
}

Slider& ElementFactory::GetSlider(const std::string& label)
{
    return GetSlider(label, 0, 1, 0, {});
}

Slider& ElementFactory::GetSlider(const std::string& label, float defaultValue, std::function<void(float)> callback)
{
    // Widens the range from 0 to 1 just enough to hold the default: 5 gives 0 to 5, -2 gives -2 to
    // 1, and 0.3 leaves it as it is.
    return GetSlider(
        label, std::min(defaultValue, 0.0f), std::max(defaultValue, 1.0f), defaultValue, std::move(callback));
}

Slider& ElementFactory::GetSlider(
    const std::string& label, const std::string& prefKey, float defaultValue, std::function<void(float)> callback)
{
    const auto stored = std::make_shared<FloatParam>(prefKey, defaultValue);
    return GetSlider(label, stored->Value(), [stored, callback = std::move(callback)](float value) {
        // Stored first, so that the callback already finds the new value under the key.
        stored->SetValue(value);
        if (callback)
            callback(value);
    });
}

Slider& ElementFactory::GetSlider(
    const std::string& label, float lowValue, float highValue, float currentValue, std::function<void(float)> onChanged)
{
    auto& slider = Styled(content.Make<Slider>(label, lowValue, highValue, currentValue), UIStyles::sliderClass);
    if (onChanged)
        slider.Listen(slider.Changed(), std::move(onChanged));
    return slider;
}

DropdownField& ElementFactory::GetDropdownField(const std::string& label,
    std::function<void(const std::string&)> callback, std::vector<std::string> choices, int defaultValueIndex)
{
    auto& field =
        Styled(content.Make<DropdownField>(label, std::move(choices), defaultValueIndex), UIStyles::dropdownFieldClass);
    // The event gives an index, while the callback wants the text. The reference to the field is
    // good, as the listener belongs to the field.
    if (callback)
        field.Listen(
            field.Changed(), [&field, callback = std::move(callback)](int) { callback(field.SelectedText()); });
    return field;
}

TesterGUI::Foldout& ElementFactory::GetSubFoldout(const std::string& name)
{
    return Styled(content.Make<TesterGUI::Foldout>(name), UIStyles::subFoldout);
}

// Cancel closes the foldout; Confirm runs the callback and leaves it open unless that closes it.
TesterGUI::Foldout& ElementFactory::GetConfirmation(const std::string& foldoutName, std::function<void()> confirmed)
{
    TesterGUI::Foldout& foldout = GetSubFoldout(foldoutName);
    foldout.Add(Styled(GetButton("Cancel", [&foldout] { foldout.SetValue(false); }), UIStyles::cancelButton));
    foldout.Add(Styled(GetButton("Confirm", std::move(confirmed)), UIStyles::confirmButton));
    return foldout;
}

Element& ElementFactory::GetValueLabel(const std::string& label, const std::optional<std::string>& value, bool copyable)
{
    Element& box = Styled(content.Make<Element>(), UIStyles::valueBoxClass);
    Element& head = box.Make<Element>();
    head.isRow = true;
    box.Add(head);
    head.Add(Styled(GetLabel(label), UIStyles::dimText));
    // No value at all gets the note and no Copy button, even if copyable is set; an empty string
    // still counts as a value.
    if (!value) {
        box.Add(Styled(GetLabel("no value"), UIStyles::valueDescriptionClass));
        return box;
    }
    box.Add(Styled(GetLabel(*value), UIStyles::valueTextClass));
    // The text is copied into the listener, as the argument may be gone at the click.
    if (copyable)
        head.Add(Styled(
            GetButton("Copy", [text = *value] { Engine::Input::SetClipboard(text); }), UIStyles::valueCopyClass));
    return box;
}

IBoolStatusDisplay& ElementFactory::GetBoolStatus(const std::string& name, bool value)
{
    auto& display = content.Make<BoolStatusDisplay>(name);
    display.SetValue(value);
    return display;
}

IProgressBar& ElementFactory::GetProgressBar(const std::string& name)
{
    return content.Make<ProgressBar>(name);
}

ILogFoldout& ElementFactory::GetLogFoldout(const std::string& name)
{
    // The log makes its own section through this factory, and that section then keeps the log.
    auto pane = std::make_unique<LogFoldout>(*this, name);
    LogFoldout& result = *pane;
    result.GetVisualElement().Keep(std::move(pane));
    return result;
}

Element& ElementFactory::GetRoundedBox()
{
    return Styled(content.Make<Element>(), UIStyles::roundedBox);
}

Element& ElementFactory::GetOnOffToggle(const std::string& parameterName, bool defaultValue,
    std::function<void()> onAction, std::function<void()> offAction)
{
    IElementFactory& row = GetRow(parameterName);
    Button& on = Styled(row.GetButton("On", {}), UIStyles::onClass);
    Button& off = Styled(row.GetButton("Off", {}), UIStyles::offClass);
    // Copied into both listeners, as this local is gone by the time of a click; its references
    // last as long as the row.
    const auto show = [&row, &on, &off, parameterName](bool isOn) {
        on.opacity = isOn ? 1 : 0.4f;
        off.opacity = isOn ? 0.4f : 1;
        row.SetText(Format("{0} : {1}", parameterName, isOn));
    };
    const auto listen = [&show](Button& button, bool isOn, std::function<void()> action) {
        button.Listen(button.Clicked(), [show, isOn, action = std::move(action)] {
            // The action runs first, so if it throws, the buttons go on showing the old state.
            if (action)
                action();
            show(isOn);
        });
    };
    listen(on, true, std::move(onAction));
    listen(off, false, std::move(offAction));
    // Sets only the look; neither action runs for the default.
    show(defaultValue);
    Element& spacer = row.Content().Make<Element>();
    spacer.widthPercent = 100;
    for (Element* element : {&spacer, static_cast<Element*>(&on), static_cast<Element*>(&off)})
        row.Add(*element);
    return row.Content();
}

Element& ElementFactory::AddOnOffToggle(
    const std::string& foldoutName, bool defaultValue, std::function<void()> onAction, std::function<void()> offAction)
{
    Element& toggle = GetOnOffToggle(foldoutName, defaultValue, std::move(onAction), std::move(offAction));
    Add(toggle);
    return toggle;
}

Element* ElementFactory::Caption() const
{
    // Other content has no text of its own: Text then gives an empty string and SetText does
    // nothing.
    const bool hasText = dynamic_cast<TesterGUI::Foldout*>(&content) || dynamic_cast<Button*>(&content)
        || dynamic_cast<Toggle*>(&content);
    return hasText ? &content : nullptr;
}

std::string ElementFactory::Text() const
{
    const Element* caption = Caption();
    return caption ? caption->text : std::string();
}

void ElementFactory::SetText(const std::string& value)
{
    if (Element* caption = Caption())
        caption->text = value;
}

bool ElementFactory::IsExpanded() const
{
    // Content that is no foldout counts as closed, and so does each branch that runs through it.
    const auto* foldout = dynamic_cast<const TesterGUI::Foldout*>(&content);
    return foldout && foldout->Value();
}

void ElementFactory::SetIsExpanded(bool value)
{
    if (TesterGUI::Foldout* foldout = Foldout())
        foldout->SetValue(value);
}

bool ElementFactory::IsBranchExpanded() const
{
    return IsExpanded() && (!parentFactory || parentFactory->IsBranchExpanded());
}

void ElementFactory::LogResult(const std::string& message)
{
    // Only a section made by ForPage has a name and shows the message as a label too; the log gets
    // it either way.
    if (!pageName.empty())
        Add(GetLabel(message));
    Engine::PlainLog::Info("[" + pageName + "] " + message);
}

} // namespace Halvern::TesterGUI
