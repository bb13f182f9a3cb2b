/*
 * Keeps downloaded files together with their records, and finds, moves and deletes them by base
 * path. LoadFileMeta reads a record and FindFile adds the extension that it names; much of the
 * rest builds on these two. A download first lies at the bare base path, until CreateFileMeta
 * gives it its extension and then writes the record. UseFile also notes the access time, which
 * GetLastAccessTimeToFile reports, while DeleteStrayFiles goes by the time of the last write.
 */
#include "Assets/Cache/Cache.h"

#include "Assets/Cache/AssetsUtility.h"
#include "Core/Files/FileUtility.h"
#include "Core/Serialization/Json.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <filesystem>

namespace Halvern::Assets::Cache {
namespace {

namespace Files = std::filesystem;
namespace FileUtility = Utility::FileUtility;

constexpr auto Persistent = Utility::TargetDirectory::PersistentDataPath;
constexpr const char* RecordExtension = ".meta";

// Does nothing for a path without a regular file, so callers may name files that might not exist.
void Delete(const std::string& relativePath)
{
    const std::string path = GetAbsolutePath(relativePath);
    std::error_code error;
    if (Files::is_regular_file(path, error) && !Files::remove(path, error))
        Log::WarningFormat("Error while deleting file '{0}', because of IO Exception: {1} {2} Please report if this "
                           "issue persists.",
            relativePath, error.value(), error.message());
}

// Many file systems do not note a read by themselves.
void NoteUse(const std::string& relativePath)
{
    // Only the access time moves. The time of the last write must stay, as DeleteStrayFiles takes
    // the age from it.
    const timespec accessAndChange[2] = {{.tv_nsec = UTIME_NOW}, {.tv_nsec = UTIME_OMIT}};
    utimensat(AT_FDCWD, GetAbsolutePath(relativePath).c_str(), accessAndChange, 0);
}

// With version 3 on record, a wish for 4 finds nothing, and a wish for 2 is served with a warning.
std::optional<std::string> UseFile(const std::string& basePath, std::uint32_t version, const std::string& description)
{
    const auto metadata = LoadFileMeta(basePath);
    if (!metadata || metadata->fileVersion < version)
        return std::nullopt;
    const std::string path = basePath + metadata->fileExtension;
    if (!FileUtility::FileExists(path, Persistent))
        return std::nullopt;
    if (metadata->fileVersion > version)
        Log::WarningFormat(
            "Cached resource {0} version is higher than required. It can cause unexpected error in future updates.",
            description);
    NoteUse(path);
    return path;
}

// Of sub-folders too, but not behind a link, where other programs' files may lie.
std::vector<Files::path> AllFiles(const std::string& folder)
{
    const Files::path root = GetAbsolutePath(folder);
    std::vector<Files::path> paths;
    std::error_code error;
    if (Files::is_symlink(root, error))
        return paths;
    for (Files::recursive_directory_iterator entry(root, error), end; entry != end; entry.increment(error)) {
        if (std::error_code unknown; entry->is_regular_file(unknown))
            paths.push_back(folder / entry->path().lexically_relative(root));
    }
    return paths;
}

// A record is stray if it cannot be read. Another file is stray if no record names it:
// "Temp/banner_12.png" is sought through "Temp/banner_12", and a file kept without an extension
// through its own path.
bool IsStray(const Files::path& path)
{
    const Files::path shorter = Files::path(path).replace_extension();
    return path.extension() == RecordExtension ? !LoadFileMeta(shorter)
                                               : FindFile(path) != path && FindFile(shorter) != path;
}

} // namespace

std::string GetAbsolutePath(const std::string& relativePath)
{
    return FileUtility::GetGlobalPathToFile(relativePath, Persistent);
}

std::optional<AssetMetadata> LoadFileMeta(const std::string& basePath)
{
    const std::string path = basePath + RecordExtension;
    if (!FileUtility::FileExists(path, Persistent))
        return std::nullopt;
    try {
        const auto text = FileUtility::ReadTextFile(path, Persistent);
        if (!text)
            throw std::runtime_error("It cannot be opened");
        if (text->empty())
            return std::nullopt;
        const AssetMetadata metadata = *Json::DeserializeFromString<AssetMetadata>(*text);
        // The extension is appended to the base path, so a slash in it could lead to another
        // folder.
        if (metadata.fileExtension.find('/') != std::string::npos)
            throw std::runtime_error("Its extension is a path");
        return metadata;
    } catch (const std::runtime_error& problem) {
        Log::WarningFormat("Could not read meta file due to: {0}: {1}.", path, problem.what());
        return std::nullopt;
    }
}

std::optional<std::string> FindFile(const std::string& basePath)
{
    const auto metadata = LoadFileMeta(basePath);
    if (metadata && FileUtility::FileExists(basePath + metadata->fileExtension, Persistent))
        return basePath + metadata->fileExtension;
    return std::nullopt;
}

bool IsCachedVersionUpToDate(const std::string& basePath, std::uint32_t requiredVersion)
{
    return UseFile(basePath, requiredVersion, "'" + basePath + "'").has_value();
}

std::optional<std::string> GetCachedFilePathForUrl(const std::string& remoteUrl, std::uint32_t version)
{
    return UseFile(AssetsUtility::GetTemporaryCachePathForUrl(remoteUrl), version, "for URL '" + remoteUrl + "'");
}

std::error_code CreateFileMeta(const std::string& basePath, const AssetMetadata& metadata)
{
    // Once the record is overwritten, nothing would name the older file. If that one has no
    // extension, the new download already lies in its place and must not be deleted.
    if (const auto older = FindFile(basePath); older && *older != basePath)
        Delete(*older);
    const std::string path = basePath + metadata.fileExtension;
    std::error_code error;
    Files::rename(GetAbsolutePath(basePath), GetAbsolutePath(path), error);
    if (!error)
        error = FileUtility::WriteTextFile(basePath + RecordExtension, Json::SerializeToString(metadata), Persistent)
                    .reason;
    if (error)
        Delete(path); // Without a record no clean-up would ever find it.
    return error;
}

void MoveFile(const std::string& oldBasePath, const std::string& newBasePath)
{
    const auto file = FindFile(oldBasePath);
    if (!file)
        return;
    // The target is cleared only when there is something to move, and the two base paths must
    // differ. Its folders stay, as the file goes there next.
    DeleteFile(newBasePath, EmptyParents::Keep);
    // What follows the old base path is the extension: ".png" for "Temp/a.png" and "Temp/a". The
    // record follows only a file that has moved.
    if (FileUtility::MoveFile(*file, newBasePath + file->substr(oldBasePath.size()), Persistent))
        FileUtility::MoveFile(oldBasePath + RecordExtension, newBasePath + RecordExtension, Persistent);
}

void DeleteFile(const std::string& basePath, EmptyParents parents)
{
    // Must come before the record goes, since only the record tells the extension.
    if (const auto file = FindFile(basePath))
        Delete(*file);
    // A download that has not yet got its extension lies here.
    Delete(basePath);
    Delete(basePath + RecordExtension);
    if (parents == EmptyParents::Keep)
        return;
    std::error_code notEmpty;
    // Climbs from the innermost folder: for "AssetBundles/ui/icon" to "AssetBundles/ui" and then
    // "AssetBundles". Removing a folder that still holds something fails, which ends the climb.
    for (auto folder = Files::path(basePath).parent_path(); !folder.empty() && !notEmpty;
        folder = folder.parent_path()) {
        if (FileUtility::DirectoryExists(folder, Persistent))
            Files::remove(GetAbsolutePath(folder), notEmpty);
    }
}

std::vector<std::string> GetFilesInDirectory(const std::string& folder)
{
    std::vector<std::string> basePaths;
    for (Files::path& path : AllFiles(folder)) {
        // replace_extension changes the path itself, so what is pushed is the base path. The
        // record alone decides; its file is not looked for.
        if (path.extension() == RecordExtension && LoadFileMeta(path.replace_extension()))
            basePaths.push_back(path);
    }
    return basePaths;
}

std::chrono::system_clock::time_point GetLastAccessTimeToFile(const std::string& basePath)
{
    const auto file = FindFile(basePath);
    struct stat status{};
    const bool isKnown = file && stat(GetAbsolutePath(*file).c_str(), &status) == 0;
    return std::chrono::system_clock::from_time_t(isKnown ? status.st_atime : 0);
}

void DeleteStrayFiles(const std::string& folder, std::chrono::duration<double> minimumAge)
{
    for (const Files::path& path : AllFiles(folder)) {
        std::error_code error;
        const auto written = Files::last_write_time(GetAbsolutePath(path), error);
        // A running download has no record yet either, and only its recent write time spares it.
        // IsStray comes last because it reads records from disk.
        if (error || Files::file_time_type::clock::now() - written <= minimumAge || !IsStray(path))
            continue;
        Log::InfoFormat("Removed a file without a record from the cache: {0}", path.string());
        Delete(path);
    }
}

} // namespace Halvern::Assets::Cache
