/*
 * Drives an element between hidden and visible, one request at a time. A show or hide passes the
 * checks for termination and registration, then either waits in the hierarchy's queue or is
 * invoked; the execution calls Begin, plays the transition and comes to Arrive, which settles the
 * state and reports success. The field running holds the request under way. Hooks and callbacks
 * may start another request from within, so the execution goes on after them only while running is
 * still its own. Before any of this the element must be bound to a hierarchy.
 */
#include "UI/Windows/UIElement.h"

#include "Core/Logging/Log.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "UI/Effects/EffectGroup.h"
#include "UI/Hierarchy/Hierarchy.h"

#include <algorithm>
#include <utility>

namespace Halvern::UI {
namespace {

constexpr float ShortestTransition = 0.05f;

enum class Pace { Transition, AtOnce };

template<class Args>
std::shared_ptr<Args> MakeRequest(Pace pace, Callback successCallback, Callback failCallback)
{
    auto args = std::make_shared<Args>();
    // AtOnce passes the queue as well as the transition, so such a request may cut into one under
    // way.
    args->skipTransition = args->skipQueue = pace == Pace::AtOnce;
    args->Then(std::move(successCallback), std::move(failCallback));
    return args;
}

} // namespace

UIElement::UIElement()
    : effectGroup(std::make_unique<Effects::EffectGroup>(*this))
{
}

// Here EffectGroup is a complete type, which the unique_ptr needs to delete it.
UIElement::~UIElement() = default;

void UIElement::Show(Callback successCallback, Callback failCallback)
{
    LogElementEvent("Public show call requested");
    Show(MakeRequest<ShowCallArgs>(Pace::Transition, std::move(successCallback), std::move(failCallback)));
}

void UIElement::ShowWithoutTransition(Callback successCallback, Callback failCallback)
{
    LogElementEvent("Public show w/o transition call requested");
    Show(MakeRequest<ShowCallArgs>(Pace::AtOnce, std::move(successCallback), std::move(failCallback)));
}

void UIElement::Hide(Callback successCallback, Callback failCallback)
{
    LogElementEvent("Public hide call requested");
    Hide(MakeRequest<HideCallArgs>(Pace::Transition, std::move(successCallback), std::move(failCallback)));
}

void UIElement::HideWithoutTransition(Callback successCallback, Callback failCallback)
{
    LogElementEvent("Public hide w/o transition call requested");
    Hide(MakeRequest<HideCallArgs>(Pace::AtOnce, std::move(successCallback), std::move(failCallback)));
}

void UIElement::Show(const ShowCall& args)
{
    LogElementEvent("Internal show call");
    if (args->IsTerminated())
        return LogElementEvent("Show call aborted, because of args termiate flag.");
    if (!IsBoundFor(*args))
        return;
    if (MustQueue(*args, IsHiding(), &UIElement::queuedShows)) {
        LogElementEvent("Show call will be registered in the queue");
        return parentHierarchy->CreateShowRequest(*this, args);
    }
    LogElementEvent(Format("Show call will invoke immediately becasue SkipQueue: {0} | Hiding & Override: {1}",
        args->skipQueue, IsHiding() && args->overrideCall));
    InvokeShow(args);
}

void UIElement::Hide(const HideCall& args)
{
    LogElementEvent("Internal hide call");
    if (args->IsTerminated())
        return LogElementEvent("Hide call aborted, because of args terminate flag.");
    if (!IsBoundFor(*args))
        return;
    if (MustQueue(*args, IsShowing(), &UIElement::queuedHides)) {
        LogElementEvent("Hide call will be registered in the queue");
        return parentHierarchy->CreateHideRequest(*this, args);
    }
    LogElementEvent(Format("Hide call will invoke immediately because SkipQueue: {0} | Showing & Override: {1}",
        args->skipQueue, IsShowing() && args->overrideCall));
    InvokeHide(args);
}

bool UIElement::IsBoundFor(ShowHideCallArgs& args) const
{
    if (parentHierarchy)
        return true;
    Log::ErrorFormat("[ui] Window '{0}' can't show or hide, because it is not registered.", Key());
    // Failing the request tells the caller through its callback, where a bare return would leave
    // it waiting.
    args.Terminate();
    return false;
}

bool UIElement::MustQueue(ShowHideCallArgs& args, bool isGoingTheOtherWay, Queued UIElement::* queued)
{
    if (args.skipQueue)
        return false;
    // Turns a transition round at once only if the hierarchy has no tasks for this element. During
    // a hide, a show with overrideCall goes ahead when there are none, and queues when there is
    // one.
    if (isGoingTheOtherWay && args.overrideCall && !parentHierarchy->HasTasksForElement(*this)) {
        parentHierarchy->LockWorkerDuring(args);
        return false;
    }
    (this->*queued).push_back(&args);
    // The list keeps bare pointers, so the entry must go no later than the request ends. The Ref
    // covers an element that is destroyed first.
    args.Hold([self = Engine::Ref(this), queued, request = &args] {
        if (self)
            std::erase(self.Get()->*queued, request);
    });
    return true;
}

void UIElement::InvokeShow(const ShowCall& args)
{
    if (args->IsTerminated())
        return LogElementEvent("Show invoke aborted, because of args terminate flag.");
    // An element that is shown or on its way fails a second show, and the transition under way
    // goes on untouched.
    if (IsShowing() || IsVisible()) {
        LogElementEvent(
            Format("Show invoke aborted, because IsShowing {0} | IsVisible {1}.", IsShowing(), IsVisible()));
        return args->Terminate();
    }
    LogElementEvent("Show execution will be invoked.");
    RunExecuteShow(args);
}

void UIElement::InvokeHide(const HideCall& args)
{
    if (args->IsTerminated())
        return LogElementEvent("Hide invoke aborted, because of args termiate flag.");
    if (IsHiding() || IsHidden()) {
        LogElementEvent(Format("Hide invoke aborted, because IsHiding {0} | IsHidden {1}.", IsHiding(), IsHidden()));
        return args->Terminate();
    }
    LogElementEvent("Hide execution will be invoked.");
    ExecuteHide(args);
}

// Makes the request the current one and returns whether it still is after the failed predecessor's
// callbacks and the hook have run. On false the caller must stop, since a newer request owns the
// element or this one has already been brought to its end.
bool UIElement::Begin(const Request& args, State transition, void (UIElement::*hook)())
{
    std::erase(queuedShows, args.get());
    std::erase(queuedHides, args.get());
    state = transition;
    // It keeps a bare pointer, as a shared one in the request's own callbacks would be a cycle.
    // The comparison makes a termination finish the transition only while this request is current.
    args->Then({}, [self = Engine::Ref(this), request = args.get()] {
        if (self && self->running.get() == request)
            self->OnProcessTerminated();
    });
    // The swap comes before the failure, so the old request's own callback no longer finds itself
    // current and doesn't finish its transition.
    if (const Request interrupted = std::exchange(running, args)) {
        if (transition == State::Hiding)
            LogElementEvent("Show failed");
        interrupted->OnFailCallback();
    }
    if (running == args)
        RunHook(hook);
    return running == args;
}

void UIElement::ExecuteShow(const ShowCall& args)
{
    if (args->IsTerminated())
        return LogElementEvent("Show execution aborted, because of args terminate flag.");
    if (!Begin(args, State::Showing, &UIElement::OnWillShow))
        return;
    Object().SetActive(true);
    if (running != args)
        return;
    if (args->skipTransition) {
        LogElementEvent("Show execution will start without transition.");
        effectGroup->PlayImmediateShowTransition();
        return ShowSuccessful(args);
    }
    LogElementEvent("Show execution will start with transition.");
    effectGroup->showTransitionTime = ShowTransitionTime();
    effectGroup->PlayShowTransition([this, args] { ShowSuccessful(args); });
}

void UIElement::ExecuteHide(const HideCall& args)
{
    if (args->IsTerminated() || !Begin(args, State::Hiding, &UIElement::OnWillHide))
        return;
    // No input while it leaves. The hook may start a show, hence the check that follows.
    Disable();
    if (running != args)
        return;
    if (args->skipTransition) {
        LogElementEvent("Hide execution will start without transition.");
        effectGroup->PlayImmediateHideTransition();
        return HideSuccessful(args);
    }
    LogElementEvent("Hide execution will start with transition.");
    effectGroup->hideTransitionTime = HideTransitionTime();
    effectGroup->PlayHideTransition([this, args] { HideSuccessful(args); });
}

void UIElement::Arrive(ShowHideCallArgs& args, State end)
{
    // State and running are settled before foreign code runs, so a hook or callback can start the
    // next request from here.
    running = nullptr;
    state = end;
    if (end == State::Hidden)
        Object().SetActive(false);
    // Locks go before the hook and the callbacks, so that a request made there doesn't meet the
    // one of this request.
    args.ReleaseHolds();
    RunHook(end == State::Hidden ? &UIElement::OnHidden : &UIElement::OnShown);
    // A terminated request has no callbacks left, so its failure isn't followed by a success.
    args.OnSuccessCallback();
}

void UIElement::ShowSuccessful(const ShowCall& args)
{
    LogElementEvent("Show succeeded");
    Arrive(*args, State::Visible);
    // A callback may have started a hide already.
    if (IsVisible())
        Enable();
}

void UIElement::HideSuccessful(const HideCall& args)
{
    Arrive(*args, State::Hidden);
}

// The request has failed, but the element is in focus, history and locks by now, and must not stay half shown.
void UIElement::OnProcessTerminated()
{
    // Jumps to the end of the direction it was going in: a broken show ends visible, a broken hide
    // hidden. Held in a copy, since Arrive clears running.
    const Request ended = running;
    if (IsShowing()) {
        effectGroup->PlayImmediateShowTransition();
        ShowSuccessful(std::static_pointer_cast<ShowCallArgs>(ended));
    } else {
        effectGroup->PlayImmediateHideTransition();
        HideSuccessful(std::static_pointer_cast<HideCallArgs>(ended));
    }
}

void UIElement::Enable()
{
    LogElementEvent(Format("Enable requested. Is enabled: {0}", takesInput));
    if (EnableCallArgs args; !takesInput)
        Enable(args);
}

void UIElement::Disable()
{
    if (DisableCallArgs args; takesInput)
        Disable(args);
}

void UIElement::Enable(EnableCallArgs& args)
{
    if (args.IsTerminated())
        return;
    // During a hide an enable has no effect and the hook isn't run, or the leaving element would
    // take input again.
    takesInput = !IsHiding();
    if (takesInput)
        RunHook(&UIElement::OnElementEnabled);
}

void UIElement::Disable(DisableCallArgs& args)
{
    if (args.IsTerminated())
        return;
    takesInput = false;
    RunHook(&UIElement::OnElementDisabled);
}

float UIElement::ShowTransitionTime() const
{
    return std::max(ShortestTransition, showTransitionTime);
}

float UIElement::HideTransitionTime() const
{
    // With equalTransitionTime, a show time of 0.3 and a hide time of 0.8 give 0.3; a time of 0
    // gives 0.05.
    return std::max(ShortestTransition, equalTransitionTime ? showTransitionTime : hideTransitionTime);
}

void UIElement::BindToHierarchy(Hierarchy& hierarchy, int layer, bool)
{
    Object().SetLayer(layer);
    Disable();
    Object().SetActive(false);
    parentHierarchy = &hierarchy;
}

void UIElement::Unbind()
{
    parentHierarchy = nullptr;
    state = State::Hidden;
    takesInput = false;
    effectGroup->StopTransition();
    Object().SetActive(false);
    // Cleared before the termination, so Begin's callback doesn't match and no transition is
    // finished on an element that has been taken out.
    if (const Request interrupted = std::exchange(running, nullptr))
        interrupted->Terminate();
}

void UIElement::TryInitialize()
{
    if (isInitialized)
        return;
    InitializeInternal();
    RunHook(&UIElement::Initialize);
    isInitialized = true;
    initialized.Raise();
    if (visibleOnActivation)
        ShowWithoutTransition();
}

void UIElement::TryDeinitialize()
{
    if (!isInitialized)
        return;
    RunHook(&UIElement::Deinitialize);
    isInitialized = false;
    deinitialized.Raise();
}

void UIElement::RunHook(void (UIElement::*hook)())
{
    // A hook that throws must not leave a transition or an initialization half done.
    Engine::World::Guard(this, "a hook of a window", [&] { (this->*hook)(); });
}

void UIElement::LogElementEvent(std::string_view message, std::source_location caller) const
{
    const auto line = [&] { return Format("[ui] Window '{0}' -- '{1}'.", Key(), message); };
    Log::Info({line, caller});
}

void DescribeUIElement(Engine::Types& types)
{
    using Plain = void (IUIElement::*)();
    // The casts choose the overload without parameters.
    types.Add<UIElement>("Halvern.UI.UIElement")
        .Base<Engine::Component>()
        .Field("visibleOnActivation", &UIElement::visibleOnActivation)
        .Field("showTransitionTime", &UIElement::showTransitionTime)
        .Field("hideTransitionTime", &UIElement::hideTransitionTime)
        .Field("equalTransitionTime", &UIElement::equalTransitionTime)
        .Operation("Show", static_cast<Plain>(&IUIElement::Show))
        .Operation("ShowWithoutTransition", static_cast<Plain>(&IUIElement::ShowWithoutTransition))
        .Operation("Hide", static_cast<Plain>(&IUIElement::Hide))
        .Operation("HideWithoutTransition", static_cast<Plain>(&IUIElement::HideWithoutTransition))
        .Operation("Enable", &IUIElement::Enable)
        .Operation("Disable", &IUIElement::Disable);
}

} // namespace Halvern::UI
