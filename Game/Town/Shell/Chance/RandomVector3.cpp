/*
 * Draws a point in the box between two corners.
 */
#include "Game/Town/Shell/Chance/RandomVector3.h"

#include "Engine/Types/Types.h"

Vector3 RandomVector3::Random() const
{
    // Before "::" the name Random cannot mean this method, as functions are passed over in that
    // lookup.
    return {Random::Range(minRange.x, maxRange.x), Random::Range(minRange.y, maxRange.y),
        Random::Range(minRange.z, maxRange.z)};
}

void DescribeRandomVector3(Engine::Types& types)
{
    types.Add<RandomVector3>("RandomVector3")
        .Field("minRange", &RandomVector3::minRange)
        .Field("maxRange", &RandomVector3::maxRange);
}
