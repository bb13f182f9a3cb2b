#pragma once

#include "Core/Host/Semaphore.h"
#include "Core/Services/Interfaces/DataEvents.h"
#include "Data/Conflicts/DataConflict.h"
#include "Data/StoreAnswers.h"

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace Halvern::Data {

// Collects the conflicts that providers report while they check their data, and hands them to the application as one
// once no check is under way. The providers carry its choices out and report back.
class DataConflictController {
public:
    explicit DataConflictController(DataEvents& events)
        : events(events)
    {
    }

    // Before the containers are made. Conflicts of the older form concern the current profile alone.
    void Initialize(std::vector<Profile> configuredProfiles, std::function<std::string()> getCurrentProfileKey)
    {
        profiles = std::move(configuredProfiles);
        currentProfileKey = std::move(getCurrentProfileKey);
    }
    void Deinitialize()
    {
        subscriptions.Clear();
        answers.GiveUp();
    }
    // The container must outlive this or its Deinitialize. Conflicts are handled by their places in the configuration.
    void Watch(const DataContainerConfiguration& configuration, std::size_t place, DataContainer& container);

    bool IsResolvingConflict() const { return status.has_value(); }

private:
    struct PendingConflict {
        std::string key;
        std::shared_ptr<DataContainerConflict> conflict;
        bool initializesContainers = false;
    };
    using PendingConflicts = std::map<std::size_t, PendingConflict>; // By place.

    void SignalPendingDataConflict();
    void Signal(const PendingConflicts& signalled, const DataOperationResult& initialization);
    void SignalDataConflictLegacy(const PendingConflicts& signalled, const std::shared_ptr<DataConflict>& whole);
    void OnResolutionFinished(const std::string& containerKey, bool requiresCoreRestart, const std::string& error);

    DataEvents& events;
    std::vector<Profile> profiles;
    std::function<std::string()> currentProfileKey;
    Semaphore dataConflictCheck;
    PendingConflicts pending;
    std::optional<DataConflictResolutionStatus> status; // Of the conflict that the application has in hand.
    Engine::Subscriptions subscriptions;
    StoreAnswers answers; // Of the stores in conflict.
};

} // namespace Halvern::Data
