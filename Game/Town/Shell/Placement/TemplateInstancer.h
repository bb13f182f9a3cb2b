#pragma once

#include "Game/Base/Names.h"

#include <string>

// Adds a copy of a template as a child, and tells it under which name to store what it must remember.
class TemplateInstancer final : public Component {
public:
    void OnStart() override;

    Ref<SceneObject> templateToInstance;
    std::string uniqueKeyName;
};
