#pragma once

#include "Engine/Types/TypeOf.h"

#include <fmt/format.h>

#include <concepts>
#include <source_location>
#include <string>
#include <string_view>
#include <type_traits>

namespace Halvern {

// How a value reads in a message: a bool as "True" or "False", an enumeration by the name of its member (by its number
// when it is not described), a type by its full name, an object by its ToString.
template<class T>
decltype(auto) Shown(const T& value)
{
    if constexpr (std::is_same_v<T, bool>) {
        return std::string_view(value ? "True" : "False");
    } else if constexpr (std::is_enum_v<T>) {
        const auto number = static_cast<std::int64_t>(value);
        const Engine::EnumerationMember* member = Engine::TypeOf<T>().MemberOf(number);
        return member ? member->name : std::to_string(number);
    } else if constexpr (std::is_base_of_v<Engine::Type, T>) {
        return value.FullName();
    } else if constexpr (requires {
                             { value.ToString() } -> std::convertible_to<std::string>;
                         }) {
        return value.ToString();
    } else {
        return (value);
    }
}

// A text with places for values, "{0} of {1}", checked against them when the program is compiled. Remembers who wrote
// it.
template<class... Args>
struct BasicFormatText {
    template<class Text>
        requires std::convertible_to<const Text&, std::string_view>
    consteval BasicFormatText(const Text& text, std::source_location caller = std::source_location::current())
        : text(text)
        , caller(caller)
    {
    }

    fmt::format_string<decltype(Shown(std::declval<const Args&>()))...> text;
    std::source_location caller;
};

template<class... Args>
using FormatText = BasicFormatText<std::type_identity_t<Args>...>;

template<class... Args>
std::string Format(FormatText<Args...> format, const Args&... values)
{
    return fmt::format(format.text, Shown(values)...);
}

} // namespace Halvern
