#include "Core/Application/Application.h"

#include "Engine/Application/Application.h"

namespace Halvern::Vantor {

Application::Values Application::values;

void Application::CacheRuntimeValues()
{
    const Engine::ApplicationOptions& options = Engine::Application::Options();
    // The data folder may hold what is not the game's, and testers can clear this one.
    const auto persistent = options.dataFolder.empty() ? options.dataFolder : options.dataFolder / "GameFiles";
    values = {options.contentFolder, persistent, options.cacheFolder, options.contentFolder / "StreamingAssets",
        options.isHeadless};
}

} // namespace Halvern::Vantor
