#pragma once

namespace Engine {
class Types;
}

// Calls `void DescribeName(Engine::Types& types)` of the namespace that it stands in. It declares the function too, so
// that a folder's list takes one line for a type and includes no type's header.
#define DESCRIBE(Name)                                                                                                 \
    void Describe##Name(Engine::Types&);                                                                               \
    Describe##Name(types)
