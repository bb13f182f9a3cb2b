#pragma once

#include "Engine/Network/NetworkManager.h"
#include "Game/Base/Names.h"

// The manager of a server that holds instances and lists them on the master server, and of its clients. It makes no
// player objects.
class CustomNetManager final : public Engine::NetworkManager {
public:
    using OnPlayerConnected = Event<Engine::NetworkConnection&>;

    // Nothing leaves while no master server is connected.
    static void SendInstances();

    Ref<SceneObject> instanceTemplate;                       // Carries an Instance.
    OnPlayerConnected NetworkManagerEvent_OnPlayerConnected; // Never raised.

protected:
    void OnServerAddPlayer(Engine::NetworkConnection&) override { }
    void OnStopClient() override;
};
