/*
 * Turns resource names and addresses into cache paths, and joins addresses. Paths for resources
 * come from their identifiers and must stay below their folder; the path for a bare URL is made
 * from its last part and a hash of the whole.
 */
#include "Assets/Cache/AssetsUtility.h"

#include "Assets/AssetsConfigNode.h"
#include "Core/Logging/Format.h"
#include "Core/Text/TextUtility.h"
#include "Engine/Base/Text.h"

#include <filesystem>
#include <stdexcept>

namespace Halvern::Assets::AssetsUtility {
namespace {

std::string_view WithoutLeading(std::string_view text, const char* characters)
{
    // Text of nothing but these characters gives npos, which substr would reject; the minimum
    // turns that into an empty view.
    return text.substr(std::min(text.find_first_not_of(characters), text.size()));
}

std::u16string Utf16(std::string_view text)
{
    std::u16string units;
    for (std::size_t position = 0; position < text.size();) {
        const char32_t character = Engine::ReadUtf8(text, position);
        // Beyond 0xFFFF a character takes two units: 0x1F600 becomes 0xD83D and 0xDE00.
        if (character > 0xFFFF)
            units += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
        units += static_cast<char16_t>(character > 0xFFFF ? 0xDC00 + (character & 0x3FF) : character);
    }
    return units;
}

} // namespace

std::string CombineUri(std::string_view baseUri, std::string_view relativeUri)
{
    if (baseUri.empty())
        throw std::invalid_argument("Server url cannot be empty.");
    return Format("{0}/{1}", baseUri.substr(0, baseUri.find_last_not_of('/') + 1), WithoutLeading(relativeUri, "/"));
}

std::string GetFilePathInCache(std::string_view relativePath)
{
    const auto path = std::filesystem::path(WithoutLeading(relativePath, "/\\")).lexically_normal();
    // Normalising turns "a/../b" into "b" but leaves a leading ".." standing. The test for a name
    // comes first, since an empty path has no first element to look at.
    if (!path.has_filename() || path == "." || *path.begin() == "..")
        throw std::invalid_argument(Format("The path \"{0}\" names no file inside the cache.", relativePath));
    return ResourcesFolder / path;
}

std::string GetVariantCachePath(const AssetsResource& resource, const AssetsResourceVariant& variant)
{
    return GetFilePathInCache(
        variant.identifier.empty() ? resource.identifier : resource.identifier + "/" + variant.identifier);
}

std::string GetTemporaryCachePathForUrl(std::string_view url)
{
    constexpr int longestName = 70; // Of three bytes each, which leaves room for hash and extension.
    std::string_view name = url.substr(url.find_last_of('/') + 1);
    name = name.substr(0, name.find_last_of('.'));
    // Of the whole address, so that equal names from different folders rarely meet.
    const std::int32_t hash = GetTextHash(url);
    // abs has no result for INT32_MIN, so that one value keeps its sign.
    return Format("{0}/{1}_{2}", TemporaryFolder, Utility::TextUtility::Truncate(name, longestName),
        hash == INT32_MIN ? hash : std::abs(hash));
}

std::int32_t GetTextHash(std::string_view text)
{
    std::uint32_t sums[2] = {5381, 5381};
    std::size_t count = 0;
    // The units go to the two sums in turn, up to the first null character. For "a" the first sum
    // becomes (5381 * 33) ^ 97 = 177604 and the second stays 5381.
    for (const char16_t unit : Utf16(text.substr(0, text.find('\0')))) {
        std::uint32_t& sum = sums[count++ % 2];
        sum = (sum * 33) ^ unit;
    }
    return static_cast<std::int32_t>(sums[0] + sums[1] * 1566083941u);
}

} // namespace Halvern::Assets::AssetsUtility
