#pragma once

// The countdown to a forced break for advertisements. Only an advertisement service would start it.
class GameplayInterstitials {
public:
    // Puts the break off: for whatever the player should not be interrupted in.
    static void ResetInterval() { }
};
