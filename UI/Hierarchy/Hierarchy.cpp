/*
 * Keeps the windows of one root and decides which are drawn, focused, locked and returned to.
 * Separate lists hold all windows, the visible ones from low to high, the focus stack, the modal
 * windows and the history; the last entry of the stacks is the top. Show and hide calls go through
 * the command worker as tasks, and the running call reports back here to update the lists.
 * Departures bracket the removal of windows: the worker stays locked until the outermost one ends,
 * and only then does the top of the history come back.
 */
#include "UI/Hierarchy/Hierarchy.h"

#include "Core/Exceptions/Exceptions.h"
#include "Core/Host/StagehandWatcher.h"
#include "Engine/Canvas/Canvas.h"
#include "UI/Windows/ModalWindow.h"
#include "UI/Windows/StandardWindow.h"

#include <algorithm>
#include <utility>

using Engine::Ref;

namespace Halvern::UI {
namespace {

// As they stand: what is done with one of them may change the list.
template<class T>
std::vector<T*> Living(const std::vector<Ref<T>>& list)
{
    std::vector<T*> living;
    living.reserve(list.size());
    for (const Ref<T>& entry : list) {
        if (entry)
            living.push_back(entry.Get());
    }
    return living;
}

// Dead entries go too. False when it was not there.
template<class T>
bool Remove(std::vector<Ref<T>>& list, const IWindow& window)
{
    // Dead entries go first, so that the result speaks of the window alone. Callers that look into
    // the remaining entries rely on this clearing as well.
    std::erase(list, nullptr);
    return std::erase_if(list, [&window](const Ref<T>& entry) { return entry.Get() == &window; }) > 0;
}

// So many places below the top; none when the list is too short.
template<class T>
T* FromTop(const std::vector<Ref<T>>& list, std::size_t depth = 0)
{
    return depth < list.size() ? list[list.size() - 1 - depth].Get() : nullptr;
}

// On top of all that are not stronger.
template<class T>
auto PlaceByPower(std::vector<Ref<T>>& list, const T& window)
{
    const auto isNotStronger = [&](const Ref<T>& entry) { return entry->HierarchyPower() <= window.HierarchyPower(); };
    // With powers 1, 2, 3 from bottom to top, a window of power 2 goes between 2 and 3. When all
    // are stronger it goes to the bottom. The entries must be alive, so Remove comes before this.
    return std::find_if(list.rbegin(), list.rend(), isNotStronger).base();
}

std::string KeyOf(const IWindow* window)
{
    return window ? window->Key() : "";
}

} // namespace

// Once the root is destroyed, isClosed turns RemoveWindow into a no-op, so windows that die along
// with it set off no callbacks or sorting.
Hierarchy::Hierarchy(Engine::SceneObject& root, std::shared_ptr<const UIConfigNode> configNode, HierarchyEvents& events)
    : root(root)
    , configNode(std::move(configNode))
    , events(events)
    , rootDestroyed(root.AddComponent<StagehandWatcher>().Destroyed.Subscribe([this] { isClosed = true; }))
{
}

Hierarchy::~Hierarchy() = default;

Engine::Canvas& Hierarchy::CreateCanvas(const CanvasConfiguration& configuration)
{
    Engine::Canvas& canvas = CanvasUtility::CreateCanvasFromConfig(*root, configuration, *configNode);
    // Only a pointer to the configuration is kept for FitScreen, so it has to live as long as the
    // hierarchy.
    canvases.push_back({canvas, &configuration});
    return canvas;
}

bool Hierarchy::IsShrankToSafeArea() const
{
    return CanvasUtility::CalculateSafeArea(configNode->mainCanvas, *configNode).isShrank;
}

void Hierarchy::FitScreen()
{
    // The canvases come first, so that the windows stretch to sizes that are already up to date.
    for (const auto& [canvas, configuration] : canvases) {
        if (canvas)
            CanvasUtility::FitCanvas(*canvas, *configuration, *configNode);
    }
    for (Window* window : GetWindows())
        window->ApplySafeAreaStretches();
}

bool Hierarchy::IsValidWindowKey(const std::string& key) const
{
    if (key.empty())
        Log::Error("[ui] A window key is null or empty.");
    else if (GetWindow(key))
        Log::ErrorFormat("[ui] A window with key {0} is already registered in hierarchy.", key);
    else
        return true;
    return false;
}

void Hierarchy::AddWindow(Window& window)
{
    windows.emplace_back(window);
}

// The window leaves the list first, which makes a second call harmless. The departure around the
// rest keeps the worker locked while the window's tasks are cancelled, and lets the window below
// return only after everything is undone.
void Hierarchy::RemoveWindow(Window& window)
{
    if (isClosed || !Remove(windows, window))
        return;
    BeginDeparture();
    InternalDrop(window);
    window.TryDeinitialize();
    window.Unbind();
    CancelShowRequest(window);
    CancelHideRequest(window);
    // The task in progress is looked up on its own and aborted unless its call has already ended.
    if (UITask* task = commandWorker.CurrentTask(); task && task->Targets(window) && !task->Args().HasEnded())
        task->Abort();
    Unlock(window);
    EndDeparture();
}

Window* Hierarchy::GetWindow(const std::string& key) const
{
    const auto found =
        std::ranges::find_if(windows, [&key](const auto& entry) { return entry && entry->Key() == key; });
    return found == windows.end() ? nullptr : found->Get();
}

std::vector<Window*> Hierarchy::GetWindows() const
{
    return Living(windows);
}

void Hierarchy::CreateShowRequest(UIElement& element, const ShowCall& args)
{
    Register(std::make_shared<UITask>(element, args));
}

void Hierarchy::CreateHideRequest(UIElement& element, const HideCall& args)
{
    Register(std::make_shared<UITask>(element, args));
}

void Hierarchy::Register(std::shared_ptr<UITask> task)
{
    // A task that the worker turns down is aborted, so that its call still comes to an end.
    if (!commandWorker.RegisterTask(task))
        task->Abort();
}

void Hierarchy::CancelShowRequest(const UIElement& element)
{
    CancelTasks([&element](const UITask& task) { return task.Targets(element) && task.Shows(); });
}

void Hierarchy::CancelHideRequest(const UIElement& element)
{
    CancelTasks([&element](const UITask& task) { return task.Targets(element) && !task.Shows(); });
}

void Hierarchy::CancelReturnOf(const UIElement& element)
{
    CancelTasks(
        [&element](const UITask& task) { return task.Targets(element) && task.Args().callType == CallType::History; });
}

void Hierarchy::CancelTasks(const std::function<bool(const UITask&)>& isUnwanted)
{
    // The tasks are copied and taken out of the worker before any is aborted, so that whatever an
    // abort sets off finds a queue without them.
    const auto tasks = commandWorker.Tasks();
    commandWorker.RemoveTask(isUnwanted);
    for (const auto& task : tasks) {
        if (isUnwanted(*task))
            task->Abort();
    }
}

bool Hierarchy::HasTasksForElement(const UIElement& element) const
{
    return std::ranges::any_of(commandWorker.Tasks(), [&element](const auto& task) { return task->Targets(element); });
}

void Hierarchy::LockWorkerDuring(UICallArgs& args)
{
    commandWorker.Lock();
    // The lock is given back when the call finishes, so args must come to an end or the worker
    // stays locked.
    args.Finally([this] { commandWorker.Unlock(); });
}

std::vector<Window*> Hierarchy::VisibleWindows() const
{
    return Living(visibleWindows);
}

void Hierarchy::UpdateRenderQueue(Window& window)
{
    // The layer counts first and the offset only within it: layer 1 with offset 0 lies above layer
    // 0 with offset 5.
    const auto rank = [](const Window& ranked) { return std::pair(ranked.RenderLayer(), ranked.RenderOffset()); };
    Remove(visibleWindows, window);
    // Strictly higher, so among equals the window updated last goes on top.
    const auto isHigher = [&](const Ref<Window>& other) { return rank(*other) > rank(window); };
    visibleWindows.emplace(std::ranges::find_if(visibleWindows, isHigher), window);
    SortWindows();
}

void Hierarchy::PlaceAbove(Window& window, const Window& other)
{
    // Looked up twice, because taking the window out shifts the places. If either of the two is
    // not visible, nothing changes.
    const auto placeOfOther = [&] { return std::ranges::find(visibleWindows, &other, &Ref<Window>::Get); };
    if (&window == &other || placeOfOther() == visibleWindows.end() || !Remove(visibleWindows, window))
        return;
    visibleWindows.emplace(placeOfOther() + 1, window);
    SortWindows();
}

void Hierarchy::WindowWasHidden(Window& window)
{
    // A callback of the hide may have shown it again.
    if (window.IsHidden() && Remove(visibleWindows, window))
        SortWindows();
    // Raised even when the window was shown again or was not in the list.
    events.windowHidden.Raise(window);
}

FocusableWindow* Hierarchy::CurrentFocusedWindow() const
{
    return FromTop(focusStack);
}

// A weaker window only gets a place further down: with a window of power 5 focused, one of power 1
// goes beneath it and no event is raised. It gains focus when those above have left.
void Hierarchy::Focus(FocusableWindow& window)
{
    FocusableWindow* previous = CurrentFocusedWindow();
    Remove(focusStack, window);
    focusStack.emplace(PlaceByPower(focusStack, window), window);
    if (previous && previous != CurrentFocusedWindow())
        UnfocusWindow(*previous);
    // Asked again, since those who heard of the lost focus may have changed the stack.
    if (CurrentFocusedWindow() == &window)
        FocusWindow(window);
}

void Hierarchy::Unfocus(FocusableWindow& window)
{
    const bool hadFocus = CurrentFocusedWindow() == &window;
    Remove(focusStack, window);
    if (!hadFocus)
        return;
    UnfocusWindow(window);
    // Raising the event above may already have given focus to the next window, which must not get
    // it twice.
    if (FocusableWindow* next = CurrentFocusedWindow(); next && !next->IsFocused())
        FocusWindow(*next);
}

void Hierarchy::FocusWindow(FocusableWindow& window)
{
    window.Focus();
    events.windowFocused.Raise(window);
}

void Hierarchy::UnfocusWindow(FocusableWindow& window)
{
    window.Unfocus();
    events.windowUnfocused.Raise(window);
}

// Returns the window expected to come next, or null. For the top of the history that is the one
// below it there, otherwise the next in the focus stack.
Window* Hierarchy::HideCurrentFocusedWindow()
{
    FocusableWindow* focused = CurrentFocusedWindow();
    if (!focused)
        return nullptr;
    const bool goesBack = focused == TopHistoryWindow() && history.size() >= 2;
    // Chosen before the hide, which may change both lists, and held as a Ref in case the window is
    // destroyed meanwhile.
    const Ref<Window> next = goesBack ? FromTop(history, 1) : FromTop(focusStack, 1);
    focused->Hide();
    return next.Get();
}

void Hierarchy::StartFocusTransition(UICallArgs& args)
{
    Log::Info("[ui] Focus transition started.");
    focusTransitions.Raise();
    // Raise and Release form a pair, so transitions that overlap count as one until the last has
    // ended.
    args.Hold([this] {
        Log::Info("[ui] Focus transition ended.");
        focusTransitions.Release();
    });
}

void Hierarchy::Lock(ModalWindow& window)
{
    // Read before the window is added: only the first modal window disables the others, and
    // further ones find them disabled already.
    const bool wasLocked = IsLockedByModal();
    // A window is listed once even when it locks twice, so a single Unlock is enough.
    Remove(modalWindows, window);
    modalWindows.emplace_back(window);
    if (!wasLocked) {
        Log::Info("[ui] Locked.");
        DisableCallArgs args;
        args.callType = EnableCallType::UiLock;
        // Who hears of it may take others away, or the modal window itself.
        for (const Ref<Window>& visible : std::vector(visibleWindows)) {
            if (visible && IsLockedByModal())
                visible->Disable(args);
        }
    }
    // Judged by the focus as it is at this moment: a modal window that holds it is the one being
    // covered.
    if (auto* covered = dynamic_cast<ModalWindow*>(CurrentFocusedWindow()))
        covered->Disable();
}

void Hierarchy::Unlock(const Window& window)
{
    // Any window may be passed, as RemoveWindow does; one that holds no lock changes nothing.
    if (!Remove(modalWindows, window))
        return;
    // With two modal windows, closing one leaves the rest disabled. Only the last one to go
    // enables them.
    if (!IsLockedByModal()) {
        Log::Info("[ui] Unlocked.");
        EnableCallArgs args;
        args.callType = EnableCallType::UiLock;
        for (const Ref<Window>& visible : std::vector(visibleWindows)) {
            if (visible)
                visible->Enable(args);
        }
    }
    if (auto* uncovered = dynamic_cast<ModalWindow*>(CurrentFocusedWindow()))
        uncovered->Enable();
}

StandardWindow* Hierarchy::TopHistoryWindow() const
{
    return FromTop(history);
}

std::vector<StandardWindow*> Hierarchy::WindowsHistory() const
{
    return Living(history);
}

int Hierarchy::GetHistoryPosition(const StandardWindow& window) const
{
    // Counted from the top: in a history of A, B, C, C is at 0 and A at 2.
    const auto found = std::find(history.rbegin(), history.rend(), &window);
    return found == history.rend() ? -1 : static_cast<int>(found - history.rbegin());
}

bool Hierarchy::IsWaitingForRoom(const StandardWindow& window) const
{
    // The window is on top of the history but still hidden, while the one directly below has not
    // finished hiding.
    const StandardWindow* before = FromTop(history, 1);
    return TopHistoryWindow() == &window && window.IsHidden() && before && before->IsHiding();
}

StandardWindow* Hierarchy::AddWindowToHistory(StandardWindow& window)
{
    Log::InfoFormat("[ui] Window {0} -- will be registered in history.", window.Key());
    Remove(history, window);
    if (history.empty()) {
        history.emplace_back(window);
        return nullptr;
    }
    // The bottom entry stays where it is even if it is stronger, so there is a window beneath to
    // return. A window of power 1 added to a history with one of power 5 still goes above it.
    const auto place = std::max(PlaceByPower(history, window), history.begin() + 1);
    return std::prev(history.emplace(place, window))->Get();
}

void Hierarchy::RemoveWindowFromHistory(const IWindow& window)
{
    Remove(history, window);
}

void Hierarchy::RebuildWindowHistory(StandardWindow& window)
{
    history = {window};
}

void Hierarchy::RegisterHistoryTriggerShow(
    StandardWindow& window, ShowCallArgs& args, Callback continueTransition, Callback failAction)
{
    // Already on top, so there is nothing to leave and no transition to announce.
    if (TopHistoryWindow() == &window)
        return continueTransition();
    // The window directly beneath the new one, which need not be the former top when stronger
    // windows lie above. It decides through the two callbacks whether and when the show goes on.
    const Ref from = AddWindowToHistory(window);
    StartHistoryTransition(from.Get(), &window, args);
    if (from && from->ParentHierarchy())
        from->ReactOnShowCall(window, std::move(continueTransition), std::move(failAction));
    else
        continueTransition();
}

void Hierarchy::HistoryTriggerHide(StandardWindow& window, HideCallArgs& args)
{
    const int position = GetHistoryPosition(window);
    // Being absent is an error only for a call that is meant to move the history.
    if (position < 0 && args.triggerHierarchyEvents) {
        return Exceptions::Throw(std::logic_error(history.empty()
                ? "History call trigger was called, but no window is present in history! (call from window: "
                    + window.Key() + ")"
                : "History call trigger was called but the window is not present in history(" + window.Key() + ")"));
    }
    Log::InfoFormat("[ui] Window {0} will hide and unregister from history.", window.Key());
    // A window hidden because of the history stays in it when others lie above, so that it can be
    // returned to. In A, B, C, hiding B this way keeps B, while hiding C removes it.
    if (position == 0 || args.callType != CallType::History)
        Remove(history, window);
    if (position != 0)
        return;
    // Read after the removal, so this is the new top. Without hierarchy events nobody is called
    // back here.
    const Ref next = args.triggerHierarchyEvents ? TopHistoryWindow() : nullptr;
    StartHistoryTransition(&window, next.Get(), args);
    if (next && next->ParentHierarchy())
        next->ReactOnHideCall(window);
}

void Hierarchy::StartHistoryTransition(IWindow* from, IWindow* to, UICallArgs& args)
{
    // Must be read before the Raise. When A to B and B to C overlap, the start is announced once,
    // for A to B, and the end once, for whichever of them finishes last.
    const bool isFirst = historyTransitions.IsUnlocked();
    historyTransitions.Raise();
    // Held as Refs, because either window may be destroyed before the transition ends.
    args.Hold([this, from = Ref(from), to = Ref(to)] {
        historyTransitions.Release();
        if (historyTransitions.IsLocked())
            return;
        Log::InfoFormat("[ui] History transition ended from '{0}' to '{1}'.", KeyOf(from.Get()), KeyOf(to.Get()));
        events.historyTransitionEnded.Raise(from.Get(), to.Get());
    });
    if (!isFirst)
        return;
    Log::InfoFormat("[ui] History transition started from '{0}' to '{1}'.", KeyOf(from), KeyOf(to));
    events.historyTransitionWillStart.Raise(from, to);
}

// Hides the window outside the queue, as the departure has locked the worker, and without
// hierarchy events, as EndDeparture brings back the window below.
void Hierarchy::DropWindow(Window& window, Callback callback)
{
    const auto args = std::make_shared<HideCallArgs>();
    args->skipQueue = true;
    args->triggerHierarchyEvents = false;
    BeginDeparture();
    // If the window is still visible or was shown again, it keeps its places in the lists. The
    // departure ends in either case.
    args->Finally([this, window = Ref(window)] {
        if (window && !window->IsShowing() && !window->IsVisible())
            InternalDrop(*window);
        EndDeparture();
    });
    args->Finally(callback);
    if (window.IsShowing() || window.IsVisible())
        window.Hide(args);
    else
        args->OnSuccessCallback();
}

void Hierarchy::DropWindowsFromGroup(const std::string& groupKey)
{
    // The shared departure keeps a window of the group from coming back while it still waits for
    // its own turn to go: with B and C leaving A, B, C, only A returns.
    LeaveTogether([&] {
        for (Window* window : GetWindows()) {
            if (window->Group() == groupKey)
                window->Drop();
        }
    });
}

void Hierarchy::LeaveTogether(const std::function<void()>& leave)
{
    BeginDeparture();
    leave();
    EndDeparture();
}

void Hierarchy::BeginDeparture()
{
    commandWorker.Lock();
    departures.Raise();
}

void Hierarchy::EndDeparture()
{
    departures.Release();
    StandardWindow* top = TopHistoryWindow();
    // Only the outermost departure acts. A top window that is hidden or hiding is shown again,
    // while one that stayed visible is merely enabled.
    if (departures.IsUnlocked() && top) {
        if (top->IsHidden() || top->IsHiding())
            top->ComeBack();
        else if (top->IsVisible())
            top->Enable();
    }
    // Last, so that waiting tasks start only after the return has been set going.
    commandWorker.Unlock();
}

// Takes the window out of history, drawing order and focus, but leaves it registered, so it can be
// shown again.
void Hierarchy::InternalDrop(Window& window)
{
    Remove(history, window);
    if (Remove(visibleWindows, window))
        SortWindows();
    // After the window has left the other lists, since this may focus the next one and raise
    // events.
    if (auto* focusable = dynamic_cast<FocusableWindow*>(&window))
        Unfocus(*focusable);
}

} // namespace Halvern::UI
