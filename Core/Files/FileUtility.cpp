/*
 * Resolves paths against the application's folders and reads, writes, moves and deletes files
 * there. GetGlobalPathToFile does the resolving and gives an empty path for a refusal, which the
 * other functions turn into their own kind of failure. Functions that change files go through
 * WritablePath, which also refuses StreamingAssets. Each write and file deletion takes a rising
 * number when it is asked for, and under one mutex ReplaceFile compares it with the last number of
 * that path. So the latest request wins even when background work runs in another order.
 */
#include "Core/Files/FileUtility.h"

#include "Core/Application/Application.h"
#include "Core/Logging/Log.h"
#include "Engine/Base/Background.h"
#include "Engine/Base/Text.h"

#include <atomic>
#include <cerrno>
#include <cstdint>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <mutex>
#include <regex>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace Halvern::Utility {
namespace {

namespace Files = std::filesystem;
using Vantor::Application;

Files::path RootOf(TargetDirectory directory)
{
    switch (directory) {
    case TargetDirectory::Global:
        return {};
    case TargetDirectory::DataPath:
        return Application::DataPath();
    case TargetDirectory::PersistentDataPath:
        return Application::PersistentDataPath();
    case TargetDirectory::Cache:
        return Application::TemporaryCachePath();
    case TargetDirectory::StreamingAssets:
        return Application::StreamingAssetsPath();
    }
    throw std::out_of_range("targetDirectory");
}

// Compares the paths as text and does not look at the disk. With the root "/data",
// "/data/a/../b.txt" becomes "b.txt" and passes, "/data/../x" becomes "../x" and is refused, and
// the root itself becomes "." and is refused too.
bool IsBelow(const Files::path& path, const Files::path& root)
{
    const Files::path relative = path.lexically_normal().lexically_relative(root.lexically_normal());
    const bool isWhole = path.native().find('\0') == std::string::npos; // The system would cut it there.
    return isWhole && !relative.empty() && *relative.begin() != ".." && *relative.begin() != ".";
}

// For what changes files: never in the delivered ones.
std::string WritablePath(const std::string& relativePath, TargetDirectory directory,
    const char* refusal = "You can't modify Streaming Assets in runtime!")
{
    if (directory != TargetDirectory::StreamingAssets)
        return FileUtility::GetGlobalPathToFile(relativePath, directory);
    Log::Error(refusal);
    return {};
}

WriteResult CreateParent(const Files::path& path)
{
    // A bare name such as "a.txt" ends here, which can happen with Global paths.
    if (!path.has_parent_path()) {
        Log::ErrorFormat("Can't get parent directory of target path {0}", path.string());
        return {std::make_error_code(std::errc::invalid_argument)};
    }
    WriteResult result;
    Files::create_directories(path.parent_path(), result.reason);
    return result;
}

// Begins at 1, so each number is above the 0 that a path without an entry has in lastChanges.
std::uint64_t NumberOfNextWrite()
{
    static std::atomic<std::uint64_t> count = 0;
    return ++count;
}

// Guards the map and also the file work of ReplaceFile and DeleteFile, so writes to different
// files wait for each other as well.
std::mutex changing;
std::unordered_map<std::string, std::uint64_t> lastChanges; // By path; the number of the write or delete.

// Two writers of one file take turns. Whichever comes first, the text with the higher number stays.
WriteResult ReplaceFile(const std::string& path, std::string_view data, std::uint64_t number)
{
    std::scoped_lock guard(changing);
    std::uint64_t& written = lastChanges[path];
    // A later request has already been carried out. If write 5 finished before write 4, then 4
    // leaves the file alone and still reports success.
    if (written > number)
        return {};
    // The data goes to a neighbouring file first and is then renamed over the target. A failure on
    // the way leaves the old content whole.
    const std::string unfinished = path + ".~unfinished"; // No name that a caller would choose.
    // Cleared so that the failure below does not report an older error. If the stream fails
    // without setting it, EIO stands in.
    errno = 0;
    std::ofstream stream(unfinished, std::ios::binary | std::ios::trunc);
    stream.write(data.data(), static_cast<std::streamsize>(data.size()));
    stream.close();
    if (stream && std::rename(unfinished.c_str(), path.c_str()) == 0) {
        // Noted only after success, so a failed write does not keep an earlier one that is still
        // waiting from being carried out.
        written = number;
        return {};
    }
    // Taken before the remove, which may change errno.
    const WriteResult failure{std::error_code(errno != 0 ? errno : EIO, std::generic_category())};
    std::remove(unfinished.c_str());
    return failure;
}

WriteResult Write(
    const std::string& relativePath, std::string_view data, TargetDirectory directory, std::uint64_t number)
{
    const std::string path = WritablePath(relativePath, directory, "You can't write to Streaming assets in runtime!");
    if (path.empty())
        return {std::make_error_code(std::errc::permission_denied)};
    const WriteResult parent = CreateParent(path);
    return parent ? ReplaceFile(path, data, number) : parent;
}

// Drops every carriage return, also a lone one: "a\r\nb" becomes "a\nb\n". Empty text stays empty.
std::string WithPlainLineEnds(std::string text)
{
    std::erase(text, '\r');
    if (!text.empty() && text.back() != '\n')
        text += '\n';
    return text;
}

} // namespace

std::string FileUtility::GetGlobalPathToFile(const std::string& relativePath, TargetDirectory directory)
{
    // Asked for even with Global, so that a number outside the enumeration throws before anything
    // else happens.
    const Files::path root = RootOf(directory);
    if (directory == TargetDirectory::Global)
        return relativePath;
    if (root.empty())
        return {};
    // An absolute relativePath replaces the root in this join, and the check that follows then
    // refuses it unless it lies below the root anyway.
    const Files::path path = root / relativePath;
    if (IsBelow(path, root))
        return path;
    Log::ErrorFormat("The path \"{0}\" does not lie below its folder \"{1}\".", relativePath, root.string());
    return {};
}

