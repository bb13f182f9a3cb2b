/*
 * Turns a reached place or a completed mission into a win. Touches by the player pass through
 * CheckIsCompleted, which waits for the guards, while Mission and the scene call MissionCompleted
 * directly. Both ways count down the same steps, and isCompleted closes the target after a win or
 * an accepted loss.
 */
#include "Game/Missions/Story/MissionTarget.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Base/Windows.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/People/CombatZone.h"
#include "Game/Town/Shell/Vibration.h"

void MissionTarget::OnTriggerStay(Collider& collider)
{
    if (useOnColliderStay)
        CheckIsCompleted(collider);
}

void MissionTarget::CheckIsCompleted(Collider& collider)
{
    if (isCompleted || collider.Object().Layer() != GameLayers::Player)
        return;
    // Noted even while guards still stand and the touch completes nothing.
    other = &collider.Object();
    if (!combatZone || combatZone->AllGuardsKnockedOver())
        MissionCompleted();
}

void MissionTarget::MissionCompleted()
{
    // With stepsToComplete at 3, the first two calls lower it to 2 and 1 and return; the third
    // reaches 0 and wins. At the default of 1 the first call wins.
    if (isCompleted || --stepsToComplete > 0)
        return;
    VibrateIfEnabled();
    isCompleted = true;
    OnMissionCompleted.Raise();
    // The rest of the method still runs after the object is switched off.
    if (disableOnComplete)
        Object().SetActive(false);
    if (saveNameObject)
        MissionController::Ins->SetMissionSave(saveNameObject->Name());
    IndicatorHintArrow::hideIndicator() = true;
    ShowWindow(WindowKeys::Empty);
    MissionOutcome::Current().WinAfter(completedDelay);
}

void MissionTarget::MissionFail()
{
    // Refused, as before its mission is live, it can still be won or lost.
    if (!isCompleted)
        isCompleted = MissionOutcome::Current().Lose();
}

void DescribeMissionTarget(Engine::Types& types)
{
    types.Add<MissionTarget>("MissionTarget")
        .Base<Component>()
        .Field("OnMissionCompleted", &MissionTarget::OnMissionCompleted)
        .Field("combatZone", &MissionTarget::combatZone)
        .Field("disableOnComplete", &MissionTarget::disableOnComplete)
        .Field("completedDelay", &MissionTarget::completedDelay)
        .Field("saveNameObject", &MissionTarget::saveNameObject)
        .Field("stepsToComplete", &MissionTarget::stepsToComplete)
        .Field("useOnColliderStay", &MissionTarget::useOnColliderStay)
        .Operation("MissionCompleted", &MissionTarget::MissionCompleted)
        .Operation("MissionFail", &MissionTarget::MissionFail);
}
