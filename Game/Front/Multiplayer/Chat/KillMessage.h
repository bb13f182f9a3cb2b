#pragma once

#include "Engine/Canvas/Label.h"
#include "Game/Base/Names.h"
#include "Game/Town/Shell/Character/Health.h"

#include <string>

// Tells who killed whom, and is gone eleven seconds later.
class KillMessage final : public Component {
public:
    Ref<Engine::Label> killMessageText;

    void ShowKillMessage(const std::string& killerPlayer, const std::string& killedPlayer, AttackType attackType);
};
