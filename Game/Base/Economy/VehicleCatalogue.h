#pragma once

#include "Game/Base/Economy/VehicleParameter.h"

#include <string>
#include <string_view>
#include <vector>

// The job vehicles of the loaded level.
class ILevelVehicles {
public:
    static inline Ref<ILevelVehicles> Ins;

    virtual ~ILevelVehicles() = default;
    // Some may be none.
    virtual std::vector<VehicleParameter*> VehicleRecords() const = 0;
};

// The vehicles that can be had, and which of them the player owns. One in the game scene; without it there are none.
class VehicleCatalogue final : public Component {
public:
    static constexpr float PriceMultiplier = 1;

    static inline Ref<VehicleCatalogue> Ins;

    // With the record's key, after a purchase or the last instalment.
    static Event<const std::string&>& OnVehicleBoughtEvent();
    // The player has picked this one in the store: the garage takes him to a car, a pad seats him in a job vehicle.
    static Event<const VehicleParameter&>& OnUseVehicleEvent();

    static std::vector<VehicleParameter*> GetAllVehicles();
    // The first record whose key stands inside the name of a vehicle's object; none when there is no such record.
    static VehicleParameter* GetVehicleParameters(std::string_view name);
    static bool IsBought(std::string_view name);
    // The wallet holds enough for one that is not owned yet.
    static bool CanBuySomething();

    // Pays what remains of the price. False when the wallet holds too little; nothing has changed then.
    static bool TryBuy(const VehicleParameter& vehicle);
    // Gives the player all that cost nothing, without an event.
    static void GrantFreeVehicles();

    void OnWake() override;

    std::vector<Ref<VehicleParameter>> vehicles;
    // The records of the level's job vehicles in place of the list. Cars in a garage cannot be bought then.
    bool loadVehiclesFromLevel = false;
};
