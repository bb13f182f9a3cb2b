/*
 * Turns the JSON text of an instance list into values, all or nothing: one item with a missing or
 * mistyped field discards the whole list. An empty Items array is valid and gives an empty list.
 */
#include "Game/Front/Multiplayer/MasterServer/InstanceInfo.h"

#include "Engine/Base/Json.h"
#include "Engine/Types/Types.h"

#include <charconv>

namespace MasterServer {
namespace {

// The whole text must be an int: 12 passes, while 1.5 stops at the point and 3000000000 is out of
// range.
bool ReadCount(const Engine::JsonValue* value, int& count)
{
    if (!value || !value->IsNumber())
        return false;
    const char* end = value->text.data() + value->text.size();
    const auto [stop, error] = std::from_chars(value->text.data(), end, count);
    return error == std::errc() && stop == end;
}

} // namespace

std::optional<std::vector<InstanceInfo>> ReadInstanceList(std::string_view text)
{
    Engine::JsonValue document;
    Engine::JsonError error;
    const Engine::JsonValue* items = Engine::ReadJson(text, document, error) ? document.Find("Items") : nullptr;
    // The length is tested before any instance is built: 1024 elements pass, 1025 do not.
    if (!items || !items->IsArray() || items->elements.size() > MostListedInstances)
        return std::nullopt;

    std::vector<InstanceInfo> instances;
    for (const Engine::JsonValue& item : items->elements) {
        InstanceInfo& instance = instances.emplace_back();
        // The pointer leads into document, so the name is copied below before that goes.
        const Engine::JsonValue* name = item.Find("uniqueName");
        if (!name || !name->IsText() || !ReadCount(item.Find("numberOfPlayers"), instance.numberOfPlayers)
            || !ReadCount(item.Find("ping"), instance.ping))
            return std::nullopt;
        instance.uniqueName = name->text;
    }
    return instances;
}

} // namespace MasterServer

void DescribeInstanceInfo(Engine::Types& types)
{
    using MasterServer::InstanceInfo;
    types.Add<InstanceInfo>("MasterServer.InstanceInfo")
        .Field("uniqueName", &InstanceInfo::uniqueName)
        .Field("numberOfPlayers", &InstanceInfo::numberOfPlayers)
        .Field("ping", &InstanceInfo::ping);
}
