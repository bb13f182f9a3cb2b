/*
 * Fits the shared wearing down to trees: the trunk is held, a bare trunk falls at once, and freed
 * parts are made light and shrink.
 */
#include "Game/Missions/Ground/BulldozerTreaDemolition.h"

#include "Engine/Animation/Tweens/Tween.h"
#include "Engine/Physics/RigidBody.h"
#include "Engine/Types/Types.h"

namespace {

constexpr float LooseMass = 30;
constexpr float WitheredScale = 0.7f;
constexpr float WitheringSeconds = 3;

} // namespace

void BulldozerTreaDemolition::Configure(float time)
{
    BulldozerObject::Configure(time);
    if (auto* body = Object().GetComponent<RigidBody>()) {
        body->SetKinematic(true);
        body->SetDamping(PartDamping);
        body->SetAngularDamping(PartDamping);
    }
}

// A bare trunk looks like done, and would be left standing.
void BulldozerTreaDemolition::HitByBulldozer(SceneObject& other, float dps)
{
    BulldozerObject::HitByBulldozer(other, dps);
    if (Object().ChildCount() == 0)
        BulldozerObject::HitByBulldozer(other, bulldozerTime);
}

void BulldozerTreaDemolition::EnableRigidbodyDynamics(RigidBody& body)
{
    BulldozerObject::EnableRigidbodyDynamics(body);
    body.SetMass(LooseMass);
    // Shrinking takes 3 of the 11 seconds before the part is destroyed.
    Tween::Scale(body.Object(), body.Object().LocalScale() * WitheredScale, WitheringSeconds);
}

void DescribeBulldozerTreaDemolition(Engine::Types& types)
{
    types.Add<BulldozerTreaDemolition>("BulldozerTreaDemolition").Base<BulldozerObject>();
}
