#pragma once

#include <string>
#include <string_view>

namespace Halvern::Utility {

// Short identifiers of digits and letters, random or one after another: 0 to 9, A to Z, a to z, 00, 01 ...
class SimpleGuid {
public:
    static constexpr std::string_view Chars = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

    // Any thread. On the main one it comes from the game's source of randomness, and so follows the seed.
    static std::string NewGuid(int length);
    static std::string FirstGuid(int length) { return std::string(static_cast<std::size_t>(length), Chars.front()); }
    // The one after it, with a maxLength of 1 or more at most that long. Throws std::length_error past the last.
    static std::string NextGuid(std::string previousGuid, int maxLength = -1);
    static std::string NextGuidOfLength(const std::string& previousGuid, int length);
};

} // namespace Halvern::Utility
