#pragma once

#include "Engine/Canvas/PointerEvents.h"
#include "UI/Windows/Window.h"

namespace Halvern::UI {

// Takes the focus when it shows and when it is clicked, and is then drawn above the others of its layer.
class FocusableWindow : public Window, public IFocusable, public Engine::IPointerClick {
public:
    bool IsFocused() const final { return isFocused; }
    Engine::Event<>& Focused() final { return focused; }
    Engine::Event<>& Unfocused() final { return unfocused; }
    void Focus() override;
    void Unfocus() override;

    int HierarchyPower() const override { return 2; }
    int RenderLayer() const override { return 2; }
    int RenderOffset() const override { return isFocused ? 1 : 0; }

    void OnPointerClick(Engine::PointerEvent& event) override;

protected:
    void ExecuteShow(const ShowCall& args) override;
    void ExecuteHide(const HideCall& args) override;
    void HideSuccessful(const HideCall& args) override;

private:
    bool isFocused = false;
    Engine::Event<> focused;
    Engine::Event<> unfocused;
};

} // namespace Halvern::UI
