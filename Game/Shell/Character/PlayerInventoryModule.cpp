#include "Game/Shell/Character/PlayerInventoryModule.h"

#include "Engine/Types/Types.h"

void DescribePlayerInventoryModule(Engine::Types& types)
{
    types.Add<PlayerInventoryModule>("PlayerInventoryModule").Base<Component>();
}
