/*
 * Dresses the body by the synchronised outfit name. Each update shows the outfit of that name, and
 * on the local player's device also compares it with the outfit slot and sends a command if they
 * differ. The server stores the name and passes it on, and the next update shows it.
 */
#include "Game/Front/Multiplayer/Companions/OutfitManager.h"

#include "Engine/Types/Types.h"
#include "Game/Town/Items/Definitions/OutfitItemSO.h"
#include "Game/Town/Items/PlayerInventoryModule.h"

#include <algorithm>

void OutfitManager::OnUpdate()
{
    Show();
    if (IsLocalPlayer() && inventoryModule)
        AskForSlot();
}

void OutfitManager::Show()
{
    const std::string& name = currentOutfitName;
    const bool isDefault = name == DefaultOutfitName;
    // Leaves before anything is switched, so an unknown name keeps the present outfit on instead
    // of leaving the body bare.
    if (!isDefault && std::ranges::find(outfits, name, &OutfitItem::name) == outfits.end())
        return;
    if (defaultOutfit)
        defaultOutfit->SetActive(isDefault);
    for (const OutfitItem& outfit : outfits) {
        if (outfit.outfitObject)
            outfit.outfitObject->SetActive(!isDefault && outfit.name == name);
    }
}

void OutfitManager::AskForSlot()
{
    const auto* item = inventoryModule->DefinitionAt(PlayerInventoryModule::OutfitSlot);
    // An item that is no outfit, or a body without a list of outfits, asks for nothing. An empty
    // slot passes on and asks for the default.
    if (item && (outfits.empty() || !dynamic_cast<const OutfitItemSO*>(item)))
        return;
    const std::string wanted = item ? item->uniqueName : DefaultOutfitName;
    // Sent again on each frame until the synchronised name has caught up.
    if (wanted != currentOutfitName.Get())
        CmdSetOutfit(wanted);
}

void OutfitManager::SetOutfit(const std::string& outfitName)
{
    currentOutfitName = outfitName;
    RpcSetOutfit(outfitName);
}

void OutfitManager::OnTold(const std::string& outfitName)
{
    // A host may know better by now.
    if (!IsServer())
        currentOutfitName = outfitName;
}

void DescribeOutfitManager(Engine::Types& types)
{
    types.Add<OutfitItem>("OutfitItem")
        .Field("name", &OutfitItem::name)
        .Field("outfitObject", &OutfitItem::outfitObject);
    types.Add<OutfitManager>("OutfitManager")
        .Base<Engine::NetworkBehaviour>()
        .Field("defaultOutfit", &OutfitManager::defaultOutfit)
        .Field("outfits", &OutfitManager::outfits)
        .Field("inventoryModule", &OutfitManager::inventoryModule);
}
