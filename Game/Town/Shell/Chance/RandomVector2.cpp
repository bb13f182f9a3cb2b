/*
 * Draws x and y independently, so the results spread over the rectangle between minRange and
 * maxRange.
 */
#include "Game/Town/Shell/Chance/RandomVector2.h"

#include "Engine/Types/Types.h"

Vector2 RandomVector2::Range() const
{
    return {Random::Range(minRange.x, maxRange.x), Random::Range(minRange.y, maxRange.y)};
}

void DescribeRandomVector2(Engine::Types& types)
{
    types.Add<RandomVector2>("RandomVector2")
        .Field("minRange", &RandomVector2::minRange)
        .Field("maxRange", &RandomVector2::maxRange);
}
