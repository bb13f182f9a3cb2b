#pragma once

#include "Engine/Objects/Resources.h"

namespace SaltmireStudio::Settings {

class TemplateSettings final : public Engine::Asset {
public:
    bool useMobileInput = false; // The kit leaves the cursor alone.
    // Both must be the master server's, and neither belongs into a log.
    std::string connectionKey;
    std::string passwordSalt;

    // The one in the content folder.
    static TemplateSettings* Load() { return Engine::Resources::Load<TemplateSettings>("TemplateSettings"); }
};

} // namespace SaltmireStudio::Settings
