#pragma once

#include "Data/Containers/IDataContainerFormatter.h"

namespace Halvern::Data {

// One text for each property, under its own key. Knows no tags.
class DictionaryContainerFormatter final : public IDataContainerFormatter {
public:
    std::string ContainerName() const override { return "DictionaryDataContainer"; }
    bool WritesEverything() const override { return false; }
    DataTexts Write(const PropertyGroups& groups, const IDataSerializer& serializer,
        const std::string& dataIdentifier) const override;
    LoadedData Read(
        const DataTexts& texts, const IDataSerializer& serializer, const std::string& dataIdentifier) const override;
};

// One text for all properties of a tag, cut into chunks that any store can take. Damage costs the whole tag.
class StringContainerToDictionaryProviderFormatter final : public IDataContainerFormatter {
public:
    static constexpr std::size_t MaxStringLength = 262139;
    // Of the keys of all its texts.
    static std::string ChunkPrefix(const std::string& dataIdentifier);

    std::string ContainerName() const override { return "StringSerializedDataContainer"; }
    bool WritesEverything() const override { return true; }
    DataTexts Write(const PropertyGroups& groups, const IDataSerializer& serializer,
        const std::string& dataIdentifier) const override;
    LoadedData Read(
        const DataTexts& texts, const IDataSerializer& serializer, const std::string& dataIdentifier) const override;
};

} // namespace Halvern::Data
