/*
 * Keeps the loading progress and shows it on the bar, where the window has one.
 */
#include "UI/Windows/Predefined/LoadingWindow.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"

namespace Halvern::UI::PredefinedWindows {

void LoadingWindow::SetLoadingProgress(float value)
{
    // Stored first and even without a bar, since LoadingProgress answers from this field.
    loadingProgress = value;
    if (bar)
        bar->fillAmount = value;
}

void DescribeLoadingWindow(Engine::Types& types)
{
    types.Add<LoadingWindow>("Halvern.UI.PredefinedWindows.LoadingWindow")
        .Base<ModalWindow>()
        .Field("bar", &LoadingWindow::bar)
        .Operation("SetLoadingProgress", &LoadingWindow::SetLoadingProgress);
}

} // namespace Halvern::UI::PredefinedWindows
