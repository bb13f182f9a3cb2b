/*
 * Lets the player through to another world and ends the change that brought him to this one.
 * Entering and staying are tested alike; the first contact that passes shuts the way for good and
 * starts a routine. That routine covers the screen, gets him out of his vehicle, makes a job
 * vehicle ready to outlast the old world, sets the starting position and calls the SceneLoader, in
 * that order.
 */
#include "Game/Town/Shell/World/TriggerChangeScene.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Windows.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Shell/World/ChangeSceneStartingPosition.h"
#include "Game/Town/Shell/World/ILoadingCover.h"
#include "Game/Town/Shell/World/PersistObject.h"
#include "Game/Town/Shell/World/SceneLoader.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/VehicleSync.h"

#include <algorithm>

namespace {

// Seconds.
constexpr float ArrivalTime = 0.3f;
constexpr float CoverTime = 2;
constexpr double Pause = 0.2;

} // namespace

// It starts with its world, and so ends the change that has brought it.
void TriggerChangeScene::OnStart()
{
    CallLater(&TriggerChangeScene::EndChange, ArrivalTime);
}

void TriggerChangeScene::EndChange()
{
    // Someone who went through within the first 0.3 seconds has raised the flag for a new change,
    // which must not be ended here.
    if (!triggered)
        SceneLoader::IsChangingScene() = false;
}

void TriggerChangeScene::LetThrough(const Collider& other)
{
    VehicleDriver* vehicle = VehicleDriver::GetVehicleDriver(&other);
    const auto* player = other.Object().GetComponent<Player>();
    const auto* car = other.Object().GetComponentInParents<VehicleSync>();
    const bool isPlayer =
        (vehicle && vehicle->isDriverInside()) || (player && player->isPlayer) || (car && car->isPlayerInside());
    // Staying asks again and again, so a player who is turned away during a pending mission end
    // gets through as soon as it is over, without stepping out first.
    if (triggered || MissionOutcome::Current().IsPending() || !triggerLayer.Has(other.Layer()) || !isPlayer)
        return;
    // Set before the name is checked, so a wrong name is logged once and not at every further
    // contact.
    triggered = true;
    if (!SceneLoader::Ins || std::ranges::count(SceneLoader::Ins->scenes, sceneName) == 0) {
        Log::Error(Format("{0} leads to \"{1}\", which is no world of the game.", Object().Path(), sceneName));
        return;
    }
    SceneLoader::IsChangingScene() = true;
    StartRoutine(Change(vehicle));
}

Routine TriggerChangeScene::Change(Ref<VehicleDriver> vehicle)
{
    if (auto* cover = dynamic_cast<ILoadingCover*>(FindWindow(WindowKeys::Loading)))
        cover->Show(CoverTime);
    co_await Seconds(Pause);
    // The pause after getting out comes before the vehicle is made kinematic.
    if (PlayerInteraction::PlayerInVehicle()) {
        Player::Instance->playerInteraction->InstantExitVehicle();
        co_await Seconds(Pause);
    }
    if (vehicle) {
        // It will have no ground under it for a while.
        vehicle->EnableKinematic();
        // PersistObject carries it through the unloading of this world, and vehicleToMove leaves
        // it for the starting position code to find.
        vehicle->Object().AddComponent<PersistObject>();
        ChangeSceneStartingPosition::vehicleToMove = vehicle;
        co_await Seconds(Pause);
    }
    if (newSceneStartingPositionIndex != -1)
        ChangeSceneStartingPosition::CurrentSceneStartingPositionIndex() = newSceneStartingPositionIndex;
    // Asked again, because the loader may have gone during the pauses.
    if (SceneLoader::Ins)
        SceneLoader::Ins->LoadScene(sceneName);
}

void DescribeTriggerChangeScene(Engine::Types& types)
{
    types.Add<TriggerChangeScene>("TriggerChangeScene")
        .Base<Component>()
        .Field("sceneName", &TriggerChangeScene::sceneName)
        .Field("triggerLayer", &TriggerChangeScene::triggerLayer)
        .Field("newSceneStartingPositionIndex", &TriggerChangeScene::newSceneStartingPositionIndex);
}
