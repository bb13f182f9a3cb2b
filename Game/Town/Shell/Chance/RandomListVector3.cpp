/*
 * Picks one range and lets it draw the vector. RandomVec2 takes the same way and drops z, so it
 * too gives zero without ranges.
 */
#include "Game/Town/Shell/Chance/RandomListVector3.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Extensions/VectorExtensionMethods.h"

Vector3 RandomListVector3::Random() const
{
    return CanUse() ? Random::Pick(randoms).Random() : Vector3();
}

Vector2 RandomListVector3::RandomVec2() const
{
    return VectorExtensionMethods::xy(Random());
}

void DescribeRandomListVector3(Engine::Types& types)
{
    types.Add<RandomListVector3>("RandomListVector3").Field("randoms", &RandomListVector3::randoms);
}
