#pragma once

#include "Core/Services/ICoreService.h"
#include "Core/Services/Interfaces/IPredefinedWindows.h"
#include "Core/Services/Interfaces/IUIElement.h"

#include <string>
#include <vector>

namespace Engine {
class Camera;
class Type;
} // namespace Engine

namespace Halvern::UI {

class IWindowsPools;

// The windows of the game. Those of a scene are registered after its objects have woken and before they start, or as
// soon as the services run.
//
//     Core::UI()->GetWindow<SettingsWindow>()->Show();
class IUIService : public IAsyncCoreService {
public:
    // In the order of their registration. Those that look for one window give none when there is none.
    virtual std::vector<IWindow*> GetWindows() const = 0;
    virtual std::vector<IWindow*> GetWindows(const Engine::Type& type) const = 0;
    virtual IWindow* GetWindow(const std::string& key) const = 0;
    virtual IWindow* GetWindow(const Engine::Type& type) const = 0;
    template<class T>
    std::vector<T*> GetWindows() const
    {
        std::vector<T*> all;
        for (IWindow* window : GetWindows()) {
            if (T* found = dynamic_cast<T*>(window))
                all.push_back(found);
        }
        return all;
    }
    template<class T>
    T* GetWindow() const
    {
        for (IWindow* window : GetWindows()) {
            if (T* found = dynamic_cast<T*>(window))
                return found;
        }
        return nullptr;
    }
    template<class T>
    T* GetWindow(const std::string& key) const
    {
        return dynamic_cast<T*>(GetWindow(key));
    }

    // These give the window, or none.
    virtual IWindow* ShowWindow(const std::string& key) = 0;
    virtual IWindow* HideWindow(const std::string& key) = 0;
    virtual void DropWindowsFromGroup(const std::string& groupKey) = 0;

    virtual IWindow* GetCurrentFocusedWindow() const = 0;
    // Gives the window that is to have the focus afterwards.
    virtual IWindow* HideCurrentFocusedWindow() = 0;
    virtual bool IsFocusInTransition() const = 0;

    // The standard windows that going back leads through, the present one last.
    virtual std::vector<IWindow*> GetWindowsHistory() const = 0;
    virtual IWindow* GetTopHistoryWindow() const = 0;
    // Nothing shows or hides.
    virtual void PushWindowToHistory(const std::string& windowKey) = 0;
    virtual void RemoveWindowFromHistory(IWindow& window) = 0;
    virtual bool IsHistoryInTransition() const = 0;

    // A key that is empty or taken is logged, and the window stays unregistered.
    virtual void RegisterWindow(IWindow* window) = 0;
    virtual void UnregisterWindow(IWindow* window) = 0;
    // A copy of a template that outlives all scenes; none when that fails.
    virtual IWindow* LoadAndRegisterWindow(const std::string& resourcesPath, const std::string& overrideKey = {}) = 0;
    // Destroys it. Refused for a window of a scene.
    virtual void UnloadAndUnregisterWindow(IWindow* window) = 0;
    void UnloadAndUnregisterWindow(const std::string& windowKey) { UnloadAndUnregisterWindow(GetWindow(windowKey)); }
    // Registers the windows below every WindowGroup. Happens by itself whenever a scene has loaded, and first of all at
    // Core::InitializationSucceeded.
    virtual void LookForNewWindows() = 0;

    virtual UI::PredefinedWindows::IPredefinedWindows& PredefinedWindows() = 0;
    virtual IWindowsPools& WindowsPools() = 0;
    // The main one: canvases need none of their own.
    virtual Engine::Camera* Camera() const = 0;
    virtual int Layer() const = 0;
    virtual bool IsShrankToSafeArea() const = 0;

    virtual Engine::Event<IWindow&>& WindowWillShow() = 0;
    virtual Engine::Event<IWindow&>& WindowShown() = 0;
    virtual Engine::Event<IWindow&>& WindowWillHide() = 0;
    virtual Engine::Event<IWindow&>& WindowHidden() = 0;
    virtual Engine::Event<IWindow&>& WindowEnabled() = 0;
    virtual Engine::Event<IWindow&>& WindowDisabled() = 0;
    virtual Engine::Event<IWindow&>& WindowFocused() = 0;
    virtual Engine::Event<IWindow&>& WindowUnfocused() = 0;
    // From and to; either may be none. Transitions that overlap count as one.
    virtual Engine::Event<IWindow*, IWindow*>& HistoryTransitionWillStart() = 0;
    virtual Engine::Event<IWindow*, IWindow*>& HistoryTransitionEnded() = 0;

    // With the tracking id of the button, which calls ButtonWasClicked.
    virtual Engine::Event<const std::string&>& ButtonClicked() = 0;
    virtual void ButtonWasClicked(const std::string& trackingId) = 0;
};

} // namespace Halvern::UI
