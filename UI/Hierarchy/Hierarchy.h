#pragma once

#include "UI/Canvases/CanvasUtility.h"
#include "UI/Hierarchy/UITask.h"

#include <memory>
#include <string>
#include <vector>

namespace Halvern::UI {

class FocusableWindow;
class ModalWindow;
class StandardWindow;
class Window;

// What a hierarchy tells, see IUIService. Apart from it, so that one can listen before it is built.
struct HierarchyEvents {
    Engine::Event<IWindow&> windowWillShow;
    Engine::Event<IWindow&> windowShown;
    Engine::Event<IWindow&> windowWillHide;
    Engine::Event<IWindow&> windowHidden;
    Engine::Event<IWindow&> windowEnabled;
    Engine::Event<IWindow&> windowDisabled;
    Engine::Event<IWindow&> windowFocused;
    Engine::Event<IWindow&> windowUnfocused;
    Engine::Event<IWindow*, IWindow*> historyTransitionWillStart;
    Engine::Event<IWindow*, IWindow*> historyTransitionEnded;
};

// Orders the windows: the registry, the queue of requests, what is drawn above what, focus, history and modal lock.
// Every lock belongs to a request or a window and ends with it, however that ends.
class Hierarchy {
public:
    // Its canvases go below the root.
    Hierarchy(Engine::SceneObject& root, std::shared_ptr<const UIConfigNode> configNode, HierarchyEvents& events);
    virtual ~Hierarchy();

    HierarchyEvents& Events() const { return events; }
    const UIConfigNode& ConfigNode() const { return *configNode; }
    bool IsShrankToSafeArea() const;
    // After a change of the screen.
    void FitScreen();

    // Logs why not.
    bool IsValidWindowKey(const std::string& key) const;
    void AddWindow(Window& window);
    // Its requests fail, and it is hidden at once.
    void RemoveWindow(Window& window);
    Window* GetWindow(const std::string& key) const;
    std::vector<Window*> GetWindows() const;
    // Puts a window that was just added below a canvas.
    virtual void AssignWindow(Window& window) = 0;

    void CreateShowRequest(UIElement& element, const ShowCall& args);
    void CreateHideRequest(UIElement& element, const HideCall& args);
    // Those that wait; they fail.
    void CancelShowRequest(const UIElement& element);
    void CancelHideRequest(const UIElement& element);
    // Only the show by which the history would bring it back.
    void CancelReturnOf(const UIElement& element);
    bool HasTasksForElement(const UIElement& element) const;
    void LockWorkerDuring(UICallArgs& args);

    void UpdateRenderQueue(Window& window);
    void PlaceAbove(Window& window, const Window& other);
    void WindowWasHidden(Window& window);

    FocusableWindow* CurrentFocusedWindow() const;
    // Below a stronger window it waits for its turn.
    void Focus(FocusableWindow& window);
    void Unfocus(FocusableWindow& window);
    Window* HideCurrentFocusedWindow();
    void StartFocusTransition(UICallArgs& args);
    bool IsFocusInTransition() const { return focusTransitions.IsLocked(); }

    // A window holds one lock at most.
    void Lock(ModalWindow& window);
    void Unlock(const Window& window);
    bool IsLockedByModal() const { return !modalWindows.empty(); }

    StandardWindow* TopHistoryWindow() const;
    std::vector<StandardWindow*> WindowsHistory() const;
    // How far from the top; -1 for one that is not in it.
    int GetHistoryPosition(const StandardWindow& window) const;
    // It is the new top, and the one before it is still hiding.
    bool IsWaitingForRoom(const StandardWindow& window) const;
    // Gives the window that now lies right below it.
    StandardWindow* AddWindowToHistory(StandardWindow& window);
    void RemoveWindowFromHistory(const IWindow& window);
    void RebuildWindowHistory(StandardWindow& window);
    // One of the callbacks follows when the window before it has made room, or could not.
    void RegisterHistoryTriggerShow(
        StandardWindow& window, ShowCallArgs& args, Callback continueTransition, Callback failAction);
    void HistoryTriggerHide(StandardWindow& window, HideCallArgs& args);
    void StartHistoryTransition(IWindow* from, IWindow* to, UICallArgs& args);
    bool IsHistoryInTransition() const { return historyTransitions.IsLocked(); }

    void DropWindow(Window& window, Callback callback);
    void DropWindowsFromGroup(const std::string& groupKey);
    // For several that go: none of them is to come back because another one has gone.
    void LeaveTogether(const std::function<void()>& leave);

protected:
    // From the start of their show to the end of their hide, the lowest first.
    std::vector<Window*> VisibleWindows() const;
    // The canvas keeps to the safe area from now on.
    Engine::Canvas& CreateCanvas(const CanvasConfiguration& configuration);
    // Brings the objects into the order of the visible windows.
    virtual void SortWindows() = 0;

private:
    struct ConfiguredCanvas {
        Engine::Ref<Engine::Canvas> canvas;
        const CanvasConfiguration* configuration; // In the node.
    };

    void Register(std::shared_ptr<UITask> task);
    void CancelTasks(const std::function<bool(const UITask&)>& isUnwanted);
    void FocusWindow(FocusableWindow& window);
    void UnfocusWindow(FocusableWindow& window);
    void InternalDrop(Window& window);
    // While windows leave, no request begins. When the last has gone, the new top of the history comes back.
    void BeginDeparture();
    void EndDeparture();

    Engine::Ref<Engine::SceneObject> root;
    std::shared_ptr<const UIConfigNode> configNode;
    HierarchyEvents& events;
    Engine::Subscription rootDestroyed;
    bool isClosed = false; // The root is going, and all windows with it: nobody is told anything any more.
    std::vector<ConfiguredCanvas> canvases;

    std::vector<Engine::Ref<Window>> windows;
    std::vector<Engine::Ref<Window>> visibleWindows;
    std::vector<Engine::Ref<FocusableWindow>> focusStack;
    std::vector<Engine::Ref<StandardWindow>> history;
    std::vector<Engine::Ref<Window>> modalWindows;
    Semaphore departures;
    Semaphore focusTransitions;
    Semaphore historyTransitions;
    Worker::Worker<UITask> commandWorker;
};

} // namespace Halvern::UI
