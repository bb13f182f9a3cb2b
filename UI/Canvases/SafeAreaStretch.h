#pragma once

#include "Engine/Objects/Component.h"

namespace Halvern::UI {

class Window;

// Stretches its rectangle over its parent's, which fills the safe area, and on to the edges of the screen: for what
// lies behind a window.
class SafeAreaStretch final : public Engine::Component {
public:
    bool alwaysAddSmallPadding = true; // So that no seam shows at the edges.
    float smallPadding = 2;
    bool stretchToTheRight = true;
    bool stretchToTheLeft = true;
    bool stretchToTheTop = true;
    bool stretchToTheBottom = true;

    // The window does this when it is registered and when the screen changes.
    void Apply(const Window& window);
};

} // namespace Halvern::UI
