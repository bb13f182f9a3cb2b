#pragma once

#include "DrivingKeys.h"

class DemolitionBuilding;

// Knocks a building down by the keys alone, as a player would: he heads for the handiest block that stands on the
// ground, and backs off when he gets nowhere. The player must sit in the machine.
class Wrecker {
public:
    Wrecker(SceneObject& machine, DemolitionBuilding& building);
    Wrecker(const Wrecker&) = delete;
    Wrecker& operator=(const Wrecker&) = delete;
    ~Wrecker() { DrivingKeys::Hold(0, 0); }

    // Before each frame.
    void Steer();

private:
    SceneObject* ChooseBlock() const;

    Ref<SceneObject> machine;
    Ref<DemolitionBuilding> building;
    Ref<SceneObject> block;
    float progress = 0;
    double progressTime = 0;
    double reverseUntil = 0;
};
