/*
 * Sets the markers of warehouse, shredder and demolition site together, so that lighting one puts
 * out the others.
 */
#include "Game/Missions/Hints/ZoneMarkers.h"

#include "Game/Base/Switching.h"
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"
#include "Game/Missions/Cargo/WarehouseController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"

void LightOnly(Zone zone)
{
    // A place that this world lacks is passed over. Zone::None matches no place and so only puts
    // out.
    if (WarehouseController::Ins)
        SetActive(WarehouseController::Ins->warehouseHighlight, zone == Zone::Warehouse);
    if (DestroyingMachineController::Ins)
        SetActive(DestroyingMachineController::Ins->destroyingMachineHighlight, zone == Zone::Shredder);
    if (const Ref<DemolitionBuilding>& site = DemolitionBuilding::CurrentDemolitionBuilding)
        zone == Zone::Site ? site->ShowHighlights() : site->HideHighlights();
}
