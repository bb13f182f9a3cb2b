/*
 * Splits an address at its first colon into host and port, and gives none unless both parts are
 * well formed.
 */
#include "Game/Front/Multiplayer/Account/ServerAddress.h"

#include "Core/Text/TextUtility.h"

#include <charconv>
#include <cstdint>

namespace {

bool IsHost(std::string_view text)
{
    using Halvern::Utility::TextUtility::Matches;
    constexpr std::size_t LongestName = 253;
    const std::string number = "(25[0-5]|2[0-4][0-9]|1[0-9][0-9]|[1-9]?[0-9])";
    const std::string label = "[A-Za-z0-9]([A-Za-z0-9-]{0,61}[A-Za-z0-9])?";
    if (text.size() > LongestName)
        return false;
    if (Matches(text, "[0-9.]+"))
        return Matches(text, number + "(\\." + number + "){3}");
    return Matches(text, label + "(\\." + label + ")*");
}

} // namespace

std::optional<ServerAddress> ServerAddress::Read(std::string_view text)
{
    const std::size_t colon = text.find(':');
    ServerAddress address{.host = std::string(text.substr(0, colon))};
    if (!IsHost(address.host))
        return std::nullopt;
    if (colon == std::string_view::npos)
        return address;

    // The 0 matters: a number too large, such as 70000, is read to its end but leaves port as it
    // was, so the test for 0 refuses it. An empty port after the colon is refused the same way.
    std::uint16_t port = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data() + colon + 1, end, port).ptr != end || port == 0)
        return std::nullopt;
    address.port = port;
    return address;
}
