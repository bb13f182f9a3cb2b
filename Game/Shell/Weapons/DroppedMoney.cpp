#include "Game/Shell/Weapons/DroppedMoney.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"
#include "Game/Economy/Wallet.h"
#include "Game/Shell/Character/Player.h"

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
    const Vector3 goal = Player::Instance->Object().Position() + Vector3::Up();
    if (Distance(Object().Position(), goal) >= Attraction)
        return;
    checkInterval = -1; // In every frame from now on.
    if (auto* collider = Object().GetComponent<Collider>())
        collider->SetEnabled(false);
    if (auto* body = Object().GetComponent<RigidBody>()) {
        body->SetKinematic(true);
        body->SetDrawnPose(Engine::Interpolation::None);
    }
    Object().SetPosition(Lerp(Object().Position(), goal, Clock::FrameTime() * FlightPerSecond));
    if (Distance(Object().Position(), goal) >= Reach)
        return;
    collected = true;
    Take();
    OnTakeEvent.Raise();
    Object().SetActive(false);
}

void DroppedMoney::OnStart()
{
    moneyAmount = RoundToInt(static_cast<float>(moneyAmount) * Player::EarningsMultiplier());
}

void DroppedMoney::Take()
{
    Wallet::AddMoney(moneyAmount);
}

void DroppedRubin::Take()
{
    Wallet::AddRedDiamonds(rubinAmount);
}

void DescribeDroppedMoney(Engine::Types& types)
{
    types.Add<Pickup>("Pickup").Base<Component>().Field("OnTakeEvent", &Pickup::OnTakeEvent);
    types.Add<DroppedMoney>("DroppedMoney").Base<Pickup>().Field("moneyAmount", &DroppedMoney::moneyAmount);
    types.Add<DroppedRubin>("DroppedRubin").Base<Pickup>().Field("rubinAmount", &DroppedRubin::rubinAmount);
}
