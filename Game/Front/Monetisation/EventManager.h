#pragma once

#include "Core/Services/Interfaces/EventParameters.h"
#include "Game/Base/BonusType.h"

#include <string>

// The game's own analytics events. Nothing is sent without an analytics service.
class EventManager {
public:
    static void SendEvent(const std::string& name, const Halvern::EventParameters& parameters = {});

    // These two count only once the remote values are loaded.

    // With the current mission's number after the win.
    static void SendEventMissionCompleted(int level);
    static void SendEventVideoAdCompleted(BonusType bonusType);
};
