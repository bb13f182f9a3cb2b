#pragma once

#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>
#include <utility>

namespace Halvern::Utility {

// What a path is relative to.
enum class TargetDirectory {
    Global = 0, // Nothing: the path is used as it is.
    DataPath = 1,
    PersistentDataPath = 2,
    Cache = 3,
    StreamingAssets = 4, // Delivered with the application; read only.
};

// Whether a file was written, and why not: std::errc::no_space_on_device for a full disk.
struct WriteResult {
    std::error_code reason;

    explicit operator bool() const { return !reason; }
};

// The framework's files. Any thread. Names may come from a server: except below Global, a path that leads out of its
// folder, or to the folder itself, is refused with an error. Ordinary failures of the file system are not logged.
namespace FileUtility {

// Empty for a path that is refused, or when the application's folders are not known. Throws std::out_of_range for a
// number that is no TargetDirectory.
std::string GetGlobalPathToFile(const std::string& relativePath, TargetDirectory directory);

bool FileExists(const std::string& relativePath, TargetDirectory directory);
bool DirectoryExists(const std::string& relativePath, TargetDirectory directory);

// None when there is no such file or it cannot be read.
std::optional<std::string> ReadBinaryFile(const std::string& relativePath, TargetDirectory directory);
// As UTF-8, broken sequences replaced. Below StreamingAssets every line ends with a single line feed, the last one too.
std::optional<std::string> ReadTextFile(const std::string& relativePath, TargetDirectory directory);

// Missing folders are made. After a failure what stood there before is still whole.
WriteResult WriteBinaryFile(const std::string& relativePath, std::string_view data, TargetDirectory directory);
inline WriteResult WriteTextFile(const std::string& relativePath, std::string_view text, TargetDirectory directory)
{
    return WriteBinaryFile(relativePath, text, directory);
}
// The same beside the main thread, where the callback is told the outcome. Of several writes and deletes of one file
// the one asked for last counts.
void WriteBinaryFileAsync(std::string relativePath, std::string data, TargetDirectory directory,
    std::function<void(WriteResult)> callback = {});
inline void WriteTextFileAsync(std::string relativePath, std::string text, TargetDirectory directory,
    std::function<void(WriteResult)> callback = {})
{
    WriteBinaryFileAsync(std::move(relativePath), std::move(text), directory, std::move(callback));
}

// These give whether the thing is as wanted afterwards.
bool CreateDirectory(const std::string& relativePath, TargetDirectory directory);
bool DeleteFile(const std::string& relativePath, TargetDirectory directory);
bool DeleteDirectory(const std::string& relativePath, TargetDirectory directory); // With everything below it.
// Refused when there is a file at the new place. What is still being written arrives under the old name.
bool MoveFile(const std::string& oldRelativePath, const std::string& newRelativePath, TargetDirectory directory);

// Joined with one "/" between them; empty parts are left out.
std::string CombinePath(std::initializer_list<std::string_view> parts);
// "/data/x" as "file:///data/x"; an address stays as it is.
std::string FixPathFileProtocol(const std::string& path);
// A path into any package file of an Android application, as one into its "base.apk".
std::string GetFilePathInBaseApk(const std::string& streamingAssetsFilePath);

} // namespace FileUtility
} // namespace Halvern::Utility
