#include "Data/DataCommands.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Engine/Types/Types.h"

namespace Halvern::Data {

template<class T>
void SetPropertyParam<T>::Set()
{
    Core::Data()->SetPropertyValue<T>(propertyKey, propertyValue);
}

void DescribeDataCommands(Engine::Types& types)
{
    types.Add<SetStringPropertyParam>("Halvern.Data.SetStringPropertyParam")
        .Base<Engine::Component>()
        .Field("propertyKey", &SetStringPropertyParam::propertyKey)
        .Field("propertyValue", &SetStringPropertyParam::propertyValue)
        .Operation("SetStringProperty", &SetStringPropertyParam::Set);
    types.Add<SetBoolPropertyParam>("Halvern.Data.SetBoolPropertyParam")
        .Base<Engine::Component>()
        .Field("propertyKey", &SetBoolPropertyParam::propertyKey)
        .Field("propertyValue", &SetBoolPropertyParam::propertyValue)
        .Operation("SetBoolProperty", &SetBoolPropertyParam::Set);
}

} // namespace Halvern::Data
