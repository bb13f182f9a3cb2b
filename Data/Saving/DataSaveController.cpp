/*
 * Gathers save requests in one queue per container and decides when and with what they are
 * written. SaveProperty and SaveContainer add to the queue and call Begin, which flushes, opens a
 * window for more requests, or leaves them to a save under way. Flush takes the whole queue,
 * repeats outdated requests, and writes the properties, the container, or all containers that
 * moves concern. When a write answers, the count of running saves drops, events and callbacks
 * follow, and FlushIfIdle writes what gathered meanwhile. Initialize has to come before saves for
 * batching to work and for SaveAll to leave out the internal container.
 */
#include "Data/Saving/DataSaveController.h"

#include "Core/Collections/TopologicalSort.h"
#include "Core/Exceptions/Exceptions.h"
#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Data/Saving/CombinedResult.h"
#include "Data/Sequentially.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <stdexcept>

namespace Halvern::Data {
namespace {

using Engine::World;

std::string Describe(const DataOperationResult& result)
{
    return result.errorCode + ". Error details: '" + result.errorDetails + "'";
}

} // namespace

void DataSaveController::Requests::Answer(const DataOperationResult& result) const
{
    // A callback that throws must not keep other containers from being written, least of all when the game quits.
    const auto answer = [&result](const DataCallback& callback) {
        World::Guard(nullptr, "the answer to a save", [&] { callback(result); });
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
    const Engine::Type* type = Utility::ReflectionUtility::GetTypeIncludingFormerNames(batcherTypeName);
    if (!type)
        return Exceptions::Throw(std::runtime_error("Could not find type '" + batcherTypeName + "'."));
    // While batcher is null, Begin opens no window, and requests are written as soon as their
    // container is idle.
    if (type->Is(Engine::TypeOf<SaveRequestBatcher>()) && type->CanCreate())
        World::Guard(nullptr, batcherTypeName.c_str(),
            [&] { batcher = Utility::ReflectionUtility::CreateInstance<SaveRequestBatcher>(type); });
    else
        Exceptions::Throw(std::runtime_error(
            "Could not create instance of save request batcher of type '" + type->FullName() + "'."));
}

// True also for a container without batching while it is being written, since a request that is
// not immediate then waits for that write.
bool DataSaveController::Batches(const DataContainerController& controller)
{
    return controller.Configuration().enableSaveBatching || queues[controller.Key()].runningSaves > 0;
}

void DataSaveController::SetContainerSaveStatus(const std::string& containerKey, bool isSaving)
{
    // A count and not a flag, because saves of one container overlap. WriteMovedProperties raises
    // it from 0 to 1, WriteContainer inside it to 2 and back to 1, and the end of the move brings
    // it to 0.
    const int total = queues[containerKey].runningSaves += isSaving ? 1 : -1;
    Log::InfoFormat("Set save status of '{0}' to '{1}'. Total '{2}'.", containerKey, isSaving, total);
}

// A request that cannot be carried out is answered at once with a failure. Any other joins the
// queue of the container that the property belongs to now, and Begin decides when it is written.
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
    if (!Batches(*controller))
        Log::InfoFormat("Save Property Explicit '{0}'", key);
    else if (urgency == SaveUrgency::Immediate)
        Log::InfoFormat("Saving all batched request immediately for container of property '{0}'", key);
    else
        Log::InfoFormat("Batching save property request for property '{0}'", key);
    auto& requests = queues[containerKey].requests.properties;
    // Matched by record and not by key. Saving one property three times before a flush leaves one
    // entry with three callbacks: it is written once and answered three times.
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
    if (Batches(*controller) && urgency == SaveUrgency::Immediate)
        Log::InfoFormat("Saving all batched request immediately for container '{0}'", containerKey);
    else if (Batches(*controller))
        Log::InfoFormat("Batching save container request for container '{0}'", containerKey);
    Requests& requests = queues[containerKey].requests;
    // Property requests already in the queue stay there. The write of the container covers them,
    // and their callbacks get its result.
    requests.isForContainer = true;
    if (callback)
        requests.containerCallbacks.push_back(std::move(callback));
    Begin(*controller, urgency);
}

void DataSaveController::SaveAll(SaveUrgency urgency, DataCallback callback)
{
    Log::Info("Save all properties");
    // Gathered first because CombinedResult needs the final count. With three containers it starts
    // at 3, so one that answers during its own SaveContainer call cannot end the whole early. With
    // none, the constructor answers with success.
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
            // Flushes even while a window is open or a save is running. With three containers
            // there are three passes, so what an answer in the first queues for a container
            // already visited is written in the second.
            Flush(controller->Key(), SaveUrgency::Immediate);
            controller->FinishSaves();
        }
    }
}

