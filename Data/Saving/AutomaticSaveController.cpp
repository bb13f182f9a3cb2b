/*
 * Turns events of the application and of properties into saves. Pause and quit lead to SaveNow,
 * which goes through the containers, while a created or changed property leads to a save of that
 * property alone. The handlers are registered by Initialize and stay until Deinitialize clears the
 * subscriptions they share.
 */
#include "Data/Saving/AutomaticSaveController.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"

#include <algorithm>

namespace Halvern::Data {

AutomaticSaveController::AutomaticSaveController(
    Properties& properties, DataContainerControllers& controllers, DataSaveController& dataSaveController)
    : properties(properties)
    , controllers(controllers)
    , dataSaveController(dataSaveController)
{
}

void AutomaticSaveController::Initialize()
{
    const auto count = [this](SavingMode mode) {
        return std::ranges::count(controllers, mode, [](const auto& each) { return each->Configuration().savingMode; });
    };
    const auto aggressive = count(SavingMode::Aggresive);
    Log::Info("Attaching automatic save events..");
    // Aggressive containers count here too, as they are also saved on pause and quit: two minimal
    // and one aggressive log 3 here and 1 below.
    if (const auto all = count(SavingMode::Minimal) + aggressive)
        Log::InfoFormat("Attaching automatic save events for '{0}' minimal containers.", all);
    if (aggressive)
        Log::InfoFormat("Attaching automatic save events for '{0}' aggressive containers.", aggressive);

    // Whatever the modes are now: a patch may change them.
    Vantor::IStagehandHostService& host = *Core::StagehandHost();
    host.ApplicationPause().Subscribe(subscriptions, [this](bool isPaused) {
        // The event also comes with false, which saves nothing.
        if (isPaused)
            SaveNow();
    });
    host.ApplicationQuit().Subscribe(subscriptions, [this] { SaveNow(); });
    properties.PropertyCreated.Subscribe(subscriptions,
        [this](const PropertyData& record) { SavePropertyForAggressiveMode(record, "it was just created"); });
    properties.PropertyUpdated.Subscribe(subscriptions,
        [this](const PropertyData& record) { SavePropertyForAggressiveMode(record, "its value changed"); });
}

void AutomaticSaveController::SaveNow()
{
    dataSaveController.FinishSaves();
    for (const auto& controller : controllers) {
        // Containers in manual mode are left out here; what was explicitly requested for them is
        // covered by FinishSaves above.
        if (controller->Configuration().savingMode != SavingMode::ManualOnly)
            dataSaveController.SaveContainer(controller->Key(), SaveUrgency::Immediate, {});
    }
}

void AutomaticSaveController::SavePropertyForAggressiveMode(const PropertyData& record, const char* reason)
{
    // A property whose container has no controller is passed over.
    const auto* controller = FindController(controllers, record.CurrentDataContainerKey());
    if (!controller || controller->Configuration().savingMode != SavingMode::Aggresive)
        return;
    Log::InfoFormat("Saving property '{0}' in container '{1}' because {2}.", record.key, controller->Key(), reason);
    // Saves by key, so the record must already be stored in Properties when its event is raised.
    dataSaveController.SaveProperty(record.key, SaveUrgency::Immediate, {});
}

} // namespace Halvern::Data
