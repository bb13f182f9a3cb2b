/*
 * Splits addresses by plain text search into scheme, host and rest, and builds the checks and the
 * change of path on that split. IsValid is the gate: WithPath and LeadsTo ask it first, so both
 * then work with a host that isn't empty.
 */
#include "CrossPromo/WaterfallSource/WebAddress.h"

#include <algorithm>
#include <cctype>
#include <stdexcept>

namespace Halvern::CrossPromo::WebAddress {
namespace {

constexpr std::string_view Separator = "://";

std::string LowerCase(std::string_view text)
{
    std::string lower(text);
    // Taken as unsigned char, since std::tolower is undefined for negative values other than EOF.
    std::ranges::transform(lower, lower.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return lower;
}

struct Parts {
    std::string_view host; // With its port.
    std::string_view rest; // Path, query and fragment.
};

Parts PartsOf(std::string_view address)
{
    const auto separator = address.find(Separator);
    if (separator == std::string_view::npos)
        return {};
    address.remove_prefix(separator + Separator.size());
    const auto end = std::min(address.find_first_of("/?#"), address.size());
    return {address.substr(0, end), address.substr(end)};
}

} // namespace

std::string SchemeOf(std::string_view address)
{
    const auto end = address.find(':');
    const std::string scheme = LowerCase(address.substr(0, end == std::string_view::npos ? 0 : end));
    const bool isScheme = std::ranges::all_of(scheme,
        [](unsigned char letter) { return std::isalnum(letter) || letter == '+' || letter == '-' || letter == '.'; });
    return isScheme ? scheme : "";
}

bool IsValid(std::string_view address)
{
    const std::string scheme = SchemeOf(address);
    return (scheme == "http" || scheme == "https") && !PartsOf(address).host.empty();
}

std::string WithPath(const std::string& address, const std::string& path)
{
    if (!IsValid(address))
        throw std::invalid_argument("Not the address of a server: " + address);
    const std::string_view rest = PartsOf(address).rest;
    const auto query = std::min(rest.find('?'), rest.size());
    // In the header's example the rest is /old?q, 6 of 25 characters, so the first 19 stay, the
    // new path follows, and ?q is cut from position 4.
    return address.substr(0, address.size() - rest.size()) + path + std::string(rest.substr(query));
}

bool LeadsTo(std::string_view address, std::string_view host, std::string_view path)
{
    // Only the address's host is lowered, so the host to compare with must come in lower case,
    // with its port if the address has one; the path is compared as it stands.
    return IsValid(address) && LowerCase(PartsOf(address).host) == host && PartsOf(address).rest.starts_with(path);
}

} // namespace Halvern::CrossPromo::WebAddress
