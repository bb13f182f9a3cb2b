#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/StandardWindow.h"

// A screen that the display of the wallet comes and goes with.
class WindowWithWallet : public Halvern::UI::StandardWindow, public Halvern::UI::IBackRequestHandler {
public:
    bool showResourcesHUD = true;

    // Closes a message that lies over it, or else itself.
    void ProcessBackRequest() override;

protected:
    void OnShown() override;
    void OnWillHide() override;
};
