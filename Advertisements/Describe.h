/*
 * Declares the single entry point that registers the module's types.
 */
#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

void DescribeAdvertisements(Engine::Types& types);

} // namespace Halvern
