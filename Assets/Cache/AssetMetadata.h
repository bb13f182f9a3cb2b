#pragma once

#include <cstdint>
#include <string>

namespace Halvern::Assets {

// What stands beside every file of the cache.
struct AssetMetadata {
    std::uint32_t fileVersion = 0;
    std::string mimeType;      // As the server sent it.
    std::string fileExtension; // With its dot, or empty.
};

} // namespace Halvern::Assets
