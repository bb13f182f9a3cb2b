/*
 * Shows a message whose one button, or the back key, closes it and runs the caller's callback at
 * most once.
 */
#include "Game/Front/Screens/Menus/QuestionWindow.h"

#include "Engine/Types/Types.h"
#include "UI/Controls/Label.h"

#include <utility>

void QuestionWindow::Show(
    std::string titleText, std::string descriptionText, std::string answerText, std::function<void()> onButtonClicked)
{
    Show();
    title->SetTextDirectly(std::move(titleText));
    description->SetTextDirectly(std::move(descriptionText));
    buttonText->SetTextDirectly(std::move(answerText));
    onAnswered = std::move(onButtonClicked);
}

void QuestionWindow::ButtonClicked()
{
    Hide();
    // Emptied before the call: a callback that shows another message sets a new onAnswered, which
    // must survive, and a second press finds nothing to run.
    if (const auto callback = std::exchange(onAnswered, {}))
        callback();
}

void DescribeQuestionWindow(Engine::Types& types)
{
    types.Add<QuestionWindow>("QuestionWindow")
        .Base<Halvern::UI::HudWindow>()
        .Field("title", &QuestionWindow::title)
        .Field("description", &QuestionWindow::description)
        .Field("buttonText", &QuestionWindow::buttonText)
        .Operation("ButtonClicked", &QuestionWindow::ButtonClicked);
}
