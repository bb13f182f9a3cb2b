#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

// Registers the service for saved data, and what configurations and saves name of it. After the kernel's types.
void DescribeData(Engine::Types& types);

} // namespace Halvern