void DataSaveController::Begin(DataContainerController& controller, SaveUrgency urgency)
{
    Queue& queue = queues[controller.Key()];
    const DataContainerConfiguration& configuration = controller.Configuration();
    // Holds until the flush: one request that came while Batches was true makes the whole set
    // count as batched, which decides how WriteProperties reports a failure.
    queue.requests.isBatched |= Batches(controller);
    if (urgency == SaveUrgency::Immediate)
        return Flush(controller.Key(), urgency);
    if (configuration.enableSaveBatching && batcher && !queue.window) {
        queue.window = std::make_shared<const std::string>(controller.Key());
        // The queue owns the window and the timer only watches it. Once Flush has dropped it, or
        // the queues are gone along with this object, lock gives nothing and a late call ends
        // before it touches this.
        const auto end = [this, window = std::weak_ptr(queue.window)] {
            try {
                if (const auto key = window.lock())
                    Flush(*key, SaveUrgency::Normal);
            } catch (const std::exception& problem) {
                Log::ErrorFormat("Exception while starting data save batch:\n{0}", problem.what());
            }
        };
        bool hasBegun = false;
        World::Guard(nullptr, "BeginBatch", [&] {
            batcher->BeginBatch(configuration.saveBatchingDuration, end);
            hasBegun = true;
        });
        // The batch did not start, so no call can be counted on to end the window. Without this
        // the requests would go on waiting for it.
        if (!hasBegun)
            queue.window = nullptr;
    }
    // Reached without batching, without a batcher, or when the window failed to start. If a save
    // is running, the requests stay queued until the FlushIfIdle at its end.
    if (!queue.window)
        FlushIfIdle(controller.Key(), urgency);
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
    // Taken out before any event or callback runs, so requests that those make gather in a fresh
    // set. Shared, because the answer may come after this method has returned.
    const auto requests = std::make_shared<Requests>(std::exchange(queue.requests, {}));
    // What was removed or has moved since the request is answered by another look at it.
    const auto outdated = std::stable_partition(
        requests->properties.begin(), requests->properties.end(), [&](const PropertyRequest& request) {
            const PropertyData& record = *request.record;
            // False for a property that was removed, for one whose key now belongs to another
            // record, and for one that was requested in container A and has since moved to B.
            return properties.Find(record.key) == request.record && record.CurrentDataContainerKey() == containerKey;
        });
    const std::vector<PropertyRequest> repeated(outdated, requests->properties.end());
    requests->properties.erase(outdated, requests->properties.end());
    // SaveProperty starts over from the key and either refuses the request or queues it where the
    // property is now. The lambda carries the old callbacks, so they get the result of the new
    // request.
    for (const PropertyRequest& request : repeated)
        SaveProperty(request.record->key, urgency,
            [own = Requests{.properties = {request}}](const DataOperationResult& result) { own.Answer(result); });
    if (requests->IsEmpty())
        return;
    DataContainerController& controller = *FindController(controllers, containerKey);
    if (urgency == SaveUrgency::Immediate)
        controller.FinishSaves(); // Otherwise a property that has moved meanwhile would count as stored nowhere.
    if (requests->isForContainer && requests->isBatched)
        Log::InfoFormat("Executing batched save call for container '{0}'", containerKey);
    if (requests->isForContainer)
        Log::InfoFormat("Save Data Container Explicit '{0}'", containerKey);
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
    if (requests->isForContainer)
        WriteContainer(
            controller, urgency, [requests](const DataOperationResult& result) { requests->Answer(result); });
    else
        WriteProperties(controller, requests, urgency);
}

void DataSaveController::WriteContainer(DataContainerController& controller, SaveUrgency urgency, DataCallback callback)
{
    events.WillSaveContainer.Raise(controller.Key());
    SetContainerSaveStatus(controller.Key(), true);
    controller.SaveAllProperties(
        urgency, [this, key = controller.Key(), urgency, callback](const DataOperationResult& result) {
            // Lowered before anyone is told, so that a save requested by a listener or callback
            // does not find this write still counted.
            SetContainerSaveStatus(key, false);
            TellOfContainer(key, result);
            if (!result.isSuccess)
                events.DataSaveError.Raise(
                    "DataService failed to save data container '" + key + "' with error:\n" + Describe(result));
            Answer(callback, result);
            // Requests that waited for this write go out now, with its urgency. While a move is
            // under way the count is still above 0, so they wait for the end of the move.
            FlushIfIdle(key, urgency);
        });
}

