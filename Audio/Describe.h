/*
 * Declares the single entry point for describing audio types to the engine.
 */
#pragma once

namespace Engine {
class Types;
}

namespace Halvern {

void DescribeAudio(Engine::Types& types);

} // namespace Halvern
