/*
 * Checks items that lie in the world, from the spawner that lays them to the player who takes
 * them, and a shop that opens for a player before it. On a server the spawner makes an ItemDrop;
 * OnClientInteract on any peer's copy asks the host, which fills the bag of the one who asked and
 * hides the drop. DropWorld serves the session tests with bare players and helpers that lay drops.
 * The shop tests use a GameWorld and no session of their own.
 */
#include "Engine/Canvas/Picture.h"
#include "Game/Front/Multiplayer/Drops/ItemDrop.h"
#include "Game/Front/Multiplayer/Drops/ItemSpawner.h"
#include "Game/Front/Multiplayer/Drops/ShopItem.h"
#include "Game/Town/Items/ConfigurationSO.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/CharactersController.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"
#include "SessionWorld.h"
#include "UI/Controls/Label.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;
using Engine::NetworkManager;

namespace {

// Its players are nothing but a bag of two slots.
struct DropWorld : SessionWorld {
    DropWorld()
        : SessionWorld(R"({ "type": "PlayerInventoryModule", "bagSize": 2 }, { "type": "ItemPicker" })")
    {
    }

    SceneObject& AddSpawner(const std::string& item, int amount)
    {
        SceneObject& object = SceneObject::Create("Spawner");
        // Inactive until item and amount are set, so the spawner cannot start with empty fields.
        // Activating it and running two frames then lays the drop.
        object.SetActive(false);
        object.SetPosition({1, 0, 2});
        auto& spawner = object.AddComponent<ItemSpawner>();
        spawner.itemSO = Resources::Load<ItemSO>("Items/" + item);
        spawner.amount = amount;
        object.SetActive(true);
        RunFrames(2);
        return object;
    }
    ItemDrop& LayDown(const std::string& item, int amount)
    {
        AddSpawner(item, amount);
        // Counts on FindAll to list the newest drop last. A server must be running, since without
        // one there is no drop and back() has nothing to return.
        return *Scenes::FindAll<ItemDrop>().back();
    }
};

// The peer must already have its local player; for a guest, wait for that first.
PlayerInventoryModule& BagOf(NetworkManager& peer)
{
    return *peer.Client().LocalPlayer()->Object().GetComponent<PlayerInventoryModule>();
}

} // namespace

TEST(ItemSpawner, LaysOneDropOnAServerAndTakesItAlong)
{
    DropWorld world;
    world.AddSpawner("Apple", 1);
    // No host has been started yet, so the spawner lays nothing.
    EXPECT_TRUE(Scenes::FindAll<ItemDrop>().empty());

    world.StartHost();
    struct Case {
        const char* item;
        int amount;
        const char* info;
        float shelfLife;
    };
    // The amount is shown for three Bullets, but not when it is -2, nor for a Pistol even with 4.
    // Of these items just the Apple gets a shelf life, 600.
    for (auto [item, amount, info, shelfLife] : {Case{"Bullets", 3, "Bullets (3)", 0}, {"Bullets", -2, "Bullets", 0},
             {"Pistol", 4, "Pistol", 0}, {"Apple", 1, "Apple", 600}}) {
        SceneObject& spawner = world.AddSpawner(item, amount);
        const auto drops = Scenes::FindAll<ItemDrop>();
        // A single drop also proves that the one from the round before went away with its spawner.
        ASSERT_EQ(drops.size(), 1u) << item;
        EXPECT_EQ(drops[0]->GetInfoText(), info);
        EXPECT_EQ(drops[0]->item, Item(item, shelfLife));
        EXPECT_EQ(drops[0]->Object().Position(), Vector3(1, 0, 2));
        EXPECT_TRUE(drops[0]->IsServer() && drops[0]->Object().Find(item));
        Destroy(&spawner);
        world.RunFrames(2);
    }
    EXPECT_TRUE(Scenes::FindAll<ItemDrop>().empty());
}

