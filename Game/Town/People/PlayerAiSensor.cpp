/*
 * While its bot is set as an AI and has its hands down, each contact with a player's collider
 * stores that player in currentPlayer, which nothing here clears.
 */
#include "Game/Town/People/PlayerAiSensor.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Base/GameLayers.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/People/PlayerAI.h"

void PlayerAiSensor::OnTriggerStay(Collider& other)
{
    SceneObject& body = other.Object();
    if (!playerAi || playerAi->HasHandsUp || !playerAi->isSetAsAi || !body.HasTag(GameTags::Player))
        return;
    const auto* brain = body.GetComponent<PlayerAI>();
    const auto* inventory = body.GetComponent<PlayerInventoryModule>();
    // A body whose PlayerAI is set as an AI is another bot and is passed over; a player without an
    // inventory counts as on foot.
    if (brain && !brain->isSetAsAi && !(inventory && inventory->inCar()))
        currentPlayer = body;
}

void DescribePlayerAiSensor(Engine::Types& types)
{
    types.Add<PlayerAiSensor>("PlayerAiSensor").Base<Component>().Field("playerAi", &PlayerAiSensor::playerAi);
}
