/*
 * Registers the prompt's container and its label by name; it neither shows nor fills them itself.
 */
#include "Game/Front/Multiplayer/Hud/UIInteraction.h"

#include "Engine/Types/Types.h"

void DescribeUIInteraction(Engine::Types& types)
{
    types.Add<UIInteraction>("UIInteraction")
        .Base<Component>()
        .Field("_content", &UIInteraction::_content)
        .Field("_interactionText", &UIInteraction::_interactionText);
}
