#pragma once

#include "UI/Windows/FocusableWindow.h"

namespace Halvern::UI {

// Stands beside the others and knows no history. It gives the focus up as soon as it begins to hide.
class FreeWindow : public FocusableWindow {
public:
    using FocusableWindow::Hide;
    void Hide(const HideCall& args) override;
};

} // namespace Halvern::UI
