/*
 * Loads the settings that items share from one asset, picks the badge colour for a rarity, and
 * registers the fields and the loader.
 */
#include "Game/Town/Items/ConfigurationSO.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Types/Types.h"

ConfigurationSO* ConfigurationSO::Instance()
{
    return Resources::Load<ConfigurationSO>("ItemConfiguration");
}

Color ConfigurationSO::ColorOf(Rarity rarity) const
{
    switch (rarity) {
    case Rarity::Common:
        return commonColor;
    case Rarity::Rare:
        return rareColor;
    case Rarity::Unique:
        return uniqueColor;
    case Rarity::None:
        break;
    }
    // Reached for None and for a value outside the enumeration.
    return {0, 0, 0, 1};
}

void DescribeConfigurationSO(Engine::Types& types)
{
    types.Add<ConfigurationSO>("ConfigurationSO")
        .Field("itemDropTemplate", &ConfigurationSO::itemDropTemplate)
        .Field("commonColor", &ConfigurationSO::commonColor)
        .Field("rareColor", &ConfigurationSO::rareColor)
        .Field("uniqueColor", &ConfigurationSO::uniqueColor);
    // Instance can load the asset only once this loader is set.
    Resources::SetLoader<ConfigurationSO>({".json"}, Engine::SceneReader::ReadNewAsset<ConfigurationSO>);
}
