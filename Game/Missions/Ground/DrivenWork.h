#pragma once

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Physics/RigidBody.h"
#include "Game/Base/Names.h"

#include <optional>

// Measures the way that a machine drives over a site.
class Odometer {
public:
    // Metres since it was told last. A jump is no driving.
    float AdvanceTo(Vector3 position)
    {
        constexpr float jump = 3;
        const float metres = (position - lastPosition.value_or(position)).Length();
        lastPosition = position;
        return metres < jump ? metres : 0;
    }

private:
    std::optional<Vector3> lastPosition;
};

// From 0 to 1; a job without a target is done.
inline float ShareDriven(float distance, float target)
{
    return target > 0 ? Clamp01(distance / target) : 1;
}

// What a driven metre counts at an upgrade level: from 1 at level 0 to 7 at level 200.
inline float EffectivenessAt(float level)
{
    return 1 + 6 * Clamp01(level / 200);
}

// On the object of the collider's body. None for a collider of another layer, and for a machine that stands parked.
template<class Marker>
Marker* MachineOf(const Collider& collider, LayerMask layers)
{
    const RigidBody* body = collider.Body();
    return body && !body->IsKinematic() && layers.Has(collider.Layer()) ? body->Object().GetComponent<Marker>()
                                                                        : nullptr;
}
