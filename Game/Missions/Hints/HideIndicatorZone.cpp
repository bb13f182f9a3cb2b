/*
 * Keeps one flag for each world that tells whether the player is in a hiding zone. Physics steps
 * clear it and trigger callbacks set it again, so it falls without an exit callback.
 */
#include "Game/Missions/Hints/HideIndicatorZone.h"

#include "Engine/Objects/World.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"

namespace {

struct Statics {
    bool isInHideZone = false;
};

} // namespace

bool& HideIndicatorZone::IsInHideZone()
{
    return World::Current().Room<Statics>().isInHideZone;
}

void HideIndicatorZone::OnTriggerStay(Collider& other)
{
    if (IsActiveAndEnabled() && triggerLayer.Has(other.Layer()) && Player::IsPlayer(other.Object()))
        IsInHideZone() = true;
}

void DescribeHideIndicatorZone(Engine::Types& types)
{
    types.Add<HideIndicatorZone>("HideIndicatorZone")
        .Base<Component>()
        .Field("triggerLayer", &HideIndicatorZone::triggerLayer);
}
