#pragma once

#include "UI/Windows/FocusableWindow.h"

namespace Halvern::UI {

// Disables all other windows, earlier modal ones too, from the start of its show to the end of its hide.
class ModalWindow : public FocusableWindow {
public:
    using FocusableWindow::Enable;
    void Enable(EnableCallArgs& args) override;

    int HierarchyPower() const override { return 4; }
    int RenderLayer() const override { return 4; }

protected:
    void ExecuteShow(const ShowCall& args) override;
    void HideSuccessful(const HideCall& args) override;
};

} // namespace Halvern::UI
