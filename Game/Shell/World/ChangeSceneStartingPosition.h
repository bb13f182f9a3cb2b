#pragma once

#include "Game/Names.h"

// Where the player stands after a change of worlds. The marker whose index was asked for counts; index -1 is the place
// for all who ask for none.
class ChangeSceneStartingPosition final : public Component {
public:
    static int& CurrentSceneStartingPositionIndex();

    void OnStart() override;

    int startingPositionIndex = -1;
};
