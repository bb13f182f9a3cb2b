#pragma once

// The missions of the player.
class MissionController {
public:
    // Stored: how often the player has tried a mission.
    static int PlayerMissionsAttempts();
    static void SetPlayerMissionsAttempts(int value);
};
