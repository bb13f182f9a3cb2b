#pragma once

#include "Engine/Network/NetworkBehaviour.h"
#include "Game/Base/Names.h"

namespace Engine {
class FreeLookCamera;
}

// Walks the local player with W, A, S and D as the camera sees them, and has the scene's free-look camera follow him.
class TPCharacterController final : public Engine::NetworkBehaviour {
public:
    void OnUpdate() override;

    Ref<SceneObject> _lookAt; // None: the body itself.

private:
    void TakeCamera();

    Ref<Engine::FreeLookCamera> freeLook;
};
