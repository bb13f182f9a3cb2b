#pragma once

#include "Core/Trees/SmartProperty.h"

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

namespace Halvern::Data {

// What is stored of a property.
struct StoredProperty {
    std::shared_ptr<ISmartProperty> property;
    std::uint32_t version = 0; // How many converters the value has been through.

    // With a value of its own, for another thread to read.
    StoredProperty Copy() const;
    // Throws for a value of a type that would keep the whole container from being written, or from being read again.
    void Check() const;
};

using StoredProperties = std::map<std::string, StoredProperty>; // By property key.
using PropertyGroups = std::map<std::string, StoredProperties>; // By tag.

// A property as the service knows it.
struct PropertyData : StoredProperty {
    std::string key;
    std::string requestDataContainerKey; // Where the program or the configuration wants it.
    std::string loadingDataContainerKey; // Where its stored value was found; empty before that.
    std::optional<std::string> requestTag;
    std::string loadingTag;
    std::set<std::string> storedIn; // The containers whose stored data hold it: after a move, another than its own.
    // Found in another container, after a move that was cut short. The first request tells which of the two counts.
    std::shared_ptr<PropertyData> copyElsewhere;
    Engine::Subscription valueChanges;
    int deletes = 0;         // Under way: saves leave it out.
    bool wasStored = false;  // Loaded or saved before: the save of another property must not drop it.
    bool wasChanged = false; // Since it was made or loaded.

    // Empty for a temporary property.
    const std::string& CurrentDataContainerKey() const
    {
        return requestDataContainerKey.empty() ? loadingDataContainerKey : requestDataContainerKey;
    }
    // Properties of one container and tag are stored in one text.
    const std::string& Tag() const { return requestTag && !requestTag->empty() ? *requestTag : loadingTag; }
};

} // namespace Halvern::Data
