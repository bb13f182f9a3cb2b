#pragma once

#include "Game/Base/Names.h"

namespace Halvern::UI {
class IWindow;
}

// The base of tutorials that answer to windows coming and going. A window that is there before it, as it is when a
// world loads behind the cover, is reported as coming.
class WindowWatcher : public Component {
public:
    // A class that overrides it calls it too.
    void OnStart() override;

protected:
    // No mission is live, and the story stands at this one.
    static bool IsWaitingAt(int mission);

    virtual void OnWindowWillShow(Halvern::UI::IWindow&) { }
    virtual void OnWindowWillHide(Halvern::UI::IWindow&) { }

private:
    void Watch();
};
