#pragma once

#include <functional>

namespace Halvern::UI {

// Something that shows and hides on the screen.
class IUIElement {
public:
    virtual ~IUIElement() = default;

    virtual bool IsVisible() const = 0;
    // One of the callbacks follows, once the transition has ended or was refused.
    virtual void Show(std::function<void()> successCallback = {}, std::function<void()> failCallback = {}) = 0;
    virtual void ShowWithoutTransition(
        std::function<void()> successCallback = {}, std::function<void()> failCallback = {}) = 0;
    virtual void Hide(std::function<void()> successCallback = {}, std::function<void()> failCallback = {}) = 0;
    virtual void HideWithoutTransition(
        std::function<void()> successCallback = {}, std::function<void()> failCallback = {}) = 0;
};

class IWindow : public IUIElement { };

// A window that answers the back key itself.
class IBackRequestHandler {
public:
    virtual ~IBackRequestHandler() = default;
    virtual void ProcessBackRequest() = 0;
};

namespace PredefinedWindows {

// Marks the window that covers the screen while the game is busy.
class IActivityWindow {
public:
    virtual ~IActivityWindow() = default;
};

} // namespace PredefinedWindows

} // namespace Halvern::UI
