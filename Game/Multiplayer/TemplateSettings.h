#pragma once

#include "Engine/Objects/Resources.h"

namespace SaltmireStudio::Settings {

class TemplateSettings final : public Engine::Asset {
public:
    bool useMobileInput = false; // The kit leaves the cursor alone.

    // The one in the content folder.
    static TemplateSettings* Load() { return Engine::Resources::Load<TemplateSettings>("TemplateSettings"); }
};

} // namespace SaltmireStudio::Settings
