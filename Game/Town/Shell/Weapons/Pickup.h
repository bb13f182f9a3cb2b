#pragma once

#include "Game/Base/Names.h"

// Something that flies to the player once he is near, and is then his.
class Pickup : public Component {
public:
    void OnUpdate() override;

    SceneEvent<> OnTakeEvent;

protected:
    virtual void Take() = 0;

private:
    float checkInterval = 0; // Seconds until it looks for the player again.
    bool collected = false;
};
