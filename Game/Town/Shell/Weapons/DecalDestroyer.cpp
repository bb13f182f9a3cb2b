/*
 * Frees a rocket from its parent. This is checked on each update, so a parent given after the
 * start is dropped too.
 */
#include "Game/Town/Shell/Weapons/DecalDestroyer.h"

#include "Engine/Types/Types.h"

void DecalDestroyer::OnUpdate()
{
    if (isRocket && Object().Parent())
        Object().SetParent(nullptr);
}

void DescribeDecalDestroyer(Engine::Types& types)
{
    types.Add<DecalDestroyer>("DecalDestroyer")
        .Base<Component>()
        .Field("lifeTime", &DecalDestroyer::lifeTime)
        .Field("isRocket", &DecalDestroyer::isRocket);
}
