#pragma once

#include "Game/Names.h"

class DisableAfter final : public Component {
public:
    void OnEnabled() override;

    float disableTime = 20; // Seconds since it was switched on last.

private:
    void Disable() { Object().SetActive(false); }
};
