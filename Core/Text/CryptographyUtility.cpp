#include "Core/Text/CryptographyUtility.h"

#include <fmt/format.h>
#include <openssl/evp.h>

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

} // namespace Halvern::Utility
