#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/HudWindow.h"

// Covers the screen while the game starts and while a world changes. It goes by itself, but not before the world is
// there.
class LoadingWindow final : public Halvern::UI::HudWindow {
public:
    float hideAfter = 3; // Seconds of game time.

    using HudWindow::Show;
    // The time holds for later shows too.
    void Show(float hideAfterSeconds);
    void Show(const Halvern::UI::ShowCall& args) override;

protected:
    void OnWillShow() override;
    void OnShown() override;

private:
    void BeginCountdown();
    Routine CountDown();

    Engine::RoutineHandle countdown;
};
