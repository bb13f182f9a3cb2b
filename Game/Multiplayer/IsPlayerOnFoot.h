#pragma once

#include "Game/Shell/Character/ThirdPersonController.h"
#include "Game/Shell/GameLayers.h"

// Whom the kit's shop and slot machine serve: a body that the player is walking.
inline bool IsPlayerOnFoot(const SceneObject& body)
{
    const auto* controller = body.GetComponent<ThirdPersonController>();
    return body.HasTag(GameTags::Player) && controller && controller->IsActiveAndEnabled();
}