void DataSaveController::WriteProperties(
    DataContainerController& controller, std::shared_ptr<Requests> requests, SaveUrgency urgency)
{
    std::vector<std::shared_ptr<PropertyData>> records;
    for (const PropertyRequest& request : requests->properties) {
        records.push_back(request.record);
        events.WillSaveProperty.Raise(request.record->key);
    }
    Log::InfoFormat("Saving '{0}' {1} in container '{2}'", records.size(),
        records.size() == 1 ? "property" : "properties", controller.Key());
    SetContainerSaveStatus(controller.Key(), true);
    controller.SaveProperties(
        records, urgency, [this, key = controller.Key(), requests, urgency](const DataOperationResult& result) {
            SetContainerSaveStatus(key, false);
            TellOfProperties(requests->properties, result);
            if (result.isSuccess) {
                requests->Answer(result);
            } else if (requests->isBatched) {
                // A batch is answered with a combined failure that holds the details, and
                // DataSaveError is not raised. A request that was not batched gets the plain
                // result and raises it.
                requests->Answer(DataOperationResult::Failure(DataErrorCodes::CombinedOperationFailed,
                    "Save properties failed with details:\n" + result.errorDetails + "\n"));
            } else {
                requests->Answer(result);
                events.DataSaveError.Raise("DataService failed to save property '"
                    + requests->properties.front().record->key + "' with error:\n" + Describe(result));
            }
            FlushIfIdle(key, urgency);
        });
}

// Lists the containers that moves concern, each after those its properties went to. For a property
// moved from A to B, targets gives B for A, so B is written before A.
std::vector<DataContainerController*> DataSaveController::ControllersOfMoves() const
{
    std::vector<DataContainerController*> concerned;
    for (const auto& controller : controllers) {
        if (properties.WasPropertyMovedToOrFromContainer(controller->Key()))
            concerned.push_back(controller.get());
    }
    const auto targets = [this](DataContainerController& controller) {
        std::vector<DataContainerController*> found;
        for (const std::string& key : properties.DestinationsFrom(controller.Key())) {
            if (DataContainerController* target = FindController(controllers, key))
                found.push_back(target);
        }
        return found;
    };
    return TopologicalSort<DataContainerController>(concerned, targets, false);
}

void DataSaveController::WriteMovedProperties(SaveUrgency urgency, DataCallback callback)
{
    const auto concerned = ControllersOfMoves();
    // All are marked at once, so that a request for a container late in the order waits for the
    // whole move, unless it is immediate, instead of starting a write of its own.
    for (const DataContainerController* controller : concerned)
        SetContainerSaveStatus(controller->Key(), true);
    // It keeps no other container from being written: each holds on to what has not arrived elsewhere.
    const auto failure = std::make_shared<DataOperationResult>();
    // Counts the containers whose turn has come. If three are concerned and the first has not
    // answered when RunSequentially returns, this is 1, and an immediate save writes the second
    // and third directly, without CanSave. If all have answered by then it is 3, and the loop at
    // the end does nothing.
    const auto begun = std::make_shared<std::size_t>(0);
    const auto write = [this, urgency, failure, begun](DataContainerController* controller, const DataCallback& next) {
        ++*begun;
        const auto end = [failure, next](const DataOperationResult& result) {
            if (!result.isSuccess && failure->isSuccess)
                *failure = result;
            // An empty result counts as success and makes RunSequentially go on. Passing on the
            // failure would end the sequence, so it is kept aside for the final answer.
            next({});
        };
        controller->CanSave([this, controller, urgency, end](const DataOperationResult& result) {
            if (result.isSuccess)
                WriteContainer(*controller, urgency, end);
            else
                end(result);
        });
    };
    // All counts go down before the callback runs. The flushes come last, in a loop of their own,
    // when this move no longer marks any of the containers.
    const auto end = [this, concerned, urgency, failure, callback](const DataOperationResult&) {
        for (const DataContainerController* controller : concerned)
            SetContainerSaveStatus(controller->Key(), false);
        Answer(callback, *failure);
        for (const DataContainerController* controller : concerned)
            FlushIfIdle(controller->Key(), urgency);
    };
    RunSequentially<DataContainerController*>(concerned, write, end);
    // Nor does a store that is slow to answer, since the program may end before that.
    for (std::size_t i = *begun; urgency == SaveUrgency::Immediate && i < concerned.size(); i++)
        WriteContainer(*concerned[i], urgency, {});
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
    }
}

} // namespace Halvern::Data
