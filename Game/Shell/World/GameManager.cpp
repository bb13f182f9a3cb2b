/*
 * Holds the flags of a running game and reloads its level. The flags live in the current world's
 * storage and are handed out as references, so callers read and write them directly. Waking resets
 * pause, end and time scale; a reload, delayed or not, passes through ReloadLevel, which counts
 * the attempt and starts the routine that loads.
 */
#include "Game/Shell/World/GameManager.h"

#include "Engine/Objects/Scene.h"
#include "Engine/Objects/World.h"
#include "Engine/Store/Preferences.h"
#include "Engine/Types/Types.h"
#include "Game/Missions/MissionController.h"
#include "Game/Shell/World/SceneLoader.h"

#include <string>

namespace {

struct Statics {
    bool isGamePaused = false;
    bool isGameEnded = false;
    bool disableTutorials = false;
};

Statics& TheStatics()
{
    return World::Current().Room<Statics>();
}

} // namespace

bool& GameManager::IsGamePaused()
{
    return TheStatics().isGamePaused;
}

bool& GameManager::IsGameEnded()
{
    return TheStatics().isGameEnded;
}

bool& GameManager::DisableTutorials()
{
    return TheStatics().disableTutorials;
}

void GameManager::OnWake()
{
    Ins = this;
    // A time scale left over from before, such as that of a pause, would otherwise carry on into
    // this run.
    Clock::SetTimeScale(1);
    IsGamePaused() = false;
    IsGameEnded() = false;
    constexpr int storedTrue = 5;
    for (const char* key : {"Weapon Fists", "Weapon Assault Rifles", "Pistol"})
        Preferences::SetInt(key, storedTrue);
}

void GameManager::ReloadLevel()
{
    // Zero attempts stay zero, while 1 becomes 2.
    if (const int attempts = MissionController::PlayerMissionsAttempts(); attempts >= 1)
        MissionController::SetPlayerMissionsAttempts(attempts + 1);
    StartRoutine(Reload());
}

void GameManager::ReloadLevelDelay(float delay)
{
    StartRoutine(ReloadAfter(delay));
}

Routine GameManager::ReloadAfter(float delay)
{
    // Real time passes even when the time scale is 0, so a delayed reload also comes while the
    // game stands still.
    co_await RealSeconds(delay);
    ReloadLevel();
}

Routine GameManager::Reload()
{
    co_await NextFrame();
    co_await Seconds(0.1);
    co_await Seconds(0.5);
    // The scene loader has precedence; without one the active scene is loaded again by its name.
    if (SceneLoader::Ins) {
        SceneLoader::Ins->ReloadLevel();
    } else {
        const std::string level = Scenes::Active().Name(); // The scene dies while it is replaced.
        Scenes::LoadOverFrames(level);
    }
}

void DescribeGameManager(Engine::Types& types)
{
    types.Add<GameManager>("GameManager")
        .Base<Component>()
        .Field("showGameplayWindowOnFirstShow", &GameManager::showGameplayWindowOnFirstShow)
        .Operation("ReloadLevel", &GameManager::ReloadLevel)
        .Operation("ReloadLevelDelay", &GameManager::ReloadLevelDelay);
}
