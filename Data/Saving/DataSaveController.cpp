#include "Data/Saving/DataSaveController.h"

#include "Core/Collections/TopologicalSort.h"
#include "Core/Logging/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Data/Saving/CombinedResult.h"
#include "Data/Sequentially.h"
#include "Engine/Base/PlainLog.h"

#include <algorithm>
#include <stdexcept>

namespace Halvern::Data {
namespace {

std::string Describe(const DataOperationResult& result)
{
    return result.errorCode + ". Error details: '" + result.errorDetails + "'";
}

} // namespace

void DataSaveController::Requests::Answer(const DataOperationResult& result) const
{
    // A callback that throws must not keep other containers from being written, least of all when the game quits.
    const auto answer = [&result](const DataCallback& callback) {
        try {
            callback(result);
        } catch (...) {
            Engine::PlainLog::CurrentException("the answer to a save");
        }
    };
    for (const PropertyRequest& request : properties)
        std::ranges::for_each(request.callbacks, answer);
    std::ranges::for_each(containerCallbacks, answer);
}

DataSaveController::DataSaveController(
    Properties& properties, DataContainerControllers& controllers, DataEvents& events)
    : properties(properties)
    , controllers(controllers)
    , events(events)
{
}

void DataSaveController::Initialize(const std::string& internalKey, const std::string& batcherTypeName)
{
    internalContainerKey = internalKey;
    batcher = Utility::ReflectionUtility::CreateInstance<SaveRequestBatcher>(batcherTypeName);
    if (!batcher)
        Exceptions::Throw(std::runtime_error("Could not find type '" + batcherTypeName + "'."));
}

void DataSaveController::SaveProperty(const std::string& key, SaveUrgency urgency, DataCallback callback)
{
    Log::InfoFormat("Save Data Property '{0}'", key);
    const auto record = properties.Find(key);
    if (!record) {
        Log::WarningFormat("Property '{0}' not found.", key);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::PropertyNotFound));
    }
    const std::string& containerKey = record->CurrentDataContainerKey();
    if (containerKey.empty()) {
        const std::string refusal = Format("Property '{0}' is a temporary property and as such cannot be saved.", key);
        Log::Warning(refusal);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::CannotSaveData, refusal));
    }
    DataContainerController* controller = FindController(controllers, containerKey);
    if (!controller) {
        Log::ErrorFormat("Cannot save property '{0}' because data container '{1}' does not exist.", key, containerKey);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::ContainerNotFound));
    }
    auto& requests = queues[containerKey].requests.properties;
    auto request = std::ranges::find(requests, record, &PropertyRequest::record);
    if (request == requests.end())
        request = requests.insert(request, {record, {}});
    if (callback)
        request->callbacks.push_back(std::move(callback));
    Begin(*controller, urgency);
}

void DataSaveController::SaveContainer(const std::string& containerKey, SaveUrgency urgency, DataCallback callback)
{
    Log::InfoFormat("Save Data Container '{0}'", containerKey);
    DataContainerController* controller = FindController(controllers, containerKey);
    if (!controller) {
        Log::ErrorFormat("Unknown Data Container '{0}'", containerKey);
        return Answer(callback, DataOperationResult::Failure(DataErrorCodes::ContainerNotFound));
    }
    Requests& requests = queues[containerKey].requests;
    requests.isForContainer = true;
    if (callback)
        requests.containerCallbacks.push_back(std::move(callback));
    Begin(*controller, urgency);
}

void DataSaveController::SaveAll(SaveUrgency urgency, DataCallback callback)
{
    Log::Info("Save all properties");
    std::vector<std::string> keys;
    for (const auto& controller : controllers) {
        if (controller->Key() != internalContainerKey)
            keys.push_back(controller->Key());
    }
    const auto all = std::make_shared<CombinedResult>(
        static_cast<int>(keys.size()), "Save containers failed with details:\n", std::move(callback));
    for (const std::string& key : keys)
        SaveContainer(key, urgency, [all, key](const DataOperationResult& result) {
            all->Add(result,
                "Saving container '" + key + "' failed with error '" + result.errorCode
                    + "'. Error details: " + result.errorDetails + ".\n");
        });
}

