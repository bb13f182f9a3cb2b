#pragma once

// The framework's own windows. Each interface stands beside IWindow.
namespace Halvern::UI::PredefinedWindows {

class IMessageDialogWindow;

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

// Each is none while no such window is registered.
class IPredefinedWindows {
public:
    virtual ~IPredefinedWindows() = default;

    virtual IActivityWindow* ActivityWindow() const = 0;
    virtual ILoadingWindow* LoadingWindow() const = 0;
};

} // namespace Halvern::UI::PredefinedWindows
