#pragma once

#include "Game/Names.h"

// Keeps its object through scene changes.
class PersistObject final : public Component {
public:
    void OnWake() override { Object().Persist(); }
};
