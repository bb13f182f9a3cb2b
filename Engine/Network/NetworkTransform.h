#pragma once

#include "Engine/Network/Sync/SyncVar.h"

namespace Engine {

// Lets the copies of its object follow the one on the server. No client has a say in where it is.
class NetworkTransform final : public NetworkBehaviour {
public:
    float sendInterval = 0.05f; // Seconds; a copy takes about as long to catch up.

    void OnLateUpdate() override;

private:
    SyncVar<Vector3> position{*this};
    SyncVar<Quaternion> rotation{*this};
    SyncVar<bool> hasPose{*this};
    double nextSend = 0;
};

} // namespace Engine
