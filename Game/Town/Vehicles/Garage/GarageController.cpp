/*
 * Fills the bays with copies of the cars and brings player and cars back to them. The originals in
 * vehicles stay switched off as templates and mark the places; the copies live in vehclesInstance,
 * and one index means the same bay in every list. Renew alone makes copies, while ReloadGarage,
 * MovePlayerToGarage and FetchCars decide when. Catalogue events set this off, and a look once a
 * second drops wrecks and hides distant cars.
 */
#include "Game/Town/Vehicles/Garage/GarageController.h"

#include "Engine/Render/ParticleEmitter.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/VehicleCatalogue.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Windows.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"
#include "Game/Town/Vehicles/Damage/VehicleHealth.h"
#include "Game/Town/Vehicles/Machines/VehiclesController.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>
#include <utility>

namespace {

// Metres.
constexpr float SeenWithin = 100;
// A car 2 metres from its bay counts as at home, one at 5 metres is fetched.
constexpr float InBay = 3;

bool IsWrecked(const Ref<SceneObject>& car)
{
    const auto* health = car ? car->GetComponent<VehicleHealth>() : nullptr;
    // A missing car counts as wrecked, one without VehicleHealth does not.
    return !car || (health && health->isDestroyed);
}

bool WasUsed(const Ref<SceneObject>& car)
{
    const auto* seats = car ? car->GetComponent<VehicleSync>() : nullptr;
    return seats && seats->wasUsed;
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
        // The reload comes first because the lock is decided when a copy is made: the car just
        // bought needs a new one to open.
        ReloadGarage();
        MovePlayerToGarage(name);
        StartRoutine(Celebrate(FindBay(name)));
    });
    Listen(VehicleCatalogue::OnUseVehicleEvent(),
        [this](const VehicleParameter& record) { MovePlayerToGarage(record.keyHashName); });
    ReloadGarage();
}

void GarageController::ReloadGarage()
{
    vehclesInstance.resize(vehicles.size());
    for (std::size_t bay = 0; bay < vehicles.size(); bay++) {
        // An empty slot counts as unused, so the first run fills all bays and later ones replace
        // wrecks already dropped.
        if (!WasUsed(vehclesInstance[bay]))
            Renew(bay);
    }
}

void GarageController::Renew(std::size_t bay)
{
    Ref<SceneObject>& car = vehclesInstance[bay];
    DestroyNow(car.Get());
    SceneObject* original = vehicles[bay].Get();
    // A bay without an original loses its old copy and gets no new one.
    if (!original)
        return;
    original->SetActive(false);
    // Held in locals because Clone is given their addresses.
    const Vector3 position = original->Position();
    const Quaternion rotation = original->Rotation();
    car = Clone(*original, {.parent = &Object(), .position = &position, .rotation = &rotation, .isActive = true});
    LockUnlessBought(*car);
    MakeRoomFor(*car);
}

// Once the store no longer covers it.
Routine GarageController::Celebrate(std::size_t bay)
{
    co_await Until([] { return IsWindowHidden(WindowKeys::CarStore); });
    // FindBay answers with the number of bays for an unknown name, which ends here without
    // confetti or sound.
    if (!confetti || bay >= vehicles.size())
        co_return;
    confetti->SetPosition(vehicles[bay]->Position());
    for (ParticleEmitter* emitter : confetti->GetComponentsInChildren<ParticleEmitter>())
        emitter->Play();
    PlaySound("task_finished");
}

std::size_t GarageController::FindBay(const std::string& name) const
{
    // The first car whose name contains the text wins, so a name that is part of another can find
    // the wrong bay if that one comes earlier.
    const auto car = std::ranges::find_if(vehicles,
        [&](const Ref<SceneObject>& original) { return original && original->Name().find(name) != std::string::npos; });
    return static_cast<std::size_t>(car - vehicles.begin());
}

void GarageController::MovePlayerToGarage(const std::string& name)
{
    if (!Player::Instance)
        return;
    const std::size_t bay = FindBay(name);
    const bool isKeptHere = bay < vehicles.size();
    // Only a name without a bay is looked up among the job vehicles.
    if (!isKeptHere && VehiclesController::Instance && VehiclesController::Instance->GetVehicleDriver(name))
        return;
    const bool hasSpot = isKeptHere && bay < playerTeleportPosition.size() && playerTeleportPosition[bay];
    // Without a spot he lands at the garage's own position and keeps his rotation.
    Player::Instance->Teleport((hasSpot ? *playerTeleportPosition[bay] : Object()).Position());
    if (hasSpot)
        Player::Instance->Object().SetRotation(playerTeleportPosition[bay]->Rotation());
    // The order matters: isKeptHere guards the index, and IsWrecked catches an empty slot before
    // its position is read.
    if (isKeptHere
        && (IsWrecked(vehclesInstance[bay])
            || Distance(vehclesInstance[bay]->Position(), vehicles[bay]->Position()) > InBay))
        Renew(bay);
}

void GarageController::FetchCars(Vector3 place, float radius)
{
    for (std::size_t bay = 0; bay < vehclesInstance.size(); bay++) {
        const Ref<SceneObject>& car = vehclesInstance[bay];
        // WasUsed is true only for an existing car with VehicleSync, so the rest of the condition
        // may use both without a check.
        if (WasUsed(car) && !car->GetComponent<VehicleSync>()->IsDriverSeatTaken()
            && Distance(car->Position(), place) < radius)
            Renew(bay);
    }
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
    // Wrecks leave the list first, or the loop below would switch a blown-up car on again when the
    // player is near. The slot then stays empty until Renew fills it.
    std::ranges::replace_if(vehclesInstance, IsWrecked, nullptr);
    if (!Player::Instance)
        return;
    for (const Ref<SceneObject>& car : vehclesInstance) {
        if (car)
            car->SetActive(Distance(car->Position(), Player::Instance->Object().Position()) <= SeenWithin);
    }
}

void DescribeGarageController(Engine::Types& types)
{
    types.Add<GarageController>("GarageController")
        .Base<Component>()
        .Field("vehicles", &GarageController::vehicles)
        .Field("confetti", &GarageController::confetti)
        .Field("playerTeleportPosition", &GarageController::playerTeleportPosition)
        .Operation("ReloadGarage", &GarageController::ReloadGarage)
        .Operation("MovePlayerToGarage", &GarageController::MovePlayerToGarage);
}
