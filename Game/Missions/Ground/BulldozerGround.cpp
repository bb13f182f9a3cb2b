/*
 * Levels ground by the distance that a bulldozer drives inside the trigger. OnTriggerStay adds
 * each stretch to distanceBulldozer, LevelledShare turns that into a share from which both the
 * looks and the mission progress come, and reaching the target calls BulldozerCompleted. Two
 * stored flags, one for an open job and one for a finished job, decide at OnWake whether the
 * object is on and which scenery shows. An unfinished job starts again from nothing after a
 * reload.
 */
#include "Game/Missions/Ground/BulldozerGround.h"

#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/StoredValue.h"
#include "Game/Base/Sounds.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Ground/VehicleBulldozer.h"
#include "Game/Missions/Hints/MissionHighlights.h"
#include "Game/Missions/MissionTypes.h"
#include "Game/Town/Vehicles/MovingParts/BlendShapes.h"

#include <algorithm>
#include <cmath>

namespace {

StoredFlag ActivatedFlag(const SceneObject& site)
{
    return {"BulldozerGroundActivated" + site.Name()};
}

StoredFlag CompletedFlag(const SceneObject& site)
{
    return {"BulldozerGroundCompleted" + site.Name()};
}

} // namespace

bool BulldozerGround::IsBulldozerGroundActive() const
{
    return ActivatedFlag(Object()).Get();
}

bool BulldozerGround::IsBulldozerGroundCompleted() const
{
    return CompletedFlag(Object()).Get();
}

void BulldozerGround::OnWake()
{
    Object().SetActive(IsBulldozerGroundActive());
    // Runs even when the object has just been switched off, since a finished site still has to
    // swap its scenery.
    UpdateState();
}

void BulldozerGround::EnableBulldozer()
{
    if (IsBulldozerGroundCompleted())
        return UpdateState();
    // Set before the object is switched on, because OnWake may run at that moment and would switch
    // it off again if the flag were missing.
    ActivatedFlag(Object()).Set(true);
    Object().SetActive(true);
    MissionHighlights::ShowAsCurrentHighlight(bulldozerHighlights.Get());
    UpdateState();
    SetAllActive(disableWhenStarted, false);
}

void BulldozerGround::OnTriggerStay(Collider& other)
{
    const auto* bulldozer = MachineOf<VehicleBulldozer>(other, triggerLayerMask);
    if (!bulldozer || IsBulldozerGroundCompleted())
        return;
    // Upgrades make each metre count for more: at an effectiveness of 1.25, a target of 100 is met
    // after 80 metres.
    distanceBulldozer +=
        odometer.AdvanceTo(bulldozer->Object().Position()) * VehicleBulldozer::BulldozerEffectiveness();
    UpdateVisualProgress();
    if (distanceBulldozer >= distanceBulldozerTarget)
        BulldozerCompleted();
}

void BulldozerGround::BulldozerCompleted()
{
    // Stored first, so that listeners, and UpdateState below, already find the ground completed
    // and fully level.
    CompletedFlag(Object()).Set(true);
    OnBulldozerCompletedEvent.Raise();
    MissionHighlights::RemoveCurrentHighlight();
    ActivatedFlag(Object()).Set(false);
    PlaySound("fanfare");
    Object().SetActive(false);
    UpdateState();
}

void BulldozerGround::Reset()
{
    ActivatedFlag(Object()).Set(false);
    CompletedFlag(Object()).Set(false);
    distanceBulldozer = 0;
    // A fresh odometer keeps the next run from measuring its first stretch from where the last one
    // ended.
    odometer = {};
    UpdateState();
}

void BulldozerGround::UpdateState()
{
    if (IsBulldozerGroundCompleted()) {
        SetAllActive(disableWhenCompleted, false);
        SetAllActive(enableWhenCompleted, true);
    }
    UpdateVisualProgress();
}

void BulldozerGround::UpdateVisualProgress()
{
    for (const auto& renderer : bulldozerGroundRenderers) {
        if (renderer)
            BlendShapes::SetWeight(*renderer, 0, LevelledShare() * BlendShapes::Full);
    }
    if (!solidGround)
        return;
    // In steps, since each change of scale makes the collider anew.
    constexpr float steps = 50;
    // A share of 0.304 leaves 34.8 steps, rounded to 35, hence a height of 0.7. At least one step
    // stays, so the scale ends at 0.02 and not at zero.
    const float height = std::max(std::round((1 - LevelledShare()) * steps), 1.0f) / steps;
    if (solidGround->LocalScale().y != height)
        solidGround->SetLocalScale({1, height, 1});
}

float BulldozerGround::LevelledShare() const
{
    // The flag goes first because distanceBulldozer is back at 0 after a reload.
    return IsBulldozerGroundCompleted() ? 1 : ShareDriven(distanceBulldozer, distanceBulldozerTarget);
}

float BulldozerGround::GetMissionProgress(std::string_view missionType)
{
    return missionType == MissionTypes::Bulldozer ? LevelledShare() : ProgressOfOtherJobs;
}

void DescribeBulldozerGround(Engine::Types& types)
{
    using Ground = BulldozerGround;
    types.Add<Ground>("BulldozerGround")
        .Base<Component>()
        .Field("OnBulldozerCompletedEvent", &Ground::OnBulldozerCompletedEvent)
        .Field("triggerLayerMask", &Ground::triggerLayerMask)
        .Field("distanceBulldozerTarget", &Ground::distanceBulldozerTarget)
        .Field("disableWhenStarted", &Ground::disableWhenStarted)
        .Field("disableWhenCompleted", &Ground::disableWhenCompleted)
        .Field("enableWhenCompleted", &Ground::enableWhenCompleted)
        .Field("bulldozerHighlights", &Ground::bulldozerHighlights)
        .Field("bulldozerGroundRenderers", &Ground::bulldozerGroundRenderers)
        .Field("solidGround", &Ground::solidGround)
        .Operation("EnableBulldozer", &Ground::EnableBulldozer)
        .Operation("BulldozerCompleted", &Ground::BulldozerCompleted)
        .Operation("Reset", &Ground::Reset);
}
