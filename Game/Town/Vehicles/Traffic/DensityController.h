#pragma once

#include "Game/Base/Names.h"

namespace Halvern::UI {
class Label;
class Slider;
} // namespace Halvern::UI

// A panel that shows and sets how many cars the road traffic keeps driving. In a world without traffic all is 0.
class DensityController final : public Component {
public:
    // Takes the slider's value.
    void SetDensity();

    // Its window outlives the worlds, so it reads the traffic anew whenever it shows.
    void OnEnabled() override { StartRoutine(Watch()); }

    Ref<Halvern::UI::Label> poolSizeText;
    Ref<Halvern::UI::Label> densityText;
    Ref<Halvern::UI::Label> activeText;
    Ref<Halvern::UI::Slider> densitySlider;

private:
    Routine Watch();
};
