/*
 * Lets a red diamond look for the player twice a second, fly to him by a tween and credit itself
 * to the wallet on arrival. The flag set at take-off both ends the search and keeps a second
 * flight from starting.
 */
#include "Game/Town/Shell/Weapons/DroppedRubin.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Base/Economy/Wallet.h"
#include "Game/Base/Sounds.h"
#include "Game/Town/Shell/Character/Player.h"

namespace {

constexpr float Attraction = 4; // Metres.
constexpr float CheckSeconds = 0.5f;
constexpr float FlightSeconds = 0.6f;

} // namespace

void DroppedRubin::OnUpdate()
{
    checkInterval -= Clock::FrameTime();
    // The interval starts at 0, so the first frame that takes any time already looks.
    if (collected || checkInterval >= 0)
        return;
    checkInterval = CheckSeconds;
    if (Player::Instance && Distance(Object().Position(), Player::Instance->Object().Position()) < Attraction)
        TakeAnimation();
}

void DroppedRubin::TakeAnimation()
{
    if (collected || !Player::Instance)
        return;
    collected = true;
    if (auto* collider = Object().GetComponent<Collider>())
        collider->SetEnabled(false);
    if (auto* body = Object().GetComponent<RigidBody>())
        body->SetKinematic(true);
    // The goal is fixed at take-off; a player who walks on is not followed.
    const Vector3 goal = Player::Instance->Object().Position();
    // The tween is given a goal in the parent's space, or the world position when there is no
    // parent.
    const SceneObject* parent = Object().Parent();
    Tween::Move(Object(), parent ? parent->ToLocal(goal) : goal, FlightSeconds, {.onCompleted = [this] { Take(); }});
}

void DroppedRubin::Take()
{
    Object().SetActive(false);
    Wallet::AddRedDiamonds(rubinAmount);
    PlaySound("take_diamond");
}

void DroppedRubin::OnDisabled()
{
    // The tween's callback holds this object, so no flight may outlast it.
    Tween::KillAll(Object());
}

void DescribeDroppedRubin(Engine::Types& types)
{
    types.Add<DroppedRubin>("DroppedRubin").Base<Component>().Field("rubinAmount", &DroppedRubin::rubinAmount);
}
