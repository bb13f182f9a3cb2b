#pragma once

#include "Game/Base/Names.h"

// Switches the interface's input off while an advertisement shows. Back in the foreground, it is on again.
class EventSystemController final : public Component {
public:
    // Works without a component in the scene too; only nobody is told then.
    static void SetEventSystem(bool state);

    void OnWake() override;

    SceneEvent<bool> EventSystemStateChanged;

private:
    static inline Ref<EventSystemController> instance;
};
