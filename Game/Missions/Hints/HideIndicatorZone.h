#pragma once

#include "Game/Base/Names.h"

// A trigger in which the hint arrow would be in the way.
class HideIndicatorZone final : public Component {
public:
    static bool& IsInHideZone();

    void OnEnabled() override { IsInHideZone() = false; }
    void OnDisabled() override { IsInHideZone() = false; }
    void OnTriggerEnter(Collider& other) override { Note(other, true); }
    void OnTriggerStay(Collider& other) override { Note(other, true); }
    void OnTriggerExit(Collider& other) override { Note(other, false); }

    LayerMask triggerLayer;

private:
    void Note(const Collider& other, bool isInside) const;
};
