#pragma once

#include "Game/Base/Names.h"

#include <limits>
#include <string>

// What the town knows of the missions of its world.
class IMissions {
public:
    static inline Ref<IMissions> Ins; // None in a world without missions.

    // Story missions that the player has behind him. Where none holds anything back, as in a later world, more than
    // there can be.
    static int Behind()
    {
        return Ins && !Ins->IsLaterWorld() ? Ins->CurrentMission() : std::numeric_limits<int>::max();
    }

    virtual ~IMissions() = default;
    virtual int CurrentMission() const = 0;
    // A mission is live and not won yet.
    virtual bool IsMissionInitialized() const = 0;
    virtual bool IsLaterWorld() const = 0;
    // Tells the missions of one world from those of another.
    virtual const std::string& WorldOfMissions() const = 0;
};
