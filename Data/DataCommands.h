#pragma once

#include "Engine/Objects/Component.h"

#include <string>

namespace Halvern::Data {

// Lets a scene set a saved value: wire an event to the component's operation, "SetStringProperty" or "SetBoolProperty".
// It belongs to the default container.
template<class T>
class SetPropertyParam final : public Engine::Component {
public:
    std::string propertyKey;
    T propertyValue{};

    void Set();
};

using SetStringPropertyParam = SetPropertyParam<std::string>;
using SetBoolPropertyParam = SetPropertyParam<bool>;

} // namespace Halvern::Data
