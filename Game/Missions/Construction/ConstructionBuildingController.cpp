/*
 * Runs a building site from the first delivery to the closing shot. OnTriggerStay takes cargo from
 * trucks and raises materialDeliveredSize; the routines started by Begin poll the share of it and
 * show steps or morph meshes to match. Whichever routine ends first calls FinishWork, and
 * CompleteBuilding then stores the completion, swaps in the final buildings and starts the
 * celebration. A site found completed in the store skips all this and goes straight to its final
 * stage.
 */
#include "Game/Missions/Construction/ConstructionBuildingController.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Missions/Demolition/DemolitionBuilding.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"
#include "Game/Town/Shell/Placement/Spawn.h"
#include "Game/Town/Shell/World/GameManager.h"
#include "Game/Town/Vehicles/MovingParts/BlendShapes.h"
#include "Game/Town/Vehicles/Tools/TippingBed.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float FrameReach = 9; // Metres to each side.
constexpr float UnloadInterval = 0.1;
constexpr float TicksPerSecondOfLoad = 15;
constexpr int BricksPerTick = 2;
constexpr double SoundInterval = 4;
constexpr float StandingSpeed = 5; // km/h.
constexpr float CameraHeight = 18;
constexpr float FullShare = 0.995f;
constexpr float LeastBuildingSeconds = 4;
constexpr float MorphInterval = 0.2f;
constexpr float IdleInterval = 1;
constexpr float ShotSeconds = 7;

// Kept in a room of the current world and shared by all sites in it, not held by one site.
struct Statics {
    double buildingTime = 0; // Real time until which an unload counts as going on.
};

StoredFlag CompletedFlag(const SceneObject& site)
{
    // The object's name is part of the key, so renaming a site makes it read and write another
    // flag.
    return {"BuildingCompleted " + site.Name()};
}

// NOLINTNEXTLINE(misc-no-recursion): as deep as the tree.
void CollectTree(SceneObject& root, std::vector<Ref<SceneObject>>& objects)
{
    // The parent goes in before its children, and this order is the one in which RevealSteps shows
    // them. A child shown before its parent would stay invisible.
    objects.emplace_back(root);
    for (int i = 0; i < root.ChildCount(); i++)
        CollectTree(root.Child(i), objects);
}

void DestroyAndForget(std::vector<Ref<SceneObject>>& objects)
{
    // The list is emptied before anything is destroyed, so the member holds no references to
    // objects that are going away.
    for (const auto& object : std::exchange(objects, {})) {
        SetActive(object, false);
        Destroy(object.Get());
    }
}

template<class T>
void DestroyAndForget(std::vector<Ref<T>>& components)
{
    std::vector<Ref<SceneObject>> objects;
    // A component that is already gone becomes an empty reference.
    for (const auto& component : std::exchange(components, {}))
        objects.emplace_back(component ? &component->Object() : nullptr);
    DestroyAndForget(objects);
}

} // namespace

bool ConstructionBuildingController::BuildingInProgress()
{
    return World::Current().Room<Statics>().buildingTime > Clock::RealTime();
}

void ConstructionBuildingController::SetBuildingInProgress(bool value)
{
    // Runs out by itself after a second, so each unload must renew it and nobody has to reset it
    // when the truck leaves.
    World::Current().Room<Statics>().buildingTime = value ? Clock::RealTime() + 1 : 0;
}

bool ConstructionBuildingController::IsBuildingCompleted() const
{
    return CompletedFlag(Object()).Get();
}

void ConstructionBuildingController::SetBuildingCompleted(bool value)
{
    CompletedFlag(Object()).Set(value);
}

void ConstructionBuildingController::Begin()
{
    // Routines of an earlier start would otherwise run beside the new ones and show steps twice as
    // fast.
    StopRoutines();
    buildSteps.clear();
    for (const auto& root : buildStepsParents) {
        if (root)
            CollectTree(*root, buildSteps);
    }
    isCompleted = false;
    // Only the stored flag counts here, since the delivered amount is lost with the world. No
    // event is raised and no celebration starts for a site that was completed earlier.
    if (IsBuildingCompleted())
        return ShowFinalStage();
    if (!buildSteps.empty())
        StartRoutine(RevealSteps());
    // A site may have both steps and meshes. Both routines then run, and the first to finish
    // completes the site for both.
    if (!skinnedMeshRenderersBuildingSteps.empty())
        StartRoutine(MorphMeshes());
}

