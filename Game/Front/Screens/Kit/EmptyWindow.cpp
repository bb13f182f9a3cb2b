/*
 * Marks every show call to clear the history before the base class handles it, and hands back
 * requests to the top heads-up display.
 */
#include "Game/Front/Screens/Kit/EmptyWindow.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"

void EmptyWindow::Show(const Halvern::UI::ShowCall& args)
{
    args->clearHistoryWhenShown = true;
    StandardWindow::Show(args);
}

void EmptyWindow::ProcessBackRequest()
{
    PassBackRequestToTopHud();
}

void DescribeEmptyWindow(Engine::Types& types)
{
    types.Add<EmptyWindow>("EmptyWindow").Base<Halvern::UI::StandardWindow>();
}
