/*
 * Blends on each update between the scale kept at the start and its multiple, by how near the
 * player is.
 */
#include "Game/Town/Shell/Proximity/ScaleOnProximity.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"

void ScaleOnProximity::OnUpdate()
{
    if (!Player::Instance || triggerDistance <= 0)
        return;
    // With the defaults, a player 5 metres away gives 0.75, and so a scale of 0.625 times the
    // original.
    const float nearness = 1 - Distance(Object().Position(), Player::Instance->Object().Position()) / triggerDistance;
    Object().SetLocalScale(Engine::Lerp(originalScale, originalScale * targetScale, nearness));
}

void DescribeScaleOnProximity(Engine::Types& types)
{
    types.Add<ScaleOnProximity>("ScaleOnProximity")
        .Base<Component>()
        .Field("triggerDistance", &ScaleOnProximity::triggerDistance)
        .Field("targetScale", &ScaleOnProximity::targetScale);
}
