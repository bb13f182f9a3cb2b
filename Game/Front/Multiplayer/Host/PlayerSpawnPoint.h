#pragma once

#include "Game/Base/Names.h"

// A trigger volume that knows whether what stayed in it last was a character.
class PlayerSpawnPoint final : public Component {
public:
    void OnTriggerStay(Engine::Collider& other) override;

    bool isPlayerInTrigger = false;
};
