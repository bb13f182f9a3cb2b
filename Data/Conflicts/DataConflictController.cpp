#include "Data/Conflicts/DataConflictController.h"

#include "Core/Logging/Log.h"
#include "Data/Sequentially.h"

#include <utility>

namespace Halvern::Data {
namespace {

using Containers = std::vector<std::shared_ptr<DataContainer>>;

void InitializeReadOnly(const Containers& containers, const DataCallback& callback)
{
    RunSequentially<std::shared_ptr<DataContainer>>(
        containers,
        [](const std::shared_ptr<DataContainer>& container, DataCallback next) {
            container->Initialize(std::move(next));
        },
        callback);
}

void LogMissingSubscriber(const char* operation, const char* event)
{
    Log::ErrorFormat("{0} {1} Data Conflict occured, but {2} event is not subscribed to. This will cause unexpected "
                     "behaviour of data. Make sure you subscribe to {2} event at initialization.",
        "DataService", operation, event);
}

} // namespace

void DataConflictController::Watch(
    const DataContainerConfiguration& configuration, std::size_t place, DataContainer& container)
{
    IDataProvider& provider = container.Provider();
    provider.WillCheckDataConflict.Subscribe(subscriptions, [this] { dataConflictCheck.Raise(); });
    provider.DataConflictChecked.Subscribe(subscriptions, [this] {
        dataConflictCheck.Release();
        if (dataConflictCheck.IsUnlocked())
            SignalPendingDataConflict();
    });
    provider.DataUpdateConflict.Subscribe(subscriptions,
        [this, &container, place, key = configuration.key, initializes = configuration.initializeConflictingContainers](
            const std::map<std::string, ConflictingDataProviders>& providers, const DataConflictActions& actions) {
            std::map<std::string, ConflictingDataContainers> containers;
            for (const auto& [profile, pair] : providers)
                containers[profile] = {container.CreateFor(pair.current), container.CreateFor(pair.alternative)};
            pending[place] = {
                key, std::make_shared<DataContainerConflict>(profiles, std::move(containers), actions), initializes};
        });
    provider.DataConflictResolutionFinished.Subscribe(
        subscriptions, [this, key = configuration.key](bool requiresCoreRestart, const std::string& error) {
            OnResolutionFinished(key, requiresCoreRestart, error);
        });
}

void DataConflictController::SignalPendingDataConflict()
{
    if (pending.empty())
        return;
    const PendingConflicts signalled = std::exchange(pending, {});
    Containers containers;
    for (const auto& [place, entry] : signalled) {
        if (!entry.initializesContainers)
            continue;
        const Containers own = entry.conflict->UninitializedContainers();
        containers.insert(containers.end(), own.begin(), own.end());
    }
    InitializeReadOnly(containers,
        answers.Expect([this, signalled](const DataOperationResult& result) { Signal(signalled, result); }));
}

void DataConflictController::Signal(const PendingConflicts& signalled, const DataOperationResult& initialization)
{
    std::map<std::string, std::shared_ptr<IDataContainerConflict>> conflicts;
    status.emplace();
    for (const auto& [place, entry] : signalled) {
        conflicts[entry.key] = entry.conflict;
        status->conflictingDataContainersKeys.push_back(entry.key);
    }
    const auto conflict = std::make_shared<DataConflict>(std::move(conflicts));
    if (!initialization.isSuccess) {
        const std::string error = "Failed to initialize container during conflict resolution.";
        Log::Error(error);
        conflict->ConflictResolutionFailed();
        // A provider may have reported its part by now; the others have nothing left to report.
        if (auto failed = std::exchange(status, std::nullopt)) {
            for (const std::string& key : failed->conflictingDataContainersKeys)
                failed->conflictResolutionErrors.emplace(key, error);
            events.DataConflictResolutionFinished.Raise(*failed);
        }
        return;
    }
    if (events.DataConflictLegacy.HasHandlers())
        SignalDataConflictLegacy(signalled, conflict);
    if (!events.DataConflict.HasHandlers())
        LogMissingSubscriber("SignalPendingDataConflict", "DataConflict");
    events.DataConflict.Raise(conflict);
}

void DataConflictController::SignalDataConflictLegacy(
    const PendingConflicts& signalled, const std::shared_ptr<DataConflict>& whole)
{
    static constexpr const char* operation = "SignalDataConflictLegacy";
    Log::Info(operation);
    const std::string profile = currentProfileKey();
    Containers containers;
    for (const auto& [place, entry] : signalled) {
        if (!entry.conflict->ProfileConflictExists(profile))
            return Log::Error("Unable to resolve conflict. DataConflictLegacy does not support projects with multiple "
                              "profiles. Use DataConflict instead.");
        const Containers own = entry.conflict->UninitializedContainers();
        containers.insert(containers.end(), own.begin(), own.end());
    }
    Log::InfoFormat("{0} initialize '{1}' before signaling DataConflictLegacy.", operation, containers.size());
    const auto signal = [this, signalled, whole, profile](const DataOperationResult& result) {
        Log::InfoFormat("{0} initialize result is '{1}'.", operation, result.isSuccess);
        if (!result.isSuccess)
            whole->ConflictResolutionFailed();
        for (const auto& [place, entry] : signalled) {
            const auto conflict = entry.conflict;
            events.DataConflictLegacy.Raise(
                entry.key, conflict->GetCurrentReadOnlyDataContainer(profile),
                conflict->GetAlternativeReadOnlyDataContainer(profile), [conflict] { conflict->UseCurrentData(); },
                [conflict] { conflict->UseAlternativeData(); });
        }
    };
    InitializeReadOnly(containers, answers.Expect(signal));
}

void DataConflictController::OnResolutionFinished(
    const std::string& containerKey, bool requiresCoreRestart, const std::string& error)
{
    constexpr const char* operation = "DataContainerControllerOnDataConflictResolutionFinished";
    Log::InfoFormat("{0} called for data container '{1}' with error = '{2}'", operation, containerKey, error);
    if (!status)
        return Log::ErrorFormat("{0} status object is null. This should never happen", operation);
    status->resolvedConflictsCount++;
    Log::InfoFormat("{0} status object updated. Resolution status is '{1}/{2}'.", operation,
        status->resolvedConflictsCount, status->conflictingDataContainersKeys.size());
    if (!error.empty())
        status->conflictResolutionErrors[containerKey] = error;
    status->isCoreRestartRequired |= requiresCoreRestart;
    if (!status->IsFinished())
        return;
    const auto finished = std::exchange(status, std::nullopt);
    if (!events.DataConflictResolutionFinished.HasHandlers())
        LogMissingSubscriber(operation, "DataConflictResolutionFinished");
    events.DataConflictResolutionFinished.Raise(*finished);
}

} // namespace Halvern::Data
