#include "UI/Windows/Predefined/ActivityWindow.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"
#include "UI/Hierarchy/Hierarchy.h"

namespace Halvern::UI::PredefinedWindows {

void ActivityWindow::Show(const ShowCall& args)
{
    // Its hide waits in the queue: left there, it would take the cover away from the new activity.
    if (IsRegisteredInHideQueue()) {
        ParentHierarchy()->CancelHideRequest(*this);
        if (IsVisible())
            return args->OnSuccessCallback();
    }
    args->skipQueue = true;
    ModalWindow::Show(args);
}

void ActivityWindow::ProcessBackRequest()
{
    Log::Info("ActivityWindow is blocking back requests during an activity.");
}

void DescribeActivityWindow(Engine::Types& types)
{
    types.Add<ActivityWindow>("Halvern.UI.PredefinedWindows.ActivityWindow")
        .Base<ModalWindow>()
        .FormerlyKnownAs("Halvern.UI.DefinedWindows.ActivityWindow");
}

} // namespace Halvern::UI::PredefinedWindows
