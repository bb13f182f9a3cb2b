/*
 * Turns groups of properties into texts for a store and back, in two layouts. One gives each
 * property its own text and forgets the tags; the other serializes the whole group of a tag, cuts
 * the text into numbered chunks and puts number and tag into the keys, from which reading joins
 * them again. Writing throws at the first failure, while reading notes what fails as damage and
 * goes on. No state is kept between calls.
 */
#include "Data/Containers/DataContainerFormatters.h"

#include "Core/Logging/Log.h"
#include "Engine/Types/Types.h"

#include <charconv>
#include <stdexcept>

namespace Halvern::Data {
namespace {

// Adds what the text holds to the group, or to the damages.
template<class T, class Add>
void ReadText(LoadedData& data, const std::string& text, const IDataSerializer& serializer, Add add)
{
    // The call to add stands inside the try, so what it throws for a text that parsed well is
    // noted as damage too.
    try {
        add(serializer.Deserialize<T>(text));
    } catch (const std::exception& problem) {
        data.damages.push_back({text, problem.what()});
    }
}

void CheckProperty(const StoredProperty& property)
{
    if (!property.property)
        throw std::runtime_error("A property without a value.");
}

std::string SerializeGroup(
    const std::string& tag, const StoredProperties& properties, const IDataSerializer& serializer)
{
    try {
        return serializer.Serialize(properties);
    } catch (const std::exception& problem) {
        Log::ErrorFormat("StringSerializedDataContainer failed to serialize properties for tag '{0}'.", tag);
        throw std::runtime_error("Failed serialization for tag: '" + tag + "' with error: " + problem.what());
    }
}

} // namespace

// Tags are not stored, so a key must be unique over all groups: a second one would replace the
// first text.
DataTexts DictionaryContainerFormatter::Write(
    const PropertyGroups& groups, const IDataSerializer& serializer, const std::string&) const
{
    DataTexts texts;
    for (const auto& [tag, properties] : groups) {
        for (const auto& [key, property] : properties) {
            try {
                texts[key] = serializer.Serialize(property);
            } catch (const std::exception&) {
                Log::ErrorFormat("Unable to serialize property '{0}'. Data save will fail.", key);
                // Passed on rather than skipped, so that no caller gets texts with a property
                // missing.
                throw;
            }
        }
    }
    return texts;
}

LoadedData DictionaryContainerFormatter::Read(
    const DataTexts& texts, const IDataSerializer& serializer, const std::string&) const
{
    LoadedData data;
    for (const auto& [key, text] : texts) {
        ReadText<StoredProperty>(data, text, serializer, [&, &key = key](StoredProperty property) {
            CheckProperty(property);
            data.groups[""][key] = std::move(property);
        });
    }
    return data;
}

std::string StringContainerToDictionaryProviderFormatter::ChunkPrefix(const std::string& dataIdentifier)
{
    return "chunk_" + dataIdentifier + "_";
}

DataTexts StringContainerToDictionaryProviderFormatter::Write(
    const PropertyGroups& groups, const IDataSerializer& serializer, const std::string& dataIdentifier) const
{
    DataTexts texts;
    for (const auto& [tag, properties] : groups) {
        const std::string text = SerializeGroup(tag, properties, serializer);
        // 600000 characters give chunks at 0, 262139 and 524278, the last with 75722; an empty
        // text gives none.
        for (std::size_t number = 0; number * MaxStringLength < text.size(); number++) {
            const std::string key = ChunkPrefix(dataIdentifier) + std::to_string(number);
            // For the identifier "a", chunk 0 is "chunk_a_0" without a tag and "chunk_a_0__t" with
            // the tag "t".
            texts[tag.empty() ? key : key + "__" + tag] = text.substr(number * MaxStringLength, MaxStringLength);
        }
    }
    return texts;
}

LoadedData StringContainerToDictionaryProviderFormatter::Read(
    const DataTexts& texts, const IDataSerializer& serializer, const std::string& dataIdentifier) const
{
    LoadedData data;
    // Numbers kept as int put chunk 10 behind chunk 9; sorted as text it would come before 2.
    std::map<std::string, std::map<int, std::string>> chunks; // By tag and number.
    const std::string prefix = ChunkPrefix(dataIdentifier);
    for (const auto& [key, text] : texts) {
        int number = -1;
        const char* end = key.data() + key.size();
        // Parsing stops at the first character that is no digit: "chunk_a_12__t" gives 12 and
        // leaves "__t". Without the prefix or digits the number stays -1, and the key is refused
        // below.
        const char* rest = key.starts_with(prefix) ? std::from_chars(key.data() + prefix.size(), end, number).ptr : end;
        const std::string_view tag(rest, end);
        if (number < 0 || (!tag.empty() && !tag.starts_with("__")))
            data.damages.push_back({text, "The key \"" + key + "\" is none of this container."});
        else
            chunks[std::string(tag.substr(tag.empty() ? 0 : 2))][number] = text;
    }
    for (const auto& [tag, parts] : chunks) {
        std::string whole;
        for (const auto& [number, part] : parts)
            whole += part;
        if (whole.empty())
            continue;
        ReadText<StoredProperties>(data, whole, serializer, [&, &tag = tag](StoredProperties properties) {
            // All are checked before the group is stored, so a tag comes back whole or not at all.
            for (const auto& [key, property] : properties)
                CheckProperty(property);
            data.groups[tag] = std::move(properties);
        });
    }
    return data;
}

void DescribeFormatters(Engine::Types& types)
{
    types.Add<IDataContainerFormatter>("Halvern.Data.IDataContainerFormatter").Interface();
    types.Add<DictionaryContainerFormatter>("Halvern.Data.DictionaryContainerFormatter")
        .Base<IDataContainerFormatter>();
    types.Add<StringContainerToDictionaryProviderFormatter>("Halvern.Data.StringContainerToDictionaryProviderFormatter")
        .Base<IDataContainerFormatter>();
}

} // namespace Halvern::Data
