#include "Game/Missions/Hints/IndicatorHintArrow.h"

#include "Engine/Render/Camera.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Missions/Hints/HideIndicatorZone.h"
#include "Game/Missions/Hints/HintController.h"
#include "Game/Missions/Hints/MissionPath.h"
#include "Game/Missions/MissionController.h"
#include "Game/Town/Shell/Cameras/CameraManager.h"
#include "Game/Town/Shell/Character/MMAModule.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Character/PlayerInteraction.h"
#include "Game/Town/Vehicles/Machines/VehicleDriver.h"
#include "Game/Town/Vehicles/Seats/ButtonVehicle.h"
#include "Game/Town/Vehicles/Seats/IRide.h"
#include "Game/Town/Vehicles/Tools/DemolitionVehicleController.h"
#include "Game/Town/Vehicles/Tools/TransportingVehicleController.h"

namespace {

constexpr float AskEvery = 0.2f;      // Seconds.
constexpr float TurnRate = 10;        // Per second.
constexpr float ResizeRate = 4;       // Per second.
constexpr float AwayFromFight = 1.5f; // Seconds. Between two blows he loses his enemy for moments.
constexpr float AwayFromWork = 5;     // Seconds. Between two blows the machine runs up anew.
constexpr float RunUp = 10;           // Metres. Who drives farther looks for what is left.
constexpr float SiteReach = 30;       // Metres. What he breaks farther from the goal is not his job.
constexpr float BesideSign = 5.5f;    // Degrees, as the camera sees it.
constexpr float Lean = 42;            // Degrees towards the camera.
constexpr float Back = -0.6f;         // Cosine from the view. Leaning, it would point down, as if the goal were here.
constexpr float FullSizeFrom = 4.5f;  // Metres. Nearer to the camera, as when he aims, it would fill the view.

} // namespace

void IndicatorHintArrow::OnStart()
{
    SetActive(vehicleIndicator, false);
    if (playerIndicator) {
        authoredScale = playerIndicator->LocalScale();
        if (const auto* renderer = playerIndicator->GetComponent<MeshRenderer>())
            aheadMesh = renderer->mesh;
    }
    rider = Object().GetComponentInParents<PlayerInteraction>(true);
    const auto change = [this](bool isInVehicle) {
        const IRide* vehicle = rider ? rider->Ride() : nullptr;
        isInVehicle ? SetVehicleView(vehicle ? vehicle->HintAnchor() : nullptr) : SetPlayerView();
    };
    Listen(PlayerInteraction::PlayerInOutVehicleEvent(), change);
    change(PlayerInteraction::PlayerInVehicle());
}

void IndicatorHintArrow::OnLateUpdate()
{
    interval -= Clock::FrameTime();
    if (interval < 0) {
        interval = AskEvery;
        dir = useHintController && HintController::Ins ? HintController::Ins->CalculateDirection()
                                                       : MissionPath::indicatorDirection();
    }
    if (vehicleAnchor)
        Object().SetPosition(vehicleAnchor->Position());
    Turn();
    SuitCamera();

    const bool isMissionLive = MissionController::Ins && MissionController::Ins->IsMissionInitialized();
    const bool dragsSomebodyOut = rider && rider->IsBlocked() && !rider->inVehicle();
    const bool isHidden =
        hideIndicator() || dragsSomebodyOut || (CameraManager::Ins && CameraManager::Ins->ShowsFinishedWork());
    const bool isWanted = (isMissionLive && !isHidden) || forceShow();
    SetActive(playerIndicator, isWanted && !HideIndicatorZone::IsInHideZone());
}

// The heading is kept in the world's space, so that the arrow holds still while the player turns.
void IndicatorHintArrow::Turn()
{
    if (const Vector3 goal = dir.Flat().Normalized(); goal != Vector3::Zero())
        heading += (goal - heading) * Clamp01(TurnRate * Clock::SmoothFrameTime());
    Object().SetRotation(Quaternion::LookRotation(heading));
}

