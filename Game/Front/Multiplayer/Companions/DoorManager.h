#pragma once

#include "Engine/Network/Sync/SyncVar.h"
#include "Game/Base/Names.h"

#include <string>

// Keeps a door open while a character stands in the trigger on its object. Every device goes by its own contacts.
class DoorManager final : public Engine::NetworkBehaviour {
public:
    void OnTriggerStay(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    void OnUpdate() override;

    Ref<Animator> animator;
    std::string doorOpenTriggerName = "OpenDoor";
    std::string doorCloseTriggerName = "CloseDoor";

    // Running state.
    Engine::SyncVar<bool> isDoorOpen{*this};

private:
    bool HasVisitorVanished() const;
    void SetOpen(bool isOpen);

    Ref<Collider> visitor; // The last one seen here.
    Vector3 visitorsPlace;
    bool isShownOpen = false; // The server's word may come before the contact does.
};
