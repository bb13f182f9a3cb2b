#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

// Registers the service for files that are downloaded while the game runs. After the kernel's types.
void DescribeAssets(Engine::Types& types);

} // namespace Halvern
