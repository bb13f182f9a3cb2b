#pragma once

#include "Core/Services/Interfaces/IAssetBundle.h"

#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Halvern::Assets {

// A zip file as Scripts/pack-bundle makes it. Its "manifest.json" names the bundle and lists what is in it:
//
//     { "name": "sample", "assets": [ { "name": "assets/theme.ogg", "size": 4711 } ] }
class AssetBundle final : public IAssetBundle {
public:
    // Unpacks all of it into memory. It may come from anywhere: throws std::runtime_error for a file that is broken,
    // too large, or not as its manifest says. Any thread.
    static std::shared_ptr<AssetBundle> Open(const std::string& file);

    const std::string& Name() const override { return name; }
    std::vector<std::string> GetAllAssetNames() const override;
    std::optional<std::string> Read(const std::string& assetName) const override;

private:
    std::string name;
    std::vector<std::pair<std::string, std::string>> assets; // Name and content.
};

} // namespace Halvern::Assets
