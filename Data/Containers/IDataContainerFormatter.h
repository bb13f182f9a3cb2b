#pragma once

#include "Data/Containers/IDataProvider.h"
#include "Data/PropertyData.h"
#include "Data/Serialization/IDataSerializer.h"

#include <string>
#include <vector>

namespace Halvern::Data {

// What could be read of a container, and what could not.
struct LoadedData {
    struct Damage {
        std::string text;
        std::string error;
    };
    PropertyGroups groups;
    std::vector<Damage> damages;
};

// How the records of a container stand in texts. Configurations name the implementation. Any thread.
class IDataContainerFormatter {
public:
    virtual ~IDataContainerFormatter() = default;

    virtual std::string ContainerName() const = 0; // Names the dumps of unreadable data.
    // Must a save of one property write all the others again?
    virtual bool WritesEverything() const = 0;
    // Throws for what cannot be written.
    virtual DataTexts Write(
        const PropertyGroups& groups, const IDataSerializer& serializer, const std::string& dataIdentifier) const = 0;
    virtual LoadedData Read(
        const DataTexts& texts, const IDataSerializer& serializer, const std::string& dataIdentifier) const = 0;
};

} // namespace Halvern::Data
