#pragma once

#include "Core/Configuration/ConfigNode.h"

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Halvern::Assets {

struct AssetsServerConfig {
    std::string url;
};

struct AssetsResourceVariant {
    std::string identifier;   // Empty for a resource's default variant.
    std::string resourceName; // Of the bundle, to find one that is loaded already.
    std::uint32_t requiredVersion = 1;
    std::string serverRelativePath;
    AssetsServerConfig customServerConfig; // In place of the node's, unless its address is empty.
    std::string streamingAssetsPath;       // Of a copy that comes with the game. May be empty.
    std::uint32_t versionInStreamingAssets = 1;

    bool IsPackagedCopyUpToDate() const
    {
        return !streamingAssetsPath.empty() && versionInStreamingAssets >= requiredVersion;
    }
};

// What finds nothing here and below throws std::invalid_argument.
struct AssetsResource {
    std::string identifier;
    AssetsResourceVariant defaultVariant; // Counts only without variants.
    std::vector<AssetsResourceVariant> variants;

    bool HasVariants() const { return !variants.empty(); }
    std::span<const AssetsResourceVariant> GetVariants() const;
    // The first of its own that is among the default ones.
    const AssetsResourceVariant& GetVariant(const std::vector<std::string>& defaultVariants) const;
    const AssetsResourceVariant& GetVariant(const std::string& variantIdentifier) const;
};

struct AssetsConfigNode : ConfigNode {
    static constexpr const char* ConfigKey = "CoreAssets";

    const AssetsResource& FindResource(const std::string& name) const;
    const AssetsServerConfig& GetServerConfig(const AssetsResourceVariant& variant) const;

    int timeout = 60'000;                      // Milliseconds of silence.
    int temporaryResourcesRetention = 7;       // Days without use.
    std::uint32_t largestDownload = 256 << 20; // Bytes.
    AssetsServerConfig serverConfig;
    std::vector<AssetsResource> resources;
};

} // namespace Halvern::Assets
