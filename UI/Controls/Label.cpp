/*
 * Reads numbers out of a label's text and writes them into it, and catches up with missed updates
 * when the label is enabled.
 */
#include "UI/Controls/Label.h"

#include "Engine/Types/Types.h"

#include <fmt/format.h>

#include <charconv>

namespace Halvern::UI {

void DescribeLabel(Engine::Types& types)
{
    types.Add<Label>("Halvern.UI.Label")
        .Base<Engine::Label>()
        .Base<Localization::LocalizedLabelController>()
        .Field("fitToTransform", &Label::fitToTransform);
}

namespace {

// The whole text between the outer spaces must be a number: " +12 " gives 12, while "12a", a blank
// text and a number out of range give 0. The plus is skipped because from_chars does not accept
// one.
template<class Number>
Number Parse(const std::string& text)
{
    const std::size_t first = text.find_first_not_of(" +");
    if (first == std::string::npos)
        return 0;
    const char* last = text.data() + text.find_last_not_of(' ') + 1;
    Number number = 0;
    return std::from_chars(text.data() + first, last, number).ptr == last ? number : 0;
}

} // namespace

Label::Label()
{
    isRich = false;
    blocksPointer = false;
}

void Label::ReadContent(int& content) const
{
    content = Parse<int>(text);
}

void Label::ReadContent(float& content) const
{
    std::string number = text;
    // "1,234.5" is read as 1234.5. The whole number above keeps its commas and so reads "1,234" as
    // 0.
    std::erase(number, ',');
    content = Parse<float>(number);
}

void Label::SetContent(int value)
{
    SetTextDirectly(fmt::to_string(value));
}

void Label::SetContent(float value)
{
    SetTextDirectly(fmt::to_string(value));
}

void Label::OnEnabled()
{
    Engine::Label::OnEnabled();
    // Target yields nothing while the label is inactive, so this has to follow the enabling.
    UpdateIfDirty();
}

void Label::UpdatedInternal()
{
    if (fitToTransform)
        Fit(*this);
}

} // namespace Halvern::UI
