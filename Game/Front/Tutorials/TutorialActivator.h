#pragma once

#include "Game/Base/Names.h"

// Tells a scene that its object has come on, a moment later, and that it has gone off.
class TutorialActivator final : public Component {
public:
    void OnEnabled() override { StartRoutine(Announce()); }
    void OnDisabled() override { OnDisableEvent.Raise(); }

    SceneEvent<> OnEnableEvent;
    SceneEvent<> OnDisableEvent;

private:
    Routine Announce();
};
