#pragma once

#include "Game/Base/Names.h"

// Switches its object off a while after it was switched on.
class DisableAfter final : public Component {
public:
    void OnEnabled() override;

    float disableTime = 20; // Seconds since it was switched on last.

private:
    void Disable() { Object().SetActive(false); }
};
