#pragma once

#include "Game/Base/Names.h"

// A lamp, a sign or a barrier that a vehicle knocks over where a wall would stop it dead. It stands up again when
// nobody is near. Its trigger feels the vehicle before the blow; its solid collider has no body while it stands.
class KnockablePost final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;

    float mass = 30;       // Kilograms, once it falls.
    float leastSpeed = 15; // Kilometres an hour, for a vehicle of one ton: the heavier, the slower it may be.

private:
    Routine StandUpUnseen(Vector3 position, Quaternion rotation);
};
