#pragma once

#include "Engine/Objects/Component.h"
#include "UI/Windows/UICallArgs.h"

#include <memory>
#include <source_location>
#include <string_view>
#include <vector>

namespace Halvern::Effects {
class EffectGroup;
}

namespace Halvern::UI {

class Hierarchy;

// The way from hidden to visible and back, for Window and its kinds. The object is active from the start of a show to
// the end of a hide; the transition effects below it play meanwhile, in real time.
//
// It fulfils the IUIElement half of IWindow and leaves the rest to Window: described types cannot have a base twice.
class UIElement : public Engine::Component, public IWindow {
public:
    bool visibleOnActivation = false; // Shows, without transition, as soon as it is initialised.
    float showTransitionTime = 0.25f; // Seconds.
    float hideTransitionTime = 0.25f; // Counts only without equalTransitionTime.
    bool equalTransitionTime = true;

    UIElement();
    ~UIElement() override;

    using IUIElement::Hide;
    using IUIElement::HideWithoutTransition;
    using IUIElement::Show;
    using IUIElement::ShowWithoutTransition;
    void Show(Callback successCallback, Callback failCallback = {}) final;
    void ShowWithoutTransition(Callback successCallback, Callback failCallback = {}) final;
    void Hide(Callback successCallback, Callback failCallback = {}) final;
    void HideWithoutTransition(Callback successCallback, Callback failCallback = {}) final;
    void Enable() final;
    void Disable() final;

    // Every request passes through these. A class that overrides one says `using Base::Show;` to keep the others.
    virtual void Show(const ShowCall& args);
    virtual void Hide(const HideCall& args);
    virtual void Enable(EnableCallArgs& args);
    virtual void Disable(DisableCallArgs& args);

    // Takes input. Not the component's own switch, which is Component::IsEnabled.
    bool IsEnabled() const final { return takesInput; }
    bool IsHidden() const final { return state == State::Hidden; }
    bool IsShowing() const final { return state == State::Showing; }
    bool IsVisible() const final { return state == State::Visible; }
    bool IsHiding() const final { return state == State::Hiding; }
    bool IsRegisteredInShowQueue() const final { return !queuedShows.empty(); }
    bool IsRegisteredInHideQueue() const final { return !queuedHides.empty(); }
    bool IsInitialized() const { return isInitialized; }
    float ShowTransitionTime() const;
    float HideTransitionTime() const;
    // None while it is not registered.
    Hierarchy* ParentHierarchy() const { return parentHierarchy; }

    Engine::Event<>& Initialized() final { return initialized; }
    Engine::Event<>& Deinitialized() final { return deinitialized; }
    Engine::Event<>& WillShow() final { return willShow; }
    Engine::Event<>& Shown() final { return shown; }
    Engine::Event<>& WillHide() final { return willHide; }
    Engine::Event<>& Hidden() final { return hidden; }
    Engine::Event<>& Enabled() final { return enabled; }
    Engine::Event<>& Disabled() final { return disabled; }

    // For the service, the hierarchy and its tasks.
    virtual void BindToHierarchy(Hierarchy& hierarchy, int layer, bool resetWindowPosition);
    // Hidden at once, without hooks or events; the request under way fails.
    void Unbind();
    void TryInitialize();
    void TryDeinitialize();
    void InvokeShow(const ShowCall& args);
    void InvokeHide(const HideCall& args);

protected:
    // For windows to fill and clear their content; an override calls its base. What one throws is logged, and the
    // transition goes on. Initialize comes before the object's first wake, when all windows of the scene are
    // registered.
    virtual void Initialize() { }
    virtual void Deinitialize() { }
    virtual void OnWillShow() { willShow.Raise(); }
    virtual void OnShown() { shown.Raise(); }
    virtual void OnWillHide() { willHide.Raise(); }
    virtual void OnHidden() { hidden.Raise(); }
    // It takes input now, or no longer. OnEnabled and OnDisabled are the engine's calls about the object.
    virtual void OnElementEnabled() { enabled.Raise(); }
    virtual void OnElementDisabled() { disabled.Raise(); }

    // The steps of a request, for the kinds of window.
    virtual void RunExecuteShow(const ShowCall& args) { ExecuteShow(args); }
    virtual void ExecuteShow(const ShowCall& args);
    virtual void ShowSuccessful(const ShowCall& args);
    virtual void ExecuteHide(const HideCall& args);
    virtual void HideSuccessful(const HideCall& args);
    virtual void InitializeInternal() { }

    void LogElementEvent(std::string_view message, std::source_location caller = std::source_location::current()) const;

private:
    enum class State { Hidden, Showing, Visible, Hiding };
    using Request = std::shared_ptr<ShowHideCallArgs>;
    using Queued = std::vector<const ShowHideCallArgs*>;

    // False when the request has failed for that.
    bool IsBoundFor(ShowHideCallArgs& args) const;
    // Otherwise it is to run at once.
    bool MustQueue(ShowHideCallArgs& args, bool isGoingTheOtherWay, Queued UIElement::* queued);
    // False when the request has ended meanwhile.
    bool Begin(const Request& args, State transition, void (UIElement::*hook)());
    void Arrive(ShowHideCallArgs& args, State end);
    void OnProcessTerminated();
    void RunHook(void (UIElement::*hook)());

    Hierarchy* parentHierarchy = nullptr;
    std::unique_ptr<Effects::EffectGroup> effectGroup;
    State state = State::Hidden;
    Request running; // Of the transition.
    Queued queuedShows;
    Queued queuedHides;
    bool takesInput = false;
    bool isInitialized = false;
    Engine::Event<> initialized;
    Engine::Event<> deinitialized;
    Engine::Event<> willShow;
    Engine::Event<> shown;
    Engine::Event<> willHide;
    Engine::Event<> hidden;
    Engine::Event<> enabled;
    Engine::Event<> disabled;
};

} // namespace Halvern::UI
