#pragma once

namespace Engine {
class Types;
}

// Registers everything of the game that scenes name, with its layers.
void DescribeGame(Engine::Types& types);

// Statics that outlive a world: each new game begins with them as they were at the start of the program.
void ResetGame();
