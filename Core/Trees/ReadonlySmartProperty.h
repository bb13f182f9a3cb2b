#pragma once

#include "Core/Trees/SmartProperty.h"

namespace Halvern {

// What an owner hands out of an observable value that others may read and listen to, but not set. It must not outlast
// the property.
template<class T>
class ReadonlySmartProperty {
public:
    ReadonlySmartProperty(SmartProperty<T>& property)
        : property(&property)
    {
    }

    const T& Value() const { return property->Value(); }
    Engine::Event<const T&>& ValueChanged() const { return property->ValueChanged(); }

private:
    SmartProperty<T>* property;
};

} // namespace Halvern
