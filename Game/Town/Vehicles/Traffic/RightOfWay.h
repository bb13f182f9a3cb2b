#pragma once

#include "Game/Base/Names.h"

#include <vector>

// Who may drive into a junction: first come, first served, and side by side where the ways do not meet. Nobody waits
// for one who came later, so no ring of cars can wait for each other.
class RightOfWay {
public:
    static RightOfWay& Current();

    // The way: points close together, of what the car has yet to cross. It keeps its turn when it claims again, until
    // it is released or gone.
    void Claim(const Component& car, Vector3 entry, std::vector<Vector3> way);
    void Release(const Component& car);
    bool MayGo(const Component& car) const;

private:
    struct Turn {
        Ref<const Component> car;
        Vector3 entry;
        std::vector<Vector3> way;
    };

    std::vector<Turn> claims; // The earliest first.
};
