#pragma once

#include "Game/Base/Names.h"

// Keeps its object through scene changes.
class PersistObject final : public Component {
public:
    void OnWake() override { Object().Persist(); }
};
