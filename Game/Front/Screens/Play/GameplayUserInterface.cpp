/*
 * Draws the gauges of the play screen from state that others keep. The ring over the player's head
 * follows HoldProgress and moves on each frame, while the bars for the mission and the load are
 * refreshed five times a second, as their figures need no more. DisableProgressBar writes a
 * countdown into the shared HoldProgress, which OnUpdate runs down and ShowRing obeys. The bars
 * depend on the live mission: its type picks the layout, and its job decides whether a load is
 * shown.
 */
#include "Game/Front/Screens/Play/GameplayUserInterface.h"

#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Amounts.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Job.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Machines/VehicleStats.h"
#include "Game/Town/Vehicles/Pads/HoldProgress.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"
#include "UI/Controls/Label.h"

#include <algorithm>

namespace {

constexpr float RingHeight = 2.7f;      // Metres above the player's feet.
constexpr double RefreshInterval = 0.2; // Seconds of real time.

void ShowShare(float share, Picture& bar, Halvern::UI::Label& label)
{
    // The share runs from 0 to 1: at 0.25 the bar is a quarter full and the label is given 25.
    bar.fillAmount = share;
    label.SetTextDirectly(Format("{0}%", Amounts::Whole(share * 100)));
}

const TransportingVehicleController* HoldFor(const MissionDetails& mission)
{
    // A load has a gauge only when the mission's job calls for a transport vehicle and the player
    // has a current vehicle. That vehicle may still carry no hold, and then the result is none as
    // well.
    const Job* job = Job::Find(mission.missionType);
    const VehicleDriver* vehicle = VehicleDriver::CurrentVehicleDriver();
    if (!job || job->machine != &VehicleStats::isTransportVehicle || !vehicle)
        return nullptr;
    return vehicle->transportingVehicleController.Get();
}

} // namespace

void GameplayUserInterface::DisableProgressBar(float duration)
{
    // This replaces what is left of an earlier call and does not add to it: 1 second asked for
    // while 3 remain hides the ring for 1.
    HoldProgress::Current().progressBarDisableTime = duration;
}

const GameplayUserInterface::MissionLayout* GameplayUserInterface::GetMissionLayout(std::string_view missionType) const
{
    // The type has to match in full, unlike the containers of UIMission. Of two layouts for one
    // type the first counts.
    const auto found = std::ranges::find(missionLayouts, missionType, &MissionLayout::missionType);
    return found == missionLayouts.end() ? nullptr : &*found;
}

Vector2 GameplayUserInterface::WorldToCanvasPosition(
    const LayoutRect& canvas, const Camera& camera, Vector3 worldPosition)
{
    const Vector3 onScreen = camera.WorldToScreen(worldPosition);
    return canvas.ToLocalPoint({onScreen.x, onScreen.y});
}

void GameplayUserInterface::OnUpdate()
{
    ShowRing();
    // It runs on below zero, which does no harm, since ShowRing only asks whether it is above
    // zero.
    HoldProgress::Current().progressBarDisableTime -= Clock::FrameTime();
    // Real time keeps the bars fresh even when game time stands still. The interval starts at 0,
    // so the first refresh comes at once.
    if (interval >= Clock::RealTime())
        return;
    interval = Clock::RealTime() + RefreshInterval;
    ShowMissionBars();
}

void GameplayUserInterface::ShowRing()
{
    const Camera* camera = CameraManager::Ins ? CameraManager::Ins->GetActiveCamera() : nullptr;
    if (!camera || !canvasRectTransform || !Player::Instance)
        return;
    const HoldProgress& hold = HoldProgress::Current();
    SceneObject& ring = getInVehicleProgressBackground->Object();
    // This has to be read before SetActive changes it, as it tells a ring that has just appeared
    // from one that was there on the last frame.
    const bool wasShown = ring.IsActive();
    ring.SetActive(hold.GetInVehicleProgressValue > 0 && hold.progressBarDisableTime <= 0);
    if (!ring.IsActive())
        return;
    getInVehicleProgress->fillAmount = hold.GetInVehicleProgressValue;
    const Vector3 overHead = Player::Instance->Object().Position() + Vector3::Up() * RingHeight;
    const Vector2 place = WorldToCanvasPosition(*canvasRectTransform, *camera, overHead);
    const Vector3 target{place.x, place.y, 0};
    // A ring that has just appeared goes straight to its place. Smoothed, it would glide in from
    // wherever it was last hidden.
    ring.SetLocalPosition(
        wasShown ? SmoothDamp(ring.LocalPosition(), target, velocity, smoothTime, Clock::FrameTime()) : target);
}

void GameplayUserInterface::ShowMissionBars() const
{
    MissionDetails* mission = MissionController::LiveMission();
    const MissionLayout* layout = mission ? GetMissionLayout(mission->missionType) : nullptr;
    SetActive(missionBarContainer, layout != nullptr);
    // Once a layout is found, both pictures and the label are used unchecked, so they must be set.
    if (layout) {
        missionIconType->texture = layout->missionIcon;
        missionProgressBar->texture = layout->missionProgressBarSprite;
        ShowShare(mission->GetProgress(), *missionProgressBar, *missionProgressLabel);
    }
    // The load does not depend on the layout: a mission without a bar of its own can still show
    // one for its hold.
    const TransportingVehicleController* hold = mission ? HoldFor(*mission) : nullptr;
    SetActive(loadoutContainer, hold != nullptr);
    if (hold)
        ShowShare(hold->CurrentFillNormalized(), *loadoutProgressBar, *loadoutProgressLabel);
}

void DescribeGameplayUserInterface(Engine::Types& types)
{
    using MissionLayout = GameplayUserInterface::MissionLayout;
    types.Add<MissionLayout>("GameplayUserInterface.MissionLayout")
        .Field("missionType", &MissionLayout::missionType)
        .Field("missionIcon", &MissionLayout::missionIcon)
        .Field("missionProgressBarSprite", &MissionLayout::missionProgressBarSprite);
    types.Add<GameplayUserInterface>("GameplayUserInterface")
        .Base<Component>()
        .Field("missionLayouts", &GameplayUserInterface::missionLayouts)
        .Field("canvasRectTransform", &GameplayUserInterface::canvasRectTransform)
        .Field("getInVehicleProgress", &GameplayUserInterface::getInVehicleProgress)
        .Field("getInVehicleProgressBackground", &GameplayUserInterface::getInVehicleProgressBackground)
        .Field("missionBarContainer", &GameplayUserInterface::missionBarContainer)
        .Field("missionProgressBar", &GameplayUserInterface::missionProgressBar)
        .Field("missionIconType", &GameplayUserInterface::missionIconType)
        .Field("missionProgressLabel", &GameplayUserInterface::missionProgressLabel)
        .Field("loadoutContainer", &GameplayUserInterface::loadoutContainer)
        .Field("loadoutProgressBar", &GameplayUserInterface::loadoutProgressBar)
        .Field("loadoutProgressLabel", &GameplayUserInterface::loadoutProgressLabel)
        .Field("smoothTime", &GameplayUserInterface::smoothTime);
}
