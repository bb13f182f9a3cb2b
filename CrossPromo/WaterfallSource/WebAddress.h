#pragma once

#include <string>
#include <string_view>

// Addresses from outside, taken apart.
namespace Halvern::CrossPromo::WebAddress {

// "https" of "HTTPS://example.com/a"; empty when it names none.
std::string SchemeOf(std::string_view address);
// http or https, and a host.
bool IsValid(std::string_view address);
// "https://example.com/old?q" and "/new" make "https://example.com/new?q". Throws std::invalid_argument when the
// address is no valid one.
std::string WithPath(const std::string& address, const std::string& path);
// Does it lead to that path, or below it, of that host?
bool LeadsTo(std::string_view address, std::string_view host, std::string_view path);

} // namespace Halvern::CrossPromo::WebAddress
