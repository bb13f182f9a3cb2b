#pragma once

#include "Core/Trees/SmartProperty.h"
#include "Engine/Canvas/Controls/Toggle.h"
#include "Engine/Canvas/Controls/ToggleGroup.h"

namespace Halvern::UI {

using Engine::ToggleGroup;

class Toggle : public Engine::Toggle, public IContentUpdateNotifier<bool> {
public:
    bool Content() const { return IsOn(); }
    void SetContent(bool value) { SetOn(value); }
    // After "changed"; also for a change that is not told to those.
    Engine::Event<const bool&>& ValueChanged() override { return valueChanged; }

    using Engine::Toggle::SetOn;
    void SetOn(bool value, Engine::Notify notify) override;
    void OnPointerClick(Engine::PointerEvent& event) override;

private:
    Engine::Event<const bool&> valueChanged;
};

} // namespace Halvern::UI
