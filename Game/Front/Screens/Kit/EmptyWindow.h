#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

// Clears the screen, and the history with it.
class EmptyWindow final : public Halvern::UI::StandardWindow, public Halvern::UI::IBackRequestHandler {
public:
    using StandardWindow::Show;
    void Show(const Halvern::UI::ShowCall& args) override;
    // It stays. A heads-up display over it that answers the back key, as the results page does, gets the request: such
    // windows never have the focus.
    void ProcessBackRequest() override;
};
