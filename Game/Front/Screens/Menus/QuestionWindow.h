#pragma once

#include "Game/Base/Names.h"
#include "UI/Windows/HudWindow.h"

#include <functional>
#include <string>

namespace Halvern::UI {
class Label;
}

// A message with one button.
class QuestionWindow final : public Halvern::UI::HudWindow, public Halvern::UI::IBackRequestHandler {
public:
    Ref<Halvern::UI::Label> title;
    Ref<Halvern::UI::Label> description;
    Ref<Halvern::UI::Label> buttonText;

    using HudWindow::Show;
    // The texts are shown as they are. A second message replaces the first, and its callback.
    void Show(std::string titleText, std::string descriptionText, std::string answerText,
        std::function<void()> onButtonClicked = {});
    // Closes it, and then runs the callback.
    void ButtonClicked();
    void ProcessBackRequest() override { ButtonClicked(); }

private:
    std::function<void()> onAnswered;
};
