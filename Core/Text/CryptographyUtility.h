#pragma once

#include <string>
#include <string_view>

namespace Halvern::Utility::CryptographyUtility {

// The MD5 digest of a text or of any bytes, as 32 lower-case hexadecimal digits. Tells whether something changed; it
// proves nothing about who wrote it.
std::string MD5(std::string_view data);

} // namespace Halvern::Utility::CryptographyUtility