TEST(ItemDrop, SendsItsItemBeforeItsAmount)
{
    GameWorld world;
    auto& drop = SceneObject::Create("Drop").AddComponent<ItemDrop>();
    drop.item = Item("a");
    // The item has bit 0 of the mask and the amount bit 1. Clearing the mask here leaves the
    // amount as the one change to be written.
    EXPECT_EQ(drop.DirtyMask(), 1u);
    drop.ClearDirtyMask();
    drop.amount = 3;
    EXPECT_EQ(drop.GetInfoText(), "???");
    Engine::ByteWriter state, changes;
    drop.WriteState(state);
    drop.WriteChanges(changes);
    // The full state is the item followed by the amount, 3, in four bytes with the lowest first.
    // The changes begin with the mask, 2 for the amount alone, and leave the item out.
    EXPECT_EQ(state.Bytes(), (std::vector<std::uint8_t>{0x2A, 3, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0}));
    EXPECT_EQ(changes.Bytes(), (std::vector<std::uint8_t>{2, 0, 0, 0, 0, 0, 0, 0, 3, 0, 0, 0}));
}

TEST(ItemDrop, IsPickedUpOnceAndOnlyWhenAllOfItFits)
{
    DropWorld world;
    PlayerInventoryModule& bag = BagOf(world.StartHost());
    ItemDrop& few = world.LayDown("Bullets", 10);
    ItemDrop& many = world.LayDown("Bullets", 51);
    // few is asked for twice before a frame runs, yet the bag must gain 10 and not 20. The 51 of
    // many do not all fit, so none of them is taken.
    for (ItemDrop* drop : {&few, &few, &many})
        drop->OnClientInteract(bag);
    world.RunFrames(4);
    EXPECT_EQ(bag.slots[4].amount + bag.slots[5].amount, 10);
    EXPECT_EQ(few.GetInfoText(), "???");
    // A drop that was taken is switched off and not destroyed, so the reference to it can still be
    // used here.
    EXPECT_FALSE(few.Object().IsActive());
    EXPECT_EQ(many.GetInfoText(), "Bullets (51)");
    EXPECT_TRUE(many.Object().IsActive());
}

TEST(ItemDrop, GoesToTheGuestWhoAskedAndToNobodyElse)
{
    DropWorld world;
    NetworkManager& host = world.StartHost(true);
    ItemDrop& drop = world.LayDown("Bullets", 10);
    NetworkManager& guest = DropWorld::MakeManager(host.Server().Port());
    guest.StartClient();
    // Finds the guest's copy of one of the host's objects by their common net id. The result is
    // null until that copy exists and is active.
    const auto seenByGuest = [&](const Component& original) {
        const auto* copy = guest.Client().Find(original.Object().GetComponent<Engine::NetworkIdentity>()->NetId());
        return copy && copy->Object().IsActive() ? &copy->Object() : nullptr;
    };
    ASSERT_TRUE(world.RunUntil([&] {
        const auto* player = guest.Client().LocalPlayer();
        return player && player->Object().IsActive() && seenByGuest(drop) && seenByGuest(BagOf(host));
    }));
    ItemDrop& copy = *seenByGuest(drop)->GetComponent<ItemDrop>();
    EXPECT_EQ(copy.GetInfoText(), "Bullets (10)");

    // The guest first asks on behalf of the host's player, which gets him a log line about
    // CmdPickUp. The host's bag must hold no Bullets at the end, and the guest's own request must
    // still succeed.
    copy.OnClientInteract(*seenByGuest(BagOf(host))->GetComponent<PlayerInventoryModule>());
    EXPECT_TRUE(world.HasLogged("CmdPickUp"));
    copy.OnClientInteract(BagOf(guest));
    // Waits for both effects, so it does not matter which of them reaches the guest first.
    ASSERT_TRUE(world.RunUntil([&] { return !copy.Object().IsActive() && BagOf(guest).DefinitionAt(4); }));
    EXPECT_EQ(BagOf(guest).slots[4], (ItemSlot{Item("Bullets"), 10}));
    EXPECT_EQ(BagOf(host).GetSlotIndex("Bullets"), -1);
    EXPECT_FALSE(drop.Object().IsActive());

    // The host does not hear what he does with his bag, which has two places.
    for (const char* item : {"Overalls", "Pistol"}) {
        ItemDrop& next = world.LayDown(item, 1);
        ASSERT_TRUE(world.RunUntil([&] { return seenByGuest(next); }));
        seenByGuest(next)->GetComponent<ItemDrop>()->OnClientInteract(BagOf(guest));
        EXPECT_TRUE(world.RunUntil([&] { return BagOf(guest).GetSlotIndex(item) >= 0; })) << item;
        // The Bullets fill one place and the Overalls the other. Putting the Overalls on moves
        // them to the outfit slot, and that makes room for the Pistol of the next round.
        BagOf(guest).PutOnOrTakeOff(BagOf(guest).GetSlotIndex(item));
    }
    EXPECT_EQ(BagOf(guest).GetSlotIndex("Overalls"), Inventory::OutfitSlot);
}

