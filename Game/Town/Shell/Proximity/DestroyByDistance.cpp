/*
 * Compares the distance to the player on a repeating timer and removes the object when it exceeds
 * the limit. At exactly the limit the object stays.
 */
#include "Game/Town/Shell/Proximity/DestroyByDistance.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"

void DestroyByDistance::Check()
{
    if (Player::Instance && Distance(Object().Position(), Player::Instance->Object().Position()) > distance)
        Destroy(&Object());
}

void DescribeDestroyByDistance(Engine::Types& types)
{
    types.Add<DestroyByDistance>("DestroyByDistance")
        .Base<Component>()
        .Field("distance", &DestroyByDistance::distance)
        .Field("interval", &DestroyByDistance::interval);
}
