#include "Engine/Bridge/Bridge.h"

#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"

namespace Engine::Bridge {

namespace {

struct Classes {
    std::map<std::string, std::shared_ptr<Object>> byName;
};

std::shared_ptr<Object> Find(const std::string& name)
{
    auto& classes = World::Current().Room<Classes>().byName;
    if (auto found = classes.find(name); found != classes.end())
        return found->second;
    const Type* standIn = Types::Registry().Find(name);
    // The registry holds other types too, so the name must belong to one that can be made and is
    // an Object.
    if (!standIn || !standIn->CanCreate() || !standIn->Is(TypeOf<Object>()))
        return nullptr;
    void* made = standIn->Create();
    // Cast finds the Object part within the made instance, which need not lie at its start. The
    // virtual destructor lets the pointer delete the whole.
    std::shared_ptr<Object> object(static_cast<Object*>(standIn->Cast(made, TypeOf<Object>())));
    return classes[name] = std::move(object);
}

template<class T>
const T& Get(const Value& value, const char* kind)
{
    if (const T* found = std::get_if<T>(&value))
        return *found;
    throw Error(fmt::format("A plug-in was to give or take {}, but it is something else.", kind));
}

} // namespace

Object::Object(std::string name, std::map<std::string, Method> methods)
    : name(std::move(name))
    , methods(std::move(methods))
{
}

Value Object::Invoke(const std::string& method, Arguments arguments) const
{
    auto found = methods.find(method);
    if (found == methods.end())
        throw Error(fmt::format("The plug-in class {} has no method {}.", name, method));
    return found->second(arguments);
}

std::shared_ptr<Object> Class(const std::string& name)
{
    if (auto found = Find(name))
        return found;
    throw Error(fmt::format("There is no plug-in class {}.", name));
}

bool HasClass(const std::string& name)
{
    return Find(name) != nullptr;
}

void Provide(std::shared_ptr<Object> plugin)
{
    std::string name = plugin->Name();
    World::Current().Room<Classes>().byName[std::move(name)] = std::move(plugin);
}

bool ToBool(const Value& value)
{
    return Get<bool>(value, "true or false");
}

std::int64_t ToInteger(const Value& value)
{
    return Get<std::int64_t>(value, "a whole number");
}

double ToNumber(const Value& value)
{
    // Whole numbers pass as numbers, but ToInteger takes no fractions, not even 2.0.
    if (const std::int64_t* whole = std::get_if<std::int64_t>(&value))
        return static_cast<double>(*whole);
    return Get<double>(value, "a number");
}

const std::string& ToText(const Value& value)
{
    // Static, because the function returns a reference that must outlive the call.
    static const std::string none;
    return std::holds_alternative<std::monostate>(value) ? none : Get<std::string>(value, "a text");
}

std::shared_ptr<Object> ToObject(const Value& value)
{
    return Get<std::shared_ptr<Object>>(value, "an object");
}

const Value& Argument(Arguments arguments, std::size_t index)
{
    if (index >= arguments.size())
        throw Error(fmt::format("A plug-in was called with {} arguments, but it needs more.", arguments.size()));
    // Refers into the caller's arguments, so it is valid only as long as they are.
    return arguments[index];
}

} // namespace Engine::Bridge

namespace Engine {

void DescribeBridge(Types& types)
{
    types.Add<Bridge::Object>("Vantor.Bridge.Object");
}

} // namespace Engine
