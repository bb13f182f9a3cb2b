#pragma once

#include "Engine/Network/NetworkManager.h"
#include "Game/Base/Names.h"

// The manager of the game's own host.
class CustomNetworkManager final : public Engine::NetworkManager {
public:
    using OnPlayerConnected = Event<Engine::NetworkConnection&>;

    static inline Ref<CustomNetworkManager> Instance;

    void OnWake() override;

    OnPlayerConnected NetworkManagerEvent_OnPlayerConnected; // After its player object was registered.

protected:
    void OnServerAddPlayer(Engine::NetworkConnection& connection) override;
};
