/*
 * Checks what is entered for an account, hashes passwords and draws random codes and tokens. The
 * checks share IsValidStr, which wants a text that is present, has a length within the limits and
 * matches a pattern.
 */
#include "Game/Front/Multiplayer/MasterServer/Tools.h"

#include "Core/Text/CryptographyUtility.h"
#include "Core/Text/TextUtility.h"
#include "Game/Front/Multiplayer/TemplateSettings.h"

#include <algorithm>
#include <stdexcept>

namespace MasterServer {
namespace {

namespace CryptographyUtility = Halvern::Utility::CryptographyUtility;
namespace TextUtility = Halvern::Utility::TextUtility;

// Iterations and length both shape the hash, so a change to either makes it differ from those made
// before.
constexpr int HashIterations = 32;
constexpr int HashBytes = 20;
constexpr int RecoveryCodeLength = 6;
constexpr int TokenLength = 32;
// Without the characters that are easily taken for each other.
constexpr std::string_view Alphabet = "23456789QWERTYUPASDFGHKZXCVBNM";

// The closing dot ends the name: "gmail." fits gmail.com but not gmailbox.com.
constexpr std::string_view MailProviders[] = {"aol.", "fastmail.", "gmail.", "gmx.", "googlemail.", "hotmail.",
    "icloud.", "live.", "mail.", "me.", "msn.", "naver.", "outlook.", "proton.", "protonmail.", "qq.", "web.", "yahoo.",
    "yandex.", "ymail.", "zoho."};

} // namespace

std::string Tools::PBKDF2Hash(std::string_view str)
{
    const auto* settings = SaltmireStudio::Settings::TemplateSettings::Load();
    if (!settings || settings->passwordSalt.empty())
        throw std::runtime_error("The kit's settings have no passwordSalt.");
    return CryptographyUtility::PBKDF2(str, settings->passwordSalt, HashIterations, HashBytes);
}

std::string Tools::TrimMultipleSpaces(std::string_view str)
{
    return TextUtility::CollapseWhitespaces(str);
}

bool Tools::IsValidStr(std::optional<std::string_view> str, int minLength, int maxLength, std::string_view regexPattern)
{
    if (!str)
        return false;
    const int length = TextUtility::Length(*str);
    return length >= minLength && length <= maxLength && TextUtility::Matches(*str, regexPattern);
}

bool Tools::IsValidEmail(std::optional<std::string_view> email)
{
    if (!IsValidStr(email, 6, 60, R"(^[a-z0-9._\-]+@[a-z]+\.[a-z]+$)"))
        return false;
    const std::string_view domain = email->substr(email->find('@') + 1);
    return std::ranges::any_of(MailProviders, [&](std::string_view label) { return domain.starts_with(label); });
}

// Here and in names, "A-z" also admits the six signs between Z and a. Accounts that exist may have them.
bool Tools::IsValidPassword(std::optional<std::string_view> password)
{
    return IsValidStr(password, 6, 24, "^[A-z0-9~!@#$%^&*()_+=]+$");
}

bool Tools::IsValidUsername(std::optional<std::string_view> username)
{
    return IsValidStr(username, 4, 12, "^[A-z0-9]+$");
}

bool Tools::IsValidRecoveryCode(std::optional<std::string_view> recoveryCode)
{
    // Wider than Alphabet, so each code from GenRecoveryCode passes.
    return IsValidStr(recoveryCode, RecoveryCodeLength, RecoveryCodeLength, "^[A-Z0-9]+$");
}

// Six signs out of 30 make 729 million possible codes.
std::string Tools::GenRecoveryCode()
{
    return CryptographyUtility::RandomText(Alphabet, RecoveryCodeLength);
}

std::string Tools::GetToken()
{
    return CryptographyUtility::RandomText(Alphabet, TokenLength);
}

} // namespace MasterServer
