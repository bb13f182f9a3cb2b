#pragma once

namespace Engine {
class Types;
}

// Registers everything of the game that scenes name, with its layers.
void DescribeGame(Engine::Types& types);
