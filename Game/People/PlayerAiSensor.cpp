/*
 * Notes in currentPlayer a body tagged as player that stays in the trigger and is not itself set
 * as AI. This happens only while the sensor's own character is set as AI and has no hands up.
 */
#include "Game/People/PlayerAiSensor.h"

#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Types/Types.h"
#include "Game/Multiplayer/Bag/PlayerInventoryModule.h"
#include "Game/People/PlayerAI.h"
#include "Game/Shell/GameLayers.h"

void PlayerAiSensor::OnTriggerStay(Collider& other)
{
    SceneObject& body = other.Object();
    if (!playerAi || playerAi->HasHandsUp || !playerAi->isSetAsAi || !body.HasTag(GameTags::Player))
        return;
    const auto* brain = body.GetComponent<PlayerAI>();
    const auto* inventory = body.GetComponent<PlayerInventoryModule>();
    // A body without PlayerAI is passed over, but one without an inventory counts as being outside
    // a car.
    if (brain && !brain->isSetAsAi && !(inventory && inventory->inCar))
        currentPlayer = body;
}

void DescribePlayerAiSensor(Engine::Types& types)
{
    types.Add<PlayerAiSensor>("PlayerAiSensor").Base<Component>().Field("playerAi", &PlayerAiSensor::playerAi);
}
