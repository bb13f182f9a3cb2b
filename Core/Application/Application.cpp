/*
 * Fills the static values behind the getters from the engine's options; the streaming assets are a
 * folder inside the content folder.
 */
#include "Core/Application/Application.h"

#include "Engine/Application/Application.h"

namespace Halvern::Vantor {

Application::Values Application::values;

void Application::CacheRuntimeValues()
{
    const Engine::ApplicationOptions& options = Engine::Application::Options();
    // The order must follow the fields of Values: four paths of the same type would be swapped
    // without a complaint.
    values = {options.contentFolder, options.dataFolder, options.cacheFolder, options.contentFolder / "StreamingAssets",
        options.isHeadless};
}

} // namespace Halvern::Vantor
