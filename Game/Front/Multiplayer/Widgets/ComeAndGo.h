#pragma once

#include "Game/Base/Names.h"

#include <string>

// The life of a notice: its animator plays the first state, and after the seconds the other; a second later it is
// destroyed.
Routine ComeAndGo(Ref<SceneObject> notice, std::string stateIn, float seconds, std::string stateOut);
