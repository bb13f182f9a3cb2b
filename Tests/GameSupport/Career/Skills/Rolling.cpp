/*
 * Heads for a point 5 metres short of one end of the site's box, then swaps ends.
 */
#include "Career/Skills/Rolling.h"

#include "Engine/Physics/Colliders/BoxCollider.h"

void Rolling::Work(Vector3)
{
    constexpr float roomToTurn = 5; // Metres.
    const float reach = Site().GetComponent<BoxCollider>()->Size().z / 2 - roomToTurn;
    if (pilot.GoTo(Site().ToWorld({0, 0, end * reach}), 3))
        end = -end;
}
