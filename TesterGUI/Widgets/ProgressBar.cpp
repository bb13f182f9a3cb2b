/*
 * Draws a bar from two children of a track, a spacer and a filled box, by giving them widths in
 * percent. The setters keep the state and restyle the elements at once, so the constructor calls
 * them to get a consistent start.
 */
#include "TesterGUI/Widgets/ProgressBar.h"

#include "Engine/Base/Maths.h"

#include <cmath>

namespace Halvern::TesterGUI {

ProgressBar::ProgressBar(const std::string& name)
    : label(Make<Label>(name))
    , track(Make<Element>())
    , spacer(track.Make<Element>())
    , box(track.Make<Element>())
{
    track.SetStyle("progressTrack");
    track.isRow = true;
    track.Add(spacer);
    track.Add(box);
    Add(label);
    Add(track);
    SetText(name);
    SetIsWarning(false);
    SetNormalizedValue(0);
}

void ProgressBar::SetText(const std::string& text)
{
    label.text = text;
    label.isVisible = !text.empty();
}

void ProgressBar::SetRightToLeft(bool value)
{
    rightToLeft = value;
    SetNormalizedValue(normalizedValue);
}

void ProgressBar::SetIsWarning(bool value)
{
    constexpr Engine::Color green{0, 1, 0, 1};
    constexpr Engine::Color yellow{1, 0.92156863f, 0.015686275f, 1};
    isWarning = value;
    const Engine::Color color = value ? yellow : green;
    // All four parts are scaled, alpha too: green gives the box 0, 0.65, 0, 0.65.
    const auto scaled = [&color](float share) {
        return Engine::Color{color.r * share, color.g * share, color.b * share, color.a * share};
    };
    box.background = scaled(0.65f);
    track.background = scaled(0.3f);
}

int ProgressBar::Percent() const
{
    // Halves go to the even number in the default rounding mode: 0.125 gives 12, 0.375 gives 38.
    return static_cast<int>(std::nearbyint(normalizedValue * 100));
}

void ProgressBar::SetNormalizedValue(float value)
{
    // Clamped first, so that both widths stay between 0 and 100.
    normalizedValue = Engine::Clamp01(value);
    const float filled = rightToLeft ? 1 - normalizedValue : normalizedValue;
    box.widthPercent = filled * 100;
    box.isVisible = filled > 0;
    spacer.widthPercent = 100 - box.widthPercent;
    spacer.isVisible = rightToLeft && spacer.widthPercent > 0;
}

void ProgressBar::SetIsActive(bool value)
{
    isActive = value;
    opacity = value ? 1 : 0.4f;
}

} // namespace Halvern::TesterGUI
