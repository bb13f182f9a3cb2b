#pragma once

#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"

#include <string_view>
#include <vector>

class VehicleDriver;

// Knows the job vehicles of a level, and the best one that the player owns for each kind of job. Every question is
// answered with none when nothing fits.
class VehiclesController final : public Component, public ILevelVehicles {
public:
    static inline Ref<VehiclesController> Instance;

    // Those below it, switched on or not, then all others that are switched on.
    void LoadVehiclesFromLevel();
    std::vector<VehicleParameter*> VehicleRecords() const override;
    VehicleDriver* GetCurrentVehicle() const;
    // The first one whose name holds this text.
    VehicleDriver* GetVehicleDriver(std::string_view name) const;

    // The strongest tool, or the largest hold, among those of a kind that the player owns; of equals the last one. A
    // truck must be switched on, and a roller need not be his.
    VehicleDriver* Best(bool VehicleStats::* kind) const;
    VehicleDriver* GetUnlockedDemolitionVehicle() const { return Best(&VehicleStats::isDemolitionVehicle); }
    VehicleDriver* GetUnlockedBulldozerVehicle() const { return Best(&VehicleStats::isBulldozerVehicle); }
    VehicleDriver* GetUnlockedMiningVehicle() const { return Best(&VehicleStats::isMiningVehicle); }
    VehicleDriver* GetUnlockedTransportVehicle() const { return Best(&VehicleStats::isTransportVehicle); }
    VehicleDriver* GetUnlockedRoadrollerVehicle() const { return Best(&VehicleStats::isCompactorVehicle); }

    void OnWake() override;
    void OnStart() override;

    // Running state.
    std::vector<Ref<VehicleDriver>> vehiclesDrivers;
};
