#pragma once

#include "Core/Services/Interfaces/IPredefinedWindows.h"
#include "UI/Windows/ModalWindow.h"

namespace Halvern::UI::PredefinedWindows {

// Covers everything while the game is busy, see IActivityService. It shows ahead of the queue and ignores the back key.
class ActivityWindow : public ModalWindow, public IActivityWindow, public IBackRequestHandler {
public:
    static constexpr int RenderingLayer = 1073741823;

    using ModalWindow::Show;
    void Show(const ShowCall& args) override;
    void ProcessBackRequest() override;
    int RenderLayer() const override { return RenderingLayer; }
};

} // namespace Halvern::UI::PredefinedWindows
