#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

// Registers windows, effects, controls and the languages' types. After the kernel's.
void DescribeUI(Engine::Types& types);

} // namespace Halvern
