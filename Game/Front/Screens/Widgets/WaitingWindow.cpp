/*
 * Starts a countdown once shown and hides itself when that runs out; hiding earlier cancels it, so
 * it cannot cut a later showing short.
 */
#include "Game/Front/Screens/Widgets/WaitingWindow.h"

#include "Engine/Types/Types.h"

void WaitingWindow::OnShown()
{
    HudWindow::OnShown();
    CallLater(&WaitingWindow::GiveUp, hideAfter);
}

void WaitingWindow::OnWillHide()
{
    CancelCall(&WaitingWindow::GiveUp);
    HudWindow::OnWillHide();
}

void DescribeWaitingWindow(Engine::Types& types)
{
    types.Add<WaitingWindow>("WaitingWindow")
        .Base<Halvern::UI::HudWindow>()
        .Field("hideAfter", &WaitingWindow::hideAfter);
}
