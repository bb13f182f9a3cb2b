/*
 * Holds what a progress bar shows, its share, direction, warning and activity, beside references
 * to the elements it consists of. A percentage is turned into the normalized value, so both
 * setters lead to the same one.
 */
#pragma once

#include "Core/Services/Interfaces/TesterGUI/Widgets.h"

#include <string>

namespace Halvern::TesterGUI {

// From right to left the fill stands for what is missing.
class ProgressBar final : public Element, public IProgressBar {
public:
    explicit ProgressBar(const std::string& name);

    std::string Text() const override { return label.text; }
    void SetText(const std::string& text) override;
    bool RightToLeft() const override { return rightToLeft; }
    void SetRightToLeft(bool value) override;
    bool IsWarning() const override { return isWarning; }
    void SetIsWarning(bool value) override;
    int Percent() const override;
    // The cast comes before the division, so 45 becomes 0.45, where whole numbers would give 0.
    void SetPercent(int percent) override { SetNormalizedValue(static_cast<float>(percent) / 100); }
    float NormalizedValue() const override { return normalizedValue; }
    void SetNormalizedValue(float value) override;
    bool IsActive() const override { return isActive; }
    void SetIsActive(bool value) override;
    Element& GetVisualElement() override { return *this; }

private:
    // References are bound in the constructor and never anew, so the bar keeps these elements for
    // life.
    Label& label;
    Element& track;
    Element& spacer; // Before a fill that stands at the right.
    Element& box;
    bool rightToLeft = false;
    float normalizedValue = 0;
    bool isWarning = false;
    bool isActive = true;
};

} // namespace Halvern::TesterGUI
