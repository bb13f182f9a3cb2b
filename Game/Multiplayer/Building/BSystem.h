#pragma once

#include "Game/Names.h"

class PlaceableSO;

// The building mode: X opens its menu, the middle of the view aims at where the chosen thing would stand, and R turns
// it. Floors and walls snap to those that stand already. One for each scene.
class BSystem final : public Component {
public:
    static inline Ref<BSystem> Instance;

    // None while nothing is chosen.
    static PlaceableSO* currentPlaceableSO();
    static void Choose(PlaceableSO* placeableSO);
    static Event<>& OnCurrentPlaceableSOChangedAction();

    static bool& inMenu();
    static bool& editMode();

    void OnWake() override;
};
