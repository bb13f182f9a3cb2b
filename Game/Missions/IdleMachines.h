#pragma once

#include "Game/Base/Names.h"

// All within so many metres of a plot go home, or their pads would lie in the way of the job there. Trucks stay: they
// are what it needs.
void SendIdleMachinesHome(Vector3 plot, float radius);
