#pragma once

#include "Game/Base/Names.h"

#include <optional>

enum class Traffic { Bars, DrivesOn };

// Whether somebody who leaves the vehicle gets there on foot. Loose things and people give way, and the vehicle itself
// does not count.
bool CanWalk(const SceneObject& vehicle, Vector3 from, Vector3 to, Traffic traffic = Traffic::Bars);

// The step from there to a free side: so many metres to the right (below 0 to the left), or else to the other side,
// behind, ahead. None where all are barred.
std::optional<Vector3> StepBeside(const SceneObject& vehicle, Vector3 from, float aside, float along);
