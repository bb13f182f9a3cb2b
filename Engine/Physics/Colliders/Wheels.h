#pragma once

#include "Engine/Base/Event.h"

#include <span>
#include <vector>

namespace Engine {

class Actor;
class Surroundings;
class WheelCollider;

// Turns the wheels of all cars before each physics step: springs, torques, brakes and the grip of the tyres.
class Wheels {
public:
    Wheels();

    std::vector<WheelCollider*> all; // Those of one car stand together.

private:
    static bool HasGroundMoved(const Surroundings& surroundings, const WheelCollider& wheel);
    static void Turn(Actor& car, std::span<WheelCollider*> wheels);

    Subscriptions subscriptions;
};

} // namespace Engine
