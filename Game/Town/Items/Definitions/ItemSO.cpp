/*
 * Keeps the item definitions of a world, found by the hash of their unique names, and composes
 * their tooltips. The first lookup loads the definitions below Items; later ones read the finished
 * map. Files pass through ReadDefinition, which validates them before they enter the map, so
 * DescribeItemSO has to set that loader first.
 */
#include "Game/Town/Items/Definitions/ItemSO.h"

#include "Engine/Objects/SceneReader.h"
#include "Engine/Objects/World.h"
#include "Engine/Render/Texture.h"
#include "Engine/Types/Types.h"
#include "Game/Base/FillIn.h"
#include "Game/Base/LocalizeString.h"
#include "Game/Town/Items/Item.h"

#include <algorithm>
#include <map>
#include <memory>
#include <optional>

namespace {

// One per world. An optional without a value means not loaded yet, as against a map that is empty.
struct Statics {
    std::optional<std::map<int, Ref<ItemSO>>> _itemSOs;
};

std::unique_ptr<ItemSO> ReadDefinition(const std::string& path, const std::string& content)
{
    std::unique_ptr<ItemSO> definition;
    Engine::SceneReader::ReadAsset(path, content, definition);
    // After a failed read there is nothing to validate, and null goes back to the caller.
    if (definition)
        definition->OnValidate();
    return definition;
}

} // namespace

std::string NameOf(Rarity rarity)
{
    const auto* member = Engine::TypeOf<Rarity>().MemberOf(static_cast<int>(rarity));
    // A number that belongs to no member gives an empty string.
    return member ? member->name : std::string();
}

ItemSO* ItemSO::GetItemSO(int hash)
{
    // A reference, so it sees the map that Load puts in below.
    const auto& known = World::Current().Room<Statics>()._itemSOs;
    if (!known)
        Load();
    const auto found = known->find(hash);
    return found == known->end() ? nullptr : found->second.Get();
}

void ItemSO::Load()
{
    // The map is there even if no file loads, so the next lookup does not try again.
    auto& known = World::Current().Room<Statics>()._itemSOs.emplace();
    for (const std::string& path : Resources::List("Items", ".json")) {
        ItemSO* definition = Resources::Load<ItemSO>(path);
        if (!definition)
            continue;
        // Of two names with one hash the first listed stays, as emplace does not overwrite; the
        // second is reported.
        const auto [place, isNew] = known.emplace(Item::StableHash(definition->uniqueName), definition);
        if (!isNew)
            Log::Error(Format("The item \"{0}\" of {1} is left out: \"{2}\" of {3} has the same hash.",
                definition->uniqueName, path, place->second->uniqueName, place->second->Path()));
    }
}

void ItemSO::OnValidate()
{
    // Sizes of 0 and below become 1.
    stackSize = std::max(stackSize, 1);
}

std::string ItemSO::GetTooltipText() const
{
    std::string text = tooltipText;
    if (!tooltipTextKey.empty())
        text = Utils::Localizations::LocalizeString::GetLocalize(tooltipTextKey, tooltipText);
    // Filled in after localisation, so that translations can hold the placeholders too.
    text = FillIn(text, "{NAME}", uniqueName);
    text = FillIn(text, "{PRICE}", std::to_string(price));
    return FillIn(text, "{SELL_PRICE}", std::to_string(sellPrice));
}

void DescribeItemSO(Engine::Types& types)
{
    types.AddEnumeration<Rarity>("Rarity",
        {{"None", Rarity::None}, {"Common", Rarity::Common}, {"Rare", Rarity::Rare}, {"Unique", Rarity::Unique}});
    types.AddEnumeration<WeaponType>("WeaponType",
        {{"Item", WeaponType::Item}, {"Handgun", WeaponType::Handgun}, {"HeavyGun", WeaponType::HeavyGun},
            {"AssaultRifle", WeaponType::AssaultRifle}});
    types.Add<ItemSO>("ItemSO")
        .Field("uniqueName", &ItemSO::uniqueName)
        .Field("nameTextKey", &ItemSO::nameTextKey)
        .Field("modelTemplate", &ItemSO::modelTemplate)
        .Field("sprite", &ItemSO::sprite)
        .Field("stackSize", &ItemSO::stackSize)
        .Field("tooltipText", &ItemSO::tooltipText)
        .Field("tooltipTextKey", &ItemSO::tooltipTextKey)
        .Field("rarity", &ItemSO::rarity)
        .Field("price", &ItemSO::price)
        .Field("sellPrice", &ItemSO::sellPrice)
        .Field("weaponType", &ItemSO::weaponType);
    Resources::SetLoader<ItemSO>({".json"}, ReadDefinition);
}
