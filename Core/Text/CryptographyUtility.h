#pragma once

#include <string>
#include <string_view>

namespace Halvern::Utility::CryptographyUtility {

// The MD5 digest of a text or of any bytes, as 32 lower-case hexadecimal digits. Tells whether something changed; it
// proves nothing about who wrote it.
std::string MD5(std::string_view data);

// PBKDF2 with HMAC-SHA1: so many bytes, each as two upper-case hexadecimal digits. Throws std::runtime_error.
std::string PBKDF2(std::string_view password, std::string_view salt, int iterations, int bytes);

// Characters that nobody can foresee, each of the alphabet's 1 to 256 as likely as any other. Throws std::runtime_error
// when the system has no such randomness.
std::string RandomText(std::string_view alphabet, std::size_t length);

// Overwrites a secret and empties it.
void Wipe(std::string& secret);

} // namespace Halvern::Utility::CryptographyUtility
