/*
 * Carries out each Add operation in two steps: the factory's Get makes the widget, and Place hangs
 * it into a target. The target is the factory's own Content(), unless an operation ending in To is
 * given another element. Repeated work hangs on that same content, so it ends together with it.
 * The string overload of GetDropdownField is here too, and leads back to the one that takes an
 * index.
 */
#include "Core/Services/Interfaces/TesterGUI/ElementFactoryExtensions.h"

#include "Core/Services/Interfaces/TesterGUI/IElementFactory.h"

#include <algorithm>
#include <utility>

namespace Halvern::TesterGUI {
namespace {

// Finds the element to hang by the static type of what was made: a Toggle is added itself, a
// factory from GetRow by its Content(), and a progress bar by its GetVisualElement(). The caller
// gets back the type that was made, not the bare element.
template<class T>
T& Place(T& made, Element& target)
{
    // The choice must be made at compile time, since an Element has neither Content() nor
    // GetVisualElement() and the other branches would not compile for it.
    if constexpr (std::is_base_of_v<Element, T>)
        target.Add(made);
    else if constexpr (std::is_base_of_v<IElementFactory, T>)
        target.Add(made.Content());
    else
        target.Add(made.GetVisualElement());
    return made;
}

} // namespace

IElementFactory& ElementFactoryExtensions::Factory()
{
    // The unchecked cast holds as long as every object of this class is the base of an
    // IElementFactory. It needs the complete type, which is why it stands here and not in the
    // header.
    return static_cast<IElementFactory&>(*this);
}

Label& ElementFactoryExtensions::AddLabel(const std::string& label)
{
    return AddLabelTo(label, Factory().Content());
}

Button& ElementFactoryExtensions::AddButton(const std::string& label, std::function<void()> callback)
{
    return AddButtonTo(label, std::move(callback), Factory().Content());
}

Toggle& ElementFactoryExtensions::AddToggle(
    const std::string& label, std::function<void(bool)> callback, bool defaultValue)
{
    // C++ leaves open which of the two arguments is evaluated first, so a Get must not count on
    // Content() having been called before it, here and in the operations below.
    return Place(Factory().GetToggle(label, std::move(callback), defaultValue), Factory().Content());
}

Toggle& ElementFactoryExtensions::AddToggle(
    const std::string& label, bool defaultValue, std::function<void(bool)> callback)
{
    // Only swaps the arguments; with the function in second place the call goes to the overload
    // above, not back to this one.
    return AddToggle(label, std::move(callback), defaultValue);
}

TextField& ElementFactoryExtensions::AddTextField(const std::string& textFieldLabel, const std::string& initialValue,
    std::function<void(const std::string&)> onChanged)
{
    return Place(Factory().GetTextField(textFieldLabel, initialValue, std::move(onChanged)), Factory().Content());
}

Slider& ElementFactoryExtensions::AddSlider(const std::string& label)
{
    // Passes no callback; whoever wants to follow the value listens to Changed() of the returned
    // slider.
    return Place(Factory().GetSlider(label), Factory().Content());
}

Slider& ElementFactoryExtensions::AddSlider(
    const std::string& label, float defaultValue, std::function<void(float)> callback)
{
    return Place(Factory().GetSlider(label, defaultValue, std::move(callback)), Factory().Content());
}

Slider& ElementFactoryExtensions::AddSlider(
    const std::string& label, float lowValue, float highValue, float defaultValue, std::function<void(float)> callback)
{
    return Place(
        Factory().GetSlider(label, lowValue, highValue, defaultValue, std::move(callback)), Factory().Content());
}

DropdownField& ElementFactoryExtensions::AddDropdownField(const std::string& label,
    std::function<void(const std::string&)> callback, std::vector<std::string> choices, int defaultValueIndex)
{
    // The index is handed on unchecked; a DropdownField takes -1 as no choice.
    return Place(Factory().GetDropdownField(label, std::move(callback), std::move(choices), defaultValueIndex),
        Factory().Content());
}

DropdownField& ElementFactoryExtensions::AddDropdownField(const std::string& label,
    std::function<void(const std::string&)> callback, std::vector<std::string> choices, const std::string& defaultValue)
{
    // Goes to the overload at the end of this file, which turns the text into an index.
    return Place(
        Factory().GetDropdownField(label, std::move(callback), std::move(choices), defaultValue), Factory().Content());
}

Foldout& ElementFactoryExtensions::AddSubFoldout(const std::string& name)
{
    // Gives back the bare section. AddSubFactory gives a factory instead, through which the new
    // section can be filled directly.
    return Place(Factory().GetSubFoldout(name), Factory().Content());
}

Foldout& ElementFactoryExtensions::AddConfirmation(const std::string& foldoutName, std::function<void()> confirmed)
{
    return Place(Factory().GetConfirmation(foldoutName, std::move(confirmed)), Factory().Content());
}

Element& ElementFactoryExtensions::AddCopiableValue(const std::string& label, const std::optional<std::string>& value)
{
    return AddValueLabel(label, value, true);
}

Element& ElementFactoryExtensions::AddValueLabel(
    const std::string& label, const std::optional<std::string>& value, bool copyable)
{
    // A missing value is passed on as it is, so the factory decides how it is shown.
    return Place(Factory().GetValueLabel(label, value, copyable), Factory().Content());
}

IBoolStatusDisplay& ElementFactoryExtensions::AddBoolStatus(const std::string& name, bool value)
{
    return Place(Factory().GetBoolStatus(name, value), Factory().Content());
}

IProgressBar& ElementFactoryExtensions::AddProgressBar(const std::string& name)
{
    return AddProgressBarTo(name, Factory().Content());
}

ILogFoldout& ElementFactoryExtensions::AddLogFoldout(const std::string& name)
{
    return AddLogFoldoutTo(name, Factory().Content());
}

Element& ElementFactoryExtensions::AddRoundedBox()
{
    return Place(Factory().GetRoundedBox(), Factory().Content());
}

IElementFactory& ElementFactoryExtensions::AddSubFactory(const std::string& name)
{
    // What is added through the returned factory lands in the new section, not beside it.
    return Place(Factory().GetSubFactory(name), Factory().Content());
}

IElementFactory& ElementFactoryExtensions::AddRow(const std::string& name)
{
    return Place(Factory().GetRow(name), Factory().Content());
}

Label& ElementFactoryExtensions::AddLabelTo(const std::string& text, Element& target)
{
    // The target may stand in another section; from then on the label belongs to it and ends with
    // it.
    return Place(Factory().GetLabel(text), target);
}

Button& ElementFactoryExtensions::AddButtonTo(const std::string& text, std::function<void()> callback, Element& target)
{
    return Place(Factory().GetButton(text, std::move(callback)), target);
}

IProgressBar& ElementFactoryExtensions::AddProgressBarTo(const std::string& text, Element& target)
{
    return Place(Factory().GetProgressBar(text), target);
}

ILogFoldout& ElementFactoryExtensions::AddLogFoldoutTo(const std::string& text, Element& target)
{
    return Place(Factory().GetLogFoldout(text), target);
}

void ElementFactoryExtensions::ExecuteEvery(std::function<void()> toExecute, int intervalMs, bool onlyWhenExpanded)
{
    IElementFactory& factory = Factory();
    factory.Content().ExecuteEvery(
        // The factory lives as long as its content.
        [&factory, toExecute = std::move(toExecute), onlyWhenExpanded] {
            // An empty function is skipped, as calling it would throw. The expansion is asked at
            // each run and the interval goes on while the branch is closed: with 1000 ms and a run
            // skipped at second 11, opening at 11.2 brings the next call at about 12.
            if (toExecute && (!onlyWhenExpanded || factory.IsBranchExpanded()))
                toExecute();
        },
        intervalMs);
}

DropdownField& IElementFactory::GetDropdownField(const std::string& label,
    std::function<void(const std::string&)> callback, std::vector<std::string> choices, const std::string& defaultValue)
{
    // The first of equal texts wins: of Low, Mid, High, the default High gives 2 and an unknown
    // Ultra gives 0. An empty list gives 0 as well, for which SelectedText() is empty.
    const auto found = std::find(choices.begin(), choices.end(), defaultValue);
    const int index = found == choices.end() ? 0 : static_cast<int>(found - choices.begin());
    // The index must be worked out before this line, which moves the choices away. Being an int,
    // it picks the virtual overload and does not call this one again.
    return GetDropdownField(label, std::move(callback), std::move(choices), index);
}

} // namespace Halvern::TesterGUI
