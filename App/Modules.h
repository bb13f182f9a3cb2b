#pragma once

namespace Engine {
class Types;
}

// Registers the types of every module, in the order in which the modules may use each other.
void DescribeModules(Engine::Types& types);
