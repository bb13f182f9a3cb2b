#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Objects/Component.h"

namespace Halvern {

// Tells others what happens to its object.
class StagehandWatcher final : public Engine::Component {
public:
    Engine::Event<> Destroyed;
    Engine::Event<> Enabled;
    Engine::Event<> Disabled;

    void OnEnabled() override { Enabled.Raise(); }
    void OnDisabled() override { Disabled.Raise(); }
    void OnDestroyed() override { Destroyed.Raise(); }
};

} // namespace Halvern
