/*
 * Counts a character's value down by one point per interval until it is zero.
 */
#include "Game/Town/Shell/Character/PlayerNutritionModule.h"

#include "Engine/Types/Types.h"

void PlayerNutritionModule::OnUpdate()
{
    if (value <= 0)
        return;
    // It starts at zero, so the first update already takes a point.
    timeLeft -= Clock::FrameTime();
    if (timeLeft > 0)
        return;
    timeLeft = intervalInSeconds;
    value--;
}

void DescribePlayerNutritionModule(Engine::Types& types)
{
    types.Add<PlayerNutritionModule>("PlayerNutritionModule")
        .Base<Component>()
        .Field("value", &PlayerNutritionModule::value)
        .Field("intervalInSeconds", &PlayerNutritionModule::intervalInSeconds);
}
