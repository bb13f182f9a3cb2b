#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <variant>

namespace Halvern {

// What an event that goes to an analytics service or a social network carries along.
using EventValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string>;
using EventParameters = std::map<std::string, EventValue>;

} // namespace Halvern
