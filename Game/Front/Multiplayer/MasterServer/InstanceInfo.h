#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace MasterServer {

// A running instance, as the master server lists it.
struct InstanceInfo {
    std::string uniqueName;
    int numberOfPlayers = 0;
    int ping = 0; // Milliseconds.

    bool operator==(const InstanceInfo&) const = default;
};

inline constexpr std::size_t MostListedInstances = 1024;

// What JSON::ToJson makes of a list, when it comes from outside. None for any other text, and for a list that is too
// long.
std::optional<std::vector<InstanceInfo>> ReadInstanceList(std::string_view text);

} // namespace MasterServer
