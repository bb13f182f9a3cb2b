#pragma once

#include "Game/Base/GameLayers.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"

// Whom the kit's shop and slot machine serve: a body that the player is walking.
inline bool IsPlayerOnFoot(const SceneObject& body)
{
    const auto* controller = body.GetComponent<ThirdPersonController>();
    return body.HasTag(GameTags::Player) && controller && controller->IsActiveAndEnabled();
}
