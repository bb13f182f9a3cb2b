#pragma once

#include "Engine/Objects/SceneObject.h"

#include <vector>

namespace Engine {

class Toggle;

// Of the toggles that name it, one at most is on.
class ToggleGroup : public Component {
public:
    bool allowsNone = false;

    // Those that are active, in the order of their switching on.
    const std::vector<Ref<Toggle>>& Toggles();
    Toggle* Active(); // None when all are off.

    // Without an active toggle the first one is switched on.
    void OnStart() override;

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles;
};

} // namespace Engine
