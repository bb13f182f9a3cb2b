#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// What is costly to build, kept from run to run under a checksum of all that it was built from. What is missing, cut
// off, changed, or written by another build of the program reads as none. Main thread.
namespace Engine::BuiltFiles {

// Where they lie. Empty: nothing is kept.
void SetFolder(std::filesystem::path folder);

std::uint64_t Checksum(std::string_view bytes);

std::optional<std::string> Read(std::string_view name, std::uint64_t checksum);
// Beside the main thread. Of each name only the latest few stay.
void Write(std::string_view name, std::uint64_t checksum, std::string content);

} // namespace Engine::BuiltFiles
