/*
 * Sets two timers at the start, one to remove the object and one to switch off its collider.
 */
#include "Game/Town/Shell/Props/DestroyObjects.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"

void DestroyObjects::OnStart()
{
    Destroy(&Object(), destroyTime);
    // With the defaults the collider goes at 8 seconds and the object at 10, which leaves 2 for
    // sinking.
    CallLater(&DestroyObjects::DisableCollider, disableColliderTime);
}

void DestroyObjects::DisableCollider()
{
    if (auto* collider = Object().GetComponent<Collider>())
        collider->SetEnabled(false);
}

void DescribeDestroyObjects(Engine::Types& types)
{
    types.Add<DestroyObjects>("DestroyObjects")
        .Base<Component>()
        .Field("destroyTime", &DestroyObjects::destroyTime)
        .Field("disableColliderTime", &DestroyObjects::disableColliderTime);
}
