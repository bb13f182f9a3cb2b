#pragma once

#include "Engine/Base/Task.h"
#include "Engine/Render/Texture.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Halvern::CrossPromo {

// The picture of one icon, which moves when it is a GIF. It loads from the start, and tells whether it could.
class IconDisplay final : public Engine::TaskOwner {
public:
    IconDisplay(std::string assetPath, std::function<void(bool)> shownCallback);

    // Changes as time goes on. None until something has loaded, and for a broken file.
    Engine::Texture* Tex() const;
    bool IsReady() const { return Tex() != nullptr; }

private:
    struct DisplayFrame {
        double end; // Seconds from the beginning.
        std::unique_ptr<Engine::Texture> texture;
    };

    Engine::Task<> Load(std::string assetPath, std::function<void(bool)> shownCallback);
    Engine::Task<> LoadAnimation(std::string assetPath, std::shared_ptr<const std::string> file);

    std::unique_ptr<Engine::Texture> stillImage;
    std::vector<DisplayFrame> frames;
    double begun = 0; // Game time.
};

} // namespace Halvern::CrossPromo
