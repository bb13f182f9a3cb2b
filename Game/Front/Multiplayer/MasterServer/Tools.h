#pragma once

#include <optional>
#include <string>
#include <string_view>

// Rules for accounts, which the master server shares.
namespace MasterServer::Tools {

// What travels in place of a password, salted from the kit's settings. Whoever overhears it can log in with it. Throws
// std::runtime_error without a salt.
std::string PBKDF2Hash(std::string_view str);

std::string TrimMultipleSpaces(std::string_view str);

// Lengths count UTF-16 units, and include both ends.
bool IsValidStr(std::optional<std::string_view> str, int minLength, int maxLength, std::string_view regexPattern);
// In small letters, and at one of the large providers.
bool IsValidEmail(std::optional<std::string_view> email);
bool IsValidPassword(std::optional<std::string_view> password);
bool IsValidUsername(std::optional<std::string_view> username);
bool IsValidRecoveryCode(std::optional<std::string_view> recoveryCode);

// Neither follows the game's seed.
std::string GenRecoveryCode();
std::string GetToken();

// The entries whose value the predicate accepts.
template<class Map, class Predicate>
void RemoveAll(Map& dictionary, Predicate predicate)
{
    erase_if(dictionary, [&](const auto& entry) { return predicate(entry.second); });
}

} // namespace MasterServer::Tools
