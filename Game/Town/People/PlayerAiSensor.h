#pragma once

#include "Game/Base/Names.h"

class PlayerAI;

// A trigger beside a bot that notes the player who stays in it on foot.
class PlayerAiSensor final : public Component {
public:
    void OnTriggerStay(Collider& other) override;

    Ref<PlayerAI> playerAi;

    // Running state.
    Ref<SceneObject> currentPlayer; // Kept when he has left.
};
