#pragma once

#include "Data/Configuration/DataContainerConfiguration.h"
#include "Data/PropertyData.h"
#include "Engine/Base/Event.h"

#include <tsl/ordered_map.h>

#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Data {

// All properties by key, each with the container that it belongs to. Never touches what is stored. Main thread only.
class Properties {
public:
    using Records = tsl::ordered_map<std::string, std::shared_ptr<PropertyData>>;

    // Before this no container is known, and new properties belong to none.
    void Initialize(std::vector<DataContainerConfiguration> configurations) { containers = std::move(configurations); }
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
    // From now on saves leave it out, and a request for its key makes a new property.
    static void BeginDelete(PropertyData& record);
    // Of a delete that has failed, the property stays; one that was made anew gets its value, unless it has one of its
    // own by now.
    void EndDelete(const std::shared_ptr<PropertyData>& record, bool hasSucceeded);

    std::shared_ptr<PropertyData> Find(const std::string& key) const;
    const Records& All() const { return records; }
    std::vector<std::shared_ptr<PropertyData>> InContainer(const std::string& containerKey) const;
    // Those in the container, and those that have left it but are not stored elsewhere yet.
    std::vector<std::shared_ptr<PropertyData>> ToStoreIn(const std::string& containerKey) const;
    // The container's stored data now hold these; of the others, none or the same as before.
    enum class Others { Gone, Stay };
    void SetStored(
        const std::string& containerKey, const std::vector<std::shared_ptr<PropertyData>>& stored, Others others);

    // False when the target is not configured: nothing moves then.
    bool MoveProperties(const std::string& sourceContainerKey, const std::string& targetContainerKey);
    // Where the properties belong whose stored values still stand in this container.
    std::set<std::string> DestinationsFrom(const std::string& containerKey) const;
    bool WasPropertyMovedToOrFromContainer(const std::string& containerKey) const;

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

    std::vector<DataContainerConfiguration> containers;
    Records records;
};

} // namespace Halvern::Data
