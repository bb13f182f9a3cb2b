/*
 * Keeps byte strings as files named by name and checksum, each headed by an eight-byte seal made
 * from the content and the executable's modification time. Read computes the seal anew and returns
 * nothing unless it matches; Write leaves the file work to a background worker, which then removes
 * older files of that name. SetFolder has to come first, as both do nothing while the folder is
 * empty.
 */
#include "Engine/Base/BuiltFiles.h"

#include "Engine/Base/Background.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <sstream>
#include <utility>
#include <vector>

namespace Engine::BuiltFiles {
namespace {

namespace Files = std::filesystem;

constexpr std::size_t MostOfOneName = 8;

Files::path& Folder()
{
    static auto* folder = new Files::path;
    return *folder;
}

// Of the content, together with the program that made it.
std::uint64_t SealOf(std::string_view content)
{
    // Computed once. Read and the background worker may both get here first, and the language
    // makes the initialisation of a local static wait for the first thread.
    static const std::uint64_t program = [] {
        std::error_code error;
        const Files::path file = Files::read_symlink("/proc/self/exe", error);
        return static_cast<std::uint64_t>(Files::last_write_time(file, error).time_since_epoch().count());
    }();
    return Checksum(content) + program;
}

Files::path FileOf(std::string_view name, std::uint64_t checksum)
{
    // Sixteen digits with leading zeros: "atlas" with checksum 255 becomes
    // "atlas-00000000000000ff".
    return Folder() / fmt::format("{}-{:016x}", name, checksum);
}

void RemoveOldest(const Files::path& folder, const std::string& start)
{
    std::vector<std::pair<Files::file_time_type, Files::path>> all;
    std::error_code error;
    for (const auto& file : Files::directory_iterator(folder, error)) {
        if (file.path().filename().string().starts_with(start))
            all.emplace_back(file.last_write_time(error), file.path());
    }
    // Pairs compare by time first, so the newest lead. Of ten files, those at index 8 and 9 go.
    std::ranges::sort(all, std::greater());
    for (std::size_t i = MostOfOneName; i < all.size(); i++)
        Files::remove(all[i].second, error);
}

} // namespace

void SetFolder(Files::path folder)
{
    Folder() = std::move(folder);
}

std::uint64_t Checksum(std::string_view bytes)
{
    return std::hash<std::string_view>()(bytes);
}

std::optional<std::string> Read(std::string_view name, std::uint64_t checksum)
{
    if (Folder().empty())
        return std::nullopt;
    std::ifstream stream(FileOf(name, checksum), std::ios::binary);
    std::uint64_t seal = 0;
    stream.read(reinterpret_cast<char*>(&seal), sizeof(seal));
    std::ostringstream rest;
    rest << stream.rdbuf();
    std::string content = std::move(rest).str();
    // A missing or short file has failed the read of the seal. Empty content sets the fail bit of
    // rest, not of stream, so it still reads back.
    if (!stream || SealOf(content) != seal)
        return std::nullopt;
    return content;
}

void Write(std::string_view name, std::uint64_t checksum, std::string content)
{
    if (Folder().empty())
        return;
    // The path is made here, on the caller's thread: a later SetFolder doesn't redirect queued
    // work, and the worker never touches Folder.
    Background::Run([file = FileOf(name, checksum), start = fmt::format("{}-", name), content = std::move(content)] {
        std::error_code error;
        Files::create_directories(file.parent_path(), error);
        const std::uint64_t seal = SealOf(content);
        std::ofstream stream(file, std::ios::binary);
        stream.write(reinterpret_cast<const char*>(&seal), sizeof(seal));
        stream.write(content.data(), static_cast<std::streamsize>(content.size()));
        // Closing flushes the buffer, so a failed write shows in the state tested next.
        stream.close();
        if (!stream) // The disk is full, and the player's save needs what is left.
            Files::remove(file, error);
        RemoveOldest(file.parent_path(), start);
    });
}

} // namespace Engine::BuiltFiles
