#pragma once

#include "Game/Base/Names.h"

class DemolitionVehicleController;

// What became of a blow.
enum class Blow {
    Missed, // It is loose already, or its job has not begun.
    Worn,
    WornBuilding,
    Pushed, // Unlike the others, it lets the triggers of the machine go on hitting at once.
};

// A component that the tool of a machine wears down when it meets its object, or one below it.
class ITakesBlows {
public:
    virtual ~ITakesBlows() = default;
    virtual Blow TakeBlow(DemolitionVehicleController& tool, SceneObject& met, float damage) = 0;
};
