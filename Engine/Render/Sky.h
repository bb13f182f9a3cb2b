#pragma once

#include "Engine/Objects/Component.h"

namespace Engine {

// The air around everything: what is seen behind all things, what light comes from it, and how distance fades towards
// it. The latest one counts; without any there is a clear day with its sun.
class Sky final : public Component {
public:
    Color zenith{0.27f, 0.53f, 0.82f};
    Color horizon{0.84f, 0.89f, 0.95f}; // Of the fog too.
    Color ground{0.55f, 0.51f, 0.45f};  // Light thrown back from below.
    float light = 1;                    // How much the sky lights things.
    float fogStart = 40;                // Metres.
    float fogEnd = 400;                 // Nothing but fog is left.

    void OnEnabled() override;
    void OnDisabled() override;
};

} // namespace Engine
