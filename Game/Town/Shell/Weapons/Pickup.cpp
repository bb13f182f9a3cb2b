/*
 * Draws a thing to the player and hands it over through the subclass's Take. Far away it looks
 * every half second; within 4 metres it moves in every frame, and within 1 metre it is taken,
 * once.
 */
#include "Game/Town/Shell/Weapons/Pickup.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"

namespace {

constexpr float Attraction = 4; // Metres.
constexpr float Reach = 1;      // Metres.
constexpr float FlightPerSecond = 7;

} // namespace

void Pickup::OnUpdate()
{
    if (collected)
        return;
    checkInterval -= Clock::FrameTime();
    if (checkInterval >= 0)
        return;
    checkInterval = 0.5f;
    if (!Player::Instance)
        return;
    // The goal lies a metre above the player's position.
    const Vector3 goal = Player::Instance->Object().Position() + Vector3::Up();
    if (Distance(Object().Position(), goal) >= Attraction)
        return;
    // Renewed in each near frame; if the player gets beyond 4 metres, the half second set above
    // stands again.
    checkInterval = -1; // In every frame from now on.
    if (auto* collider = Object().GetComponent<Collider>())
        collider->SetEnabled(false);
    if (auto* body = Object().GetComponent<RigidBody>()) {
        body->SetKinematic(true);
        body->SetDrawnPose(Engine::Interpolation::None);
    }
    // Covers a share of what is left: at 0.02 seconds a frame, 14 percent.
    Object().SetPosition(Lerp(Object().Position(), goal, Clock::FrameTime() * FlightPerSecond));
    if (Distance(Object().Position(), goal) >= Reach)
        return;
    // Set before Take and the event, so neither can lead to a second taking.
    collected = true;
    Take();
    Object().SetActive(false);
    OnTakeEvent.Raise();
}

void DescribePickup(Engine::Types& types)
{
    types.Add<Pickup>("Pickup").Base<Component>().Field("OnTakeEvent", &Pickup::OnTakeEvent);
}
