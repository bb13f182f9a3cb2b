/*
 * Gives the rest of the program one place to show, hide, find and register windows. State about
 * focus, history and the safe area is kept by the Hierarchy held here, and the inline queries
 * answer false while there is none. The events belong to the service itself, so they can be
 * subscribed to before a hierarchy exists. Pooled copies of windows are reached through the pools,
 * and the predefined windows through a private base that the service hands out as a reference to
 * itself.
 */
#pragma once

#include "Core/Services/CoreService.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Engine/Display/Display.h"
#include "UI/Hierarchy/Hierarchy.h"
#include "UI/Windows/Pools/WindowsPools.h"

#include <memory>

namespace Halvern::UI {

// Owns the lasting root of all windows, finds those of the scenes, and turns the back key into Core::RequestBack.
// Until it has started it has no windows.
class UIService final : public AsyncCoreService<IUIService>, private PredefinedWindows::IPredefinedWindows {
public:
    using IUIService::GetWindow;
    using IUIService::GetWindows;
    using IUIService::UnloadAndUnregisterWindow;

    // The using lines above keep the interface's other overloads of these names visible; an
    // override alone would hide them from callers that hold a UIService.
    std::vector<IWindow*> GetWindows() const override;
    std::vector<IWindow*> GetWindows(const Engine::Type& type) const override;
    IWindow* GetWindow(const std::string& key) const override;
    IWindow* GetWindow(const Engine::Type& type) const override;
    IWindow* ShowWindow(const std::string& key) override;
    IWindow* HideWindow(const std::string& key) override;
    void DropWindowsFromGroup(const std::string& groupKey) override;

    IWindow* GetCurrentFocusedWindow() const override;
    IWindow* HideCurrentFocusedWindow() override;
    bool IsFocusInTransition() const override { return hierarchy && hierarchy->IsFocusInTransition(); }
    std::vector<IWindow*> GetWindowsHistory() const override;
    IWindow* GetTopHistoryWindow() const override;
    void PushWindowToHistory(const std::string& windowKey) override;
    void RemoveWindowFromHistory(IWindow& window) override;
    bool IsHistoryInTransition() const override { return hierarchy && hierarchy->IsHistoryInTransition(); }

    void RegisterWindow(IWindow* window) override;
    void UnregisterWindow(IWindow* window) override;
    IWindow* LoadAndRegisterWindow(const std::string& resourcesPath, const std::string& overrideKey = {}) override;
    void UnloadAndUnregisterWindow(IWindow* window) override;
    void LookForNewWindows() override;

    // The base is private, so this conversion works only inside the class, and callers reach the
    // predefined windows through this method.
    UI::PredefinedWindows::IPredefinedWindows& PredefinedWindows() override { return *this; }
    IWindowsPools& WindowsPools() override { return windowsPools; }
    Engine::Camera* Camera() const override;
    int Layer() const override { return configNode->uiLayer; }
    bool IsShrankToSafeArea() const override { return hierarchy && hierarchy->IsShrankToSafeArea(); }

    Engine::Event<IWindow&>& WindowWillShow() override { return events.windowWillShow; }
    Engine::Event<IWindow&>& WindowShown() override { return events.windowShown; }
    Engine::Event<IWindow&>& WindowWillHide() override { return events.windowWillHide; }
    Engine::Event<IWindow&>& WindowHidden() override { return events.windowHidden; }
    Engine::Event<IWindow&>& WindowEnabled() override { return events.windowEnabled; }
    Engine::Event<IWindow&>& WindowDisabled() override { return events.windowDisabled; }
    Engine::Event<IWindow&>& WindowFocused() override { return events.windowFocused; }
    Engine::Event<IWindow&>& WindowUnfocused() override { return events.windowUnfocused; }
    Engine::Event<IWindow*, IWindow*>& HistoryTransitionWillStart() override
    {
        return events.historyTransitionWillStart;
    }
    Engine::Event<IWindow*, IWindow*>& HistoryTransitionEnded() override { return events.historyTransitionEnded; }
    Engine::Event<const std::string&>& ButtonClicked() override { return buttonClicked; }
    // The id goes out unchanged to those subscribed to ButtonClicked; nothing is stored.
    void ButtonWasClicked(const std::string& trackingId) override { buttonClicked.Raise(trackingId); }

private:
    void Initialize(std::function<void(bool)> callback) override;
    void Deinitialize(std::function<void()> callback) override;

    UI::PredefinedWindows::IActivityWindow* ActivityWindow() const override;
    UI::PredefinedWindows::ILoadingWindow* LoadingWindow() const override;
    UI::PredefinedWindows::IMessageDialogWindow* MessageDialogWindow() const override;

    void BuildRoot();
    void Preload(const std::string& path);
    void RegisterWindowInternal(Window& window);
    void Unload(const std::vector<Window*>& leaving);
    void UnloadWindowsOf(const std::string& scene);
    void Update();

    // Starts as a default node and not as null, so that Layer can read it before any other
    // configuration has been set.
    std::shared_ptr<const UIConfigNode> configNode = std::make_shared<UIConfigNode>();
    // Members are destroyed in reverse order of declaration: the subscriptions go first, and these
    // events outlive the hierarchy and the pools.
    HierarchyEvents events;
    Engine::Event<const std::string&> buttonClicked;
    Engine::Ref<Engine::SceneObject> root;
    // Null until it is built, so code that can run earlier has to test it, as the inline queries
    // above do.
    std::unique_ptr<Hierarchy> hierarchy;
    // Inside the class the method WindowsPools hides the type of the same name, hence the UI:: in
    // front.
    UI::WindowsPools windowsPools;
    Engine::ScreenInfo fittedScreen;
    Engine::Key backKey = Engine::Key::None;
    bool wasTyping = false; // In the last frame: the key that ended that is used up.
    Engine::Subscriptions subscriptions;
};

} // namespace Halvern::UI
