#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Engine/Base/Background.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Values/AndroidFirebaseRemoteConfig.h"

namespace Halvern {
namespace Firebase {
namespace {

namespace Bridge = Engine::Bridge;
using Methods = std::map<std::string, Bridge::Object::Method>;

std::shared_ptr<Bridge::Object> MakeObject(const char* name, Methods methods)
{
    return std::make_shared<Bridge::Object>(name, std::move(methods));
}

Bridge::Object::Method Field(Bridge::Value value)
{
    return [value = std::move(value)](Bridge::Arguments) { return value; };
}

Bridge::Value MakeList(std::vector<Bridge::Value> elements)
{
    const auto size = static_cast<std::int64_t>(elements.size());
    return MakeObject("java.util.List",
        {{"size", Field(size)}, {"get", [elements = std::move(elements)](Bridge::Arguments arguments) {
                                     return elements.at(Bridge::ToInteger(Bridge::Argument(arguments, 0)));
                                 }}});
}

// As a server would send them, from a file of texts by their keys.
Bridge::Value MakeFetchData(const PropertyTree& values)
{
    std::vector<Bridge::Value> entries;
    for (const auto& [key, property] : values.Properties())
        entries.emplace_back(MakeObject("Entry", {{"key", Field(key)}, {"value", Field(property->Value())}}));
    return MakeObject("FetchData",
        {{"fetched", Field(true)}, {"getChangedEntries", Field(MakeList(entries))}, {"getRemovedEntries", Field({})}});
}

// Answers from "Core/RemoteValues", as late and on as strange a thread as a phone does.
class FirebaseRemoteConfigStandIn final : public Bridge::Object {
public:
    FirebaseRemoteConfigStandIn()
        : Object(AndroidFirebaseRemoteConfig::FirebaseRemoteConfigJavaClass,
              {{"getInstance", [](Bridge::Arguments) { return MakeInstance(); }}})
    {
    }

private:
    static Bridge::Value MakeInstance()
    {
        const auto listener = std::make_shared<std::shared_ptr<Object>>();
        return MakeObject("FirebaseRemoteConfig",
            {{"setVantorProxyListener",
                 [listener](Bridge::Arguments arguments) {
                     *listener = Bridge::ToObject(Bridge::Argument(arguments, 0));
                     return Bridge::Value();
                 }},
                {"initialize",
                    [listener](Bridge::Arguments) {
                        Engine::Background::Run([listener = *listener] { listener->Call("InitializeSucceeded"); });
                        return Bridge::Value();
                    }},
                {"fetch", [listener](Bridge::Arguments) {
                     const auto file = Engine::Resources::Read("Core/RemoteValues", {".json"});
                     Engine::Background::Run([listener = *listener, file] { Answer(*listener, file); });
                     return Bridge::Value();
                 }}});
    }

    static void Answer(const Object& listener, const std::optional<std::string>& file)
    {
        try {
            if (file)
                listener.Call("FetchSucceeded", MakeFetchData(*Json::GetPropertyTreeFromJson(*file)));
            else
                listener.Call("FetchFailed");
        } catch (const InvalidJsonFormatException& exception) {
            Log::ErrorFormat("The remote values are broken: {0}", exception.what());
            listener.Call("FetchFailed");
        }
    }
};

} // namespace
} // namespace Firebase

void DescribeFirebaseRemoteConfigStandIn(Engine::Types& types)
{
    types
        .Add<Firebase::FirebaseRemoteConfigStandIn>(
            Firebase::AndroidFirebaseRemoteConfig::FirebaseRemoteConfigJavaClass)
        .Base<Engine::Bridge::Object>();
}

} // namespace Halvern
