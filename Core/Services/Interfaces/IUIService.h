#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/IUIElement.h"

#include <string>
#include <vector>

namespace Halvern::UI {

// The windows of the game.
class IUIService : public IAsyncCoreService {
public:
    // In the order of their registration.
    virtual std::vector<IWindow*> GetWindows() const = 0;
    // The first that is a T; none when there is none.
    template<class T>
    T* GetWindow() const
    {
        for (IWindow* window : GetWindows()) {
            if (T* found = dynamic_cast<T*>(window))
                return found;
        }
        return nullptr;
    }

    // These give the window, or none.
    virtual IWindow* HideWindow(const std::string& key) = 0;
    virtual IWindow* GetCurrentFocusedWindow() const = 0;
    virtual IWindow* HideCurrentFocusedWindow() = 0;

    // Before any window hides.
    virtual Engine::Event<IWindow&>& WindowWillHide() = 0;
};

} // namespace Halvern::UI
