#pragma once

#include "Game/Front/Multiplayer/Building/PlaceableSO.h"

// For choosing without the menu. It holds nine favourites, but reads no keys.
class BSystemDebug final : public Component {
public:
    static void Choose(PlaceableSO* placeableSO);

    Ref<PlaceableSO> _digit1PlaceableSO;
    Ref<PlaceableSO> _digit2PlaceableSO;
    Ref<PlaceableSO> _digit3PlaceableSO;
    Ref<PlaceableSO> _digit4PlaceableSO;
    Ref<PlaceableSO> _digit5PlaceableSO;
    Ref<PlaceableSO> _digit6PlaceableSO;
    Ref<PlaceableSO> _digit7PlaceableSO;
    Ref<PlaceableSO> _digit8PlaceableSO;
    Ref<PlaceableSO> _digit9PlaceableSO;
};