void DataSaveController::FinishSaves()
{
    // The answer to one save may begin another: moved properties are written container by container.
    for (std::size_t pass = 0; pass < controllers.size(); pass++) {
        for (const auto& controller : controllers) {
            Flush(controller->Key(), SaveUrgency::Immediate);
            controller->FinishSaves();
        }
    }
}

void DataSaveController::Begin(DataContainerController& controller, SaveUrgency urgency)
{
    Queue& queue = queues[controller.Key()];
    const DataContainerConfiguration& configuration = controller.Configuration();
    if (urgency == SaveUrgency::Immediate)
        return Flush(controller.Key(), urgency);
    if (configuration.enableSaveBatching && batcher) {
        if (!queue.window)
            queue.window = batcher->BeginBatch(configuration.saveBatchingDuration,
                [this, key = controller.Key()] { Flush(key, SaveUrgency::Normal); });
    } else {
        FlushIfIdle(controller.Key(), urgency);
    }
}

void DataSaveController::FlushIfIdle(const std::string& containerKey, SaveUrgency urgency)
{
    if (queues[containerKey].runningSaves == 0)
        Flush(containerKey, urgency);
}

void DataSaveController::Flush(const std::string& containerKey, SaveUrgency urgency)
{
    Queue& queue = queues[containerKey];
    const auto window = std::exchange(queue.window, nullptr); // It may be what calls this.
    const auto requests = std::make_shared<Requests>(std::exchange(queue.requests, {}));
    // What was removed or has moved since the request is answered by another look at it.
    std::erase_if(requests->properties, [&](PropertyRequest& request) {
        const PropertyData& record = *request.record;
        if (properties.Find(record.key) == request.record && record.CurrentDataContainerKey() == containerKey)
            return false;
        SaveProperty(
            record.key, urgency, [callbacks = std::move(request.callbacks)](const DataOperationResult& result) {
                for (const DataCallback& callback : callbacks)
                    callback(result);
            });
        return true;
    });
    if (requests->IsEmpty())
        return;
    DataContainerController& controller = *FindController(controllers, containerKey);
    if (properties.WasPropertyMovedToOrFromContainer(containerKey)) {
        for (const PropertyRequest& request : requests->properties)
            events.WillSaveProperty.Raise(request.record->key);
        return WriteMovedProperties(urgency, [this, containerKey, requests](const DataOperationResult& result) {
            if (requests->isForContainer)
                TellOfContainer(containerKey, result);
            TellOfProperties(requests->properties, result);
            requests->Answer(result);
        });
    }
    const auto answer = [requests](const DataOperationResult& result) { requests->Answer(result); };
    if (requests->isForContainer)
        WriteContainer(controller, urgency, answer);
    else
        WriteProperties(controller, requests->properties, urgency, answer);
}

void DataSaveController::WriteContainer(DataContainerController& controller, SaveUrgency urgency, DataCallback callback)
{
    events.WillSaveContainer.Raise(controller.Key());
    queues[controller.Key()].runningSaves++;
    controller.SaveAllProperties(
        urgency, [this, key = controller.Key(), urgency, callback](const DataOperationResult& result) {
            queues[key].runningSaves--;
            TellOfContainer(key, result);
            if (!result.isSuccess)
                events.DataSaveError.Raise(
                    "DataService failed to save data container '" + key + "' with error:\n" + Describe(result));
            Answer(callback, result);
            FlushIfIdle(key, urgency);
        });
}

