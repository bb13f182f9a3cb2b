#pragma once

#include "Game/Base/Names.h"

// A patch that is pressed flat when a roller reaches its trigger. It only shows where the roller has been.
class LooseGravel final : public Component {
public:
    void OnTriggerEnter(Collider& other) override;
};
