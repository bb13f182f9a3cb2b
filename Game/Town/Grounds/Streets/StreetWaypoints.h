#pragma once

#include "Game/Town/Grounds/Streets/StreetPlan.h"

// Below the children "Lanes" and "Footpaths" of the streets' object.
void BuildLanes(const Streets& streets, const StreetPlan& plan);
void BuildFootpaths(const Streets& streets, const StreetPlan& plan);
