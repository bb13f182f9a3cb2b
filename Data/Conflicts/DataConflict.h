/*
 * Holds conflicts between two versions of saved data until someone chooses between them. A
 * DataConflict groups one conflict per container and applies a choice to all of them, while a
 * DataContainerConflict covers one container across its profiles and can also be decided by
 * itself. Each choice maps to one of the actions given at construction, and the first choice
 * settles the matter.
 */
#pragma once

#include "Core/Services/Interfaces/IDataService.h"
#include "Data/Containers/DataContainer.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::Data {

// The two versions of one profile's data.
struct ConflictingDataContainers {
    // Shared, so that whoever takes a container from UninitializedContainers can keep it beyond
    // the conflict.
    std::shared_ptr<DataContainer> current;
    std::shared_ptr<DataContainer> alternative;
};

// Does no loading or saving itself: the effect of a choice lies entirely in the actions.
class DataContainerConflict final : public IDataContainerConflict {
public:
    // The containers by unique identifier of their profile.
    DataContainerConflict(std::vector<Profile> profiles, std::map<std::string, ConflictingDataContainers> containers,
        DataConflictActions actions);

    bool IsResolved() const override { return isResolved; }
    void UseCurrentData() override { Resolve(actions.useCurrent); }
    void UseAlternativeData() override { Resolve(actions.useAlternative); }
    void ConflictResolutionFailed() override { Resolve(actions.resolutionFailed); }

    IReadonlyDataContainer* GetCurrentReadOnlyDataContainer(const std::string& profileKey) const override;
    IReadonlyDataContainer* GetAlternativeReadOnlyDataContainer(const std::string& profileKey) const override;
    // Goes through Find, so asking about an unknown profile also logs an error.
    bool ProfileConflictExists(const std::string& profileKey) const override { return Find(profileKey) != nullptr; }

    std::vector<std::shared_ptr<DataContainer>> UninitializedContainers() const;

private:
    void Resolve(const std::function<void()>& action);
    // The data of the first profile when the key is empty; none for a profile that is not in conflict.
    const ConflictingDataContainers* Find(const std::string& profileKey) const;

    // Needed only to translate a profile's key into its unique identifier.
    std::vector<Profile> profiles;
    std::map<std::string, ConflictingDataContainers> containers;
    DataConflictActions actions;
    // Goes from false to true once and is not reset.
    bool isResolved = false;
};

class DataConflict final : public IDataConflict {
public:
    // The pointers must not be null, since they are followed without a check.
    explicit DataConflict(std::map<std::string, std::shared_ptr<IDataContainerConflict>> conflicts)
        : conflicts(std::move(conflicts))
    {
    }

    bool IsResolved() const override;
    // Refers to the map held here, so it must not outlive this object.
    const std::map<std::string, std::shared_ptr<IDataContainerConflict>>& DataContainersConflicts() const override
    {
        return conflicts;
    }
    // Containers that were already decided one by one ignore this, so a general choice fills in
    // only what is still open.
    void UseCurrentData() override { ForEach(&IDataContainerConflict::UseCurrentData); }
    void UseAlternativeData() override { ForEach(&IDataContainerConflict::UseAlternativeData); }
    void ConflictResolutionFailed() override { ForEach(&IDataContainerConflict::ConflictResolutionFailed); }
    IReadonlyDataContainer* GetCurrentReadOnlyDataContainer(
        const std::string& dataContainerKey, const std::string& profileKey) const override;
    IReadonlyDataContainer* GetAlternativeReadOnlyDataContainer(
        const std::string& dataContainerKey, const std::string& profileKey) const override;

private:
    // Takes the choice as a member of the interface, which lets the three choices share one loop.
    void ForEach(void (IDataContainerConflict::*choice)());

    std::map<std::string, std::shared_ptr<IDataContainerConflict>> conflicts; // By container key.
};

} // namespace Halvern::Data
