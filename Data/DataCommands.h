#pragma once

#include "Core/Application/EventParameterComponent.h"

#include <string>

namespace Halvern::Data {

// Which saved value an authored event sets, and to what.
template<class T>
class SetPropertyParam final : public Events::EventParameterComponent {
public:
    std::string propertyKey; // In the default container.
    T propertyValue{};
};

using SetStringPropertyParam = SetPropertyParam<std::string>;
using SetBoolPropertyParam = SetPropertyParam<bool>;

// For a scene's calls:
//
//     { "classType": "Halvern.Data.DataCommands", "operation": "SetBoolProperty", "component": "./" }
class DataCommands {
public:
    static void SetStringProperty(const SetStringPropertyParam* parameter);
    static void SetBoolProperty(const SetBoolPropertyParam* parameter);
};

} // namespace Halvern::Data
