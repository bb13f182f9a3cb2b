/*
 * Answers which vehicles there are and which the player owns, and sells them. The lookups, the
 * free grants and CanBuySomething all start from GetAllVehicles, which chooses between the level's
 * records and the catalogue's own. Ownership is stored by VehicleParameter and payment goes
 * through Wallet, while the events live in the current World.
 */
#include "Game/Base/Economy/VehicleCatalogue.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"

#include <algorithm>

namespace {

struct CatalogueEvents {
    Event<const std::string&> bought;
    Event<const VehicleParameter&> used;
};

} // namespace

Event<const std::string&>& VehicleCatalogue::OnVehicleBoughtEvent()
{
    return World::Current().Room<CatalogueEvents>().bought;
}

Event<const VehicleParameter&>& VehicleCatalogue::OnUseVehicleEvent()
{
    return World::Current().Room<CatalogueEvents>().used;
}

void VehicleCatalogue::OnWake()
{
    // Ins has to be set first, because GrantFreeVehicles reaches the list through it. Granting
    // again after a scene has loaded covers records that come with a level.
    Ins = this;
    GrantFreeVehicles();
    Listen(Scenes::Loaded(), [](Scene&) { GrantFreeVehicles(); });
}

void VehicleCatalogue::GrantFreeVehicles()
{
    for (const VehicleParameter* vehicle : GetAllVehicles()) {
        if (vehicle->price <= 0)
            vehicle->SetIsBought(true);
    }
}

std::vector<VehicleParameter*> VehicleCatalogue::GetAllVehicles()
{
    std::vector<VehicleParameter*> records;
    if (!Ins)
        return records;
    // Without level vehicles the catalogue's own list is used, even if the switch is on.
    if (Ins->loadVehiclesFromLevel && ILevelVehicles::Ins) {
        records = ILevelVehicles::Ins->VehicleRecords();
    } else {
        for (const Ref<VehicleParameter>& record : Ins->vehicles)
            records.push_back(record.Get());
    }
    // An empty key would stand inside every name.
    std::erase_if(records, [](const VehicleParameter* record) { return !record || record->keyHashName.empty(); });
    return records;
}

VehicleParameter* VehicleCatalogue::GetVehicleParameters(std::string_view name)
{
    for (VehicleParameter* record : GetAllVehicles()) {
        // The order of records matters when one key is part of another: for "PoliceCar_02", a
        // record "Car" listed before "PoliceCar" is the one found.
        if (name.find(record->keyHashName) != std::string_view::npos)
            return record;
    }
    return nullptr;
}

bool VehicleCatalogue::IsBought(std::string_view name)
{
    const VehicleParameter* record = GetVehicleParameters(name);
    return record && record->IsBought();
}

bool VehicleCatalogue::CanBuySomething()
{
    return std::ranges::any_of(GetAllVehicles(), [](const VehicleParameter* record) {
        const int balance = record->useRedDiamonds ? Wallet::RedDiamondsAmount() : Wallet::MoneyAmount();
        return !record->IsBought() && record->GetPrice() <= balance;
    });
}

bool VehicleCatalogue::TryBuy(const VehicleParameter& vehicle)
{
    // An owned vehicle counts as success, with no payment and no event.
    if (vehicle.IsBought())
        return true;
    // Payment comes first, so a refusal leaves ownership untouched. Ownership is then stored
    // before the event, so listeners already find the vehicle bought.
    if (!Wallet::TrySpend({vehicle.useRedDiamonds ? PriceType::RedDiamonds : PriceType::Money, vehicle.GetPrice()}))
        return false;
    vehicle.SetIsBought(true);
    OnVehicleBoughtEvent().Raise(vehicle.keyHashName);
    return true;
}

void DescribeVehicleCatalogue(Engine::Types& types)
{
    types.Add<VehicleCatalogue>("VehicleCatalogue")
        .Base<Component>()
        .Field("vehicles", &VehicleCatalogue::vehicles)
        .Field("loadVehiclesFromLevel", &VehicleCatalogue::loadVehiclesFromLevel);
}
