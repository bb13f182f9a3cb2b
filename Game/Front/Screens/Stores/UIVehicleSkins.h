#pragma once

#include "Game/Base/Names.h"

#include <string>

namespace Halvern::UI {
class Label;
}

// The button of one skin in a row of the vehicle store.
class UIVehicleSkins final : public Component {
public:
    bool IsUnlocked() const;
    void UpdateView() const;
    // Buys the skin if need be; then puts it on, or takes it off.
    void ButtonTryUseSkin();

    void OnEnabled() override { UpdateView(); }

    std::string vehicleName; // Of its skin folder.
    std::string skinName;
    int diamondsPrice = 30;
    Ref<Picture> swatch;     // Takes the colour of the skin's material "Paint".
    Ref<SceneObject> used;   // Seen while the skin is worn.
    Ref<SceneObject> locked; // These two until it is owned.
    Ref<SceneObject> diamondsPriceGroup;
    Ref<Halvern::UI::Label> diamondsPriceLabel;
};
