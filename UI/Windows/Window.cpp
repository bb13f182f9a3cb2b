/*
 * Connects a window with its hierarchy and its pool. A request comes through Show, Hide or Enable,
 * which may pass it to a pooled copy or end it before UIElement sees it. UIElement then calls the
 * hooks below, which raise the window's own events and most of the matching ones of the hierarchy.
 * A copy goes back to the pool after its hide or a failed show.
 */
#include "UI/Windows/Window.h"

#include "Core/Services/Core.h"
#include "Core/Services/Interfaces/IUIService.h"
#include "Core/Services/Interfaces/IWindowsPools.h"
#include "Engine/Canvas/Canvas.h"
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "UI/Canvases/SafeAreaStretch.h"
#include "UI/Hierarchy/Hierarchy.h"

#include <utility>

namespace Halvern::UI {

void Window::Show(const ShowCall& args)
{
    // Once registered, an origin is not shown itself. The copy has isInstance set, so its own Show
    // passes this test and goes on to UIElement.
    if (IsPoolOrigin() && ParentHierarchy())
        return NewInstance().Show(args);
    if (isInstance) {
        // A show that fails may have no hide after it, so HideSuccessful would not return the
        // copy. The Ref covers a copy destroyed before the callback runs.
        args->Then({}, [self = Engine::Ref(this)] {
            if (self)
                self->ReturnToPoolIfIdle();
        });
    }
    UIElement::Show(args);
}

void Window::Hide(const HideCall& args)
{
    if (IsPoolOrigin() && ParentHierarchy())
        LastInstance().Hide(args);
    else
        UIElement::Hide(args);
}

void Window::Enable(EnableCallArgs& args)
{
    LogElementEvent("Internal Enable call");
    if (args.IsTerminated())
        return;
    // While a modal holds the lock, only a call with overrideHierarchyLock gets through; the
    // others are terminated.
    if (!ParentHierarchy() || !ParentHierarchy()->IsLockedByModal() || args.overrideHierarchyLock)
        return UIElement::Enable(args);
    LogElementEvent("Enable could not be executed because of current hierarchy state.");
    args.Terminate();
}

void Window::Drop(Callback callback)
{
    LogElementEvent("Drop requested.");
    // Without a hierarchy there is nothing to wait for, so the callback runs at once.
    if (ParentHierarchy())
        ParentHierarchy()->DropWindow(*this, std::move(callback));
    else if (callback)
        callback();
}

void Window::PlaceAbove(const Window& other)
{
    if (ParentHierarchy())
        ParentHierarchy()->PlaceAbove(*this, other);
}

void Window::SetKey(const std::string& newKey)
{
    // An unregistered window takes any key unchecked.
    if (ParentHierarchy() && !ParentHierarchy()->IsValidWindowKey(newKey))
        return;
    // The key is already the new one when the event is raised: going from "A" to "B", listeners
    // receive "A" and "B" while Key() returns "B".
    const std::string oldKey = std::exchange(key, newKey);
    keyChanged.Raise(oldKey, key);
    LogElementEvent("New key set");
}

Engine::Canvas* Window::Canvas() const
{
    return Object().GetComponentInParents<Engine::Canvas>(true);
}

// Adds the component when the object has none, so even this const getter can change the object.
Engine::CanvasGroup& Window::CanvasGroup() const
{
    auto* group = Object().GetComponent<Engine::CanvasGroup>();
    return group ? *group : Object().AddComponent<Engine::CanvasGroup>();
}

Window& Window::NewInstance()
{
    if (!IsPoolOrigin())
        return *this;
    IWindow* copy = Core::UI()->WindowsPools().GetPooledWindowInstance(*this);
    if (!copy)
        throw std::invalid_argument("Could not create instance of origin window with key: " + key + ".");
    return static_cast<Window&>(*copy);
}

Window& Window::LastInstance()
{
    if (!IsPoolOrigin())
        return *this;
    const auto& copies = Core::UI()->WindowsPools().GetOrCreateWindowPool(*this).InstancesInUse();
    // One that is on its way out has had its turn: two hides in a row close two copies.
    Window* last = nullptr;
    // The first live copy is taken whatever its state, and later ones replace it unless they are
    // hiding or about to. With A and B visible and C hiding, the result is B; with all three
    // hiding, it is A.
    for (const Engine::Ref<IWindow>& copy : copies) {
        if (copy && (!last || !(copy->IsHiding() || copy->IsRegisteredInHideQueue())))
            last = static_cast<Window*>(copy.Get());
    }
    if (!last)
        throw std::invalid_argument(
            "Methods of a window using pooling cannot be used while there are no active instances.");
    return *last;
}

void Window::OnDestroyed()
{
    if (ParentHierarchy())
        ParentHierarchy()->RemoveWindow(*this);
}

void Window::BindToHierarchy(Hierarchy& hierarchy, int layer, bool resetWindowPosition)
{
    const Engine::Scene* scene = Object().Scene();
    // Stays empty for a window in no scene or in the lasting one. Binding overwrites whatever
    // SetSourceScene stored before.
    sourceScene = scene && scene != &Engine::Scenes::Lasting() ? scene->Name() : "";
    UIElement::BindToHierarchy(hierarchy, layer, resetWindowPosition);
    hierarchy.AssignWindow(*this);
    if (resetWindowPosition)
        Object().SetLocalPosition({});
    ApplySafeAreaStretches();
    // Called only so that the pool exists from registration on; the result is not needed.
    if (IsPoolOrigin())
        Core::UI()->WindowsPools().GetOrCreateWindowPool(*this);
}

void Window::ApplySafeAreaStretches()
{
    for (SafeAreaStretch* stretch : Object().GetComponentsInChildren<SafeAreaStretch>(true))
        stretch->Apply(*this);
}

void Window::InitializeInternal()
{
    // Matches takesInput, which starts as false.
    LetInputIn(false);
}

void Window::LetInputIn(bool isOpen)
{
    Engine::CanvasGroup& group = CanvasGroup();
    group.isInteractable = group.blocksPointer = isOpen;
}

void Window::OnWillShow()
{
    // Comes before the events, so that a PlaceAbove made by a handler or an override is not undone
    // by this update.
    if (ParentHierarchy())
        ParentHierarchy()->UpdateRenderQueue(*this);
    UIElement::OnWillShow();
    // Asked again, because a handler of the window's own event may have unregistered it.
    if (ParentHierarchy())
        ParentHierarchy()->Events().windowWillShow.Raise(*this);
    LogElementEvent("Will show");
}

void Window::OnShown()
{
    UIElement::OnShown();
    if (ParentHierarchy())
        ParentHierarchy()->Events().windowShown.Raise(*this);
    LogElementEvent("Shown");
}

void Window::OnWillHide()
{
    UIElement::OnWillHide();
    if (ParentHierarchy())
        ParentHierarchy()->Events().windowWillHide.Raise(*this);
    LogElementEvent("Will hide");
}

// Raises no event of the hierarchy, which hears of the hide later, through WindowWasHidden in
// HideSuccessful.
void Window::OnHidden()
{
    UIElement::OnHidden();
    LogElementEvent("Hidden");
}

void Window::OnElementEnabled()
{
    // Input is switched before either event, so handlers find the CanvasGroup in its new state.
    // Here the hierarchy's event precedes the window's own, unlike in the show and hide hooks.
    LetInputIn(true);
    if (ParentHierarchy())
        ParentHierarchy()->Events().windowEnabled.Raise(*this);
    UIElement::OnElementEnabled();
    LogElementEvent("Enabled");
}

void Window::OnElementDisabled()
{
    LetInputIn(false);
    if (ParentHierarchy())
        ParentHierarchy()->Events().windowDisabled.Raise(*this);
    UIElement::OnElementDisabled();
    LogElementEvent("Disabled");
}

void Window::HideSuccessful(const HideCall& args)
{
    UIElement::HideSuccessful(args);
    // A callback of the hide may have unregistered the window, and then the remaining steps have
    // no hierarchy to work on.
    if (!ParentHierarchy())
        return;
    ParentHierarchy()->WindowWasHidden(*this);
    LogElementEvent("Hierarchy operations related to the hidden window completed. Will invoke the "
                    "PostHiddenInHierarchyCompleted event.");
    postHiddenInHierarchyCompleted.Raise();
    // Last, so that no callback above is handed this very copy as a new one.
    ReturnToPoolIfIdle();
}

void Window::ReturnToPoolIfIdle()
{
    // A failed show can leave the copy visible, and a show queued during the hide still needs it;
    // in both cases it stays out of the pool.
    if (isInstance && ParentHierarchy() && IsHidden() && !IsRegisteredInShowQueue())
        Core::UI()->WindowsPools().ReleasePooledWindow(*this);
}

void DescribeWindow(Engine::Types& types)
{
    types.Add<Window>("Halvern.UI.Window")
        .Base<UIElement>()
        .Field("key", &Window::key)
        .Field("groupIdentifier", &Window::groupIdentifier)
        .Field("alternativeCanvas", &Window::alternativeCanvas)
        .Field("useWindowPool", &Window::useWindowPool);
}

} // namespace Halvern::UI
