#pragma once

#include "Engine/Physics/Bullet.h"

#include <memory>

namespace Engine {

// What a collider looks like to the library, for one scale.
struct ColliderShape {
    std::unique_ptr<btCollisionShape> shape; // None without any extent.
    Vector3 center;                          // Metres from the object, along its axes.
    Vector3 scale;
    bool isConvex = false; // Was asked to be so.
};

} // namespace Engine
