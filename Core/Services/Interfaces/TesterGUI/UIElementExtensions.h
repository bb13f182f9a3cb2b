#pragma once

#include "Core/Services/Interfaces/TesterGUI/Element.h"

#include <string>

// Builders and setters for what code puts together on a tester's page. Nothing to do with the windows' UIElement.
namespace Halvern::Utility::UIElementExtensions {

using TesterGUI::Element;
using TesterGUI::Label;

inline constexpr float BubbleRoundness = 5;
inline constexpr float HorizontalPadding = 4;
inline constexpr float HeaderLabelFontSize = 16;
inline constexpr float SmallLabelFontSize = 10;

// Each at the end of the content.
Label& AddLabel(Element& content, std::string label);
Label& AddLabelSmall(Element& content, std::string label);
Label& AddLabelHeader(Element& content, std::string label);
Element& AddSpace(Element& content, float height = 15);

Label& SetFontSize(Label& label, float size);
Label& SetColor(Label& label, const Engine::Color& color);
Element& SetOpacity(Element& element, float opacity);

// A grey box with round corners.
void MakeElementBubble(Element& content);
// On all four sides.
void SetBorderRadius(Element& element, float radius);
void SetPadding(Element& element, float padding);
void SetMargin(Element& element, float margin);
void SetBorder(Element& element, int width);
void SetBorderWidth(Element& element, float width);
void SetBorderColor(Element& element, const Engine::Color& color);

} // namespace Halvern::Utility::UIElementExtensions
