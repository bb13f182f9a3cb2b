/*
 * Ties ResourcesHUD to the window: it appears and goes just before the window's own steps. A back
 * request hides this window only if no HUD takes it.
 */
#include "Game/Screens/Stores/WindowWithWallet.h"

#include "Game/Screens/Play/ResourcesHUD.h"
#include "Game/Screens/Windows.h"

void WindowWithWallet::ProcessBackRequest()
{
    if (!PassBackRequestToTopHud())
        Hide();
}

void WindowWithWallet::OnShown()
{
    if (showResourcesHUD)
        ShowWindow<ResourcesHUD>();
    StandardWindow::OnShown();
}

void WindowWithWallet::OnWillHide()
{
    if (showResourcesHUD)
        HideWindow<ResourcesHUD>();
    StandardWindow::OnWillHide();
}
