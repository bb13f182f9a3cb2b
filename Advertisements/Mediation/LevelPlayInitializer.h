#pragma once

#include "Engine/Base/Task.h"

namespace Halvern::Advertisements::LevelPlay {

// Starts the mediation's library once, when two gates have opened: the user's consent is known, and so is the
// identifier of the attribution service, which names the user. Then each impression that brings money is told to the
// advertisements service. A start that fails is tried again with the next advertisement that is asked for.
class LevelPlayInitializer {
public:
    // Done once the library runs.
    static Engine::Task<> EnsureIronSourceIsInitialized();
    static bool IsInitialized();
};

} // namespace Halvern::Advertisements::LevelPlay
