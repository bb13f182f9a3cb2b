#include "Core/Text/CryptographyUtility.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>
#include <vector>

namespace Halvern::Utility {

std::string CryptographyUtility::MD5(std::string_view data)
{
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(data.data(), data.size(), digest, &length, EVP_md5(), nullptr);
    std::string text;
    for (unsigned i = 0; i < length; i++)
        text += fmt::format("{:02x}", digest[i]);
    return text;
}

std::string CryptographyUtility::PBKDF2(std::string_view password, std::string_view salt, int iterations, int bytes)
{
    std::vector<unsigned char> key(static_cast<std::size_t>(bytes));
    if (!PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
            reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()), iterations, EVP_sha1(),
            bytes, key.data()))
        throw std::runtime_error("No key could be derived.");
    return fmt::format("{:02X}", fmt::join(key, ""));
}

std::string CryptographyUtility::RandomText(std::string_view alphabet, std::size_t length)
{
    // The bytes above would favour the first characters.
    const std::size_t fairBytes = 256 - 256 % alphabet.size();
    std::string text;
    while (text.size() < length) {
        unsigned char byte = 0;
        if (RAND_bytes(&byte, 1) != 1)
            throw std::runtime_error("The system gives no random bytes.");
        if (byte < fairBytes)
            text += alphabet[byte % alphabet.size()];
    }
    return text;
}

void CryptographyUtility::Wipe(std::string& secret)
{
    OPENSSL_cleanse(secret.data(), secret.size());
    secret.clear();
}

} // namespace Halvern::Utility
