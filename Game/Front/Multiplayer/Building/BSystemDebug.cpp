/*
 * Passes a choice straight to the building mode, past the menu, and registers the nine favourites
 * by name.
 */
#include "Game/Front/Multiplayer/Building/BSystemDebug.h"

#include "Engine/Types/Types.h"
#include "Game/Front/Multiplayer/Building/BSystem.h"

// None clears the choice. BSystem raises its event as for a choice from the menu, so the preview
// follows, but the name shown in BSystemUI stays as it was.
void BSystemDebug::Choose(PlaceableSO* placeableSO)
{
    BSystem::SetCurrentPlaceableSO(placeableSO);
}

void DescribeBSystemDebug(Engine::Types& types)
{
    types.Add<BSystemDebug>("BSystemDebug")
        .Base<Component>()
        .Field("_digit1PlaceableSO", &BSystemDebug::_digit1PlaceableSO)
        .Field("_digit2PlaceableSO", &BSystemDebug::_digit2PlaceableSO)
        .Field("_digit3PlaceableSO", &BSystemDebug::_digit3PlaceableSO)
        .Field("_digit4PlaceableSO", &BSystemDebug::_digit4PlaceableSO)
        .Field("_digit5PlaceableSO", &BSystemDebug::_digit5PlaceableSO)
        .Field("_digit6PlaceableSO", &BSystemDebug::_digit6PlaceableSO)
        .Field("_digit7PlaceableSO", &BSystemDebug::_digit7PlaceableSO)
        .Field("_digit8PlaceableSO", &BSystemDebug::_digit8PlaceableSO)
        .Field("_digit9PlaceableSO", &BSystemDebug::_digit9PlaceableSO);
}
