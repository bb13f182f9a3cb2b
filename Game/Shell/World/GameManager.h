#pragma once

#include "Game/Names.h"

// The run of a game: its flags, and beginning the level again. One in the game scene.
class GameManager final : public Component {
public:
    static inline Ref<GameManager> Ins;
    static bool& IsGamePaused();
    static bool& IsGameEnded();
    static bool& DisableTutorials();

    // Brings the world back after a moment. Counts an attempt when the player has tried a mission before.
    void ReloadLevel();
    // The same after some seconds of real time.
    void ReloadLevelDelay(float delay);

    void OnWake() override;

    bool showGameplayWindowOnFirstShow = false;

private:
    Routine Reload();
    Routine ReloadAfter(float delay);
};
