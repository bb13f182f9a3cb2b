#include "Core/Logging/Log.h"
#include "Core/Serialization/Json.h"
#include "Engine/Base/Background.h"
#include "Engine/Bridge/Bridge.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"
#include "RemoteConfig/Values/AndroidFirebaseRemoteConfig.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <ranges>
#include <utility>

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

Bridge::Value MakeFetchData(const RemoteValues& changed, const std::vector<std::string>& removed, bool isFetched)
{
    std::vector<Bridge::Value> entries;
    for (const auto& [key, value] : changed)
        entries.emplace_back(MakeObject("Entry", {{"key", Field(key)}, {"value", Field(value)}}));
    return MakeObject("FetchData",
        {{"fetched", Field(isFetched)}, {"getChangedEntries", Field(MakeList(entries))},
            {"getRemovedEntries", Field(MakeList(std::vector<Bridge::Value>(removed.begin(), removed.end())))}});
}

// Answers from the texts of "Core/RemoteValues", as late and on as strange a thread as a phone does. Whoever changes
// the file while the game runs has changed the values on the server.
class Plugin final : public Bridge::Object, public Engine::TaskOwner {
public:
    Plugin()
        : Object("FirebaseRemoteConfig",
              {{"setVantorProxyListener",
                   [this](Bridge::Arguments arguments) {
                       listener = Bridge::ToObject(Bridge::Argument(arguments, 0));
                       return Bridge::Value();
                   }},
                  {"initialize",
                      [this](Bridge::Arguments) {
                          Tell("InitializeSucceeded");
                          return Bridge::Value();
                      }},
                  {"fetch", [this](Bridge::Arguments) {
                       Fetch();
                       return Bridge::Value();
                   }}})
    {
    }

private:
    template<class... Args>
    void Tell(const char* method, Args... arguments) const
    {
        Engine::Background::Run([=, listener = listener] { listener->Call(method, arguments...); });
    }

    void Fetch()
    {
        const auto read = Read();
        if (!read)
            return Tell("FetchFailed");
        Tell("FetchSucceeded", MakeFetchData(*read, {}, true));
        if (!std::exchange(told, read))
            FollowFile();
    }

    Engine::Task<> FollowFile()
    {
        while (true) {
            co_await Engine::Delay(1);
            if (Text() != text)
                TellChanges();
        }
    }

    void TellChanges()
    {
        const auto read = Read();
        if (!read)
            return;
        RemoteValues changed;
        std::ranges::set_difference(*read, *told, std::inserter(changed, changed.end()));
        std::vector<std::string> removed;
        std::ranges::set_difference(std::views::keys(*told), std::views::keys(*read), std::back_inserter(removed));
        told = read;
        Tell("UpdateValues", MakeFetchData(changed, removed, false));
    }

    static std::optional<std::string> Text() { return Engine::Resources::Read("Core/RemoteValues", {".json"}); }
    std::optional<RemoteValues> Read()
    {
        text = Text();
        if (!text)
            return std::nullopt;
        try {
            RemoteValues values;
            const auto tree = Json::GetPropertyTreeFromJson(*text);
            for (const auto& [key, property] : tree->Properties())
                values[key] = property->Value();
            return values;
        } catch (const InvalidJsonFormatException& exception) {
            Log::ErrorFormat("The remote values are broken: {0}", exception.what());
            return std::nullopt;
        }
    }

    std::shared_ptr<Object> listener;
    std::optional<std::string> text;  // Of the file, as it was read last.
    std::optional<RemoteValues> told; // What the game has.
};

class FirebaseRemoteConfigStandIn final : public Bridge::Object {
public:
    FirebaseRemoteConfigStandIn()
        : Object(AndroidFirebaseRemoteConfig::FirebaseRemoteConfigJavaClass,
              {{"getInstance", [](Bridge::Arguments) -> Bridge::Value { return std::make_shared<Plugin>(); }}})
    {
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
