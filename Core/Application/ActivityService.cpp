#include "Core/Application/ActivityService.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/ILoggerConfiguratorService.h"
#include "Core/Services/Interfaces/IStateService.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Services/ServiceMarks.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace {

UI::IUIElement* FindWindow()
{
    return Core::UI() ? dynamic_cast<UI::IUIElement*>(Core::UI()->GetWindow<UI::PredefinedWindows::IActivityWindow>())
                      : nullptr;
}

} // namespace

void ActivityService::Waiting::Answer(bool result)
{
    isAnswered = true;
    for (const auto& callback : std::exchange(callbacks, {})) {
        if (callback)
            callback(result);
    }
}

void ActivityService::Enter(bool withTransition, std::function<void(bool)> callback)
{
    Log::Info("Activity Enter");
    entered.Raise();
    if (entered.Value() > 1) {
        Log::InfoFormat("Activity was already entered. Raising entered state to '{0}'", entered.Value());
        entering->callbacks.push_back(std::move(callback));
        if (entering->isAnswered)
            entering->Answer(true);
        return;
    }

    entering = std::make_shared<Waiting>();
    entering->callbacks.push_back(std::move(callback));
    const auto succeed = [own = entering] {
        Log::InfoFormat("Activity finish entering with result '{0}'", true);
        own->Answer(true);
    };
    const auto fail = [own = entering] {
        if (!own->isAbandoned)
            Log::Error(
                "Something is interfering with ActivityWindow while Activity is using it. This should never happen!");
        own->Answer(false);
    };
    UI::IUIElement* window = FindWindow();
    if (!window || window->IsVisible()) {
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
        Log::Error("Trying to exit Activity when it was not entered.");
        if (callback)
            callback(false);
        return;
    }
    leaving->callbacks.push_back(std::move(callback));
    entered.Release();
    if (IsEntered()) {
        Log::InfoFormat("Activity entered state released. Current entered state is '{0}'", entered.Value());
        return;
    }

    entering->isAbandoned = true;
    const auto end = [own = std::exchange(leaving, std::make_shared<Waiting>())](bool isHidden) {
        Log::Info(isHidden ? "Hide Activity Window Success." : "Hide Activity Window Fail.");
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
    types.Add<ActivityService>("Halvern.ActivityService")
        .Base<IActivityService>()
        .With(RequiredServices<>())
        .With(InitializeAfterServices<Logging::ILoggerConfiguratorService, States::IStateService, UI::IUIService>());
}

} // namespace Halvern
