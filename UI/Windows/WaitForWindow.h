#pragma once

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Base/Ref.h"

#include <string>

namespace Halvern {

// For routines: `co_await WaitForWindowShow("Menu");` shows the window, and goes on once that has succeeded or failed,
// or when there is no such window.
class WaitForWindowShow {
public:
    explicit WaitForWindowShow(const std::string& key)
        : WaitForWindowShow(Core::UI() ? Core::UI()->GetWindow(key) : nullptr)
    {
    }
    explicit WaitForWindowShow(UI::IWindow* window)
        : window(window)
    {
        if (window)
            window->Show();
    }
    bool IsDone() const
    {
        return !window || window->IsVisible() || !(window->IsShowing() || window->IsRegisteredInShowQueue());
    }

private:
    Engine::Ref<UI::IWindow> window;
};

// The same with a hide.
class WaitForWindowHide {
public:
    explicit WaitForWindowHide(const std::string& key)
        : WaitForWindowHide(Core::UI() ? Core::UI()->GetWindow(key) : nullptr)
    {
    }
    explicit WaitForWindowHide(UI::IWindow* window)
        : window(window)
    {
        if (window)
            window->Hide();
    }
    bool IsDone() const
    {
        return !window || window->IsHidden() || !(window->IsHiding() || window->IsRegisteredInHideQueue());
    }

private:
    Engine::Ref<UI::IWindow> window;
};

} // namespace Halvern
