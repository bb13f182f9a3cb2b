/*
 * A slider whose value can be read and set as content, and which passes the engine's changes on as
 * content updates.
 */
#pragma once

#include "Core/Trees/SmartProperty.h"
#include "Engine/Canvas/Controls/Slider.h"

namespace Halvern::UI {

class Slider : public Engine::Slider, public IContentUpdateNotifier<float> {
public:
    float Content() const { return Value(); }
    void SetContent(float value) { SetValue(value); }
    // After the calls of "changed".
    Engine::Event<const float&>& ValueChanged() override { return valueChanged; }

private:
    Engine::Event<const float&> valueChanged;
    // Declared after the event, so that it is destroyed first and cannot raise one that is gone.
    Engine::Subscription passingOn = changed.Subscribe([this](float value) { valueChanged.Raise(value); });
};

} // namespace Halvern::UI
