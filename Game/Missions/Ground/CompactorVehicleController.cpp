/*
 * Adds up the metres that a roller drives in the trigger, weighted by the engine's upgrade, and
 * closes the job at the target. Two stored flags, keyed by the object's name, tell whether the job
 * is open or done, while the distance lives only in memory. Opening, completing and resetting each
 * write the flags and then call UpdateState, which brings the scene in line with them.
 */
#include "Game/Missions/Ground/CompactorVehicleController.h"

#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Ground/VehicleCompactor.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"

namespace {

// Serves both the camera shot and the wait in Celebrate, so the effects and the object go off as
// the shot ends.
constexpr float ShotSeconds = 10;

StoredFlag ActivatedFlag(const SceneObject& site)
{
    return {"BuildingActivated " + site.Name()};
}

StoredFlag CompletedFlag(const SceneObject& site)
{
    return {"CompactorCompleted " + site.Name()};
}

} // namespace

bool CompactorVehicleController::IsActivated() const
{
    return ActivatedFlag(Object()).Get();
}

bool CompactorVehicleController::IsCompleted() const
{
    return CompletedFlag(Object()).Get();
}

void CompactorVehicleController::OnWake()
{
    // Completing clears the activated flag, so a finished job starts switched off, just like one
    // that was not opened yet.
    Object().SetActive(IsActivated());
    UpdateState();
}

void CompactorVehicleController::ActivateCompactor()
{
    // A finished job is not opened again until Reset has cleared its flag.
    if (IsCompleted())
        return UpdateState();
    ActivatedFlag(Object()).Set(true);
    UpdateState();
    Object().SetActive(true);
}

void CompactorVehicleController::OnTriggerStay(Collider& other)
{
    const auto* roller = MachineOf<VehicleCompactor>(other, triggerLayerMask);
    if (!roller || IsCompleted())
        return;
    // At engine level 100 a metre counts 4, so a target of 100 takes 25 driven metres. The first
    // call only gives the odometer its starting point and adds 0.
    distanceCompactor += odometer.AdvanceTo(roller->Object().Position()) * VehicleCompactor::CompactorEffectiveness();
    if (distanceCompactor >= distanceCompactorTarget)
        CompactorCompleted();
}

void CompactorVehicleController::CompactorCompleted()
{
    // Set before the event, so that listeners already find the job completed. It also makes
    // OnTriggerStay return early from now on, so the job is not completed again at the next
    // contact.
    CompletedFlag(Object()).Set(true);
    OnCompactedCompletedEvent.Raise();
    ActivatedFlag(Object()).Set(false);
    StartRoutine(Celebrate());
    UpdateState();
}

Routine CompactorVehicleController::Celebrate()
{
    PlaySound("fanfare");
    if (CameraManager::Ins)
        CameraManager::Ins->EnableMissionCompletedAnimatedCamera(Object(), ShotSeconds, cameraOffset);
    SetActive(missionCompletedEffectsContainer, true);
    co_await Seconds(ShotSeconds);
    SetActive(missionCompletedEffectsContainer, false);
    Object().SetActive(false);
    OnCompactedCompletedAnimationEndEvent.Raise();
    UpdateState();
}

void CompactorVehicleController::Reset()
{
    ActivatedFlag(Object()).Set(false);
    CompletedFlag(Object()).Set(false);
    distanceCompactor = 0;
    // A fresh odometer takes the next position as its start, so the way from the old spot is not
    // counted.
    odometer = {};
    UpdateState();
}

void CompactorVehicleController::UpdateState()
{
    const bool isCompleted = IsCompleted();
    SetActive(compactingArea, IsActivated());
    SetActive(compactedArea, isCompleted);
    SetAllActive(disableWhenCompleted, !isCompleted);
    SetAllActive(enableWhenCompleted, isCompleted);
}

float CompactorVehicleController::GetMissionProgress(std::string_view missionType)
{
    if (missionType != MissionTypes::RoadRoller)
        return ProgressOfOtherJobs;
    // The flag is asked first because the distance is 0 again after a restart, and a finished road
    // must still report 1. An open one with 40 of 100 metres reports 0.4.
    return IsCompleted() ? 1 : ShareDriven(distanceCompactor, distanceCompactorTarget);
}

void DescribeCompactorVehicleController(Engine::Types& types)
{
    using Road = CompactorVehicleController;
    types.Add<Road>("CompactorVehicleController")
        .Base<Component>()
        .Field("OnCompactedCompletedEvent", &Road::OnCompactedCompletedEvent)
        .Field("OnCompactedCompletedAnimationEndEvent", &Road::OnCompactedCompletedAnimationEndEvent)
        .Field("triggerLayerMask", &Road::triggerLayerMask)
        .Field("distanceCompactorTarget", &Road::distanceCompactorTarget)
        .Field("disableWhenCompleted", &Road::disableWhenCompleted)
        .Field("enableWhenCompleted", &Road::enableWhenCompleted)
        .Field("compactingArea", &Road::compactingArea)
        .Field("compactedArea", &Road::compactedArea)
        .Field("cameraOffset", &Road::cameraOffset)
        .Field("missionCompletedEffectsContainer", &Road::missionCompletedEffectsContainer)
        .Operation("ActivateCompactor", &Road::ActivateCompactor)
        .Operation("CompactorCompleted", &Road::CompactorCompleted)
        .Operation("Reset", &Road::Reset);
}
