#pragma once

#include "Game/Base/Names.h"

namespace Engine {
class NetworkManager;
}

// Makes the device its own host. It belongs in the game scene, which outlasts the worlds, and ahead of whatever needs
// the server when it starts.
class RunLocalHostManager final : public Component {
public:
    void HostServer();

    void OnStart() override;

    Ref<Engine::NetworkManager> NetworkManager; // None: the one on its own object.
};
