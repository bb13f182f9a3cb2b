#pragma once

#include "Game/Town/Grounds/Streets/StreetPlan.h"

// Roads, markings, and pavements with their collider, as children of the streets' object.
void BuildStreetSurface(const Streets& streets, const StreetPlan& plan);
