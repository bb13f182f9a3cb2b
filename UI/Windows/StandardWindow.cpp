/*
 * Ties a window's show and hide to the history. A show first has the hierarchy register the
 * window; the one that was on top answers in ReactOnShowCall by hiding, and only then, or at once
 * if both move together, does ContinueShow start the transition. A hide leaves the history through
 * LeaveHistory, after which the window before may return by way of ReactOnHideCall. Since other
 * windows may act between these steps, the state is checked again before a show or an enable goes
 * on.
 */
#include "UI/Windows/StandardWindow.h"

#include "Core/Logging/Format.h"
#include "Engine/Objects/World.h"
#include "Engine/Types/Types.h"
#include "UI/Hierarchy/Hierarchy.h"

#include <utility>

namespace Halvern::UI {

bool StandardWindow::MovesTogetherWith(const StandardWindow& other) const
{
    return supportsSimultaneousTransition && other.supportsSimultaneousTransition;
}

void StandardWindow::Hide(const HideCall& args)
{
    // Before its turn has come there is nothing to hide: the one that makes room for it turns round.
    if (ParentHierarchy() && ParentHierarchy()->IsWaitingForRoom(*this))
        Drop([args] { args->OnSuccessCallback(); });
    else
        FocusableWindow::Hide(args);
}

void StandardWindow::ComeBack()
{
    const auto args = std::make_shared<ShowCallArgs>();
    args->callType = CallType::History;
    Show(args);
}

void StandardWindow::RunExecuteShow(const ShowCall& args)
{
    // The window before may take its time to hide, and this one may be destroyed meanwhile.
    const Engine::Ref self(this);
    const auto goOn = [self, args] { self ? self->ContinueShow(args) : args->Terminate(); };
    const auto fail = [self, args] {
        // A window that never came up must not stay in the history; one that isn't hidden keeps
        // its place.
        if (self && self->ParentHierarchy() && self->IsHidden())
            self->ParentHierarchy()->RemoveWindowFromHistory(*self);
        args->Terminate();
    };
    ParentHierarchy()->RegisterHistoryTriggerShow(*this, *args, goOn, fail);
}

void StandardWindow::ContinueShow(const ShowCall& args)
{
    // Much may have happened while the window before was hiding.
    if (!ParentHierarchy() || HasLostItsTurn() || IsShowing() || IsVisible())
        args->Terminate();
    // After a Terminate this call still happens, but the execution stops at the request's flag.
    ExecuteShow(args);
}

// It has left the history, or a later window has overtaken it there; it then comes when that one goes.
bool StandardWindow::HasLostItsTurn() const
{
    const int position = ParentHierarchy()->GetHistoryPosition(*this);
    const StandardWindow* top = ParentHierarchy()->TopHistoryWindow();
    // With power 5 and a later place, a top of power 5 keeps it back, and one of 6 doesn't.
    return position < 0 || (position > 0 && top && top->HierarchyPower() <= HierarchyPower());
}

void StandardWindow::ShowSuccessful(const ShowCall& args)
{
    if (args->clearHistoryWhenShown)
        ParentHierarchy()->RebuildWindowHistory(*this);
    FocusableWindow::ShowSuccessful(args);
}

void StandardWindow::ExecuteHide(const HideCall& args)
{
    args->unfocusAtStart = false;
    FocusableWindow::ExecuteHide(args);
    // A hide without transition has ended by now and left the history in HideSuccessful; one under
    // way leaves here, so that the next window can come during it.
    if (!args->HasEnded())
        LeaveHistory(*args);
}

void StandardWindow::HideSuccessful(const HideCall& args)
{
    if (args->skipTransition)
        LeaveHistory(*args);
    FocusableWindow::HideSuccessful(args);
}

void StandardWindow::LeaveHistory(HideCallArgs& args)
{
    Engine::World::Guard(this, "a hide", [&] { ParentHierarchy()->HistoryTriggerHide(*this, args); });
}

void StandardWindow::ReactOnShowCall(StandardWindow& newTopWindow, Callback continueTransition, Callback failAction)
{
    if (IsHidden() || IsHiding()) {
        ParentHierarchy()->CancelReturnOf(*this);
        return continueTransition();
    }
    const auto args = std::make_shared<HideCallArgs>();
    args->skipQueue = true;
    args->callType = CallType::History;
    args->callSourceWindow = newTopWindow;
    if (MovesTogetherWith(newTopWindow)) {
        LogElementEvent(Format("will hide simultaneously with the show of window {0}.", newTopWindow.Key()));
        Hide(args);
        return continueTransition();
    }
    LogElementEvent(Format("will hide triggering show of window  {0}.", newTopWindow.Key()));
    // Added before the hide starts, as it may end within the call, and Then ignores a request that
    // has ended.
    args->Then(std::move(continueTransition), std::move(failAction));
    Hide(args);
}

void StandardWindow::ReactOnHideCall(StandardWindow& prevTopWindow)
{
    const bool isTogether = MovesTogetherWith(prevTopWindow);
    LogElementEvent(isTogether ? Format("will show simultaneously during {0} window hide.", prevTopWindow.Key())
                               : Format("will show after {0} window hide.", prevTopWindow.Key()));
    if (!IsVisible()) {
        const auto args = std::make_shared<ShowCallArgs>();
        args->skipQueue = isTogether;
        args->callType = CallType::History;
        args->callSourceWindow = prevTopWindow;
        ParentHierarchy()->StartHistoryTransition(&prevTopWindow, this, *args);
        Show(args);
    } else if (isTogether || prevTopWindow.IsHidden()) {
        EnableAfter(prevTopWindow);
    } else {
        previousHidden = prevTopWindow.Hidden().Subscribe([this, &prevTopWindow] { EnableAfter(prevTopWindow); });
    }
}

void StandardWindow::EnableAfter(StandardWindow& prevTopWindow)
{
    // Once only: a later hide of that window must not enable this one again.
    previousHidden.End();
    EnableCallArgs args;
    args.callType = EnableCallType::History;
    args.callSourceWindow = prevTopWindow;
    // It may have been hidden while it waited.
    if (IsVisible())
        Enable(args);
}

void DescribeStandardWindow(Engine::Types& types)
{
    types.Add<StandardWindow>("Halvern.UI.StandardWindow")
        .Base<FocusableWindow>()
        .Field("supportsSimultaneousTransition", &StandardWindow::supportsSimultaneousTransition);
}

} // namespace Halvern::UI
