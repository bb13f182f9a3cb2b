#pragma once

#include "Engine/Network/Sync/RemoteCall.h"
#include "Engine/Network/Sync/SyncVar.h"
#include "Game/Base/Names.h"

#include <string>

namespace Engine {
class WorldLabel;
}

// Follows its owner for as long as its item lies in his slot. The server walks it; the other devices only show it.
class Companion final : public Engine::NetworkBehaviour {
public:
    void Walk();
    void Run();
    void Stop();

    void OnStart() override;
    void OnUpdate() override;

    std::string idleAnimationName = "Idle";
    std::string walkAnimationName = "Walk";
    std::string runAnimationName = "Run";
    float runsBeyond = 0; // Metres from the owner; it then runs until it has caught up. 0: it never runs by itself.
    Ref<Engine::WorldLabel> companionText;
    Ref<SceneObject> companionTextCanvas; // Seen while it rests.

    // Running state.
    Ref<SceneObject> owner;
    std::string ownerName;
    Engine::SyncVar<bool> isStopped{*this, true};

    // Destroys nothing but a companion.
    Engine::ClientCall<Ref<Engine::NetworkIdentity>> RpcDestroyCompanion{
        *this, "RpcDestroyCompanion", &Companion::DestroyCompanion};

private:
    void DestroyCompanion(const Ref<Engine::NetworkIdentity>& companionNetID);
    bool IsWanted() const;
    void Leave();
    void Follow();
    Vector3 Goal() const;
    void CatchUp();
    void SetGait(const std::string& animationName, float speed);
    void ShowSpeed();

    Ref<NavigationAgent> agent;
    Ref<Animator> animator;
    Vector3 lastPosition;
    double restsUntil = 0; // Game time.
    bool isRunning = false;
    bool isLeaving = false;
};
