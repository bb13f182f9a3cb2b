#pragma once

#include "Engine/Objects/Component.h"

#include <vector>

namespace Halvern::UI {

class Window;

// Marks where a scene keeps its windows. It switches them off before they wake; the UI service then takes them onto its
// canvas, and destroys them when the scene unloads. Put it last in the scene: all else has woken by then.
class WindowGroup final : public Engine::Component {
public:
    // Those below it, without the ones inside another window.
    std::vector<Window*> GetWindows() const;
    bool HasWoken() const { return hasWoken; }

    void OnWake() override;

private:
    bool hasWoken = false;
};

} // namespace Halvern::UI
