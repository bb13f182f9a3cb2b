#pragma once

#include "Engine/Objects/SceneObject.h"

namespace Halvern::UI {

// Marks an object that only served to lay windows out: it is destroyed once they are registered.
class PurgeableUIHierarchy final : public Engine::Component {
public:
    void Purge() { Engine::Destroy(&Object()); }
};

} // namespace Halvern::UI
