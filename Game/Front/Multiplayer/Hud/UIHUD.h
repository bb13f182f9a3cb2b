#pragma once

#include "Engine/Canvas/Controls/Slider.h"
#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"

// Where the bars for food and health are.
class UIHUD final : public Component {
public:
    Ref<Engine::Slider> _nutritionSlider;
    Ref<Engine::Label> _nutritionText;
    Ref<Engine::Slider> _healthSlider;
    Ref<Engine::Label> _healthText;
};
