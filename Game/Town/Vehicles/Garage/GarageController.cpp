#include "Game/Town/Vehicles/Garage/GarageController.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>

namespace {

constexpr float SeenWithin = 100; // Metres.

bool IsWrecked(const Ref<SceneObject>& car)
{
    const auto* health = car ? car->GetComponent<VehicleHealth>() : nullptr;
    return !car || (health && health->isDestroyed);
}

void LockUnlessBought(const SceneObject& car)
{
    auto* seats = car.GetComponent<VehicleSync>();
    if (!seats)
        return;
    seats->isLockedNoBought = !VehicleCatalogue::IsBought(car.Name());
    if (seats->buttonVehicle)
        seats->buttonVehicle->ChangeState(ButtonVehicle::ButtonState::None);
}

} // namespace

void GarageController::OnStart()
{
    Listen(VehicleCatalogue::OnVehicleBoughtEvent(), [this](const std::string& name) {
        ReloadGarage();
        MovePlayerToGarage(name);
    });
    Listen(VehicleCatalogue::OnUseVehicleEvent(),
        [this](const VehicleParameter& record) { MovePlayerToGarage(record.keyHashName); });
    ReloadGarage();
}

void GarageController::ReloadGarage()
{
    for (const Ref<SceneObject>& car : vehclesInstance) {
        const auto* seats = car ? car->GetComponent<VehicleSync>() : nullptr;
        if (!seats || !seats->wasUsed)
            DestroyNow(car.Get());
    }
    vehclesInstance.clear();
    for (const Ref<SceneObject>& original : vehicles) {
        if (!original)
            continue;
        original->SetActive(false);
        const Vector3 position = original->Position();
        const Quaternion rotation = original->Rotation();
        SceneObject& car =
            Clone(*original, {.parent = &Object(), .position = &position, .rotation = &rotation, .isActive = true});
        LockUnlessBought(car);
        vehclesInstance.emplace_back(car);
    }
}

void GarageController::MovePlayerToGarage(const std::string& name)
{
    if (!Player::Instance)
        return;
    const auto car = std::ranges::find_if(vehicles,
        [&](const Ref<SceneObject>& original) { return original && original->Name().find(name) != std::string::npos; });
    if (car == vehicles.end() && VehiclesController::Instance && VehiclesController::Instance->GetVehicleDriver(name))
        return;
    const auto bay = static_cast<std::size_t>(car - vehicles.begin());
    const bool hasSpot = car != vehicles.end() && bay < playerTeleportPosition.size() && playerTeleportPosition[bay];
    Player::Instance->Teleport((hasSpot ? *playerTeleportPosition[bay] : Object()).Position());
    if (hasSpot)
        Player::Instance->Object().SetRotation(playerTeleportPosition[bay]->Rotation());
}

void GarageController::OnUpdate()
{
    interval -= Clock::FrameTime();
    if (interval > 0)
        return;
    interval = 1;
    ShowNearCars();
}

void GarageController::ShowNearCars()
{
    std::erase_if(vehclesInstance, IsWrecked);
    if (!Player::Instance)
        return;
    for (const Ref<SceneObject>& car : vehclesInstance)
        car->SetActive(Distance(car->Position(), Player::Instance->Object().Position()) <= SeenWithin);
}

void DescribeGarageController(Engine::Types& types)
{
    types.Add<GarageController>("GarageController")
        .Base<Component>()
        .Field("vehicles", &GarageController::vehicles)
        .Field("playerTeleportPosition", &GarageController::playerTeleportPosition)
        .Operation("ReloadGarage", &GarageController::ReloadGarage)
        .Operation("MovePlayerToGarage", &GarageController::MovePlayerToGarage);
}
