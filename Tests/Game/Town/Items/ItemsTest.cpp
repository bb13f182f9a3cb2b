/*
 * Checks item definitions, slots, the inventory and the use of items against small JSON files. The
 * fixture writes common definitions into the world's content folder, and a test adds its own
 * before it first looks them up. Fill turns a text into slots, one operation runs on the
 * inventory, and Slots turns the result back into text. Slots 0 to 3 are equipment and the bag
 * begins at 4. Adding, removing and moving share one rule: a refused operation returns false and
 * leaves the slots as they were.
 */
#include "Engine/Network/Transport/Wire.h"
#include "Game/Town/Items/Definitions/ConsumableItemSO.h"
#include "Game/Town/Items/Definitions/WeaponItemSO.h"
#include "Game/Town/Items/PlayerInventoryModule.h"
#include "Game/Town/Shell/Character/PlayerNutritionModule.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

void WriteItem(GameWorld& world, const std::string& file, const std::string& members)
{
    // The file name is what "_requiredAmmo" refers to, as in Items/Shells, while Item is looked up
    // by uniqueName, here "m".
    TestFolders::Write(world.folders.content / "Items" / (file + ".json"), "{" + members + "}");
}

// Slots are written as "a3 - b1": three of the item "a", an empty slot, one "b".
// "a" and "b" stack to 5, the ammunition "m" and "n" too; "o" is an outfit, "c" a companion, "x" unknown.
class Items : public testing::Test {
protected:
    Items()
    {
        WriteItem(world, "a", R"("uniqueName": "a", "stackSize": 5)");
        WriteItem(world, "b", R"("uniqueName": "b", "stackSize": 5)");
        WriteItem(world, "Shells", R"("type": "AmmoItemSO", "uniqueName": "m", "stackSize": 5)");
        WriteItem(world, "n", R"("type": "AmmoItemSO", "uniqueName": "n", "stackSize": 5)");
        WriteItem(world, "o", R"("type": "OutfitItemSO", "uniqueName": "o")");
        WriteItem(world, "c", R"("type": "CompanionItemSO", "uniqueName": "c")");
    }

    void Fill(const std::string& slots)
    {
        inventory.slots.clear();
        std::istringstream words(slots);
        for (std::string word; words >> word;)
            inventory.slots.push_back(word == "-" ? ItemSlot() : ItemSlot{Item(word.substr(0, 1)), word[1] - '0'});
    }
    // An empty slot that still names an item reads "a0".
    std::string Slots() const
    {
        std::string text;
        for (const ItemSlot& slot : inventory.slots) {
            const ItemSO* definition = slot.item.itemSO();
            text += text.empty() ? "" : " ";
            text +=
                slot == ItemSlot() ? "-" : (definition ? definition->uniqueName : "x") + std::to_string(slot.amount);
        }
        return text;
    }
    template<class Kind>
    static Kind& Definition(const std::string& name)
    {
        return dynamic_cast<Kind&>(*Item(name).itemSO());
    }

    GameWorld world;
    PlayerInventoryModule& inventory = SceneObject::Create("Body").AddComponent<PlayerInventoryModule>();
};

struct Change {
    std::string before, item;
    int amount;
    std::string after; // Empty: it is refused, and nothing changes.
};

} // namespace

TEST_F(Items, TheHashRunsOverUtf16UnitsAndWrapsAround)
{
    EXPECT_EQ(Item::StableHash(""), 23);
    EXPECT_EQ(Item::StableHash("a"), 810);
    // The hash starts at 23 and takes hash * 31 + unit for each unit: 23 * 31 + 97 = 810 for "a",
    // then 810 * 31 + 98 = 25208.
    EXPECT_EQ(Item::StableHash("ab"), 25208);
    EXPECT_EQ(Item::StableHash("ä"), 23 * 31 + 0xE4);
    EXPECT_EQ(Item::StableHash("\U0001F34E"), (23 * 31 + 0xD83C) * 31 + 0xDF4E);
    EXPECT_EQ(Item::StableHash("Overalls"), 1972357885);
}

TEST_F(Items, ADoubledNameOrHashIsLoggedAndCostsOnlyItself)
{
    WriteItem(world, "z1", R"("uniqueName": "a", "stackSize": 9)");
    // "Aa" and "BB" collide, since 65 * 31 + 97 and 66 * 31 + 66 are both 2112. The first keeps
    // the hash, so a lookup of "BB" yields "Aa".
    WriteItem(world, "z2", R"("uniqueName": "Aa")");
    WriteItem(world, "z3", R"("uniqueName": "BB")");
    WriteItem(world, "z4", R"("type": "UseableItemSO", "uniqueName": "abstract")");
    EXPECT_EQ(Item("a").itemSO()->stackSize, 5);
    EXPECT_EQ(Item("BB").itemSO()->uniqueName, "Aa");
    EXPECT_TRUE(world.HasLogged("\"a\" of Items/z1 is left out"));
    EXPECT_TRUE(world.HasLogged("\"BB\" of Items/z3 is left out"));
    EXPECT_TRUE(world.HasLogged("cannot hold \"UseableItemSO\""));

    Item item("a");
    ASSERT_TRUE(item.itemSO());
    // The definition has been looked up once by now, and must still follow the hash when that
    // changes.
    item.hash = Item::StableHash("b");
    EXPECT_EQ(item.itemSO()->uniqueName, "b");
}

