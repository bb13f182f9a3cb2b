/*
 * Makes a companion follow its owner, with the server deciding. There OnUpdate asks IsWanted in
 * each frame and calls Follow or Leave. Follow first warps a companion that was left behind, then
 * rests, walks or runs by the distance, and sets the goal of the agent. The other peers only
 * choose an animation from isStopped. All of them measure the speed for the animator from the way
 * covered.
 */
#include "Game/Front/Multiplayer/Companions/Companion.h"

#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Navigation/NavigationAgent.h"
#include "Engine/Physics/Character/CharacterController.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Switching.h"
#include "Game/Front/Multiplayer/Companions/CompanionManager.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/World/SceneLoader.h"

#include <algorithm>

namespace {

// Metres a second.
constexpr float WalkingSpeed = 4;
constexpr float RunningSpeed = 6;
// Metres.
constexpr float Near = 2;
// More than Near: with the metre ahead in Goal it makes about 2.42 from the owner, so reaching the
// goal does not stop the run.
constexpr float Abreast = 2.2f;
constexpr float Lost = 25;
// Seconds. Behind a slow walker it would otherwise change its gait every few frames.
constexpr double ShortestRest = 0.4;

} // namespace

void Companion::OnStart()
{
    agent = Object().GetComponentInChildren<NavigationAgent>();
    animator = Object().GetComponentInChildren<Animator>();
    lastPosition = Object().Position();
    // Only the server steers, so the agent is off elsewhere.
    if (agent)
        agent->SetEnabled(IsServer());
    if (IsServer())
        Walk();
}

void Companion::OnUpdate()
{
    if (companionText)
        companionText->text = owner ? ownerName + "'s companion" : "";
    // On the way it would lie over half of the picture.
    SetActive(companionTextCanvas, isStopped && Clock::Time() >= restsUntil);
    ShowSpeed();
    if (!IsServer())
        SetGait(isStopped ? idleAnimationName : walkAnimationName, 0);
    else if (IsWanted())
        Follow();
    else
        Leave();
}

bool Companion::IsWanted() const
{
    // An owner who is gone or inactive, or has no inventory, wants no companion.
    const auto* inventory = owner && owner->IsActiveInTree() ? owner->GetComponent<PlayerInventoryModule>() : nullptr;
    if (!inventory)
        return false;
    // A guest's slots are filled only on his own device, which tells when this one is emptied.
    if (const auto* manager = owner->GetComponent<CompanionManager>(); manager && !manager->IsLocalPlayer())
        return manager->isCompanionInstantiated;
    return inventory->DefinitionAt(PlayerInventoryModule::CompanionSlot);
}

void Companion::Leave()
{
    // OnUpdate may come here again before the object is gone; only the first call passes.
    if (std::exchange(isLeaving, true))
        return;
    RpcDestroyCompanion(Identity());
    // A server without a player of its own does not hear the call.
    if (!IsClient())
        Destroy(&Object());
}

void Companion::DestroyCompanion(const Ref<Engine::NetworkIdentity>& companionNetID)
{
    // The object may be gone already on this peer, or be no companion; then nothing happens.
    if (companionNetID && companionNetID->Object().GetComponent<Companion>())
        Destroy(&companionNetID->Object());
}

void Companion::Follow()
{
    if (!agent)
        return;
    // Before the distance is measured, so that a warp counts in this same frame.
    CatchUp();
    const float distance = Distance(Object().Position(), owner->Position());
    if (distance < Near)
        return Stop();
    // Having stopped at 10.0, it stays until 10.4 even if the owner walks off at 10.1.
    if (Clock::Time() < restsUntil)
        return;
    // Once running, it runs on until it is near. With runsBeyond at 6 it starts beyond 6 metres
    // and still runs at 3. Zero or less means that it walks at any distance.
    if (runsBeyond > 0 && (isRunning || distance > runsBeyond))
        Run();
    else
        Walk();
    agent->SetDestination(Goal());
}

// It runs beside one who runs, where he can see it.
Vector3 Companion::Goal() const
{
    const auto* legs = owner->GetComponent<CharacterController>();
    if (!isRunning || !legs || !legs->IsEnabled() || legs->Velocity().Flat().Length() < WalkingSpeed)
        return owner->Position();
    // Keeps to the side it is on already, so that it does not cross the owner's path.
    const float side = owner->ToLocal(Object().Position()).x > 0 ? Abreast : -Abreast;
    return owner->Position() + owner->Right() * side + owner->Forward();
}

// After a drive or a change of world there may be no way to walk. It turns up behind him, out of the picture.
void Companion::CatchUp()
{
    // During a change of scene, 2 metres are enough to fetch it, instead of 25.
    const float farthest = SceneLoader::IsChangingScene() ? Near : Lost;
    // The inventory is there: IsWanted has found it in this frame.
    const bool isOwnerDriving = owner->GetComponent<PlayerInventoryModule>()->inCar();
    if (isOwnerDriving || Distance(Object().Position(), owner->Position()) <= farthest)
        return;
    // 1.5 metres behind, which is within Near, so Follow stops it there at once.
    agent->Warp(owner->Position() - owner->Forward().Flat() * (Near * 0.75f));
    Object().SetEulerAngles({0, owner->EulerAngles().y, 0});
    // Otherwise ShowSpeed would take the jump for a very fast run.
    lastPosition = Object().Position();
}

void Companion::Walk()
{
    isStopped = false;
    isRunning = false;
    SetGait(walkAnimationName, WalkingSpeed);
}

void Companion::Run()
{
    isStopped = false;
    isRunning = true;
    SetGait(runAnimationName, RunningSpeed);
}

void Companion::Stop()
{
    // Stop is called in each frame near the owner. Only the first call may set the time, or the
    // rest would never end.
    if (!isStopped)
        restsUntil = Clock::Time() + ShortestRest;
    isStopped = true;
    isRunning = false;
    SetGait(idleAnimationName, 0);
}

void Companion::SetGait(const std::string& animationName, float speed)
{
    // Playing it again in each frame would keep restarting the animation.
    if (animator && !animator->IsPlaying(animationName))
        animator->Play(animationName);
    if (agent)
        agent->speed = speed;
}

void Companion::ShowSpeed()
{
    const float covered = Distance(Object().Position(), lastPosition);
    lastPosition = Object().Position();
    // 0.05 metres in 0.01 seconds give 5. The cap hides jumps, and a frame of no length is
    // skipped, as it would divide by zero.
    if (animator && Clock::FrameTime() > 0)
        animator->SetFloat("Speed", std::min(covered / Clock::FrameTime(), RunningSpeed));
}

void DescribeCompanion(Engine::Types& types)
{
    types.Add<Companion>("Companion")
        .Base<Engine::NetworkBehaviour>()
        .Field("idleAnimationName", &Companion::idleAnimationName)
        .Field("walkAnimationName", &Companion::walkAnimationName)
        .Field("runAnimationName", &Companion::runAnimationName)
        .Field("runsBeyond", &Companion::runsBeyond)
        .Field("companionText", &Companion::companionText)
        .Field("companionTextCanvas", &Companion::companionTextCanvas)
        .Operation("Walk", &Companion::Walk)
        .Operation("Run", &Companion::Run)
        .Operation("Stop", &Companion::Stop);
}
