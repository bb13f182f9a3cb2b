#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Who may drive into a junction, or on the oncoming lane past an obstacle: first come, first served, and side by side
// where the ways do not meet. Nobody waits for one who came later, so no ring of cars can wait for each other.
class RightOfWay {
public:
    static RightOfWay& Current();

    // The way: points close together, of what the car has yet to cross. It keeps its turn when it claims again, until
    // it is released or gone.
    void Claim(const Component& car, Vector3 entry, std::vector<Vector3> way);
    void Release(const Component& car);
    bool MayGo(const Component& car) const;
    // It has begun to pass an obstacle and can no longer wait, so it comes before all others.
    void GoFirst(const Component& car);
    // Whether somebody wants to come the other way here.
    bool IsOncoming(const Component& car, Vector3 place, Vector3 direction) const;

private:
    struct Turn {
        Ref<const Component> car;
        Vector3 entry;
        std::vector<Vector3> way;
    };

    std::vector<Turn> claims; // The earliest first.
};
