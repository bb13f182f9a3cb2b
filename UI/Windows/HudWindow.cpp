/*
 * Adjusts the arguments of show, hide, enable and disable calls before Window carries them out, so
 * that queueing and the modal lock follow the window's own settings.
 */
#include "UI/Windows/HudWindow.h"

#include "Engine/Types/Types.h"

namespace Halvern::UI {

void HudWindow::Show(const ShowCall& args)
{
    // Only ever adds the skip: a caller that asked for it keeps it even when useQueue is true.
    args->skipQueue |= !useQueue;
    Window::Show(args);
}

void HudWindow::Hide(const HideCall& args)
{
    args->skipQueue |= !useQueue;
    Window::Hide(args);
}

void HudWindow::Enable(EnableCallArgs& args)
{
    args.overrideHierarchyLock |= hudLayer == HudLayer::OverModal;
    Window::Enable(args);
}

void HudWindow::Disable(DisableCallArgs& args)
{
    // Only a disable that comes from the UI lock is ended; other call types still reach an
    // OverModal window.
    if (hudLayer == HudLayer::OverModal && args.callType == EnableCallType::UiLock)
        args.Terminate();
    Window::Disable(args);
}

void DescribeHudWindow(Engine::Types& types)
{
    types.AddEnumeration<HudLayer>("Halvern.UI.HudLayer",
        {{"Default", HudLayer::Default}, {"OverStandard", HudLayer::OverStandard}, {"OverModal", HudLayer::OverModal}});
    types.Add<HudWindow>("Halvern.UI.HudWindow")
        .Base<Window>()
        .Field("hudLayer", &HudWindow::hudLayer)
        .Field("renderOffset", &HudWindow::renderOffset)
        .Field("useQueue", &HudWindow::useQueue);
}

} // namespace Halvern::UI
