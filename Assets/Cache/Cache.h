#pragma once

#include "Assets/Cache/AssetMetadata.h"

#include <chrono>
#include <optional>
#include <string>
#include <system_error>
#include <vector>

// The downloaded files below the persistent folder. Each is known by a base path: "Temp/banner_12" stands for the
// record "Temp/banner_12.meta" and for the file that it names, "Temp/banner_12.png". One without the other, or with a
// record that cannot be read, counts as absent.
namespace Halvern::Assets::Cache {

std::string GetAbsolutePath(const std::string& relativePath);

std::optional<AssetMetadata> LoadFileMeta(const std::string& basePath);
// Of the file with its extension.
std::optional<std::string> FindFile(const std::string& basePath);
inline bool ContainsFile(const std::string& basePath)
{
    return FindFile(basePath).has_value();
}
// Both count as a use of the file, and warn of a version above the required one.
bool IsCachedVersionUpToDate(const std::string& basePath, std::uint32_t requiredVersion);
std::optional<std::string> GetCachedFilePathForUrl(const std::string& remoteUrl, std::uint32_t version);

// Gives the download that lies at the base path its extension and its record, in place of an older one.
std::error_code CreateFileMeta(const std::string& basePath, const AssetMetadata& metadata);
// In place of what is there.
void MoveFile(const std::string& oldBasePath, const std::string& newBasePath);
enum class EmptyParents { Keep, Delete };
void DeleteFile(const std::string& basePath, EmptyParents parents);

// Base paths, of sub-folders too.
std::vector<std::string> GetFilesInDirectory(const std::string& folder);
// The beginning of time for a file that is absent.
std::chrono::system_clock::time_point GetLastAccessTimeToFile(const std::string& basePath);
// What no readable record tells of, such as the rest of a download during which the program was killed.
void DeleteStrayFiles(const std::string& folder, std::chrono::duration<double> minimumAge);

} // namespace Halvern::Assets::Cache
