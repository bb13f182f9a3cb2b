#pragma once

#include "UI/Windows/FocusableWindow.h"

namespace Halvern::UI {

// A screen of the history: showing it hides the one before, and hiding it brings that one back.
class StandardWindow : public FocusableWindow {
public:
    // Where both windows say so, one comes while the other goes; otherwise afterwards.
    bool supportsSimultaneousTransition = false;

    using FocusableWindow::Hide;
    void Hide(const HideCall& args) override;
    // It is the top of the history again, for whatever reason.
    void ComeBack();

    // The hierarchy tells the window that was the top of the history of a new one, which waits for the first callback.
    virtual void ReactOnShowCall(StandardWindow& newTopWindow, Callback continueTransition, Callback failAction);
    // It is the top again, since the other one hides.
    virtual void ReactOnHideCall(StandardWindow& prevTopWindow);

protected:
    void RunExecuteShow(const ShowCall& args) override;
    void ShowSuccessful(const ShowCall& args) override;
    void ExecuteHide(const HideCall& args) override;
    void HideSuccessful(const HideCall& args) override;

private:
    bool MovesTogetherWith(const StandardWindow& other) const;
    void ContinueShow(const ShowCall& args);
    bool HasLostItsTurn() const;
    void LeaveHistory(HideCallArgs& args);
    void EnableAfter(StandardWindow& prevTopWindow);

    Engine::Subscription previousHidden;
};

} // namespace Halvern::UI
