#pragma once

#include "Game/Base/Names.h"

class PlayerAIWrapper;

// Whenever it is switched on, its bot starts anew from one of the waypoints below it. One who is dead or in handcuffs
// is gone by then.
class BotRelocate final : public Component {
public:
    void OnEnabled() override;

    Ref<PlayerAIWrapper> playerAI;
};
