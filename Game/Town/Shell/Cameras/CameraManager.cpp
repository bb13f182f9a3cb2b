/*
 * Switches between the player's camera and the vehicle's, and hands the pose of the one shown last
 * to the next, so that the move starts from the present picture. Which one is on is read from the
 * cameras themselves, so GetActiveCamera has to be asked before either is switched. A third camera
 * shows finished work for a time, while the chase is switched off.
 */
#include "Game/Town/Shell/Cameras/CameraManager.h"

#include "Engine/CameraRig/CameraBrain.h"
#include "Engine/CameraRig/OffsetCamera.h"
#include "Engine/Display/Display.h"
#include "Engine/Render/Camera.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Cameras/CameraFollow.h"
#include "Game/Town/Shell/Cameras/FollowTransform.h"
#include "Game/Town/Shell/Character/Player.h"

namespace {

void Show(const Ref<Camera>& camera, bool shown)
{
    if (!camera)
        return;
    camera->SetEnabled(shown);
    camera->Object().SetActive(shown);
}

} // namespace

Camera* CameraManager::GetActiveCamera() const
{
    const bool showsPlayer = playerCamera && playerCamera->IsActiveAndEnabled();
    // Without a vehicle camera the player's is given even when it is off, and null if that is
    // missing too.
    return showsPlayer || !vehicleCamera ? playerCamera.Get() : vehicleCamera.Get();
}

void CameraManager::ShowPlayer()
{
    const Ref<Camera> before = GetActiveCamera();
    Show(vehicleCamera, false);
    Show(playerCamera, true);
    // Only coming from the vehicle is there a way to glide; a second call in a row leaves the
    // player's picture alone.
    if (before && before == vehicleCamera)
        GlideFrom(*before);
    if (!playerFollowCVCamera)
        return;
    playerFollowCVCamera->SetEnabled(true);
    if (followPlayerTransform)
        playerFollowCVCamera->follow = followPlayerTransform->Object();
}

void CameraManager::GlideFrom(const Camera& before) const
{
    constexpr float farthest = 15; // Metres; who was set down elsewhere is there at once.
    const SceneObject& eye = before.Object();
    // Who changes vehicles boards the next one in the same frame, and its chase begins from here.
    if (playerCamera)
        playerCamera->Object().SetPose(eye.Position(), eye.Rotation());
    auto* brain = playerCamera ? playerCamera->Object().GetComponent<Engine::CameraBrain>() : nullptr;
    if (brain && Player::Instance && Distance(eye.Position(), Player::Instance->Object().Position()) < farthest)
        brain->ComeFrom({eye.Position(), eye.Rotation(), before.fieldOfView});
}

CameraFollow* CameraManager::ShowVehicle()
{
    // The chase begins where the player has just looked from.
    if (const Camera* shown = GetActiveCamera(); shown && vehicleCamera) {
        // Done before the switch, while the old picture is still known. CameraFollow::SetTarget
        // measures its distance from this pose, and the chase takes its yaw and level from it, so
        // SetTarget belongs after this method.
        vehicleCamera->Object().SetPose(shown->Object().Position(), shown->Object().Rotation());
        vehicleCamera->fieldOfView = shown->fieldOfView;
    }
    if (playerFollowCVCamera)
        playerFollowCVCamera->SetEnabled(false);
    Show(playerCamera, false);
    Show(vehicleCamera, true);
    return vehicleCamera ? vehicleCamera->Object().GetComponent<CameraFollow>() : nullptr;
}

void CameraManager::EnableMissionCompletedAnimatedCamera(SceneObject& target, float duration, Vector3 offset)
{
    if (!missionCompletedCamera)
        return;
    // Upright, the house would be cut off at both sides.
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    missionCompletedCamera->fieldOfView = screen.height > screen.width ? 85 : 50;
    missionCompletedCamera->follow = target;
    missionCompletedCamera->lookAt = target;
    // A zero offset leaves the one set before, which may be that of the last call.
    auto* body = dynamic_cast<Engine::OffsetCamera*>(missionCompletedCamera.Get());
    if (body && offset != Vector3::Zero())
        body->offset = offset;
    missionCompletedCamera->Object().SetActive(true);
    if (CameraFollow::Ins)
        CameraFollow::Ins->SetEnabled(false);
    // Without this the end of an earlier call would cut the new one short: when one of 5 seconds
    // is followed by another of 5 after 3, the picture ends at 8, not at 5.
    CancelCall(&CameraManager::EndMissionCompletedCamera);
    CallLater(&CameraManager::EndMissionCompletedCamera, duration);
}

bool CameraManager::ShowsFinishedWork() const
{
    return missionCompletedCamera && missionCompletedCamera->Object().IsActive();
}

void CameraManager::EndMissionCompletedCamera()
{
    if (missionCompletedCamera)
        missionCompletedCamera->Object().SetActive(false);
    // Enabling marks the chase as fresh, so it goes on from where its camera now is.
    if (CameraFollow::Ins)
        CameraFollow::Ins->SetEnabled(true);
}

void DescribeCameraManager(Engine::Types& types)
{
    types.Add<CameraManager>("CameraManager")
        .Base<Component>()
        .Field("playerCamera", &CameraManager::playerCamera)
        .Field("vehicleCamera", &CameraManager::vehicleCamera)
        .Field("missionCompletedCamera", &CameraManager::missionCompletedCamera)
        .Field("playerFollowCVCamera", &CameraManager::playerFollowCVCamera)
        .Field("followPlayerTransform", &CameraManager::followPlayerTransform)
        .Field("weaponAimCamera", &CameraManager::weaponAimCamera)
        .Field("setGadsmeCamera", &CameraManager::setGadsmeCamera);
}
