#pragma once

namespace Engine {

class Types;

// Registers everything of the engine that files, messages and other modules may name. Each room has a function of its
// own, in the folder's Describe.cpp.
void DescribeEngine(Types& types);

} // namespace Engine
