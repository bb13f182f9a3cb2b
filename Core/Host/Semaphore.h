#pragma once

#include "Engine/Base/Event.h"

namespace Halvern {

// Counts those who hold something up. Main thread only: it makes nobody wait.
class Semaphore {
public:
    int Value() const { return value; }
    bool IsLocked() const { return value != 0; }
    bool IsUnlocked() const { return value == 0; }

    void Raise();
    // One more than were raised is reported as a programming error, and the count stays 0.
    void Release();

    Engine::Event<> Locked;
    Engine::Event<> Unlocked;

private:
    int value = 0;
};

} // namespace Halvern
