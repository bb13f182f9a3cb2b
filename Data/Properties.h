#pragma once

#include "Data/Configuration/DataContainerConfiguration.h"
#include "Data/PropertyData.h"
#include "Engine/Base/Event.h"

#include <tsl/ordered_map.h>

#include <memory>
#include <string>
#include <vector>

namespace Halvern::Data {

// All properties by key, each with the container that it belongs to. Never touches what is stored. Main thread only.
class Properties {
public:
    using Records = tsl::ordered_map<std::string, std::shared_ptr<PropertyData>>;

    // Before this no container is known, and new properties belong to none.
    void Initialize(std::vector<DataContainerConfiguration> containers, std::string defaultContainerKey);
    // The container that the configuration has under this key; none when there is none.
    const DataContainerConfiguration* FindContainer(const std::string& containerKey) const;
    // The container that the property is pinned to, if it is.
    const DataContainerConfiguration* FindContainerOfProperty(const std::string& key) const;

    // The existing property, or the given one from now on. None when they are of different types.
    std::shared_ptr<ISmartProperty> GetProperty(const std::string& key, std::shared_ptr<ISmartProperty> initial,
        const std::string& containerKey, const std::string& tag);
    std::shared_ptr<ISmartProperty> GetTemporaryProperty(
        const std::string& key, std::shared_ptr<ISmartProperty> initial);
    // Takes over what a container has loaded. A property that exists gets the stored value, unless that is of another
    // type or outdated.
    void AddLoaded(const std::shared_ptr<PropertyData>& loaded);
    bool RemoveProperty(const std::string& key);
    // A property that was made anew while this one's delete was under way gets its value, unless it has one of its own.
    void RestoreIntoSuccessor(const PropertyData& record);

    std::shared_ptr<PropertyData> Find(const std::string& key) const;
    const Records& All() const { return records; }
    std::vector<std::shared_ptr<PropertyData>> InContainer(const std::string& containerKey) const;
    // Those in the container, and those that have left it but are not stored elsewhere yet.
    std::vector<std::shared_ptr<PropertyData>> ToStoreIn(const std::string& containerKey) const;

    // False when the target is not configured: nothing moves then.
    bool MoveProperties(const std::string& sourceContainerKey, const std::string& targetContainerKey);

    // A property whose stored value still stands in another container than the one it belongs to.
    struct Move {
        std::shared_ptr<PropertyData> record;
        std::string from;
        bool hasArrived = false; // Does the container that it belongs to store it?
    };
    const std::vector<std::shared_ptr<Move>>& Moves() const { return moves; }
    bool WasPropertyMovedToOrFromContainer(const std::string& containerKey) const;
    // Both containers are written.
    void ForgetMoves(const std::vector<std::shared_ptr<Move>>& done);

    Engine::Event<PropertyData&> PropertyCreated; // Not for loaded ones.
    Engine::Event<PropertyData&> PropertyRemoved;
    Engine::Event<PropertyData&> PropertyUpdated; // Its value has changed.

private:
    // Where the property goes when this container is asked for; empty, after an error is logged, for nowhere.
    std::string ResolveContainer(const std::string& key, const std::string& requestedContainerKey) const;
    std::shared_ptr<ISmartProperty> Create(const std::string& key, std::shared_ptr<ISmartProperty> initial,
        const std::string& container, const std::string& tag);
    void Store(const std::shared_ptr<PropertyData>& record);
    void RequestContainer(PropertyData& record, const std::string& containerKey);
    void RequestTag(PropertyData& record, const std::string& tag);
    void RememberMove(const std::shared_ptr<PropertyData>& record, const std::string& from);

    std::vector<DataContainerConfiguration> containers;
    std::string defaultContainerKey;
    Records records;
    std::vector<std::shared_ptr<Move>> moves;
};

} // namespace Halvern::Data