void ConstructionBuildingController::EnableConstruction()
{
    SetBuildingInProgress(false);
    Object().SetActive(true);
    CurrentConstruction = this;
    // The warehouse fills none that still holds something else.
    for (auto* truck : Scenes::FindAll<TransportingVehicleController>()) {
        if (!truck->IsAnyCargo(CargoKinds::BuildingMaterials))
            truck->ClearCargo("");
    }
    Begin();
    // Must follow Begin, which sets isCompleted from the store.
    SetActive(constructionHighlights, !isCompleted);
    if (!isCompleted)
        ClearPlot();
}

// Whatever stands here would be walled in.
void ConstructionBuildingController::ClearPlot() const
{
    MakeRoomFor(constructionHighlights ? *constructionHighlights : Object());
}

void ConstructionBuildingController::Reset()
{
    // The flag and the amount must both be reset before Begin, which would otherwise show the
    // final stage or finish again at once.
    SetBuildingCompleted(false);
    materialDeliveredSize = 0;
    Begin();
}

void ConstructionBuildingController::BeginUnderName(std::string name)
{
    // Renamed first, because the flag to be cleared is the one under the new name.
    Object().SetName(std::move(name));
    SetBuildingCompleted(false);
}

bool ConstructionBuildingController::IsReadyForConstruction() const
{
    // An old building that is missing or switched off counts as gone, and a site without any is
    // ready at once.
    return std::ranges::all_of(preDemolitionBuildings,
        [](const auto& old) { return !old || old->IsDemolishedAndRubblesTaken() || !old->Object().IsActiveInTree(); });
}

float ConstructionBuildingController::DeliveredShare() const
{
    // 25 of 100 units give 0.25. A site that needs nothing counts as fully supplied, which also
    // avoids a division by zero.
    return materialNeededSize > 0 ? Clamp01(materialDeliveredSize / materialNeededSize) : 1;
}

float ConstructionBuildingController::GetMissionProgress(std::string_view missionType)
{
    if (missionType != MissionTypes::TransportConstructionMaterials)
        return ProgressOfOtherJobs;
    // After a reload the delivered amount is 0 again even for a completed site, so the stored flag
    // is asked first.
    return IsBuildingCompleted() ? 1 : DeliveredShare();
}

std::optional<Vector3> ConstructionBuildingController::NextWorkFrom(Vector3 place) const
{
    // Clamped in the site's own space, so the frame turns with it. A local place of (15, 0, -3)
    // becomes (9, 0, -3), and one inside the frame is returned unchanged.
    Vector3 nearest = Object().ToLocal(place);
    nearest.x = std::clamp(nearest.x, -FrameReach, FrameReach);
    nearest.z = std::clamp(nearest.z, -FrameReach, FrameReach);
    return Object().ToWorld(nearest);
}

void ConstructionBuildingController::ShowHighlights()
{
    if (!isCompleted && IsReadyForConstruction() && DeliveredShare() < 1)
        SetActive(constructionHighlights, true);
}

void ConstructionBuildingController::HideHighlights()
{
    SetActive(constructionHighlights, false);
}

void ConstructionBuildingController::OnTriggerStay(Collider& other)
{
    const RigidBody* body = other.Body();
    if (isCompleted || !body || !triggerLayerMask.Has(other.Layer()))
        return;
    auto* truck = body->Object().GetComponent<TransportingVehicleController>();
    if (!truck)
        return;
    // Noted before the cargo is checked, so that FinishWork also reaches a truck that has nothing
    // to unload just now.
    currentTransportTruck = truck;
    if (truck->IsAnyCargo(CargoKinds::BuildingMaterials) && unloading.TryStep(Clock::Time(), UnloadInterval))
        Unload(*truck);
}

