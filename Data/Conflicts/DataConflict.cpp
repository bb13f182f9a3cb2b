/*
 * Looks up the two sides of a data conflict and makes sure that each container is decided once.
 * DataConflict picks a container's conflict by key and passes the question on.
 * DataContainerConflict then turns the profile key into an identifier and finds the pair of
 * containers under it. Choices take the same path through ForEach and end in Resolve, which runs
 * the matching action.
 */
#include "Data/Conflicts/DataConflict.h"

#include "Core/Logging/Log.h"
#include "Engine/Objects/World.h"

#include <algorithm>
#include <utility>

namespace Halvern::Data {

DataContainerConflict::DataContainerConflict(std::vector<Profile> profiles,
    std::map<std::string, ConflictingDataContainers> containers, DataConflictActions actions)
    : profiles(std::move(profiles))
    , containers(std::move(containers))
    , actions(std::move(actions))
{
}

void DataContainerConflict::Resolve(const std::function<void()>& action)
{
    // The flag is set before the action runs, so a further choice made from within the action does
    // nothing. A missing action still counts as a decision.
    if (!std::exchange(isResolved, true) && action)
        Engine::World::Guard(nullptr, "a choice between conflicting data", action);
}

const ConflictingDataContainers* DataContainerConflict::Find(const std::string& profileKey) const
{
    std::string identifier;
    if (!profileKey.empty()) {
        const auto profile = std::ranges::find(profiles, profileKey, &Profile::key);
        if (profile == profiles.end()) {
            // Only a key that matches no profile is an error. A known profile without a conflict
            // yields null silently.
            Log::ErrorFormat("Profile with id '{0}' not found. Unable to get container.", profileKey);
            return nullptr;
        }
        identifier = profile->uniqueIdentifier;
    }
    const auto found = containers.find(identifier);
    return found == containers.end() ? nullptr : &found->second;
}

// The pointer is not owning: the container is kept alive by this conflict, not by the caller.
IReadonlyDataContainer* DataContainerConflict::GetCurrentReadOnlyDataContainer(const std::string& profileKey) const
{
    const ConflictingDataContainers* found = Find(profileKey);
    return found ? found->current.get() : nullptr;
}

IReadonlyDataContainer* DataContainerConflict::GetAlternativeReadOnlyDataContainer(const std::string& profileKey) const
{
    const ConflictingDataContainers* found = Find(profileKey);
    return found ? found->alternative.get() : nullptr;
}

std::vector<std::shared_ptr<DataContainer>> DataContainerConflict::UninitializedContainers() const
{
    std::vector<std::shared_ptr<DataContainer>> found;
    for (const auto& [profile, pair] : containers) {
        // Both pointers must be set, as they are used without a check. The alternative is listed
        // before the current one.
        for (const auto& container : {pair.alternative, pair.current}) {
            if (!container->IsInitialized())
                found.push_back(container);
        }
    }
    return found;
}

bool DataConflict::IsResolved() const
{
    // Also true when there are no conflicts at all.
    return std::ranges::all_of(conflicts, [](const auto& conflict) { return conflict.second->IsResolved(); });
}

IReadonlyDataContainer* DataConflict::GetCurrentReadOnlyDataContainer(
    const std::string& dataContainerKey, const std::string& profileKey) const
{
    // An unknown container key gives null without a log entry, unlike an unknown profile key.
    const auto found = conflicts.find(dataContainerKey);
    return found == conflicts.end() ? nullptr : found->second->GetCurrentReadOnlyDataContainer(profileKey);
}

IReadonlyDataContainer* DataConflict::GetAlternativeReadOnlyDataContainer(
    const std::string& dataContainerKey, const std::string& profileKey) const
{
    const auto found = conflicts.find(dataContainerKey);
    return found == conflicts.end() ? nullptr : found->second->GetAlternativeReadOnlyDataContainer(profileKey);
}

void DataConflict::ForEach(void (IDataContainerConflict::*choice)())
{
    // The call through the member pointer is virtual, so each conflict runs its own version of the
    // choice.
    for (const auto& [containerKey, conflict] : conflicts)
        (conflict.get()->*choice)();
}

} // namespace Halvern::Data
