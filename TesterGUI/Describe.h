#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

void DescribeTesterGUI(Engine::Types& types);

} // namespace Halvern