void ConstructionBuildingController::Unload(TransportingVehicleController& truck)
{
    if (lastAudioTime < Clock::RealTime()) {
        lastAudioTime = Clock::RealTime() + SoundInterval;
        PlaySound("building", &Object());
        PlaySound("building_loop", &Object());
    }
    // One fifteenth of the truck's limit at each step: a limit of 30 gives 2 units.
    const float unloaded = truck.UnloadCargo(truck.CargoLoadingLimitPerSecond() / TicksPerSecondOfLoad);
    if (unloaded <= 0)
        return;
    CurrentConstruction = this;
    // Asked before the time is renewed below, so the plot is cleared when unloading begins after a
    // pause and not at every step.
    if (!BuildingInProgress())
        ClearPlot();
    SetBuildingInProgress(true);
    ThrowBricks(truck, unloaded);
    materialDeliveredSize = std::min(materialDeliveredSize + unloaded, materialNeededSize);
    unloadedByTruck += unloaded;
    // Nobody drives once more for a rest: a building takes as many such loads as come nearest to its need.
    if (truck.IsEmpty() && materialNeededSize - materialDeliveredSize < std::exchange(unloadedByTruck, 0.0f) / 2)
        materialDeliveredSize = materialNeededSize;
    // The site takes no more, so what is still on the truck is dropped.
    if (materialDeliveredSize >= materialNeededSize)
        truck.ClearCargo(CargoKinds::BuildingMaterials);
    // The camera turns to the site only for a truck that has all but stopped, not for one driving
    // through.
    if (truck.VehicleSpeed() >= StandingSpeed)
        return;
    CameraFollow::ForceMinHeight(1, CameraHeight);
    if (CameraFollow::Ins)
        CameraFollow::Ins->SetTemporaryLookAt(&Object(), 1);
}

// To the step that is due when they land.
void ConstructionBuildingController::ThrowBricks(const TransportingVehicleController& truck, float unloaded)
{
    if (!brick || buildSteps.empty())
        return;
    // Adds what will be unloaded at the present rate while the bricks are in the air.
    const float landed = materialDeliveredSize + unloaded * TippingBed::FlightSeconds / UnloadInterval;
    const auto last = static_cast<float>(buildSteps.size() - 1);
    // Of 11 steps the last index is 10, so a share of 0.42 gives 4.2 and picks step 5. The clamp
    // keeps the index inside the list.
    const auto next = static_cast<std::size_t>(std::ceil(Clamp01(landed / materialNeededSize) * last));
    const auto* step = buildSteps[next] ? buildSteps[next]->GetComponent<MeshRenderer>() : nullptr;
    if (!step || !step->mesh || step->mesh->vertices.empty())
        return;
    for (int i = 0; i < BricksPerTick; i++) {
        const Vector3 place = step->Object().ToWorld(dice.Pick(step->mesh->vertices));
        const Quaternion turn = Quaternion::Euler(dice.Between(0, 360), dice.Between(0, 360), 0);
        SceneObject& piece = SpawnFor(*this, *brick, place, turn);
        TippingBed::Throw(truck, piece, Object().Position());
        Destroy(&piece, TippingBed::FlightSeconds);
    }
}

Routine ConstructionBuildingController::RevealSteps()
{
    SetAllActive(finalBuildings, false);
    SetAllActive(buildSteps, false);
    const auto count = static_cast<float>(buildSteps.size());
    std::size_t current = 0;
    do {
        // With ten steps and a share of 0.25, steps 0, 1 and 2 are due (0, 0.1 and 0.2), and step
        // 3 waits until the share is above 0.3.
        const bool isDue = IsReadyForConstruction() && static_cast<float>(current) / count < DeliveredShare();
        if (isDue)
            SetActive(buildSteps[current++], true);
        // Ten steps that are due appear 0.4 seconds apart, so a large load does not show them all
        // at once. The loop ends when the share is full or the last step is shown, whichever comes
        // first.
        co_await Seconds(isDue ? LeastBuildingSeconds / count : IdleInterval);
    } while (DeliveredShare() < FullShare && current < buildSteps.size());
    FinishWork();
}

Routine ConstructionBuildingController::MorphMeshes()
{
    SetAllActive(finalBuildings, false);
    do {
        const bool isReady = IsReadyForConstruction();
        if (isReady)
            ShowMeshes(DeliveredShare());
        // Polls slowly while old buildings still stand, and five times a second once the meshes
        // can grow.
        co_await Seconds(isReady ? MorphInterval : IdleInterval);
    } while (DeliveredShare() < FullShare);
    FinishWork();
}

void ConstructionBuildingController::ShowMeshes(float share)
{
    for (const auto& mesh : skinnedMeshRenderersBuildingSteps) {
        if (!mesh)
            continue;
        mesh->Object().SetActive(true);
        BlendShapes::SetWeight(*mesh, 0, share * BlendShapes::Full);
    }
}

void ConstructionBuildingController::FinishWork()
{
    if (currentTransportTruck)
        currentTransportTruck->ClearCargo(CargoKinds::BuildingMaterials);
    CompleteBuilding();
}

