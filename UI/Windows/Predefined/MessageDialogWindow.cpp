/*
 * Shows a message in a dialog and hands the answer to a callback. The window called gets an
 * instance to show, fills its labels and buttons, and leaves the callback in it. A button, a plain
 * hide and the loss of the window each take that callback out before answering, so a question is
 * answered once. All of them end in ProcessButtonAction, which also raises the event on the copy
 * and on its origin.
 */
#include "UI/Windows/Predefined/MessageDialogWindow.h"

#include "Core/Logging/Log.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "UI/Controls/Button.h"
#include "UI/Controls/Label.h"

#include <utility>

namespace Halvern::UI::PredefinedWindows {
namespace {

void FeedContentToLabel(Label* label, const Localization::LocalizedText& content)
{
    if (!label)
        return;
    const Localization::LocalizedEntry& entry = content.Entry();
    const std::string& text = entry.isValueLocalizedStringKey ? entry.localizedStringKey : entry.rawString;
    // While it is off, it never tries the new parameters on the text of the message before.
    label->Object().SetActive(false);
    label->ReplaceParameters(content.Parameters());
    if (entry.isValueLocalizedStringKey)
        label->SetText(text);
    else
        label->SetTextDirectly(text);
    label->Object().SetActive(!text.empty());
}

} // namespace

void MessageDialogWindow::Show(const std::string& titleText, const std::string& messageText,
    const std::vector<std::string>& buttonsText, Answer dialogPressCallback)
{
    MessageDialogContent content;
    content.title = titleText;
    content.text = messageText;
    content.buttons = buttonsText;
    // A present but empty list: without button texts Fill then turns all buttons off, whereas no
    // list would leave them as they are.
    content.buttonsContent.emplace();
    // Without a callback ProcessButtonAction would not raise the event either, so an empty
    // function stands in.
    Show(content, dialogPressCallback ? std::move(dialogPressCallback) : [](int) { });
}

std::string MessageDialogWindow::Show(const MessageDialogContent& content, Answer dialogPressCallback)
{
    auto& dialog = GetNewWindowInstance<MessageDialogWindow>();
    // No origin when the window shows itself, or ProcessButtonAction would raise the same event
    // twice.
    dialog.origin = &dialog == this ? nullptr : this;
    MessageDialogContent normalized = content;
    normalized.Normalize();
    dialog.Fill(normalized);
    dialog.backButtonIndex = content.buttonToPressWhenHiding;
    dialog.showCallback = std::move(dialogPressCallback);
    dialog.Show();
    return dialog.Key();
}

void MessageDialogWindow::Fill(const MessageDialogContent& content)
{
    FeedContentToLabel(title.Get(), content.titleContent);
    FeedContentToLabel(message.Get(), content.textContent);
    // With three buttons and two texts, the first two are turned on and filled and the third is
    // turned off.
    for (std::size_t i = 0; content.buttonsContent && i < buttons.size(); i++) {
        const bool isUsed = i < content.buttonsContent->size();
        if (buttons[i].button)
            buttons[i].button->Object().SetActive(isUsed);
        if (isUsed)
            FeedContentToLabel(buttons[i].label.Get(), (*content.buttonsContent)[i]);
    }
}

void MessageDialogWindow::ButtonPressed(int buttonIndex)
{
    auto& dialog = GetLastWindowInstance<MessageDialogWindow>();
    // The hide comes first: the callback may show the next message.
    const Answer callback = std::exchange(dialog.showCallback, {});
    dialog.Hide();
    dialog.ProcessButtonAction(callback, buttonIndex);
}

void MessageDialogWindow::Hide(const HideCall& args)
{
    // Taken out first: after ButtonPressed it is already empty, so its hide doesn't answer again
    // with the back index.
    const Answer callback = std::exchange(showCallback, {});
    const int index = backButtonIndex;
    ModalWindow::Hide(args);
    ProcessButtonAction(callback, index);
}

// With the services, or its scene, an open question goes without a hide.
void MessageDialogWindow::Deinitialize()
{
    ProcessButtonAction(std::exchange(showCallback, {}), backButtonIndex);
}

void MessageDialogWindow::ProcessButtonAction(const Answer& callback, int index)
{
    if (!callback)
        return;
    const bool isKnown = index >= 0 && index < std::ssize(buttons);
    if (!isKnown)
        Log::ErrorFormat("Button index '{0}' is out of bounds.", index);
    // The callback gets -1 for an unknown index: with two buttons, 2 becomes -1. Guarded, so that
    // the event is raised even if it throws.
    Engine::World::Guard(nullptr, "the callback of a message dialog", [&] { callback(isKnown ? index : -1); });
    buttonWasPressed.Raise(index);
    if (origin)
        origin->buttonWasPressed.Raise(index);
}

void DescribeMessageDialogWindow(Engine::Types& types)
{
    types.Add<WindowButton>("Halvern.UI.PredefinedWindows.WindowButton")
        .Field("button", &WindowButton::button)
        .Field("label", &WindowButton::label);
    types.Add<MessageDialogWindow>("Halvern.UI.PredefinedWindows.MessageDialogWindow")
        .Base<ModalWindow>()
        .FormerlyKnownAs("Halvern.UI.DefinedWindows.MessageDialogWindow")
        .Operation("ButtonPressed", &MessageDialogWindow::ButtonPressed)
        .Field("title", &MessageDialogWindow::title)
        .Field("message", &MessageDialogWindow::message)
        .Field("buttons", &MessageDialogWindow::buttons);
}

} // namespace Halvern::UI::PredefinedWindows
