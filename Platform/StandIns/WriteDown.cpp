/*
 * Makes methods that write their name and arguments to the log and return an empty value. Callers
 * get them as a map, in which they can replace single entries with methods of their own.
 */
#include "Platform/StandIns/WriteDown.h"

#include "Core/Logging/Log.h"

#include <fmt/ranges.h>

#include <type_traits>

namespace Halvern {

namespace Bridge = Engine::Bridge;

// Covers the kinds of content a Value can hold: nothing becomes "none", an object is shown by its
// name, and the rest is left to fmt.
static std::string TextOf(const Bridge::Value& value)
{
    return std::visit(
        []<class T>(const T& content) -> std::string {
            if constexpr (std::is_same_v<T, std::monostate>)
                return "none";
            else if constexpr (std::is_same_v<T, std::shared_ptr<Bridge::Object>>)
                return content->Name();
            else
                return fmt::format("{}", content);
        },
        value);
}

std::map<std::string, Bridge::Object::Method> WriteDown(
    const std::string& plugin, std::initializer_list<const char*> methods)
{
    std::map<std::string, Bridge::Object::Method> writing;
    for (const std::string method : methods) {
        // The start of the line is joined once and captured by value, because plugin and method
        // are gone by the time the method is called.
        writing[method] = [text = plugin + ": " + method](Bridge::Arguments arguments) {
            Log::Info([&] {
                std::string line = text;
                for (const Bridge::Value& argument : arguments)
                    line += " " + TextOf(argument);
                return line;
            });
            return Bridge::Value();
        };
    }
    return writing;
}

} // namespace Halvern
