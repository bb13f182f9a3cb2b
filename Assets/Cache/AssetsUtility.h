#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Halvern::Assets {

struct AssetsResource;
struct AssetsResourceVariant;

// Addresses, and where files lie in the cache. These paths begin in the persistent folder and lack the extension that
// a download gets.
namespace AssetsUtility {

inline constexpr const char* ResourcesFolder = "AssetBundles";
inline constexpr const char* TemporaryFolder = "Temp";

// Throws std::invalid_argument for an empty base.
std::string CombineUri(std::string_view baseUri, std::string_view relativeUri);

// Names may come with a patch: both throw std::invalid_argument for a path that does not stay below the folder.
std::string GetFilePathInCache(std::string_view relativePath);
std::string GetVariantCachePath(const AssetsResource& resource, const AssetsResourceVariant& variant);

std::string GetTemporaryCachePathForUrl(std::string_view url);
// The same on every machine, since it names files.
std::int32_t GetTextHash(std::string_view text);

} // namespace AssetsUtility
} // namespace Halvern::Assets
