#pragma once

#include "Game/Base/Names.h"

enum class Trucks { Stay, GoToo };

// All within so many metres of a plot go home, or they and their pads would be in the way of the job there. Trucks stay
// where they are what it needs.
void SendIdleMachinesHome(Vector3 plot, float radius, Trucks trucks = Trucks::Stay);
