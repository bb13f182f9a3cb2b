#pragma once

#include "Engine/Base/Vectors.h"

namespace Engine {

// A component that walks its object by itself, such as a navigation agent. While it does, a body on the object neither
// falls nor turns, and others meet it with its mass and this velocity. It has no contacts with what stands still.
class IObjectMover {
public:
    virtual bool IsMovingObject() const = 0;
    virtual Vector3 Velocity() const = 0; // Metres a second.

protected:
    ~IObjectMover() = default;
};

} // namespace Engine
