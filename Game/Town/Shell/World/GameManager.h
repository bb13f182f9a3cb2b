#pragma once

#include "Engine/Base/Hold.h"
#include "Game/Base/Names.h"

namespace Halvern::UI {
class IWindow;
}

// The run of a game: its flags, its first windows, and beginning the level again. One in the game scene.
class GameManager final : public Component {
public:
    static inline Ref<GameManager> Ins;
    // Machines stand still while anybody holds it.
    static Engine::Holdable& Pause();
    static bool IsGamePaused() { return Pause().IsHeld(); }
    static bool& IsGameEnded();
    static bool& DisableTutorials();

    // Both are one stored number, read in opposite ways: a title uses the first, or has a character choice and uses the
    // second.
    static bool IsFirstShow();
    static void SetIsFirstShow(bool value);
    static bool IsCharacterChoiceDue();

    // The loading cover has gone, and a character is chosen.
    static bool HasPlayBegun();
    // The main menu; in a title without one, the gameplay window.
    static void ShowHub();
    // Opens the main menu.
    static void PauseGameButton();
    // Brings the world back after a moment. Counts an attempt when the player has tried a mission before.
    void ReloadLevel();
    // The player has come to harm: he loses the live mission, or without one the level begins again. That counts and
    // pays nothing.
    void LoseOrBeginAgain();
    // As ReloadLevel, after some seconds of real time.
    void ReloadLevelDelay(float delay);

    void OnWake() override;
    void OnStart() override;

    bool showGameplayWindowOnFirstShow = false;

private:
    Routine BeginWithWindows();
    void StartWindowSequence();
    Routine BeginAgain();
    static void HandleWindowWillHide(const Halvern::UI::IWindow& window);
    Routine Reload();
    Routine ReloadAfter(float delay);

    bool haveServicesStopped = false;
    Engine::Hold menuPause; // Until he plays again.
};
