/*
 * Sets the module name to "Data" and then runs the describe functions of the data types in turn on
 * the same registry, so the name stands before the first type is added.
 */
#include "Data/Describe.h"

#include "Engine/Types/Describe.h"
#include "Engine/Types/Types.h"

namespace Halvern {
namespace Data {

static void DescribeAll(Engine::Types& types)
{
    DESCRIBE(Configuration);
    DESCRIBE(PropertyData);
    DESCRIBE(Serializers);
    DESCRIBE(Formatters);
    DESCRIBE(Providers);
    DESCRIBE(SaveRequestBatchers);
    DESCRIBE(DataService);
    DESCRIBE(DataCommands);
    DESCRIBE(SavedDataFoldout);
}

} // namespace Data

void DescribeData(Engine::Types& types)
{
    types.SetModule("Data");
    Data::DescribeAll(types);
}

} // namespace Halvern
