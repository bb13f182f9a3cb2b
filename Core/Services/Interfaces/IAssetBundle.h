#pragma once

#include <optional>
#include <string>
#include <vector>

namespace Halvern::Assets {

// A named set of files that were packed and delivered together. Loaded for as long as somebody holds it.
class IAssetBundle {
public:
    virtual ~IAssetBundle() = default;

    virtual const std::string& Name() const = 0;
    // In the bundle's order and in lower case: "assets/sounds/theme.ogg".
    virtual std::vector<std::string> GetAllAssetNames() const = 0;
    // The content of a file, whatever the letter case of its name; none when it is missing or broken. Any thread.
    virtual std::optional<std::string> Read(const std::string& assetName) const = 0;
};

} // namespace Halvern::Assets
