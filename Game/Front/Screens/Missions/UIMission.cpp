/*
 * Fills one card of the mission list from a mission's details and passes the player's choice on to
 * MissionsWindow. SetMissionDetails does all the drawing in one go: it works out whether the
 * mission is live, completed, locked or free to take, and switches the parts of the card by that.
 * It also keeps the details, whose id ActivateMissionButton sends later, so a card has to be
 * filled before its button means anything.
 */
#include "Game/Front/Screens/Missions/UIMission.h"

#include "Engine/Canvas/Picture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Base/Windows.h"
#include "Game/Front/Screens/Missions/MissionsWindow.h"
#include "Game/Front/Screens/Missions/ResultsWindow.h"
#include "UI/Controls/Label.h"

namespace {

void ShowIcon(const Ref<Picture>& picture, const Ref<Texture>& icon)
{
    // Without an icon the picture keeps its texture, so a card that is filled again still shows
    // the icon it had before.
    if (picture && icon)
        picture->texture = icon;
}

// For the first entry, the most that a video can make of it. Those to come lure with multiples of that, which are
// never paid.
float PromisedReward(const MissionDetails& details, int index)
{
    // The place in the list plays no part in a bonus mission.
    if (details.isBonusMission)
        return ResultsWindow::GetBonusMissionReward(6);
    // Index 0 promises the reward at a multiplier of 3, and index 2 promises three times that
    // amount.
    return ResultsWindow::GetMissionReward(3) * static_cast<float>(index + 1);
}

} // namespace

void UIMission::SetMissionDetails(const MissionDetails& details, int index, bool isLocked)
{
    missionDetails = details;
    const bool isCompleted = details.IsCompleted();
    // Completed wins over active, so the two backgrounds never show together.
    const bool isLive = details.IsActive() && !isCompleted;
    if (titleLabel)
        titleLabel->SetText(details.tittleTextKey);
    if (descriptionLabel) {
        descriptionLabel->SetTextDirectly(MissionPages::Description(details));
        descriptionLabel->Object().SetActive(!isCompleted);
    }
    if (rewardLabel)
        MissionPages::ShowAmount({rewardLabel}, PromisedReward(details, index));

    SetActive(takeMissionButton, !isLive && !isCompleted && !isLocked);
    SetActive(missionActivatedBackground, isLive);
    SetAllActive(missionActivatedObjs, isLive);
    SetActive(missionCompletedBackground, isCompleted);
    SetActive(rewardContainer, !isCompleted);
    ShowIcon(missionIcon, details.iconSprite);
    ShowIcon(missionIcon2, details.iconSprite2);
    // The match is by substring and heeds case, so one container can serve several types. The
    // first test keeps an empty reference from being asked for its name.
    for (const Ref<SceneObject>& container : missionTypesContainers)
        SetActive(container, container && details.missionType.find(container->Name()) != std::string::npos);
}

void UIMission::ActivateMissionButton()
{
    Ref(FindWindow<MissionsWindow>())->ActivateMission(missionDetails.id);
}

void DescribeUIMission(Engine::Types& types)
{
    types.Add<UIMission>("UIMission")
        .Base<Component>()
        .Field("titleLabel", &UIMission::titleLabel)
        .Field("descriptionLabel", &UIMission::descriptionLabel)
        .Field("rewardLabel", &UIMission::rewardLabel)
        .Field("takeMissionButton", &UIMission::takeMissionButton)
        .Field("missionActivatedBackground", &UIMission::missionActivatedBackground)
        .Field("missionCompletedBackground", &UIMission::missionCompletedBackground)
        .Field("rewardContainer", &UIMission::rewardContainer)
        .Field("missionActivatedObjs", &UIMission::missionActivatedObjs)
        .Field("missionIcon", &UIMission::missionIcon)
        .Field("missionIcon2", &UIMission::missionIcon2)
        .Field("missionTypesContainers", &UIMission::missionTypesContainers)
        .Operation("ActivateMissionButton", &UIMission::ActivateMissionButton);
}
