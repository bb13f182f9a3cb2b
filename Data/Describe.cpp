#include "Data/Describe.h"

#include "Engine/Types/Types.h"

namespace Halvern {
namespace Data {

void DescribeConfiguration(Engine::Types& types);
void DescribePropertyData(Engine::Types& types);
void DescribeSerializers(Engine::Types& types);
void DescribeFormatters(Engine::Types& types);
void DescribeProviders(Engine::Types& types);
void DescribeSaveRequestBatchers(Engine::Types& types);
void DescribeDataService(Engine::Types& types);
void DescribeDataCommands(Engine::Types& types);

} // namespace Data

void DescribeData(Engine::Types& types)
{
    types.SetModule("Data");
    Data::DescribeConfiguration(types);
    Data::DescribePropertyData(types);
    Data::DescribeSerializers(types);
    Data::DescribeFormatters(types);
    Data::DescribeProviders(types);
    Data::DescribeSaveRequestBatchers(types);
    Data::DescribeDataService(types);
    Data::DescribeDataCommands(types);
}

} // namespace Halvern