void IndicatorHintArrow::SuitCamera()
{
    const Camera* camera = CameraManager::Ins ? CameraManager::Ins->GetActiveCamera() : nullptr;
    if (!camera || !playerIndicator)
        return;
    const SceneObject& eye = camera->Object();
    auto* renderer = playerIndicator->GetComponent<MeshRenderer>();
    const bool leadsBack = turnMesh && Dot(heading.Normalized(), eye.Forward().Flat().Normalized()) < Back;
    if (renderer && turnMesh)
        renderer->mesh = leadsBack ? turnMesh : aheadMesh;
    // It floats at about the camera's height, from where a level arrow is only a line.
    constexpr float undecided = 0.1f;
    if (const float aside = Dot(heading, eye.Right()); std::abs(aside) > undecided)
        turnsLeft = aside < 0;
    if (leadsBack)
        playerIndicator->SetRotation(eye.Rotation() * Quaternion::Euler(0, turnsLeft ? 180 : 0, 0));
    else
        playerIndicator->SetRotation(Quaternion::AngleAxis(-Lean, eye.Right()) * Object().Rotation());
    const float distance = Distance(eye.Position(), Object().Position());
    MakeRoom(eye.Position());
    size = MoveTowards(size, away > 0 ? 0 : 1, ResizeRate * Clock::FrameTime());
    playerIndicator->SetLocalScale(authoredScale * (size * Clamp01(distance / FullSizeFrom)));
}

// It would lie over the man with whom he fights, the wall that bursts, or the sign by which he gets into a car. A truck
// it would send away with half a load.
void IndicatorHintArrow::MakeRoom(Vector3 eye)
{
    const MMAModule* fists = Player::Instance ? Player::Instance->mmaModule.Get() : nullptr;
    const VehicleDriver* machine = VehicleDriver::CurrentVehicleDriver();
    const auto* tool = machine ? machine->Object().GetComponent<DemolitionVehicleController>() : nullptr;
    const auto* hold = machine ? machine->transportingVehicleController.Get() : nullptr;
    const Vector3 place = Object().Position();
    const ButtonVehicle* sign = rider ? rider->NearestOffer() : nullptr;
    away -= Clock::FrameTime();
    const bool coversSign = sign && Angle(sign->Object().Position() - eye, place - eye) < BesideSign;
    if (coversSign || (hold && hold->IsAtWork()))
        away = std::max(away, AskEvery);
    if (fists && fists->IsAtBlows()) {
        away = AwayFromFight;
    } else if (tool && tool->IsAtWork() && Distance(MissionPath::missionPosition(), place) < SiteReach) {
        away = AwayFromWork;
        workPlace = place;
    } else if (tool && Distance(workPlace, place) > RunUp) {
        away = 0;
    }
}

void IndicatorHintArrow::SetVehicleView(SceneObject* anchor)
{
    playerView = false;
    if (anchor)
        Place(anchor, 0, 1.2f);
    else
        Place(nullptr, 1.5f, 0.7f);
}

void IndicatorHintArrow::SetPlayerView()
{
    playerView = true;
    Place(nullptr, 0, 1);
}

void IndicatorHintArrow::Place(SceneObject* anchor, float height, float scale)
{
    vehicleAnchor = anchor;
    Object().SetLocalPosition({0, height, 0});
    Object().SetLocalScale(Vector3::One() * scale);
}

void DescribeIndicatorHintArrow(Engine::Types& types)
{
    types.Add<IndicatorHintArrow>("IndicatorHintArrow")
        .Base<Component>()
        .Field("vehicleIndicator", &IndicatorHintArrow::vehicleIndicator)
        .Field("playerIndicator", &IndicatorHintArrow::playerIndicator)
        .Field("turnMesh", &IndicatorHintArrow::turnMesh)
        .Field("useHintController", &IndicatorHintArrow::useHintController);
}
