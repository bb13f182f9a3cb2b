#pragma once

#include "Engine/Names.h"
#include "Engine/Types/Types.h"
#include "Game/Describe.h"
#include "Game/Shell/Character/Player.h"
#include "Game/Shell/Controls/GameInput.h"
#include "TestSupport/TestWorld.h"

#include <string_view>

// A test world that knows the game's types and begins with its statics as at the start of the program.
class GameWorld : public TestWorld {
public:
    GameWorld()
    {
        DescribeGame(Engine::Types::Registry());
        ResetGame();
    }
    explicit GameWorld(std::string_view scene)
        : GameWorld()
    {
        Engine::Scenes::Load(scene);
    }
};
