#pragma once

#include "UI/Windows/Window.h"

namespace Halvern::UI {

enum class HudLayer {
    Default, // Below standard and free windows.
    OverStandard,
    OverModal, // Stays enabled under a modal window's lock.
};

// A heads-up display: it stays while other windows come and go, and has neither focus nor history.
class HudWindow : public Window {
public:
    HudLayer hudLayer = HudLayer::Default;
    int renderOffset = 0;
    bool useQueue = false; // Waits for the transitions of other windows.

    using Window::Disable;
    using Window::Enable;
    using Window::Hide;
    using Window::Show;
    void Show(const ShowCall& args) override;
    void Hide(const HideCall& args) override;
    void Enable(EnableCallArgs& args) override;
    void Disable(DisableCallArgs& args) override;

    int RenderLayer() const override { return 2 * static_cast<int>(hudLayer) + 1; }
    int RenderOffset() const override { return renderOffset; }
};

} // namespace Halvern::UI
