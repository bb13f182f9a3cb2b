#pragma once

#include "Engine/Objects/Component.h"

namespace Engine {

// Keeps the rectangle on its object clear of notches and rounded corners. That of its parent fills the screen.
class SafeArea final : public Component {
public:
    static constexpr int CallOrder = -1000; // Before those who measure what lies in it.

    void OnEnabled() override { OnUpdate(); }
    void OnUpdate() override;
};

} // namespace Engine
