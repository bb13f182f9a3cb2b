#pragma once

#include "Game/Front/Multiplayer/Companions/Companion.h"

#include <string>
#include <vector>

class PlayerInventoryModule;

struct CompanionItem {
    std::string name = "Companion0"; // The unique name of its item.
    Ref<SceneObject> companionTemplate;
};

// On the player's body: has the server make the companion whose item lies in his slot, one at a time.
class CompanionManager final : public Engine::NetworkBehaviour {
public:
    void OnUpdate() override;

    std::vector<CompanionItem> companions;
    Ref<PlayerInventoryModule> inventoryModule;

    // Running state.
    Engine::SyncVar<std::string> currentCompanionName{*this};
    Engine::SyncVar<bool> isCompanionInstantiated{*this};

    // Whatever owner it names, the companion is the sender's.
    Engine::Command<Ref<SceneObject>, std::string, std::string, bool, Vector3, Quaternion> CmdInstantiateCompanion{
        *this, "CmdInstantiateCompanion", &CompanionManager::InstantiateCompanion};
    // The companion leaves by itself.
    Engine::Command<std::string, bool> CmdClearCompanion{*this, "CmdClearCompanion", &CompanionManager::ClearCompanion};
    Engine::ClientCall<Ref<Companion>, Ref<SceneObject>, std::string, std::string, bool> RpcInstantiateCompanion{
        *this, "RpcInstantiateCompanion", &CompanionManager::OnInstantiated};
    Engine::ClientCall<std::string, bool> RpcClearCompanion{*this, "RpcClearCompanion", &CompanionManager::OnTold};

private:
    const CompanionItem* Find(const std::string& name) const;
    void AskForSlot();

    void InstantiateCompanion(const Ref<SceneObject>& owner, const std::string& ownerName,
        const std::string& companionName, bool isInstantiated, Vector3 spawnPosition, const Quaternion& spawnRotation);
    void ClearCompanion(const std::string& companionName, bool isInstantiated);
    void OnInstantiated(const Ref<Companion>& companion, const Ref<SceneObject>& owner, const std::string& ownerName,
        const std::string& companionName, bool isInstantiated);
    void OnTold(const std::string& companionName, bool isInstantiated);

    Ref<Companion> spawned; // Known only on the server.
};
