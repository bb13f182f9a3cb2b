#include "Game/Missions/MissionController.h"

#include "Engine/Store/Preferences.h"

namespace {
constexpr const char* AttemptsKey = "player_missions_attempts";
}

int MissionController::PlayerMissionsAttempts()
{
    return Engine::Preferences::GetInt(AttemptsKey);
}

void MissionController::SetPlayerMissionsAttempts(int value)
{
    Engine::Preferences::SetInt(AttemptsKey, value);
}
