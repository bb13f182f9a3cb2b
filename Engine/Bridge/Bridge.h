#pragma once

#include "Engine/Base/PlainLog.h"

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

// Calls by name into the plug-ins of the platform. On a phone these are classes of its own language; here stand-ins
// answer under the same names, so that all code above runs as it does there. Main thread only, unless a plug-in says
// that it calls its listener from another one.
namespace Engine::Bridge {

class Object;
using Value = std::variant<std::monostate, bool, std::int64_t, double, std::string, std::vector<std::string>,
    std::shared_ptr<Object>>;
using Arguments = std::span<const Value>;

// No such class or method, or an argument of the wrong kind.
struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A plug-in's class, an instance of it, or a listener of ours that the plug-in calls: a name and a table of methods. A
// static field of a class is a method without arguments.
//
// A stand-in for a class derives from this, and describes itself under that class's name. It is then made when the
// class is first asked for:
//
//     types.Add<ReviewStandIn>("com.example.Review").Base<Engine::Bridge::Object>();
class Object {
public:
    using Method = std::function<Value(Arguments)>;

    Object(std::string name, std::map<std::string, Method> methods);
    virtual ~Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    const std::string& Name() const { return name; }
    const std::map<std::string, Method>& Methods() const { return methods; }

    // Throws Error for a method that it lacks.
    Value Invoke(const std::string& method, Arguments arguments) const;
    template<class... Args>
    Value Call(const std::string& method, Args&&... args) const
    {
        std::vector<Value> arguments{ToValue(std::forward<Args>(args))...};
        return Invoke(method, arguments);
    }

private:
    template<class T>
    static Value ToValue(T&& value)
    {
        if constexpr (std::is_integral_v<std::decay_t<T>> && !std::is_same_v<std::decay_t<T>, bool>)
            return static_cast<std::int64_t>(value);
        else if constexpr (std::is_floating_point_v<std::decay_t<T>>)
            return static_cast<double>(value);
        else if constexpr (std::is_convertible_v<T, std::string>)
            return std::string(std::forward<T>(value));
        else
            return Value(std::forward<T>(value));
    }

    std::string name;
    std::map<std::string, Method> methods;
};

// The plug-in's class, for its static methods. Throws Error when there is none of the name.
std::shared_ptr<Object> Class(const std::string& name);
bool HasClass(const std::string& name);
// Puts a plug-in's class in place, instead of an earlier one of its name, until the world ends.
void Provide(std::shared_ptr<Object> plugin);
// The way back for a plug-in of this class that knows of the game only the name of an object in its scene: soon calls
// that object's operation with the text.
void SendMessage(
    const std::string& className, const std::string& object, const std::string& operation, const std::string& text);

// An argument or a result as what it should be; throws Error when it is something else or missing. An absent text (a
// null on the other side) reads as empty.
bool ToBool(const Value& value);
std::int64_t ToInteger(const Value& value);
double ToNumber(const Value& value);
const std::string& ToText(const Value& value);
std::shared_ptr<Object> ToObject(const Value& value);
const Value& Argument(Arguments arguments, std::size_t index);

// For calls that the game can do without: what leaves them is logged, and gives false.
template<class Calls>
bool Try(Calls calls)
{
    try {
        calls();
        return true;
    } catch (...) {
        PlainLog::CurrentException("a plug-in");
        return false;
    }
}

} // namespace Engine::Bridge
