/*
 * Registers PersistObject as a component under its own name.
 */
#include "Game/Town/Shell/World/PersistObject.h"

#include "Engine/Types/Types.h"

void DescribePersistObject(Engine::Types& types)
{
    types.Add<PersistObject>("PersistObject").Base<Component>();
}
