#pragma once

#include "Game/Monetisation/BonusType.h"

// The game's own analytics events. They count only once the remote values are loaded; the game has no analytics
// service, so they go to the log.
class EventManager {
public:
    // With the current mission's number after the win.
    static void SendEventMissionCompleted(int level);
    static void SendEventVideoAdCompleted(BonusType bonusType);
};