void ConstructionBuildingController::CompleteBuilding()
{
    // Completion may be asked for by a routine and from outside, but its events and celebration
    // must happen once.
    if (isCompleted)
        return;
    // Must come before Celebrate is started, or it would be stopped as well.
    StopRoutines();
    materialDeliveredSize = materialNeededSize;
    SetBuildingInProgress(false);
    ShowFinalStage();
    for (const auto& building : finalBuildings) {
        if (building)
            MakeRoomFor(*building);
    }
    // Raised after the final stage is set, so listeners already find the site completed.
    OnBuildingCompletedEvent.Raise();
    if (showAnimationOnCompleted)
        StartRoutine(Celebrate());
}

Routine ConstructionBuildingController::Celebrate()
{
    PlaySound("fanfare");
    ShowWindow(WindowKeys::Empty);
    if (CameraManager::Ins)
        CameraManager::Ins->EnableMissionCompletedAnimatedCamera(Object(), ShotSeconds, cameraOffset);
    SetActive(missionCompletedEffectsContainer, true);
    co_await Seconds(ShotSeconds);
    SetActive(missionCompletedEffectsContainer, false);
    // Hides everything below the site too, which is why the final buildings must hang elsewhere.
    Object().SetActive(false);
    OnBuildingAnimationsFinishedEvent.Raise();
    // The page of a job that it has won gives him back his controls, but only once it has counted his money.
    const bool hasPage = MissionOutcome::Current().IsPending() || GameManager::IsGamePaused();
    if (!hasPage && !IsWindowHidden(WindowKeys::Empty))
        GameManager::ShowHub();
}

void ConstructionBuildingController::ShowFinalStage()
{
    isCompleted = true;
    // Must be stored before DestroyUnusedAssets, which does nothing for a site that is not
    // completed.
    SetBuildingCompleted(true);
    SetAllActive(finalBuildings, true);
    // Needs the list of meshes, which the destruction below may empty. It matters for meshes that
    // are kept.
    ShowMeshes(1);
    HideHighlights();
    SetActive(missionCompletedEffectsContainer, false);
    DestroyUnusedAssets();
}

void ConstructionBuildingController::DestroyUnusedAssets()
{
    if (!IsBuildingCompleted())
        return;
    DestroyAndForget(preDemolitionBuildings);
    DestroyAndForget(buildSteps);
    // The parents were collected as steps themselves and are destroyed with them, so only the
    // references are left to drop.
    buildStepsParents.clear();
    if (!dontDestroySkinnedMeshRenderersAfterCompleted)
        DestroyAndForget(skinnedMeshRenderersBuildingSteps);
}

void DescribeConstructionBuildingController(Engine::Types& types)
{
    using Site = ConstructionBuildingController;
    types.Add<Site>("ConstructionBuildingController")
        .Base<Component>()
        .Field("OnBuildingCompletedEvent", &Site::OnBuildingCompletedEvent)
        .Field("OnBuildingAnimationsFinishedEvent", &Site::OnBuildingAnimationsFinishedEvent)
        .Field("materialNeededSize", &Site::materialNeededSize)
        .Field("triggerLayerMask", &Site::triggerLayerMask)
        .Field("preDemolitionBuildings", &Site::preDemolitionBuildings)
        .Field("finalBuildings", &Site::finalBuildings)
        .Field("buildStepsParents", &Site::buildStepsParents)
        .Field("skinnedMeshRenderersBuildingSteps", &Site::skinnedMeshRenderersBuildingSteps)
        .Field("missionCompletedEffectsContainer", &Site::missionCompletedEffectsContainer)
        .Field("constructionHighlights", &Site::constructionHighlights)
        .Field("brick", &Site::brick)
        .Field("cameraOffset", &Site::cameraOffset)
        .Field("showAnimationOnCompleted", &Site::showAnimationOnCompleted)
        .Field("dontDestroySkinnedMeshRenderersAfterCompleted", &Site::dontDestroySkinnedMeshRenderersAfterCompleted)
        .Operation("EnableConstruction", &Site::EnableConstruction)
        .Operation("Reset", &Site::Reset)
        .Operation("CompleteBuilding", &Site::CompleteBuilding)
        .Operation("ShowHighlights", &Site::ShowHighlights)
        .Operation("HideHighlights", &Site::HideHighlights);
}
