/*
 * Registers the in-memory provider under the name that configurations use, and builds the JSON of
 * a container that writes to it.
 */
#include "MemoryProvider.h"

#include "Engine/Types/Types.h"

void MemoryProvider::Describe()
{
    // Stores and journal are static, so one test's data would otherwise reach the next.
    Stores().clear();
    Journal().clear();
    Engine::Types ownTypes;
    ownTypes.Add<MemoryProvider>("Tests.MemoryProvider").Base<Halvern::Data::IDataProvider>();
}

std::string MemoryContainer(const std::string& key, const std::string& members, const std::string& serializer)
{
    return "{" + members + R"("key":")" + key + R"(","uniqueDataIdentifier":")" + key + R"(",
        "dataContainerDefinitionHistory":[{"providerTypeName":"Tests.MemoryProvider",
        "formatterTypeName":"Halvern.Data.StringContainerToDictionaryProviderFormatter","dataSerializerTypeName":")"
        + serializer + R"("}]})";
}
