#pragma once

#include "Engine/Network/Sync/RemoteCall.h"
#include "Engine/Network/Sync/SyncVar.h"
#include "Game/Base/Names.h"

#include <string>
#include <vector>

class PlayerInventoryModule;

inline constexpr const char* DefaultOutfitName = "defaultOutfit";

struct OutfitItem {
    std::string name = DefaultOutfitName; // The unique name of its item.
    Ref<SceneObject> outfitObject;
};

// On the player's body: shows, on every device, the outfit whose item lies in his slot. One that it does not know
// changes nothing.
class OutfitManager final : public Engine::NetworkBehaviour {
public:
    void OnUpdate() override;

    Ref<SceneObject> defaultOutfit; // None where outfits are worn over the body's own clothes.
    std::vector<OutfitItem> outfits;
    Ref<PlayerInventoryModule> inventoryModule;

    // Running state.
    Engine::SyncVar<std::string> currentOutfitName{*this, DefaultOutfitName};

    Engine::Command<std::string> CmdSetOutfit{*this, "CmdSetOutfit", &OutfitManager::SetOutfit};
    Engine::ClientCall<std::string> RpcSetOutfit{*this, "RpcSetOutfit", &OutfitManager::OnTold};

private:
    void Show();
    void AskForSlot();
    void SetOutfit(const std::string& outfitName);
    void OnTold(const std::string& outfitName);
};
