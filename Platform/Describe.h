/*
 * Declares the single call that describes the Platform module's types.
 */
#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

void DescribePlatform(Engine::Types& types);

} // namespace Halvern
