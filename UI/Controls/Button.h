#pragma once

#include "Engine/Canvas/Controls/Button.h"

#include <string>

namespace Halvern::UI {

// The button of a window. A press runs what is wired to "clicked", then OnClick.
class Button : public Engine::Button {
public:
    std::string trackingId; // Not empty: the UI service hears of each press under this name.
    Engine::Event<Button&> Click;

    void Press() override;
    void OnPointerClick(Engine::PointerEvent& event) override;

protected:
    // A class that overrides this calls it too.
    virtual void OnClick();
};

} // namespace Halvern::UI
