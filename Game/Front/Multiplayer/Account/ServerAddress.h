#pragma once

#include <optional>
#include <string>
#include <string_view>

// Where a game server is: "eu-1.example.org", "10.0.0.7:25600".
struct ServerAddress {
    std::string host; // A host name or an IPv4 address.
    std::optional<int> port;

    // None for any other text.
    static std::optional<ServerAddress> Read(std::string_view text);
};
