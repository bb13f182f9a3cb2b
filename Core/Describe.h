#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

// Registers everything of the kernel that configuration, saves and other modules may name. After the engine's types.
void DescribeCore(Engine::Types& types);

} // namespace Halvern
