/*
 * Counts who is inside the activity and shows its window for the first one in, hiding it for the
 * last one out. Callbacks gather in two Waiting groups, one for entering and one for leaving, and
 * each group is answered as a whole. The functions handed to the window share ownership of their
 * group, so a late report still finds its callbacks after the service has gone or has started a
 * new group. Enter and Exit must be paired, since the count alone decides when the window moves.
 */
#include "Core/Application/ActivityService.h"

#include "Core/Configuration/ConfigNode.h"
#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/Interfaces/IStateService.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Halvern {

struct ActivityConfig final : ConfigNode {
    static constexpr const char* ConfigKey = "activityConfig";

    std::string activityStateKey = "activity"; // Kept, but not read: there is no state service.
};

namespace {

UI::IUIElement* FindWindow()
{
    // Gives none when there is no UI service, and also when the window is not an IUIElement. Enter
    // and Exit both report success in that case, so that a missing window holds nobody up.
    return Core::UI() ? dynamic_cast<UI::IUIElement*>(Core::UI()->GetWindow<UI::PredefinedWindows::IActivityWindow>())
                      : nullptr;
}

} // namespace

void ActivityService::Waiting::Answer(bool result)
{
    // Set before the callbacks run, so that one of them calling Enter is answered at once. The
    // list is emptied first for the same reason: a callback may add to it during the loop, and
    // nobody is called twice.
    isAnswered = true;
    for (const auto& callback : std::exchange(callbacks, {})) {
        if (callback)
            Engine::World::Guard(nullptr, "a callback of the activity", [&] { callback(result); });
    }
}

void ActivityService::Deinitialize(std::function<void()> callback)
{
    entering->isAbandoned = true; // The windows go next.
    // Only those whose exit still waits for others inside are in this group. An Exit that already
    // hides the window has taken its group along.
    leaving->Answer(false);
    callback();
}

void ActivityService::Enter(bool withTransition, std::function<void(bool)> callback)
{
    Log::Info("Activity Enter");
    entered.Raise();
    if (entered.Value() > 1) {
        Log::InfoFormat("Activity was already entered. Raising entered state to '{0}'", entered.Value());
        entering->callbacks.push_back(std::move(callback));
        // Once the group has been answered, no report of the window is left to come, so the
        // newcomer is answered here. Otherwise it stays in the group until the window reports.
        if (entering->isAnswered)
            entering->Answer(true);
        return;
    }

    // Each first entry gets a new group. After Enter, Exit and Enter again, a late report about
    // the first showing reaches only the first group.
    entering = std::make_shared<Waiting>();
    entering->callbacks.push_back(std::move(callback));
    const auto finish = [own = entering](bool result) {
        Log::InfoFormat("Activity finish entering with result '{0}'", result);
        own->Answer(result);
    };
    const auto succeed = [finish] { finish(true); };
    // A showing that fails because everyone has left, or because the service ends, is expected and
    // not logged as an error.
    const auto fail = [finish, own = entering] {
        if (!own->isAbandoned)
            Log::Error(
                "Something is interfering with ActivityWindow while Activity is using it. This should never happen!");
        finish(false);
    };
    UI::IUIElement* window = FindWindow();
    // A window that is visible without being registered in the hide queue is left as it is, and
    // the entry counts as successful.
    if (!window || (window->IsVisible() && !window->IsRegisteredInHideQueue())) {
        Log::Info("Activity cannot show ActivityWindow. Reporting successful show anyways.");
        succeed();
    } else {
        Log::Info("Activity show ActivityWindow");
        withTransition ? window->Show(succeed, fail) : window->ShowWithoutTransition(succeed, fail);
    }
}

void ActivityService::Exit(bool withTransition, std::function<void(bool)> callback)
{
    Log::Info("Activity Exit");
    if (!IsEntered()) {
        std::string reason;
        try {
            // Tried for its exception, whose text becomes the reason in the log.
            entered.Release();
        } catch (const std::exception& problem) {
            reason = problem.what();
        }
        Log::ErrorFormat("Trying to exit Activity when it was not entered.\n {0}", reason);
        if (callback)
            callback(false);
        return;
    }
    // Stored before the count goes down, because the last one out answers for all. With two
    // inside, the first Exit takes the count from 2 to 1 and returns; the second takes it to 0,
    // hides the window, and both callbacks get the same result.
    leaving->callbacks.push_back(std::move(callback));
    entered.Release();
    if (IsEntered()) {
        Log::InfoFormat("Activity entered state released. Current entered state is '{0}'", entered.Value());
        return;
    }

    entering->isAbandoned = true;
    // The group goes with this hiding and a new one takes its place, so an Exit after a new entry
    // does not mix with it.
    const auto end = [own = std::exchange(leaving, std::make_shared<Waiting>())](bool isHidden) {
        Log::Info(isHidden ? "Hide Activity Window Success. Leaving ActivityState ''" : "Hide Activity Window Fail.");
        Log::InfoFormat("Activity call exit callback with result '{0}'", isHidden);
        own->Answer(isHidden);
    };
    const auto succeed = [end] { end(true); };
    const auto fail = [end] { end(false); };
    if (UI::IUIElement* window = FindWindow()) {
        Log::Info("Activity hide ActivityWindow");
        withTransition ? window->Hide(succeed, fail) : window->HideWithoutTransition(succeed, fail);
    } else {
        Log::Info("Activity cannot hide ActivityWindow. Reporting successful hide anyways.");
        succeed();
    }
}

void DescribeActivityService(Engine::Types& types)
{
    types.Add<ActivityConfig>("Halvern.ActivityConfig")
        .Base<ConfigNode>()
        .Field("activityStateKey", &ActivityConfig::activityStateKey);
    // No service is required, only an order is given: FindWindow copes with a UI service that is
    // absent.
    types.Add<ActivityService>("Halvern.ActivityService")
        .Base<IActivityService>()
        .With(RequiredServices<>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService, States::IStateService, UI::IUIService>());
}

} // namespace Halvern
