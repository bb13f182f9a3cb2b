/*
 * Lets authored events set saved string and bool properties. Both commands pass through one
 * template that hands the key and value to the data service, and the describing function registers
 * the two parameter types and the operations under the names that scenes use.
 */
#include "Data/DataCommands.h"

#include "Core/Logging/Log.h"
#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IDataService.h"
#include "Engine/Types/Types.h"

namespace Halvern::Data {
namespace {

template<class T>
void Set(const SetPropertyParam<T>* parameter)
{
    if (!parameter)
        return Log::Error("Event definition error. Event cannot be initialized");
    // Without a data service the event has no effect and logs nothing; only a missing parameter is
    // reported.
    if (IDataService* data = Core::Data())
        data->SetPropertyValue<T>(parameter->propertyKey, parameter->propertyValue);
}

template<class T>
void Describe(Engine::Types& types, const char* name)
{
    types.Add<SetPropertyParam<T>>(name)
        .template Base<Events::EventParameterComponent>()
        .Field("propertyKey", &SetPropertyParam<T>::propertyKey)
        .Field("propertyValue", &SetPropertyParam<T>::propertyValue);
}

} // namespace

void DataCommands::SetStringProperty(const SetStringPropertyParam* parameter)
{
    Set(parameter);
}

void DataCommands::SetBoolProperty(const SetBoolPropertyParam* parameter)
{
    Set(parameter);
}

void DescribeDataCommands(Engine::Types& types)
{
    // A further value type needs a line here, an operation below and a command method that calls
    // Set.
    Describe<std::string>(types, "Halvern.Data.SetStringPropertyParam");
    Describe<bool>(types, "Halvern.Data.SetBoolPropertyParam");
    types.Add<DataCommands>("Halvern.Data.DataCommands")
        .Operation("SetStringProperty", &DataCommands::SetStringProperty)
        .Operation("SetBoolProperty", &DataCommands::SetBoolProperty);
}

} // namespace Halvern::Data