bool FileUtility::FileExists(const std::string& relativePath, TargetDirectory directory)
{
    std::error_code error;
    return Files::is_regular_file(GetGlobalPathToFile(relativePath, directory), error);
}

bool FileUtility::DirectoryExists(const std::string& relativePath, TargetDirectory directory)
{
    std::error_code error;
    return Files::is_directory(GetGlobalPathToFile(relativePath, directory), error);
}

std::optional<std::string> FileUtility::ReadBinaryFile(const std::string& relativePath, TargetDirectory directory)
{
    const std::string path = GetGlobalPathToFile(relativePath, directory);
    std::error_code error;
    const auto size = Files::file_size(path, error);
    if (error)
        return std::nullopt;
    std::string content(size, '\0');
    std::ifstream stream(path, std::ios::binary);
    // If the file has shrunk since its size was taken, the read falls short, the stream fails and
    // the result is none.
    stream.read(content.data(), static_cast<std::streamsize>(size));
    if (!stream)
        return std::nullopt;
    return content;
}

std::optional<std::string> FileUtility::ReadTextFile(const std::string& relativePath, TargetDirectory directory)
{
    auto content = ReadBinaryFile(relativePath, directory);
    if (!content)
        return std::nullopt;
    std::string text = Engine::RepairUtf8(*content);
    // The byte order mark takes three bytes in UTF-8 and is not part of the text.
    if (text.starts_with("\xEF\xBB\xBF"))
        text.erase(0, 3);
    return directory == TargetDirectory::StreamingAssets ? WithPlainLineEnds(std::move(text)) : text;
}

WriteResult FileUtility::WriteBinaryFile(
    const std::string& relativePath, std::string_view data, TargetDirectory directory)
{
    return Write(relativePath, data, directory, NumberOfNextWrite());
}

void FileUtility::WriteBinaryFileAsync(
    std::string relativePath, std::string data, TargetDirectory directory, std::function<void(WriteResult)> callback)
{
    // Shared by both functions: the work fills it in, and the callback reads it afterwards.
    const auto result = std::make_shared<WriteResult>();
    Engine::Background::Run(
        [relativePath = std::move(relativePath), data = std::move(data), directory, result,
            number = NumberOfNextWrite()] { *result = Write(relativePath, data, directory, number); },
        [callback = std::move(callback), result] {
            if (callback)
                callback(*result);
        });
}

bool FileUtility::CreateDirectory(const std::string& relativePath, TargetDirectory directory)
{
    const std::string path = WritablePath(relativePath, directory);
    std::error_code error;
    Files::create_directories(path, error);
    return Files::is_directory(path, error);
}

// Also true when there was no file to begin with. False for a refused path, or when something
// other than a regular file stands there.
bool FileUtility::DeleteFile(const std::string& relativePath, TargetDirectory directory)
{
    const std::string path = WritablePath(relativePath, directory);
    std::error_code error;
    std::scoped_lock guard(changing);
    lastChanges[path] = NumberOfNextWrite(); // An earlier write that is under way does not bring it back.
    if (Files::is_regular_file(path, error))
        Files::remove(path, error);
    return !path.empty() && !Files::exists(path, error);
}

bool FileUtility::DeleteDirectory(const std::string& relativePath, TargetDirectory directory)
{
    const std::string path = WritablePath(relativePath, directory);
    std::error_code error;
    if (Files::is_directory(path, error))
        Files::remove_all(path, error);
    return !path.empty() && !Files::exists(path, error);
}

bool FileUtility::MoveFile(
    const std::string& oldRelativePath, const std::string& newRelativePath, TargetDirectory directory)
{
    const std::string from = WritablePath(oldRelativePath, directory);
    // The path is already resolved, so Global keeps it from being joined to its folder a second
    // time.
    if (from.empty() || !FileExists(from, TargetDirectory::Global))
        return false;
    // Needs no check for StreamingAssets, because the old path in the same directory has passed
    // it.
    const std::string to = GetGlobalPathToFile(newRelativePath, directory);
    if (to.empty())
        return false;
    // Without this check the rename would silently replace the file at the new place.
    if (FileExists(to, TargetDirectory::Global)) {
        Log::Error("Cannot move file to the occupied path.");
        return false;
    }
    return CreateParent(to) && std::rename(from.c_str(), to.c_str()) == 0;
}

std::string FileUtility::CombinePath(std::initializer_list<std::string_view> parts)
{
    std::string path;
    for (const std::string_view part : parts) {
        // Skipped before a separator is added: "a/", "" and "b" give "a/b".
        if (part.empty())
            continue;
        if (!path.empty() && path.back() != '/')
            path += '/';
        path += part;
    }
    return path;
}

// Replaces only the package's file name: "/app/split_x.apk!/assets/f" becomes
// "/app/base.apk!/assets/f". A path without a package comes back unchanged.
std::string FileUtility::GetFilePathInBaseApk(const std::string& streamingAssetsFilePath)
{
    static const std::regex package(R"(/[\w.]+\.apk)");
    return std::regex_replace(streamingAssetsFilePath, package, "/base.apk");
}

std::string FileUtility::FixPathFileProtocol(const std::string& path)
{
    // The prefix already ends with "/", so CombinePath adds none, and the third slash comes from
    // the absolute path itself.
    return path.find("://") != std::string::npos ? path : CombinePath({"file://", path});
}

} // namespace Halvern::Utility
