/*
 * Draws one child index at each enabling and switches the other children off; the same child may
 * come up twice running.
 */
#include "Game/Town/Shell/Chance/RandomChildActivator.h"

#include "Engine/Types/Types.h"

void RandomChildActivator::OnEnabled()
{
    const int chosen = Random::Range(0, Object().ChildCount());
    for (int i = 0; i < Object().ChildCount(); i++)
        Object().Child(i).SetActive(i == chosen);
}

void DescribeRandomChildActivator(Engine::Types& types)
{
    types.Add<RandomChildActivator>("RandomChildActivator").Base<Component>();
}
