/*
 * Shows a caption in a box whose style is also where its value is kept.
 */
#pragma once

#include "Core/Services/Interfaces/TesterGUI/Widgets.h"
#include "TesterGUI/Document/UIStyles.h"

#include <string>

namespace Halvern::TesterGUI {

class BoolStatusDisplay final : public Element, public IBoolStatusDisplay {
public:
    explicit BoolStatusDisplay(const std::string& caption)
    {
        // This style stays on for good; SetValue only adds the active one or takes it away.
        SetStyle(UIStyles::statusBoxInactive);
        Add(Make<Label>(caption));
    }

    bool Value() const override { return HasStyle(UIStyles::statusBoxActive); }
    void SetValue(bool value) override { SetStyle(UIStyles::statusBoxActive, value); }
    Element& GetVisualElement() override { return *this; }
};

} // namespace Halvern::TesterGUI
