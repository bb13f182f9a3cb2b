/*
 * Builds labels, gaps and bubbles for tool pages and changes single settings of an element's
 * style. The style setters go through Change, which hands a whole altered style to SetStyle,
 * because that is where a style reaches the scene objects. A label sits on a child object of its
 * own element, and the small and header labels start from AddLabel and then override what differs.
 * Font size, text color and opacity are no part of the style and are set directly on components.
 */
#include "UI/Tools/UIElementExtensions.h"

#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/Layout/LayoutRect.h"

#include <utility>

using Engine::Label;

namespace Halvern::Utility::UIElementExtensions {
namespace {

// Style() gives a const reference, so the style is copied, altered and set again, and the other
// settings survive. A braced value takes no part in the deduction of Value, which then comes from
// the setting alone: {4, 0, 4, 0} for the padding becomes a Vector4.
template<class Value>
void Change(VisualElement& element, Value ElementStyle::* setting, const Value& value)
{
    ElementStyle style = element.Style();
    style.*setting = value;
    element.SetStyle(style);
}

} // namespace

Label& AddLabel(VisualElement* content, std::string text)
{
    VisualElement& element = VisualElement::Create(content ? &content->Object() : nullptr);
    Engine::SceneObject& object = Engine::SceneObject::Create("Label", &element.Object());
    object.AddComponent<Engine::LayoutRect>().fitsHeight = true;
    auto& label = object.AddComponent<Label>();
    label.text = std::move(text);
    label.alignment = Engine::Alignment::UpperLeft;
    return SetFontSize(label, LabelFontSize);
}

Label& AddLabelSmall(VisualElement* content, std::string text)
{
    constexpr float opacity = 0.65f;
    Label& label = AddLabel(content, std::move(text));
    // AddLabel puts the label's object right below the element it creates, so the parent here has
    // a VisualElement.
    VisualElement& element = *label.Object().Parent()->GetComponent<VisualElement>();
    Change(SetOpacity(element, opacity), &ElementStyle::padding, {HorizontalPadding, 0, HorizontalPadding, 0});
    return SetFontSize(label, SmallLabelFontSize);
}

Label& AddLabelHeader(VisualElement* content, std::string text)
{
    return SetFontSize(AddLabel(content, std::move(text)), HeaderLabelFontSize);
}

VisualElement& AddSpace(VisualElement& content, float height)
{
    VisualElement& space = VisualElement::Create(&content.Object());
    // The fourth side is the top. The element has no children, so this padding alone gives it its
    // height: 15 makes a gap of 15.
    Change(space, &ElementStyle::padding, {0, 0, 0, height});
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

VisualElement& SetOpacity(VisualElement& element, float opacity)
{
    // An existing group is used again, so repeated calls change one opacity and don't add a second
    // component.
    auto* group = element.Object().GetComponent<Engine::CanvasGroup>();
    (group ? *group : element.Object().AddComponent<Engine::CanvasGroup>()).opacity = opacity;
    return element;
}

void MakeElementBubble(VisualElement& content)
{
    constexpr float grey = 0.35f;
    constexpr float room = 5;
    // Starts from the present style, so a border set earlier stays, and applies the five changes
    // with a single SetStyle.
    ElementStyle style = content.Style();
    // The last value is the alpha, so the grey also lets what is behind it show through.
    style.backgroundColor = {grey, grey, grey, grey};
    style.borderRadius = BubbleRoundness;
    style.margin = {room, room, room, room};
    style.padding = {HorizontalPadding, room, HorizontalPadding, room};
    style.hidesOverflow = true;
    content.SetStyle(style);
}

void SetBorderRadius(VisualElement& element, float radius)
{
    Change(element, &ElementStyle::borderRadius, radius);
}

void SetPadding(VisualElement& element, float padding)
{
    Change(element, &ElementStyle::padding, {padding, padding, padding, padding});
}

void SetMargin(VisualElement& element, float margin)
{
    Change(element, &ElementStyle::margin, {margin, margin, margin, margin});
}

void SetBorder(VisualElement& element, int width)
{
    SetBorderWidth(element, static_cast<float>(width));
}

void SetBorderWidth(VisualElement& element, float width)
{
    Change(element, &ElementStyle::borderWidth, width);
}

void SetBorderColor(VisualElement& element, const Engine::Color& color)
{
    Change(element, &ElementStyle::borderColor, color);
}

} // namespace Halvern::Utility::UIElementExtensions
