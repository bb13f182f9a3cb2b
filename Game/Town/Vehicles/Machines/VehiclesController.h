#pragma once

#include "Game/Base/Names.h"

#include <string_view>
#include <vector>

class VehicleDriver;

// Knows the job vehicles of a level, and the best one that the player owns for each kind of job. Every question is
// answered with none when nothing fits.
class VehiclesController final : public Component {
public:
    static inline Ref<VehiclesController> Instance;

    // Those below it, switched on or not, then all others that are switched on.
    void LoadVehiclesFromLevel();
    VehicleDriver* GetCurrentVehicle() const;
    // The first one whose name holds this text.
    VehicleDriver* GetVehicleDriver(std::string_view name) const;

    // The strongest tool, or the largest hold; of equals the last one.
    VehicleDriver* GetUnlockedDemolitionVehicle() const;
    VehicleDriver* GetUnlockedBulldozerVehicle() const;
    VehicleDriver* GetUnlockedMiningVehicle() const;
    VehicleDriver* GetUnlockedTransportVehicle() const;  // Only one that is switched on.
    VehicleDriver* GetUnlockedRoadrollerVehicle() const; // Also one that he does not own.

    void OnWake() override;
    void OnStart() override;

    // Running state.
    std::vector<Ref<VehicleDriver>> vehiclesDrivers;
};
