#pragma once

#include "Game/Names.h"
#include "UI/Windows/StandardWindow.h"

// A screen that the display of the wallet comes and goes with.
class WindowWithWallet : public Halvern::UI::StandardWindow {
public:
    bool showResourcesHUD = true;

protected:
    void OnShown() override;
    void OnWillHide() override;
};
