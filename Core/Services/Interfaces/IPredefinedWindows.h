#pragma once

#include "Engine/Base/Event.h"

#include <functional>
#include <string>
#include <vector>

// The framework's own windows. Each interface stands beside IWindow.
namespace Halvern::UI::PredefinedWindows {

struct MessageDialogContent;

// Marks the window that covers the screen while the game is busy.
class IActivityWindow {
public:
    virtual ~IActivityWindow() = default;
};

class ILoadingWindow {
public:
    virtual ~ILoadingWindow() = default;

    // 0 to 1.
    virtual float LoadingProgress() const = 0;
    virtual void SetLoadingProgress(float value) = 0;
};

class IMessageDialogWindow {
public:
    // Comes once, with the index of the button that closed the dialog; with -1 for an index that no button has.
    using Answer = std::function<void(int)>;

    virtual ~IMessageDialogWindow() = default;

    // All texts are keys. The back key answers 0.
    virtual void Show(const std::string& titleText, const std::string& messageText,
        const std::vector<std::string>& buttonsText, Answer dialogPressCallback = {}) = 0;
    // Gives the key of the window that shows it. Without a callback the event stays away too.
    virtual std::string Show(const MessageDialogContent& content, Answer dialogPressCallback = {}) = 0;
    // After the callback.
    virtual Engine::Event<int>& ButtonPressedEvent() = 0;
};

// Each is none while no such window is registered.
class IPredefinedWindows {
public:
    virtual ~IPredefinedWindows() = default;

    virtual IActivityWindow* ActivityWindow() const = 0;
    virtual ILoadingWindow* LoadingWindow() const = 0;
    virtual IMessageDialogWindow* MessageDialogWindow() const = 0;
};

} // namespace Halvern::UI::PredefinedWindows
