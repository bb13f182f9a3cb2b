#pragma once

#include "Engine/Base/Event.h"

#include <functional>
#include <string>

namespace Engine {
class Canvas;
}

namespace Halvern::UI {

using Callback = std::function<void()>;

// Something that shows and hides on the screen.
class IUIElement {
public:
    virtual ~IUIElement() = default;

    // Exactly one of the callbacks follows. A request fails when the element is in that state or on its way there, and
    // when another request turns it round or cancels it. With a transition it waits for the requests before it.
    virtual void Show(Callback successCallback, Callback failCallback = {}) = 0;
    virtual void ShowWithoutTransition(Callback successCallback, Callback failCallback = {}) = 0;
    virtual void Hide(Callback successCallback, Callback failCallback = {}) = 0;
    virtual void HideWithoutTransition(Callback successCallback, Callback failCallback = {}) = 0;
    void Show() { Show({}); }
    void ShowWithoutTransition() { ShowWithoutTransition({}); }
    void Hide() { Hide({}); }
    void HideWithoutTransition() { HideWithoutTransition({}); }

    // Whether it takes input; it does from the end of a show to the start of a hide, unless a modal window covers it.
    virtual void Enable() = 0;
    virtual void Disable() = 0;
    virtual bool IsEnabled() const = 0;
    bool IsDisabled() const { return !IsEnabled(); }

    // Hidden, showing, visible, hiding: one at a time. Showing and hiding are the transitions.
    virtual bool IsHidden() const = 0;
    virtual bool IsShowing() const = 0;
    virtual bool IsVisible() const = 0;
    virtual bool IsHiding() const = 0;
    bool IsInTransition() const { return IsShowing() || IsHiding(); }
    // Such a request waits for its turn.
    virtual bool IsRegisteredInShowQueue() const = 0;
    virtual bool IsRegisteredInHideQueue() const = 0;
    // A stronger one keeps the focus when a weaker one shows.
    virtual int HierarchyPower() const = 0;

    virtual Engine::Event<>& Initialized() = 0;
    virtual Engine::Event<>& Deinitialized() = 0;
    virtual Engine::Event<>& WillShow() = 0;
    virtual Engine::Event<>& Shown() = 0;
    virtual Engine::Event<>& WillHide() = 0;
    virtual Engine::Event<>& Hidden() = 0;
    virtual Engine::Event<>& Enabled() = 0;
    virtual Engine::Event<>& Disabled() = 0;
};

// An element that the UI service knows by a key. Keep it in a Ref.
class IWindow : public IUIElement {
public:
    virtual const std::string& Key() const = 0;
    virtual Engine::Event<const std::string&, const std::string&>& KeyChanged() = 0; // The old and the new one.
    // It is destroyed when the scene of this name unloads. Empty for one that outlives all scenes.
    virtual const std::string& SourceScene() const = 0;
    virtual const std::string& Group() const = 0;
    // Higher layers are on top; within a layer, higher offsets; of equal ones, the one that showed last.
    virtual int RenderLayer() const = 0;
    virtual int RenderOffset() const = 0;
    virtual Engine::Canvas* Canvas() const = 0;

    // Hides it ahead of all waiting requests, and takes it out of the history. The callback comes when it is gone.
    virtual void Drop(Callback callback = {}) = 0;
};

// Beside IWindow: a window that can have the focus, and with it the back key.
class IFocusable {
public:
    virtual ~IFocusable() = default;

    virtual bool IsFocused() const = 0;
    virtual Engine::Event<>& Focused() = 0;
    virtual Engine::Event<>& Unfocused() = 0;
    // Called by the hierarchy alone.
    virtual void Focus() = 0;
    virtual void Unfocus() = 0;
};

// A window that answers the back key itself.
class IBackRequestHandler {
public:
    virtual ~IBackRequestHandler() = default;
    virtual void ProcessBackRequest() = 0;
};

} // namespace Halvern::UI
