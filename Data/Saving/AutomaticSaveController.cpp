#include "Data/Saving/AutomaticSaveController.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IStagehandHostService.h"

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
    Vantor::IStagehandHostService& host = *Core::StagehandHost();
    host.ApplicationPause().Subscribe(subscriptions, [this](bool isPaused) {
        if (isPaused)
            SaveNow();
    });
    host.ApplicationQuit().Subscribe(subscriptions, [this] { SaveNow(); });
    const auto save = [this](const PropertyData& record) { SavePropertyForAggressiveMode(record); };
    properties.PropertyCreated.Subscribe(subscriptions, save);
    properties.PropertyUpdated.Subscribe(subscriptions, save);
}

void AutomaticSaveController::SaveNow()
{
    dataSaveController.FinishSaves();
    for (const auto& controller : controllers) {
        if (controller->Configuration().savingMode != SavingMode::ManualOnly)
            dataSaveController.SaveContainer(controller->Key(), SaveUrgency::Immediate, {});
    }
}

void AutomaticSaveController::SavePropertyForAggressiveMode(const PropertyData& record)
{
    const auto* controller = FindController(controllers, record.CurrentDataContainerKey());
    if (controller && controller->Configuration().savingMode == SavingMode::Aggresive)
        dataSaveController.SaveProperty(record.key, SaveUrgency::Immediate, {});
}

} // namespace Halvern::Data
