/*
 * Supplies the default data configuration, brings older ones up to the current version and answers
 * lookups in them. The constructor sets up one container for the game and one for the service.
 * UpgradeVersion passes containers to the local Upgrade, which rewrites type names throughout
 * their histories, and only then raises the version. GetAllDataContainers flattens the separate
 * lists into one, and DescribeConfiguration registers the types with their fields.
 */
#include "Data/Configuration/DataConfigNode.h"

#include "Core/Logging/Log.h"
#include "Core/Serialization/ReflectionUtility.h"
#include "Core/Text/SimpleGuid.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <map>

namespace Halvern::Data {
namespace {

// Rewrites every entry of the history and not just the last, since data may still have to be read
// in an older way of storing it.
void Upgrade(DataContainerConfiguration& container, int fromVersion)
{
    for (DataContainerDefinition& definition : container.dataContainerDefinitionHistory) {
        // The lookup also knows former names, so a provider that has since been renamed is still
        // found here.
        const Engine::Type* provider =
            Utility::ReflectionUtility::GetTypeIncludingFormerNames(definition.providerTypeName);
        // Only version 0 or lower gets its provider name replaced by the full one. A name that
        // matches no type stays as it was.
        if (fromVersion <= 0 && provider)
            definition.providerTypeName = provider->FullName();
        Log::InfoFormat("Changing serialization format for Data Container '{0}'", container.key);
        const bool isJson = definition.serializationFormat == SerializationFormat::Json;
        // The serializer is derived from the format alone, and the name held before is
        // overwritten: Json gives Halvern.Data.Serialization.JsonDataSerializer, and any other
        // format gives the Binary one.
        definition.dataSerializerTypeName =
            Format("Halvern.Data.Serialization.{0}DataSerializer", isJson ? "Json" : "Binary");
        Log::InfoFormat("Found current format to be {0}. Changing serializer type to '{1}'", isJson ? "JSON" : "Binary",
            definition.dataSerializerTypeName);
    }
}

} // namespace

// The container's own definitions win over generated ones, and among generated lists the earliest
// match wins. The result points into these vectors, so it is good only until they change or the
// configuration goes away.
const PropertyDefinition* DataContainerConfiguration::FindProperty(const std::string& propertyKey) const
{
    const auto find = [&](const std::vector<PropertyDefinition>& definitions) {
        const auto found = std::ranges::find(definitions, propertyKey, &PropertyDefinition::key);
        return found == definitions.end() ? nullptr : &*found;
    };
    const PropertyDefinition* found = find(propertiesDefinitions);
    // The test of found ends the search at the first hit, so a later list cannot replace it.
    for (auto list = generatedPropertiesDefinitions.begin(); !found && list != generatedPropertiesDefinitions.end();
        ++list)
        found = find(list->propertiesDefinitions);
    return found;
}

DataConfigNode::DataConfigNode()
{
    // The identifier is part of the stored keys. With another one, data that was saved before
    // would no longer be found.
    DataContainerConfiguration local{.key = "Local", .uniqueDataIdentifier = Utility::SimpleGuid::FirstGuid(1)};
    // A history of one entry, which is therefore in force. The members not named here keep their
    // defaults, so this container uses the binary serializer and keeps data per profile.
    local.dataContainerDefinitionHistory = {{.providerTypeName = "Halvern.Data.KeystashDataProvider",
        .formatterTypeName = "Halvern.Data.StringContainerToDictionaryProviderFormatter"}};
    dataContainers.push_back(std::move(local));

    // Saved only on request and with serializeOnThread off, unlike the container above. Its
    // identifier has to differ from those of the other containers.
    internalDataContainer = {.key = "Internal",
        .uniqueDataIdentifier = "-1",
        .savingMode = SavingMode::ManualOnly,
        .serializeOnThread = false};
    // Without profile support there is one set of this data, whichever profile is active.
    internalDataContainer.dataContainerDefinitionHistory = {{.providerTypeName = "Halvern.Data.KeystashDataProvider",
        .formatterTypeName = "Halvern.Data.DictionaryContainerFormatter",
        .dataSerializerTypeName = "Halvern.Data.Serialization.JsonDataSerializer",
        .enableProfileSupport = false}};
}

// Duplicates are reported in the log only: the result is false with or without them. The keys
// compared are those in dataContainers.
bool DataConfigNode::Validate()
{
    std::map<std::string, int> counts;
    std::string doubled;
    for (const DataContainerConfiguration& container : dataContainers) {
        // Testing for exactly 2 names a key once however often it occurs: keys A, B, A, B, A give
        // "A, B".
        if (++counts[container.key] == 2)
            doubled += (doubled.empty() ? "" : ", ") + container.key;
    }
    if (!doubled.empty())
        Log::Error(
            "DataConfigNode: Data Container keys must be unique. Found duplicated Data Container keys: " + doubled);
    return false;
}

bool DataConfigNode::UpgradeVersion()
{
    // A node from a newer version is left alone as well, and its version is not lowered.
    if (version >= CurrentVersion)
        return false;
    // Upgrade needs the old version, so this has to come before the new one is set. From version 0
    // both provider and serializer names are rewritten, from version 1 only the serializer names.
    for (DataContainerConfiguration& container : dataContainers)
        Upgrade(container, version);
    Upgrade(internalDataContainer, version);
    // From here on another call returns false, so serializer names set later are not derived from
    // the format again.
    version = CurrentVersion;
    return true;
}

// Returns copies: a change to one of them does not reach the node.
std::vector<DataContainerConfiguration> DataConfigNode::GetAllDataContainers() const
{
    std::vector<DataContainerConfiguration> all;
    // An empty key means that there is no internal container, so callers can't count on the first
    // element being it.
    if (!internalDataContainer.key.empty())
        all.push_back(internalDataContainer);
    all.insert(all.end(), dataContainers.begin(), dataContainers.end());
    // Copies only the base part of each generated container, so the generatorId is lost in the
    // result.
    all.insert(all.end(), generatedDataContainers.begin(), generatedDataContainers.end());
    return all;
}

// The texts are the names by which types, values and fields are known outside the C++ code.
// Renaming a C++ member is harmless as long as its text stays, while changing a text cuts off
// whatever still uses the old one. A new field needs a line here to be known.
void DescribeConfiguration(Engine::Types& types)
{
    const std::string space = "Halvern.Data.Configuration.";
    types.AddEnumeration<SavingMode>(space + "SavingMode",
        {{"Minimal", SavingMode::Minimal}, {"Aggresive", SavingMode::Aggresive},
            {"ManualOnly", SavingMode::ManualOnly}});
    types.AddEnumeration<SerializationFormat>(
        space + "SerializationFormat", {{"Binary", SerializationFormat::Binary}, {"Json", SerializationFormat::Json}});
    types.Add<DataContainerDefinition>(space + "DataContainerDefinition")
        .Field("providerTypeName", &DataContainerDefinition::providerTypeName)
        .Field("formatterTypeName", &DataContainerDefinition::formatterTypeName)
        .Field("serializationFormat", &DataContainerDefinition::serializationFormat)
        .Field("dataSerializerTypeName", &DataContainerDefinition::dataSerializerTypeName)
        .Field("enableProfileSupport", &DataContainerDefinition::enableProfileSupport)
        .Field("ignoreEmptyPropertiesWhenLoading", &DataContainerDefinition::ignoreEmptyPropertiesWhenLoading);
    types.Add<PropertyDefinition>(space + "PropertyDefinition")
        .Field("key", &PropertyDefinition::key)
        .Field("converters", &PropertyDefinition::converters);
    types.Add<GeneratedPropertiesDefinition>(space + "GeneratedPropertiesDefinition")
        .Field("generatorId", &GeneratedPropertiesDefinition::generatorId)
        .Field("propertiesDefinitions", &GeneratedPropertiesDefinition::propertiesDefinitions);
    using Container = DataContainerConfiguration;
    types.Add<Container>(space + "DataContainerConfiguration")
        .Field("key", &Container::key)
        .Field("initializeAutomatically", &Container::initializeAutomatically)
        .Field("uniqueDataIdentifier", &Container::uniqueDataIdentifier)
        .Field("savingMode", &Container::savingMode)
        .Field("enableSaveBatching", &Container::enableSaveBatching)
        .Field("saveBatchingDuration", &Container::saveBatchingDuration)
        .Field("serializeOnThread", &Container::serializeOnThread)
        .Field("initializeConflictingContainers", &Container::initializeConflictingContainers)
        .Field("propertiesDefinitions", &Container::propertiesDefinitions)
        .Field("generatedPropertiesDefinitions", &Container::generatedPropertiesDefinitions)
        .Field("dataContainerDefinitionHistory", &Container::dataContainerDefinitionHistory);
    // The container's fields come from the base, so only the additional one is listed.
    types.Add<GeneratedDataContainerConfiguration>(space + "GeneratedDataContainerConfiguration")
        .Base<Container>()
        .Field("generatorId", &GeneratedDataContainerConfiguration::generatorId);
    // The registered name differs from that of the C++ type, Profile.
    types.Add<Profile>(space + "ProfileDefinition")
        .Field("key", &Profile::key)
        .Field("uniqueIdentifier", &Profile::uniqueIdentifier);
    types.Add<FormerTypeNameDefinition>(space + "FormerTypeNameDefinition")
        .Field("typeName", &FormerTypeNameDefinition::typeName)
        .Field("formerTypeName", &FormerTypeNameDefinition::formerTypeName);
    // The former name keeps references to the node's earlier namespace working.
    types.Add<DataConfigNode>(space + "DataConfigNode")
        .Base<ConfigNode>()
        .FormerlyKnownAs("Halvern.Data.Config.DataConfigNode")
        .Field("version", &DataConfigNode::version)
        .Field("allowClear", &DataConfigNode::allowClear)
        .Field("defaultDataContainerKey", &DataConfigNode::defaultDataContainerKey)
        .Field("defaultLocalDataContainerKey", &DataConfigNode::defaultLocalDataContainerKey)
        .Field("defaultCloudDataContainerKey", &DataConfigNode::defaultCloudDataContainerKey)
        .Field("dataContainers", &DataConfigNode::dataContainers)
        .Field("generatedDataContainers", &DataConfigNode::generatedDataContainers)
        .Field("internalDataContainer", &DataConfigNode::internalDataContainer)
        .Field("reinitializeCoreOnProfileSwitch", &DataConfigNode::reinitializeCoreOnProfileSwitch)
        .Field("profiles", &DataConfigNode::profiles)
        .Field("saveAllDataOnDeinitialization", &DataConfigNode::saveAllDataOnDeinitialization)
        .Field("formerTypeNameDefinitions", &DataConfigNode::formerTypeNameDefinitions)
        .Field("saveRequestBatcherTypeName", &DataConfigNode::saveRequestBatcherTypeName);
}

} // namespace Halvern::Data
