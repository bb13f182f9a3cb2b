/*
 * Switches the gameplay window's resources HUD as the player enters, stays in or leaves a trigger.
 * Entering counts as staying, so the mission condition is asked again while he remains inside;
 * leaving hides the HUD without asking it.
 */
#include "Game/Front/Tutorials/GVTriggerGame.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Kit/EffectWrapper.h"
#include "Game/Front/Screens/Play/GameplayWindow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"

bool GVTriggerGame::IsPlayer(const Collider& other)
{
    const auto* person = other.Object().GetComponent<PlayerInteraction>();
    const VehicleDriver* vehicle = VehicleDriver::GetVehicleDriver(&other);
    return (person && person->IsThePlayer()) || (vehicle && vehicle->isDriverInside());
}

void GVTriggerGame::OnTriggerStay(Collider& other)
{
    // With a current mission of 1 the HUD stays off, with 2 it comes on; IsNextLevel is enough by
    // itself, even without a controller.
    if (MissionController::IsNextLevel() || (MissionController::Ins && MissionController::Ins->CurrentMission() > 1))
        ShowWallet(other, true);
}

void GVTriggerGame::ShowWallet(const Collider& other, bool isShown) const
{
    // Hiding passes these tests too, so a passer-by who leaves does not take the wallet from the
    // player.
    if (!showResourcesHud || !triggerLayer.Has(other.Layer()) || !IsPlayer(other))
        return;
    if (const auto* window = FindWindow<GameplayWindow>(); window && window->resourcesHUDEffectWrapper)
        window->resourcesHUDEffectWrapper->SetState(isShown);
}

void DescribeGVTriggerGame(Engine::Types& types)
{
    types.Add<GVTriggerGame>("GVTriggerGame")
        .Base<Component>()
        .Field("triggerLayer", &GVTriggerGame::triggerLayer)
        .Field("showResourcesHud", &GVTriggerGame::showResourcesHud);
}