TEST_F(Items, StackSizesAreCorrectedOnReading)
{
    WriteItem(world, "none", R"("uniqueName": "none", "stackSize": 0)");
    WriteItem(world, "food", R"("type": "ConsumableItemSO", "uniqueName": "food", "stackSize": 7)");
    EXPECT_EQ(Item("none").itemSO()->stackSize, 1);
    EXPECT_EQ(Item("food").itemSO()->stackSize, 1);
}

TEST_F(Items, ASlotStaysBetweenEmptyAndFull)
{
    ItemSlot slot{Item("a"), 3};
    // The results tell what really moved: 3 + 9 stops at the stack size of 5 and gives 2, then
    // taking 10 gives 5. Negative amounts move nothing, and an emptied slot lets go of its item.
    EXPECT_EQ(slot.IncreaseBy(-2), 0);
    EXPECT_EQ(slot.DecreaseBy(-2), 0);
    EXPECT_EQ(slot.IncreaseBy(9), 2);
    EXPECT_EQ(slot.DecreaseBy(10), 5);
    EXPECT_FALSE(slot.item.itemSO());
}

// Stacks begun in the bag are filled before empty slots: 4 more on "a3 -" make a5 and a2.
// Equipment offers no room, so "m" does not join the m1 in slot 1, and an inventory of two slots
// takes nothing. Adding 0 succeeds, an unknown item is refused.
TEST_F(Items, AddingFillsStacksOfTheBagFirstAndTakesAllOrNothing)
{
    for (const auto& [before, item, amount, after] : std::initializer_list<Change>{
             {"- - - - - -", "a", 10, "- - - - a5 a5"},
             {"- - - - - -", "a", 11, ""},
             {"- - - - a3 -", "a", 4, "- - - - a5 a2"},
             {"- - - - - b1 a3", "a", 4, "- - - - a2 b1 a5"},
             {"- - - - b1 a3", "a", 3, ""},
             {"- m1 - - -", "m", 2, "- m1 - - m2"},
             {"- - - - -", "a", 0, "- - - - -"},
             {"- - - - -", "x", 1, ""},
             {"- -", "a", 1, ""},
         }) {
        SCOPED_TRACE(before + " + " + item + std::to_string(amount));
        Fill(before);
        EXPECT_EQ(inventory.PossibleToAdd(Item(item), amount), !after.empty());
        EXPECT_EQ(inventory.Add(Item(item), amount), !after.empty());
        EXPECT_EQ(Slots(), after.empty() ? before : after);
    }
    Fill("- - - - a1 -");
    inventory.Add(Item("a", 60), 1);
    EXPECT_EQ(Slots(), "- - - - a1 a1") << "Another shelf life, another stack.";
}

// Taking 3 of "m" empties the m2 in slot 1 first and then leaves m3 of the m4 in the bag. A
// negative amount is refused.
TEST_F(Items, RemovingBeginsWithTheEquipmentAndTakesAllOrNothing)
{
    for (const auto& [before, item, amount, after] : std::initializer_list<Change>{
             {"- - - - a4 b1 a1", "a", 5, "- - - - - b1 -"},
             {"- - - - a4 b1 a1", "a", 6, ""},
             {"- m2 - - m4", "m", 3, "- - - - m3"},
             {"- - - - a4", "a", -1, ""},
         }) {
        SCOPED_TRACE(before + " - " + item + std::to_string(amount));
        Fill(before);
        EXPECT_EQ(inventory.Remove(Item(item), amount), !after.empty());
        EXPECT_EQ(Slots(), after.empty() ? before : after);
    }
}

// Moving onto the same item fills that stack and leaves the rest: a4 onto a3 gives a2 and a5.
// Otherwise the slots swap, and both items must suit their new places, so o1 in slot 2 cannot
// change with a1. Slot 1 takes ammunition, 2 an outfit, 3 a companion. An empty source, one slot
// twice or an index outside the inventory is refused.
TEST_F(Items, MovingStacksOrSwapsAndKeepsEquipmentToItsKind)
{
    struct Case {
        std::string before;
        int from, to;
        std::string after;
    };
    for (const auto& [before, from, to, after] : std::initializer_list<Case>{
             {"- - - - a1 b2", 4, 5, "- - - - b2 a1"},
             {"- - - - a4 a3", 4, 5, "- - - - a2 a5"},
             {"- m1 - - m2", 4, 1, "- m3 - - -"},
             {"- m1 - - n2", 4, 1, "- n2 - - m1"},
             {"- - - - o1", 4, 2, "- - o1 - -"},
             {"- - - c1 -", 3, 4, "- - - - c1"},
             {"- - - - o1", 4, 3, ""},
             {"- - - - a1", 4, 0, ""},
             {"- - o1 - a1", 2, 4, ""},
             {"- - - - - a1", 4, 5, ""},
             {"- - - - a1", 4, 4, ""},
             {"- - - - a1", 4, 5, ""},
             {"- - - - a1", -1, 4, ""},
         }) {
        SCOPED_TRACE(before + ": " + std::to_string(from) + " to " + std::to_string(to));
        Fill(before);
        EXPECT_EQ(inventory.Move(from, to), !after.empty());
        EXPECT_EQ(Slots(), after.empty() ? before : after);
    }
}

