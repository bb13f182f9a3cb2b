/*
 * Draws a vector from a randomly picked range of the list, or a default one when CanUse refuses.
 */
#include "Game/Shell/Chance/RandomListVector3.h"

#include "Engine/Types/Types.h"

Vector3 RandomListVector3::Random() const
{
    return CanUse() ? Random::Pick(randoms).Random() : Vector3();
}

void DescribeRandomListVector3(Engine::Types& types)
{
    types.Add<RandomListVector3>("RandomListVector3").Field("randoms", &RandomListVector3::randoms);
}
