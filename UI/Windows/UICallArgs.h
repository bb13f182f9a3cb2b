#pragma once

#include "Core/Services/Interfaces/IUIElement.h"
#include "Engine/Base/Ref.h"

#include <memory>
#include <vector>

namespace Halvern::UI {

enum class CallType { Manual, History };
enum class EnableCallType { Manual, UiLock, History };

// One request to an element. It ends once, with success or failure. What a callback throws is logged.
class UICallArgs {
public:
    Engine::Ref<IWindow> callSourceWindow;

    // Either may be empty. They run in the order in which they were added.
    void Then(Callback successCallback, Callback failCallback);
    void Finally(const Callback& callback) { Then(callback, callback); }
    // For a lock that the request owns: the function runs once, before the callbacks at the latest.
    void Hold(Callback release);
    void ReleaseHolds();

    void OnSuccessCallback() { End(successCallbacks); }
    void OnFailCallback() { End(failCallbacks); }
    // Fails it from outside: whichever step comes next leaves it alone.
    void Terminate();
    bool IsTerminated() const { return isTerminated; }
    bool HasEnded() const { return hasEnded; }

private:
    void End(std::vector<Callback>& callbacks);

    std::vector<Callback> successCallbacks;
    std::vector<Callback> failCallbacks;
    std::vector<Callback> holds;
    bool isTerminated = false;
    bool hasEnded = false;
};

struct ShowHideCallArgs : UICallArgs {
    bool overrideCall = true; // May turn the opposite transition round in place of waiting for its end.
    bool skipTransition = false;
    bool skipQueue = false;
    CallType callType = CallType::Manual;
};

struct ShowCallArgs : ShowHideCallArgs {
    bool clearHistoryWhenShown = false;
};

struct HideCallArgs : ShowHideCallArgs {
    bool unfocusAtStart = false;
    bool triggerHierarchyEvents = true; // The window before it in the history comes back.
};

struct EnableCallArgs : UICallArgs {
    EnableCallType callType = EnableCallType::Manual;
    bool overrideHierarchyLock = false;
};

struct DisableCallArgs : UICallArgs {
    EnableCallType callType = EnableCallType::Manual;
};

// Shared by the queue, the transition and the windows that react to it.
using ShowCall = std::shared_ptr<ShowCallArgs>;
using HideCall = std::shared_ptr<HideCallArgs>;

} // namespace Halvern::UI