TEST_F(Items, AnItemStillStacksAfterTheWire)
{
    const Item sent("a", 1.5f);
    Fill("- - - - - -");
    inventory.Add(sent, 2);
    Engine::ByteWriter writer;
    writer.Write(inventory.slots[4].item);
    // Four bytes of hash, 810 = 0x032A with the lowest byte first, then 1.5 as a float. The shelf
    // life must arrive unchanged, or the second pair would begin another stack.
    EXPECT_EQ(writer.Bytes(), (std::vector<std::uint8_t>{0x2A, 0x03, 0, 0, 0, 0, 0xC0, 0x3F}));
    Engine::ByteReader reader(writer.Bytes());
    inventory.Add(reader.Read<Item>(), 2);
    EXPECT_EQ(Slots(), "- - - - a4 -");
}

TEST_F(Items, ASearchPassesOverEmptySlotsAndUnknownItems)
{
    Fill("a0 x1 b1 a2 a1");
    // Index 0 names "a" but holds none, so the search goes on to 3. "x" is in a slot but has no
    // definition.
    EXPECT_EQ(inventory.GetSlotIndex("a"), 3);
    EXPECT_EQ(inventory.GetSlotIndex("x"), -1);
}

TEST_F(Items, AShotTakesOnlyItsOwnAmmunition)
{
    WriteItem(world, "gun", R"("type": "WeaponItemSO", "uniqueName": "gun", "_requiredAmmo": "Items/Shells")");
    // The round comes from slot 1, while the m1 in the bag stays. Ammunition of another kind, an
    // empty slot or an inventory without slot 1 leaves all as it was.
    for (auto [before, after] :
        {std::pair{"- m2 - - m1", "- m1 - - m1"}, {"- m1", "- -"}, {"- -", "- -"}, {"- n2", "- n2"}, {"-", "-"}}) {
        Fill(before);
        Definition<WeaponItemSO>("gun").Use(inventory, 4);
        EXPECT_EQ(Slots(), after);
    }
}

TEST_F(Items, FoodIsUsedUpAndFeedsToAHundredAtMost)
{
    WriteItem(world, "f", R"("type": "ConsumableItemSO", "uniqueName": "f", "nutrition": 30)");
    const auto& food = Definition<ConsumableItemSO>("f");
    Fill("f1 - f1");
    // Slot 0 is eaten; slot 1 is empty and slot 3 lies past the end, so neither changes anything.
    for (int slot : {0, 1, 3})
        food.Use(inventory, slot);
    EXPECT_EQ(Slots(), "- - f1");

    auto& stomach = inventory.Object().AddComponent<PlayerNutritionModule>();
    stomach.value = 50;
    food.ApplyEffects(stomach);
    EXPECT_EQ(stomach.value, 80);
    food.ApplyEffects(stomach);
    EXPECT_EQ(stomach.value, 100);
}

TEST_F(Items, TooltipsFillInTheirPlaceholders)
{
    const std::string food = R"("type": "ConsumableItemSO", "tooltipText": "{NUTRITION}", "nutrition": )";
    const std::string gun = R"("type": "WeaponItemSO", "tooltipText": "{REQUIRED_AMMO}")";
    // A placeholder foreign to the item's kind stays as written, like {NUTRITION} on a plain item.
    // Gains get a plus sign, and ammunition appears by its file name, Shells, not as "m".
    const std::vector<std::pair<std::string, std::string>> cases = {
        {R"("tooltipText": "{NAME} {NAME} {PRICE} {SELL_PRICE} {NUTRITION}", "price": 7, "sellPrice": 2)",
            "t0 t0 7 2 {NUTRITION}"},
        {R"("tooltipText": "{AMOUNT} for {CURRENT_SHELF_LIFE}")", "3 for 01:01:01"},
        {food + "0", "0"},
        {food + "5", "+5"},
        {food + "-5", "-5"},
        {gun, "Null"},
        {gun + R"(, "_requiredAmmo": "Items/Shells")", "Shells"},
    };
    const auto name = [](std::size_t index) { return "t" + std::to_string(index); };
    for (std::size_t i = 0; i < cases.size(); i++)
        WriteItem(world, name(i), cases[i].first + R"(, "uniqueName": ")" + name(i) + "\"");
    // 90061 is 86400 + 3600 + 60 + 1: one day, hour, minute and second, so every part of the time
    // reads 01.
    for (std::size_t i = 0; i < cases.size(); i++)
        EXPECT_EQ((ItemSlot{Item(name(i), 90061), 3}.TooltipText()), cases[i].second);
    EXPECT_EQ(ItemSlot().TooltipText(), "");
}
