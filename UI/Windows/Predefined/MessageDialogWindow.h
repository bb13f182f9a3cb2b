#pragma once

#include "Core/Services/Interfaces/IPredefinedWindows.h"
#include "UI/Windows/ModalWindow.h"
#include "UI/Windows/Predefined/MessageDialogContent.h"

namespace Halvern::UI {
class Button;
class Label;
} // namespace Halvern::UI

namespace Halvern::UI::PredefinedWindows {

struct WindowButton {
    Engine::Ref<Button> button; // Wired to ButtonPressed with its index.
    Engine::Ref<Label> label;
};

// A title, a message and some buttons. As the origin of a pool it shows a copy for each message.
class MessageDialogWindow : public ModalWindow, public IMessageDialogWindow {
public:
    Engine::Ref<Label> title;
    Engine::Ref<Label> message;
    std::vector<WindowButton> buttons;

    using ModalWindow::Hide;
    using ModalWindow::Show;
    void Show(const std::string& titleText, const std::string& messageText, const std::vector<std::string>& buttonsText,
        Answer dialogPressCallback = {}) override;
    std::string Show(const MessageDialogContent& content, Answer dialogPressCallback = {}) override;
    void Hide(const HideCall& args) override;
    Engine::Event<int>& ButtonPressedEvent() override { return buttonWasPressed; }

    // Hides it and answers. On an origin it is for the copy shown last; without one it throws std::invalid_argument.
    void ButtonPressed(int buttonIndex);

protected:
    void Deinitialize() override;

private:
    void Fill(const MessageDialogContent& content);
    void ProcessButtonAction(const Answer& callback, int index);

    Engine::Ref<MessageDialogWindow> origin; // Of a copy: callers know only that one.
    Answer showCallback;
    int backButtonIndex = 0;
    Engine::Event<int> buttonWasPressed;
};

} // namespace Halvern::UI::PredefinedWindows