TEST(ItemShop, ListsItsGoodsInOrder)
{
    GameWorld world;
    SceneObject& shop = world.Spawn("Multiplayer/Drops/Shop");
    world.RunFrames(1);
    // There is no player here to open the shop, so the test switches the screen on itself.
    shop.Find("Screen")->SetActive(true);
    const auto entries = shop.GetComponentsInChildren<ShopItem>();
    ASSERT_EQ(entries.size(), 5u);
    EXPECT_EQ(entries[1]->amount, 30);
    ShopItem& entry = *entries[2];
    EXPECT_EQ(entry.itemNameText->Text(), "Overalls");
    EXPECT_EQ(entry.itemRarityText->Text(), "Rare");
    EXPECT_EQ(entry.itemPriceText->Text(), "250$");
    EXPECT_EQ(entry.itemImage->texture, entry.itemSO->sprite);

    const ConfigurationSO& colors = *ConfigurationSO::Instance();
    // None gives opaque black. Mythic has no colour of its own here and gets that of Unique.
    for (auto [rarity, color] : {std::pair{"Rare", colors.rareColor}, {"None", {0, 0, 0, 1}},
             {"Common", colors.commonColor}, {"Unique", colors.uniqueColor}, {"Mythic", colors.uniqueColor}}) {
        entry.itemRarity = rarity;
        entry.SetUpItem();
        EXPECT_EQ(entry.rarityImage->color, color) << rarity;
    }
}

TEST(ItemShop, IsOpenWhileThePlayerStandsBeforeIt)
{
    GameWorld world("FlatGround");
    world.Spawn("Samples/Stage");
    SceneObject& shop = world.Spawn("Multiplayer/Drops/Shop", {0, 0, 10});
    const Vector3 counter{0, 0, 8};
    // Gives the shop half a second to react, then reports whether its screen is shown. The
    // player's inShop has to agree each time.
    const auto isOpen = [&] {
        world.Run(0.5s);
        const bool isShown = shop.Find("Screen")->IsActive();
        EXPECT_EQ(Player::Instance->inventory->inShop, isShown);
        return isShown;
    };
    // The guard stands next to the counter without opening the shop, which answers to the player
    // alone.
    world.Spawn("Characters/Guard", counter + Vector3(1, 0, 0));
    EXPECT_FALSE(isOpen());
    Player::Instance->Teleport(counter);
    EXPECT_TRUE(isOpen());
    // A change of character at the counter must leave the shop open for the new body. The same
    // change made away from it, further down, must not open it.
    CharactersController::Ins->SelectCharacter(1);
    EXPECT_TRUE(isOpen());
    Player::Instance->Teleport({});
    EXPECT_FALSE(isOpen());
    CharactersController::Ins->SelectCharacter(0);
    EXPECT_FALSE(isOpen());
    Player::Instance->Teleport(counter);
    EXPECT_TRUE(isOpen());
    // The player has not moved from the counter, but without an enabled controller he no longer
    // counts as standing there.
    Player::Instance->thirdPersonController->SetEnabled(false);
    EXPECT_FALSE(isOpen());
}
