#pragma once

#include "Game/Town/Grounds/Buildings/BuildingPlan.h"
#include "Game/Town/Grounds/Buildings/Sheet.h"

// Paints walls and puts doors and windows on them.
namespace Facade {

enum class Side { Front, Back, End, Blind };

// Of the board that carries a sign: its middle above the ground, and its face in front of the wall.
inline constexpr float SignRelief = 0.12f;
float SignHeight(const BuildingPlan& plan);

// The wall's origin is the middle of its foot.
void Dress(Sheet& wall, Side side, const BuildingPlan& plan);
void AddWindow(Sheet& wall, const Rect& area, const BuildingPlan& plan);
// Of the front door of a house, from the middle of the wall.
float DoorPlace(const BuildingPlan& plan);

} // namespace Facade
