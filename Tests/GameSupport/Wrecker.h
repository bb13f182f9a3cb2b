#pragma once

#include "DrivingKeys.h"

#include <functional>
#include <vector>

class BulldozerAreaController;
class DemolitionBuilding;

// Knocks a building or a wood down by the keys alone, as a player would: he heads for the handiest piece that stands on
// the ground, and backs off when he gets nowhere. The player must sit in the machine.
class Wrecker {
public:
    Wrecker(SceneObject& machine, DemolitionBuilding& building);
    Wrecker(SceneObject& machine, BulldozerAreaController& area);
    Wrecker(const Wrecker&) = delete;
    Wrecker& operator=(const Wrecker&) = delete;
    ~Wrecker() { DrivingKeys::Hold(0, 0); }

    // One of the two before each frame.
    DrivingKeys::Steering Next();
    void Steer() { DrivingKeys::Hold(Next()); }

private:
    SceneObject* Handiest(const std::vector<SceneObject*>& pieces) const;

    Ref<SceneObject> machine;
    std::function<std::vector<SceneObject*>()> standing;
    std::function<float()> workDone; // Grows with every bite.
    Ref<SceneObject> piece;
    Ref<SceneObject> givenUp;
    float done = 0;
    double progressTime = Clock::Time();
    double reverseUntil = 0;
};
