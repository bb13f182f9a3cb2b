#pragma once

#include "Data/Saving/DataSaveController.h"

namespace Halvern::Data {

// Saves containers without being asked, as the saving mode of each says at that moment.
class AutomaticSaveController {
public:
    AutomaticSaveController(
        Properties& properties, DataContainerControllers& controllers, DataSaveController& dataSaveController);

    void Initialize();
    void Deinitialize() { subscriptions.Clear(); }

    // As for a pause. First what was asked for and is not written yet, whatever the mode of its container.
    void SaveNow();

private:
    void SavePropertyForAggressiveMode(const PropertyData& record, const char* reason);

    Properties& properties;
    DataContainerControllers& controllers;
    DataSaveController& dataSaveController;
    Engine::Subscriptions subscriptions;
};

} // namespace Halvern::Data
