#pragma once

#include <string>
#include <type_traits>
#include <typeinfo>

namespace Halvern {

// "Halvern::Data::DataService".
std::string FullClassName(const std::type_info& type);
std::string ShortClassName(const std::type_info& type); // "DataService".

// The plain name of an object's class, for messages; "null" for none.
template<class T>
std::string ClassName(const T& object)
{
    if constexpr (std::is_pointer_v<T>)
        return object ? ShortClassName(typeid(*object)) : "null";
    else
        return ShortClassName(typeid(object));
}

} // namespace Halvern
