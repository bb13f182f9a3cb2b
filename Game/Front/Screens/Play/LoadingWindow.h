#pragma once

#include "Game/Base/Names.h"
#include "Game/Town/Shell/World/ILoadingCover.h"
#include "UI/Windows/HudWindow.h"

#include <string>
#include <vector>

namespace Halvern::UI {
class Label;
}

// Covers the screen while the game starts and while a world changes. It goes by itself, but not before the world is
// there.
class LoadingWindow final : public Halvern::UI::HudWindow, public ILoadingCover {
public:
    float hideAfter = 3; // Seconds of game time.
    Ref<Halvern::UI::Label> tip;
    std::vector<std::string> tips; // Keys of texts, one at a time, also over several starts.

    using HudWindow::Show;
    void Show(float hideAfterSeconds) override;
    void Show(const Halvern::UI::ShowCall& args) override;

protected:
    void OnWillShow() override;
    void OnShown() override;

private:
    void BeginCountdown();
    Routine CountDown();

    Engine::RoutineHandle countdown;
};
