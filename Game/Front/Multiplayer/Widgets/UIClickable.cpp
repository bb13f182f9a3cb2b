/*
 * Registers UIClickable by name as a kind of Component.
 */
#include "Game/Front/Multiplayer/Widgets/UIClickable.h"

#include "Engine/Types/Types.h"

void DescribeUIClickable(Engine::Types& types)
{
    types.Add<UIClickable>("UIClickable").Base<Component>();
}
