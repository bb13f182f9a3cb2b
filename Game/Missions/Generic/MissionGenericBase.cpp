/*
 * Holds the course that repeatable missions share. The stored number of wins picks the save point
 * and the place in turn, activation moves the container there and starts the mission afresh, and
 * the end is handed to MissionOutcome. One flag, isCompleted, closes the mission for both winning
 * and losing. A mission that plays on a copy of its container must make it before the base
 * activation.
 */
#include "Game/Missions/Generic/MissionGenericBase.h"

#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Base/MissionOutcome.h"
#include "Game/Missions/Hints/IndicatorHintArrow.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Placement/MakeRoom.h"
#include "Game/Town/Shell/Vibration.h"

namespace {

std::string UsedVariantsKey(const MissionDetails& details)
{
    // An id of 12 gives "12_UsedVariants". A mission whose id changes starts counting from its new
    // key.
    return std::to_string(details.id) + "_UsedVariants";
}

// Likewise each part that the place has a child of the same name for.
void MoveTo(SceneObject& part, const SceneObject& place)
{
    // The part goes first, since its children move along with it and are then put on their own
    // spots. A spot without a part of its name is passed over with all that is below it.
    part.SetPose(place.Position(), place.Rotation());
    for (int i = 0; i < place.ChildCount(); i++) {
        const SceneObject& spot = place.Child(i);
        if (SceneObject* moved = part.Find(spot.Name()))
            MoveTo(*moved, spot);
    }
}

} // namespace

int MissionGenericBase::UsedVariants() const
{
    return Preferences::GetInt(UsedVariantsKey(missionDetails));
}

void MissionGenericBase::SetUsedVariants(int value)
{
    Preferences::SetInt(UsedVariantsKey(missionDetails), value);
}

void MissionGenericBase::SetDifficulty(float value, int index)
{
    difficulty = value;
    missionIndex = index;
}

void MissionGenericBase::ActivateMission()
{
    // The count wraps round: after 7 wins with 3 places, 7 % 3 = 1 picks the second. Save points
    // and places wrap by their own lengths, so the two lists must be equally long to stay paired.
    const auto turn = static_cast<std::size_t>(UsedVariants());
    if (!saveNameObject.empty())
        MissionController::Ins->SetMissionSave(saveNameObject[turn % saveNameObject.size()]->Name());
    if (container) {
        // Moved before it is activated, so that whatever wakes in it is already in place.
        if (!variants.empty())
            MoveTo(*container, *variants[turn % variants.size()]);
        container->SetActive(true);
    }
    onActivate.Raise();
    Object().SetActive(true);
    MakeRoomForPartsOf(Object());
    isCompleted = false;
    missionDetails.SetActive(true);
    missionDetails.SetCompleted(false);
}

SceneObject& MissionGenericBase::CopyContainer(const std::string& namePrefix)
{
    container = &Clone(*container, {.parent = &Object()});
    // A new try after a loss gets the same name again, as the count has not changed; a higher
    // count gives a new one.
    container->SetName(namePrefix + std::to_string(UsedVariants()));
    return *container;
}

void MissionGenericBase::MissionCompleted()
{
    // With three steps the first two calls only count down. The flag is asked first, so calls
    // after the end no longer count.
    if (isCompleted || --stepsToComplete > 0)
        return;
    VibrateIfEnabled();
    isCompleted = true;
    IndicatorHintArrow::hideIndicator() = true;
    MissionOutcome::Current().WinAfter(showResultsWindowDelay);
}

void MissionGenericBase::MissionFailed()
{
    // Refused under a page that is yet to pay, it can still be won or lost.
    if (isCompleted || MissionOutcome::Current().IsPending())
        return;
    // From here on MissionCompleted does nothing, so a lost mission cannot be won afterwards.
    isCompleted = true;
    MissionOutcome::Current().Lose();
}

void DescribeMissionGenericBase(Engine::Types& types)
{
    types.Add<MissionGenericBase>("MissionGenericBase")
        .Base<Component>()
        .Field("missionDetails", &MissionGenericBase::missionDetails)
        .Field("onActivate", &MissionGenericBase::onActivate)
        .Field("saveNameObject", &MissionGenericBase::saveNameObject)
        .Field("container", &MissionGenericBase::container)
        .Field("variants", &MissionGenericBase::variants)
        .Field("difficulty", &MissionGenericBase::difficulty)
        .Field("stepsToComplete", &MissionGenericBase::stepsToComplete)
        .Field("missionIndex", &MissionGenericBase::missionIndex)
        .Field("showResultsWindowDelay", &MissionGenericBase::showResultsWindowDelay)
        .Operation("MissionCompleted", &MissionGenericBase::MissionCompleted)
        .Operation("MissionFailed", &MissionGenericBase::MissionFailed);
}
