#pragma once

#include "Core/Services/Interfaces/DataEvents.h"
#include "Data/Containers/DataContainerControllers.h"
#include "Data/Saving/SaveRequestBatcher.h"

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Data {

// Decides when a request to save is written, and which are written together. While a container is being written, and
// while its window for more requests is open, requests for it wait; an immediate one takes all of them along.
//
// Where properties have moved between containers, all containers concerned are written together, those that the
// properties moved to first.
class DataSaveController {
public:
    DataSaveController(Properties& properties, DataContainerControllers& controllers, DataEvents& events);

    void Initialize(const std::string& internalContainerKey, const std::string& batcherTypeName);

    void SaveProperty(const std::string& key, SaveUrgency urgency, DataCallback callback);
    void SaveContainer(const std::string& containerKey, SaveUrgency urgency, DataCallback callback);
    // Everything but the internal container.
    void SaveAll(SaveUrgency urgency, DataCallback callback);
    // Writes what waits or is under way before it returns.
    void FinishSaves();

private:
    struct PropertyRequest {
        std::shared_ptr<PropertyData> record;
        std::vector<DataCallback> callbacks;
    };
    struct Requests {
        bool isForContainer = false; // Covers those for its properties.
        bool isBatched = false;      // They came while the container gathered requests, or was being written.
        std::vector<DataCallback> containerCallbacks;
        std::vector<PropertyRequest> properties;

        bool IsEmpty() const { return !isForContainer && properties.empty(); }
        void Answer(const DataOperationResult& result) const;
    };
    struct Queue {
        Requests requests;
        std::shared_ptr<const std::string> window; // Open for more requests. Knows its container.
        int runningSaves = 0;
    };

    bool Batches(const DataContainerController& controller);
    void SetContainerSaveStatus(const std::string& containerKey, bool isSaving);
    void Begin(DataContainerController& controller, SaveUrgency urgency);
    // Writes what waits for this container.
    void Flush(const std::string& containerKey, SaveUrgency urgency);
    void FlushIfIdle(const std::string& containerKey, SaveUrgency urgency);
    void WriteContainer(DataContainerController& controller, SaveUrgency urgency, DataCallback callback);
    void WriteProperties(DataContainerController& controller, std::shared_ptr<Requests> requests, SaveUrgency urgency);
    void WriteMovedProperties(SaveUrgency urgency, DataCallback callback);
    std::vector<DataContainerController*> ControllersOfMoves() const;

    void TellOfContainer(const std::string& containerKey, const DataOperationResult& result);
    void TellOfProperties(const std::vector<PropertyRequest>& requests, const DataOperationResult& result);

    Properties& properties;
    DataContainerControllers& controllers;
    DataEvents& events;
    std::string internalContainerKey;
    std::unique_ptr<SaveRequestBatcher> batcher;
    std::map<std::string, Queue> queues; // By container key.
};

} // namespace Halvern::Data
