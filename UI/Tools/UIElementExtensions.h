#pragma once

#include "Engine/Canvas/Label.h"
#include "UI/Tools/VisualElement.h"

#include <string>

// Builders and setters for tool pages that code puts together on a canvas. Nothing to do with the windows' UIElement.
namespace Halvern::Utility::UIElementExtensions {

inline constexpr float BubbleRoundness = 5;
inline constexpr float HorizontalPadding = 4;
inline constexpr float HeaderLabelFontSize = 16;
inline constexpr float LabelFontSize = 12;
inline constexpr float SmallLabelFontSize = 10;

// Each in an element of its own, at the end of the content; without content that is a root.
Engine::Label& AddLabel(VisualElement* content, std::string text);
Engine::Label& AddLabelSmall(VisualElement* content, std::string text);
Engine::Label& AddLabelHeader(VisualElement* content, std::string text);
VisualElement& AddSpace(VisualElement& content, float height = 15);

Engine::Label& SetFontSize(Engine::Label& label, float size);
Engine::Label& SetColor(Engine::Label& label, const Engine::Color& color);
VisualElement& SetOpacity(VisualElement& element, float opacity);

// A grey box with round corners.
void MakeElementBubble(VisualElement& content);
// On all four sides.
void SetBorderRadius(VisualElement& element, float radius);
void SetPadding(VisualElement& element, float padding);
void SetMargin(VisualElement& element, float margin);
void SetBorder(VisualElement& element, int width);
void SetBorderWidth(VisualElement& element, float width);
void SetBorderColor(VisualElement& element, const Engine::Color& color);

} // namespace Halvern::Utility::UIElementExtensions
