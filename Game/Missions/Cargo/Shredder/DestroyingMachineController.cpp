/*
 * Unloads trucks in the trigger step by step and turns each step into sound, dust, flying pieces
 * and a larger total for the smelter. OnTriggerStay sets the pace and calls Shred for as long as
 * cargo comes out; after that it raises the event for an unloaded vehicle. The pieces are kept in
 * activeDebris, from which OnUpdate derives isDestroying, and the smelter reads that flag together
 * with the last kind of material.
 */
#include "Game/Missions/Cargo/Shredder/DestroyingMachineController.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Cargo/Shredder/LoadingMaterialsAnimation.h"
#include "Game/Missions/Cargo/Shredder/SmelterOreController.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Shell/Effects/Emitters.h"
#include "Game/Town/Vehicles/Tools/TippingBed.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

namespace {

// With a step each 0.1 seconds and a life of 5 seconds, about 150 pieces can exist at once.
constexpr int PiecesPerStep = 3;
constexpr float CameraHeight = 20;

// Seconds.
constexpr float UnloadInterval = 0.1f;
constexpr float SoundInterval = 4;
constexpr float PieceLifetime = 5;
constexpr float DustLingers = 5;

} // namespace

// The smelter takes its pieces from this same instance, so without the prefab neither machine
// shows any.
void DestroyingMachineController::OnStart()
{
    if (loadingMaterialsAnimationPrefab) {
        loadingMaterialsAnimationInstance =
            Clone(*loadingMaterialsAnimationPrefab, {.parent = &Object()}).GetComponent<LoadingMaterialsAnimation>();
    }
}

void DestroyingMachineController::OnUpdate()
{
    // Tested before the dead pieces are erased, so the flag stays true for one update after the
    // last piece is gone.
    isDestroying = !activeDebris.empty();
    std::erase_if(activeDebris, [](const auto& piece) { return !piece; });
}

void DestroyingMachineController::OnTriggerStay(Collider& other)
{
    auto* truck = TransportingVehicleController::Of(other, triggerLayerMask);
    if (!truck)
        return;
    Pace& pace = truck->IsEmpty() ? idling : unloading;
    // The trigger reports a truck far more often than cargo should leave it, so calls within the
    // interval are dropped. Trucks with cargo share one pace: two of them together unload no
    // faster than one.
    if (!pace.TryStep(Clock::RealTime(), UnloadInterval))
        return;
    if (const float amount = truck->UnloadCargo(truck->StepSize()); amount > 0)
        return Shred(*truck, amount);
    // Reached when a step yields no cargo, and again at each idle step while the truck stays, so
    // listeners must bear repeated events.
    SetActive(destroyingMachineHighlight, false);
    OnVehicleUnloadedEvent.Raise();
}

void DestroyingMachineController::Shred(const TransportingVehicleController& truck, float amount)
{
    if (sound.TryStep(Clock::RealTime(), SoundInterval))
        PlaySound("shredder", &Object());
    const std::string kind = truck.currentCargoType;
    // A load without a kind leaves the last one in place, since the smelter still needs a kind to
    // show.
    if (!kind.empty())
        currentDestroyingMaterialType = kind;
    // A rubble source must carry a DemolitionBuilding, as the result is used unchecked; a truck
    // without a source is fine.
    if (truck.rubbleSource)
        truck.rubbleSource->GetComponent<DemolitionBuilding>()->DestroyingRubble(amount);
    CameraFollow::ForceMinHeight(1, CameraHeight);
    for (int i = 0; i < PiecesPerStep; i++) {
        DropPiece(truck, kind);
        OnOneMaterialDestroyingEvent.Raise(kind);
    }
    EnableParticle();
    // Cancelling first restarts the countdown, so the dust stops 5 seconds after the last step and
    // not in the middle of a long unloading.
    CancelCall(&DestroyingMachineController::DisableParticles);
    CallLater(&DestroyingMachineController::DisableParticles, DustLingers);
    // Adds to the stored total only; the smelter pays for it later, once pieces have come along
    // its belt.
    if (smelterOreController)
        smelterOreController->SetTotalOreAmount(smelterOreController->TotalOreAmount() + amount);
}

void DestroyingMachineController::DropPiece(const TransportingVehicleController& truck, const std::string& kind)
{
    if (!loadingMaterialsAnimationInstance || dumpPoints.empty())
        return;
    const Vector3 point = Random::Pick(dumpPoints)->Position();
    const Vector3 position = point + Random::InsideUnitSphere();
    SceneObject* piece =
        loadingMaterialsAnimationInstance->ShowPartAnimation(kind, position, Random::Rotation(), PieceLifetime, true);
    if (piece)
        TippingBed::Throw(truck, *piece, point);
    // A kind without a template adds an empty entry. It makes isDestroying true at the next
    // update, which then erases it, so the smelter is still set going for such cargo.
    activeDebris.emplace_back(piece);
}

void DestroyingMachineController::EnableParticle()
{
    SetEmitting(particlesPrefabs, true);
}

void DestroyingMachineController::DisableParticles()
{
    SetEmitting(particlesPrefabs, false);
}

void DescribeDestroyingMachineController(Engine::Types& types)
{
    using Shredder = DestroyingMachineController;
    types.Add<Shredder>("DestroyingMachineController")
        .Base<Component>()
        .Field("OnVehicleUnloadedEvent", &Shredder::OnVehicleUnloadedEvent)
        .Field("OnOneMaterialDestroyingEvent", &Shredder::OnOneMaterialDestroyingEvent)
        .Field("particlesPrefabs", &Shredder::particlesPrefabs)
        .Field("dumpPoints", &Shredder::dumpPoints)
        .Field("triggerLayerMask", &Shredder::triggerLayerMask)
        .Field("destroyingMachineHighlight", &Shredder::destroyingMachineHighlight)
        .Field("loadingMaterialsAnimationPrefab", &Shredder::loadingMaterialsAnimationPrefab)
        .Field("smelterOreController", &Shredder::smelterOreController)
        .Operation("EnableParticle", &Shredder::EnableParticle)
        .Operation("DisableParticles", &Shredder::DisableParticles);
}
