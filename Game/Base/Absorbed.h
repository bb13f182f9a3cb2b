#pragma once

#include "Game/Base/Names.h"

// Raised by what the player should not be interrupted in: a wall that falls, a race that starts. Whoever shows
// advertisements by himself waits for a while.
Event<>& OnPlayerAbsorbedEvent();
