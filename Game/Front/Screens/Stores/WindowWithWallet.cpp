/*
 * Shows ResourcesHUD along with the window and hides it again; a back request goes to the top HUD
 * first and hides the window if not taken there.
 */
#include "Game/Front/Screens/Stores/WindowWithWallet.h"

#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Play/ResourcesHUD.h"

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
