#pragma once

#include "Career/Hands.h"

// Reads the windows that come between the player and the game, and answers each as one does who wants to play on.
class Reader {
public:
    // He picks the free character on this key.
    Reader(Hands& hands, Key character)
        : hands(hands)
        , character(character)
    {
    }

    // These two for one frame. False when no advertisement covers the game, or no window wants anything of him.
    bool CloseAdvertisement();
    bool Attend();

private:
    void Answer();

    Hands& hands;
    Key character;
    double lastFree = 0; // Real time.
};
