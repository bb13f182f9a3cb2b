#pragma once

#include "Engine/Names.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Shell/Character/Player.h"
#include "Game/Town/Shell/Controls/GameInput.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <string_view>

// A test world that knows the types of every module and has folders of its own for the player's files. The framework's
// services start when something first asks Core for one, or when the test says so.
class GameWorld : public TestWorld {
public:
    GameWorld();
    // With this scene loaded.
    explicit GameWorld(std::string_view scene);
    ~GameWorld();

    // As the game's configuration lists them; frames pass until all of them run. Throws when they do not.
    void StartServices();
    // As the program does: the scene first, then the services.
    void Launch(std::string_view scene = "Game");

    // A file written below folders.content hides the game's own of that name.
    TestFolders folders;
};
