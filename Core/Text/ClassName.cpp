#include "Core/Text/ClassName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

namespace Halvern {

std::string FullClassName(const std::type_info& type)
{
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    return name ? name.get() : type.name();
}

std::string ShortClassName(const std::type_info& type)
{
    const std::string name = FullClassName(type);
    const std::size_t arguments = name.find('<');
    const std::size_t space = name.rfind("::", arguments);
    const std::size_t begin = space == std::string::npos ? 0 : space + 2;
    return name.substr(begin, arguments - begin);
}

} // namespace Halvern
