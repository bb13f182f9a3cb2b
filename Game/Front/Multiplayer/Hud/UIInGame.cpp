/*
 * Registers the content reference by name and adds no behaviour.
 */
#include "Game/Front/Multiplayer/Hud/UIInGame.h"

#include "Engine/Types/Types.h"

void DescribeUIInGame(Engine::Types& types)
{
    types.Add<UIInGame>("UIInGame").Base<Component>().Field("_content", &UIInGame::_content);
}
