#pragma once

#include "Engine/Objects/Resources.h"
#include "Game/Town/Items/Definitions/ItemSO.h"

// What all items have in common.
class ConfigurationSO final : public Engine::Asset {
public:
    // Content/ItemConfiguration.json; none when that is missing or broken.
    static ConfigurationSO* Instance();

    // Of the badge; black for none.
    Color ColorOf(Rarity rarity) const;

    Ref<SceneObject> itemDropTemplate; // Carries an ItemDrop.
    Color commonColor;
    Color rareColor;
    Color uniqueColor;
};
