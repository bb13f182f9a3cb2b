/*
 * Keeps the amount and the one kind of cargo that a truck has on board, and shows it. LoadCargo
 * and UnloadCargo change the amount at once, while OnUpdate lets weight trail behind the true fill
 * and hands it to the layouts. The flag isLoading remembers which way the last transfer went, so
 * the sound plays when the direction changes and not at every step. Emptying the hold also clears
 * the kind, which opens it to any other.
 */
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/UpgradeController.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Vehicles/MovingParts/BlendShapes.h"
#include "Game/Town/Vehicles/Tools/CargoLoadParticleEffect.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::string_view LoadingSound = "loading";
constexpr float CameraHeight = 18;
constexpr float FillDamping = 5;
constexpr float Settled = 0.01f; // Of the hold.

} // namespace

void TransportingVehicleController::MaterialsLayout::Show(bool isShown, float fill) const
{
    // The renderer wins if both are given; a layout with neither shows nothing.
    if (skinnedMeshRenderer) {
        BlendShapes::SetWeight(*skinnedMeshRenderer, 0, fill * BlendShapes::Full);
        skinnedMeshRenderer->Object().SetActive(isShown);
    } else if (materialParents) {
        // With 8 children, a fill of 0.5 shows the first 4. A fill of 0.05 gives 0.4, which rounds
        // to none.
        const int shown = RoundToInt(static_cast<float>(materialParents->ChildCount()) * fill);
        for (int i = 0; i < materialParents->ChildCount(); i++)
            materialParents->Child(i).SetActive(i < shown);
        materialParents->SetActive(isShown);
    }
}

TransportingVehicleController* TransportingVehicleController::Of(const Collider& collider, LayerMask layers)
{
    return layers.Has(collider.Layer()) ? collider.Object().GetComponentInParents<TransportingVehicleController>()
                                        : nullptr;
}

float TransportingVehicleController::MaxCargoSize() const
{
    // Worked out at each call, so a changed upgrade counts at once, and the same load then makes a
    // different fill.
    return baseCargoSize + UpgradeController::loadoutValue();
}

float TransportingVehicleController::VehicleSpeed() const
{
    const auto* body = Object().GetComponent<RigidBody>();
    // From metres a second: 10 become 36. Without a body the truck counts as standing.
    return body ? body->Velocity().Length() * 3.6f : 0;
}

// What is shown follows what is on board, and catches up when nothing more comes or goes.
bool TransportingVehicleController::IsAtWork() const
{
    return std::abs(CurrentFillNormalized() - weight) > Settled;
}

bool TransportingVehicleController::CargoCompatibility(std::string_view cargoType) const
{
    // An empty kind stands for an empty hold, which takes anything.
    return currentCargoType.empty() || currentCargoType == cargoType;
}

bool TransportingVehicleController::LoadCargo(std::string_view cargoType, float newCargoSize)
{
    const float room = LeftEmptyCargoSize();
    // All tests come before the first change. A load of exactly the room left is accepted and
    // fills the hold to the brim.
    if (newCargoSize <= 0 || newCargoSize > room || !CargoCompatibility(cargoType))
        return false;
    // The exchange sets the flag and returns its old value, so only the first load after an
    // unloading, or the first of all, plays the sound.
    if (!std::exchange(isLoading, true))
        PlaySound(LoadingSound, &Object());
    currentCargoType = cargoType;
    // The sum may miss the brim by a rounding.
    cargoLoadedSize = newCargoSize < room ? std::min(cargoLoadedSize + newCargoSize, MaxCargoSize()) : MaxCargoSize();
    CameraFollow::ForceMinHeight(1, CameraHeight);
    ShowLoading(cargoType);
    return true;
}

// Makes the effect when it is first needed and keeps it. Later loads use the same clone, even for
// another kind, and only tell it what is being loaded. If the kind has no layout or its layout no
// template, nothing is made and the next load tries again.
void TransportingVehicleController::ShowLoading(std::string_view cargoType)
{
    if (!cargoLoadParticleEffect) {
        const auto layout = std::ranges::find(materialsLayouts, cargoType, &MaterialsLayout::materialType);
        if (layout == materialsLayouts.end() || !layout->cargoLoadParticleEffect)
            return;
        SceneObject* parent = trailerParent ? trailerParent.Get() : &Object();
        cargoLoadParticleEffect =
            Clone(*layout->cargoLoadParticleEffect, {.parent = parent}).GetComponent<CargoLoadParticleEffect>();
    }
    if (cargoLoadParticleEffect)
        cargoLoadParticleEffect->StartLoadingEffect(cargoType);
}

float TransportingVehicleController::UnloadCargo(float unloadingCargoSize)
{
    // Asked for 3 with 2 on board, it takes 2; a negative request takes 0. When all is taken, the
    // subtraction leaves exactly 0, so IsEmpty can be relied on below.
    const float taken = std::max(0.0f, std::min(unloadingCargoSize, cargoLoadedSize));
    cargoLoadedSize -= taken;
    // The counterpart of the exchange in LoadCargo: the first unloading after a load plays the
    // sound, the following ones are silent.
    if (std::exchange(isLoading, false))
        PlaySound(LoadingSound, &Object());
    if (IsEmpty())
        currentCargoType.clear();
    return taken;
}

void TransportingVehicleController::ClearCargo(std::string_view cargoType)
{
    // Another kind on board stays untouched. An empty argument skips this test and clears whatever
    // there is.
    if (!cargoType.empty() && cargoType != currentCargoType)
        return;
    cargoLoadedSize = 0;
    currentCargoType.clear();
}

void TransportingVehicleController::AudioTest()
{
    PlaySound(LoadingSound, &Object());
}

void TransportingVehicleController::OnUpdate()
{
    // Each frame closes a part of the gap: at 0.02 seconds it is 5 * 0.02 = 0.1 of it. The clamp
    // keeps a frame longer than 0.2 seconds from overshooting the true fill.
    weight += (CurrentFillNormalized() - weight) * Clamp01(FillDamping * Clock::FrameTime());
    // Only the kind on board gets the weight. Once the hold is empty its layout hides at once,
    // though weight still runs down to 0.
    for (const MaterialsLayout& layout : materialsLayouts)
        layout.Show(IsAnyCargo(layout.materialType), layout.materialType == currentCargoType ? weight : 0);
}

void DescribeTransportingVehicleController(Engine::Types& types)
{
    using Truck = TransportingVehicleController;
    using Layout = Truck::MaterialsLayout;
    // The layout is described as a type of its own because the field materialsLayouts of the truck
    // holds a list of them.
    types.Add<Layout>("TransportingVehicleController.MaterialsLayout")
        .Field("materialType", &Layout::materialType)
        .Field("skinnedMeshRenderer", &Layout::skinnedMeshRenderer)
        .Field("materialParents", &Layout::materialParents)
        .Field("cargoLoadParticleEffect", &Layout::cargoLoadParticleEffect);
    types.Add<Truck>("TransportingVehicleController")
        .Base<Component>()
        .Field("trailerParent", &Truck::trailerParent)
        .Field("materialsLayouts", &Truck::materialsLayouts)
        .Field("currentCargoType", &Truck::currentCargoType)
        .Field("baseCargoSize", &Truck::baseCargoSize)
        .Field("cargoLoadedSize", &Truck::cargoLoadedSize)
        .Operation("AudioTest", &Truck::AudioTest);
}
