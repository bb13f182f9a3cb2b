#pragma once

#include "Engine/Objects/SceneObject.h"
#include "Game/Base/Names.h"

// Turns a standing body a share of the way (0 to 1) towards a direction, upright all the while.
inline void TurnTowards(SceneObject& body, Vector3 direction, float share)
{
    const Vector3 forward = Lerp(body.Forward(), direction, share).Flat();
    if (forward.Normalized() != Vector3::Zero())
        body.SetRotation(Quaternion::LookRotation(forward));
}