void DataSaveController::WriteProperties(DataContainerController& controller,
    const std::vector<PropertyRequest>& requests, SaveUrgency urgency, DataCallback callback)
{
    std::vector<std::shared_ptr<PropertyData>> records;
    for (const PropertyRequest& request : requests) {
        records.push_back(request.record);
        events.WillSaveProperty.Raise(request.record->key);
    }
    Log::InfoFormat("Saving '{0}' {1} in container '{2}'", records.size(),
        records.size() == 1 ? "property" : "properties", controller.Key());
    queues[controller.Key()].runningSaves++;
    controller.SaveProperties(records, urgency,
        [this, key = controller.Key(), requests, urgency, callback](const DataOperationResult& result) {
            queues[key].runningSaves--;
            TellOfProperties(requests, result);
            Answer(callback, result);
            FlushIfIdle(key, urgency);
        });
}

std::vector<DataContainerController*> DataSaveController::ControllersOfMoves() const
{
    std::vector<DataContainerController*> concerned;
    for (const auto& controller : controllers) {
        if (properties.WasPropertyMovedToOrFromContainer(controller->Key()))
            concerned.push_back(controller.get());
    }
    const auto targets = [this](DataContainerController& controller) {
        std::vector<DataContainerController*> found;
        for (const auto& move : properties.Moves()) {
            DataContainerController* target = FindController(controllers, move->record->CurrentDataContainerKey());
            if (move->from == controller.Key() && target)
                found.push_back(target);
        }
        return found;
    };
    return TopologicalSort<DataContainerController>(concerned, targets, false);
}

void DataSaveController::WriteMovedProperties(SaveUrgency urgency, DataCallback callback)
{
    const auto concerned = ControllersOfMoves();
    const auto moves = properties.Moves();
    for (const DataContainerController* controller : concerned)
        queues[controller->Key()].runningSaves++;
    // It keeps no other container from being written: each holds on to what has not arrived elsewhere.
    const auto failure = std::make_shared<DataOperationResult>();
    const auto write = [this, urgency, moves, failure](DataContainerController* controller, const DataCallback& next) {
        const auto end = [controller, moves, failure, next](const DataOperationResult& result) {
            bool isDestination = false;
            for (const auto& move : moves) {
                if (move->record->CurrentDataContainerKey() == controller->Key()) {
                    isDestination = true;
                    move->hasArrived |= result.isSuccess;
                }
            }
            // Damaged data keeps its copy of what has left it.
            const bool isExpected = controller->IsDataCorrupted() && !isDestination;
            if (!result.isSuccess && !isExpected && failure->isSuccess)
                *failure = result;
            next({});
        };
        controller->CanSave([this, controller, urgency, end](const DataOperationResult& result) {
            if (result.isSuccess)
                WriteContainer(*controller, urgency, end);
            else
                end(result);
        });
    };
    const auto end = [this, concerned, moves, urgency, failure, callback](const DataOperationResult&) {
        if (failure->isSuccess)
            properties.ForgetMoves(moves);
        for (const DataContainerController* controller : concerned)
            queues[controller->Key()].runningSaves--;
        Answer(callback, *failure);
        for (const DataContainerController* controller : concerned)
            FlushIfIdle(controller->Key(), urgency);
    };
    RunSequentially<DataContainerController*>(concerned, write, end);
}

void DataSaveController::TellOfContainer(const std::string& containerKey, const DataOperationResult& result)
{
    events.SavingContainerFinished.Raise(containerKey, result);
    (result.isSuccess ? events.SavingContainerSucceeded : events.SavingContainerFailed).Raise(containerKey);
}

void DataSaveController::TellOfProperties(
    const std::vector<PropertyRequest>& requests, const DataOperationResult& result)
{
    for (const PropertyRequest& request : requests) {
        const std::string& key = request.record->key;
        events.SavingPropertyFinished.Raise(key, result);
        (result.isSuccess ? events.SavingPropertySucceeded : events.SavingPropertyFailed).Raise(key);
        if (!result.isSuccess)
            events.DataSaveError.Raise(
                "DataService failed to save property '" + key + "' with error:\n" + Describe(result));
    }
}

} // namespace Halvern::Data
