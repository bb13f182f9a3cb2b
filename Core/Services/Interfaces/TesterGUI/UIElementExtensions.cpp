#include "Core/Services/Interfaces/TesterGUI/UIElementExtensions.h"

#include <utility>

namespace Halvern::Utility::UIElementExtensions {

Label& AddLabel(Element& content, std::string label)
{
    auto& added = content.Make<Label>(std::move(label));
    content.Add(added);
    return added;
}

Label& AddLabelSmall(Element& content, std::string label)
{
    constexpr float opacity = 0.65f;
    Label& added = SetFontSize(AddLabel(content, std::move(label)), SmallLabelFontSize);
    SetOpacity(added, opacity);
    added.box.paddingX = HorizontalPadding;
    return added;
}

Label& AddLabelHeader(Element& content, std::string label)
{
    return SetFontSize(AddLabel(content, std::move(label)), HeaderLabelFontSize);
}

Element& AddSpace(Element& content, float height)
{
    auto& space = content.Make<Element>();
    space.height = height;
    content.Add(space);
    return space;
}

Label& SetFontSize(Label& label, float size)
{
    label.fontSize = size;
    return label;
}

Label& SetColor(Label& label, const Engine::Color& color)
{
    label.color = color;
    return label;
}

Element& SetOpacity(Element& element, float opacity)
{
    element.opacity = opacity;
    return element;
}

void MakeElementBubble(Element& content)
{
    constexpr float grey = 0.35f;
    constexpr float room = 5;
    content.background = {grey, grey, grey, grey};
    SetBorderRadius(content, BubbleRoundness);
    SetMargin(content, room);
    SetPadding(content, room);
    content.box.paddingX = HorizontalPadding;
}

void SetBorderRadius(Element& element, float radius)
{
    element.box.radius = radius;
}

void SetPadding(Element& element, float padding)
{
    element.box.paddingX = element.box.paddingY = padding;
}

void SetMargin(Element& element, float margin)
{
    element.box.margin = margin;
}

void SetBorder(Element& element, int width)
{
    SetBorderWidth(element, static_cast<float>(width));
}

void SetBorderWidth(Element& element, float width)
{
    element.box.borderWidth = width;
}

void SetBorderColor(Element& element, const Engine::Color& color)
{
    element.box.border = color;
}

} // namespace Halvern::Utility::UIElementExtensions
