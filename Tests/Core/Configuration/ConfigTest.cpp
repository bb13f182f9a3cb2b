/*
 * Checks how settings get from JSON text into typed nodes and stay right while patches are laid
 * over them. The fixture describes the node types to the engine, and the tests write a built-in
 * text, ask ConfigTools for nodes and compare their members with plain values or with nodes read
 * anew. Patches are applied with true to outlast a restart, or with false to act on the running
 * configuration alone. The loaded configuration is cached between calls, so a new built-in text
 * takes a reset of the cache before nodes are requested.
 */
#include "Core/Configuration/ConfigTools.h"
#include "Core/Configuration/JsonConfigNode.h"
#include "Core/Configuration/SettingsCheck.h"
#include "Core/Serialization/Json.h"
#include "Engine/Objects/Resources.h"
#include "Engine/Types/Types.h"
#include "TestSupport/TestFolders.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <random>

using namespace Halvern;

namespace {

struct Price {
    int money = 10;
    std::string currency = "gold";
};

// Stands in the configuration as {"9":"17"}.
struct Hours : ICustomJsonSerialization {
    std::string from = "8", to = "12";
    std::shared_ptr<PropertyTree> Serialize() const override
    {
        auto tree = std::make_shared<PropertyTree>();
        tree->AddProperty(from, to);
        return tree;
    }
    // The key becomes the start and the value the end, so {"9":"17"} gives from 9 and to 17. With
    // several properties the last one wins, and a tree without any leaves both members as they
    // were.
    void Deserialize(const PropertyTree& tree) override
    {
        for (const auto& [key, property] : tree.Properties())
            from = key, to = property->Value();
    }
};

// Offers a patch different kinds of members to work on: plain values, a nested object, lists, a
// map, a type with its own JSON form and pointers. The defaults matter to the tests, as a null in
// a patch brings them back.
struct ShopConfigNode : ConfigNode {
    static constexpr const char* ConfigKey = "shop";
    int limit = 3;
    std::string title = "Shop";
    Price price;
    std::vector<Price> offers;
    std::vector<int> levels = {1, 2};
    std::map<std::string, Price> byName;
    Hours hours;
    // The 99 differs from the 10 of a plain Price, so a test can tell this default from a Price
    // made without it.
    std::shared_ptr<Price> special = std::make_shared<Price>(Price{.money = 99});
    std::vector<std::shared_ptr<Price>> extras;

    // Returns true only if it had to change something: a limit of 500 becomes 100 and the
    // assignment counts as true, while 100 itself stays and gives false.
    bool Validate() override { return limit > 100 && (limit = 100); }
};

// Has no ConfigKey, unlike the shop nodes, so its part of the configuration is found under the
// name it is described by.
struct Prices final : JsonConfigNode<Prices> {
    int bread = 2;
};

// Inherits the key "shop" and so reads the same part as its base, but an instance that is already
// held keeps its values when a patch comes.
struct FixedConfigNode final : ShopConfigNode {
    bool WantsExternalUpdates() const override { return false; }
};

struct MoodyConfigNode final : ShopConfigNode {
    std::string throwsIn; // The name of a call.
    // Static, because it must act in the constructor, before there is an instance whose throwsIn
    // could be set.
    static inline bool cannotBeMade = false;

    MoodyConfigNode()
    {
        if (cannotBeMade)
            throw std::runtime_error("Not today.");
    }
    bool Validate() override { return Reach("Validate"); }
    bool WantsExternalUpdates() const override { return Reach("WantsExternalUpdates"); }
    void OnContentExternallyUpdated() override { Reach("OnContentExternallyUpdated"); }
    // Throws if the call is the one chosen in throwsIn and otherwise returns true, so Validate and
    // WantsExternalUpdates both say yes.
    bool Reach(std::string_view call) const
    {
        if (call == throwsIn)
            throw std::runtime_error("Not today.");
        return true;
    }
};

// The members are built before the constructor's body runs and destroyed after the destructor's,
// so the cache is reset while the test folders still exist.
struct ConfigTest : testing::Test {
    ConfigTest()
    {
        Engine::Types& types = Engine::Types::Registry();
        // The module becomes part of the names by which types are found, as in "Shop.Prices,
        // Tests".
        types.SetModule("Tests");
        types.Add<Price>("Config.Price").Field("money", &Price::money).Field("currency", &Price::currency);
        types.Add<ICustomJsonSerialization>("Halvern.ICustomJsonSerialization").Interface();
        types.Add<Hours>("Config.Hours")
            .Base<ICustomJsonSerialization>()
            .Field("from", &Hours::from)
            .Field("to", &Hours::to);
        types.Add<ShopConfigNode>("Config.Shop")
            .Base<ConfigNode>()
            .Field("limit", &ShopConfigNode::limit)
            .Field("title", &ShopConfigNode::title)
            .Field("price", &ShopConfigNode::price)
            .Field("offers", &ShopConfigNode::offers)
            .Field("levels", &ShopConfigNode::levels)
            .Field("byName", &ShopConfigNode::byName)
            .Field("hours", &ShopConfigNode::hours)
            .Field("special", &ShopConfigNode::special)
            .Field("extras", &ShopConfigNode::extras);
        types.Add<FixedConfigNode>("Config.Fixed").Base<ShopConfigNode>();
        types.Add<MoodyConfigNode>("Config.Moody").Base<ShopConfigNode>();
    }
    ~ConfigTest() override { ConfigTools::ResetConfigCache(); }

    // The file is written first and the cache reset after it, so that the next load reads the new
    // text. Nodes fetched before the call don't belong to the configuration loaded afterwards.
    void SetBuiltIn(std::string_view text)
    {
        TestFolders::Write(folders.content / "Core/config.json", text);
        ConfigTools::ResetConfigCache();
    }
    // Stands for a new start of the game: what was patched with false is gone afterwards, what was
    // patched with true is still there.
    static std::shared_ptr<Config> Restart() { return ConfigTools::LoadConfig(true); }
    static std::shared_ptr<ShopConfigNode> Shop() { return ConfigTools::LoadConfig()->GetConfigNode<ShopConfigNode>(); }
    std::string Stored(const char* name) const { return TestFolders::Read(folders.persistent / name); }

    TestWorld world;
    TestFolders folders;
};

} // namespace

TEST_F(ConfigTest, TakesPartsOfTheBuiltInTextFromFilesButNoneOfAPatch)
{
    TestFolders::Write(folders.content / "Shop.json", R"({"limit":7})");
    SetBuiltIn(R"({"shop":"file:Shop"})");
    EXPECT_EQ(Shop()->limit, 7);

    // The same "file:" text that was replaced by a file's content in the built-in text stays a
    // plain string when it comes from a patch, even after a restart.
    ConfigTools::ApplyPatch(R"({"shop":{"price":{"currency":"file:Shop"}}})", true);
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->price.currency, "file:Shop");
}

TEST_F(ConfigTest, TellsFileAndLineOfWhatIsWrongInIt)
{
    TestFolders::Write(folders.content / "Shop.json", "{ \"limit\": 7,\n \"offers\": [ {},\n { \"mony\": 1 } ] }");
    SetBuiltIn("{ \"shop\": \"file:Shop\",\n \"shops\": {} }");
    CheckSettings();
    EXPECT_TRUE(world.HasLogged("Shop.json:3: \"mony\" is no field of Price."));
    EXPECT_TRUE(world.HasLogged("Core/config.json:2: \"shops\" is the key of no described settings."));

    world.ExpectProblem("Corrupted config file.");
    TestFolders::Write(folders.content / "Shop.json", "{ \"limit\": 7,\n\n }");
    EXPECT_THROW(ConfigTools::LoadConfig(), InvalidJsonFormatException);
    EXPECT_TRUE(world.HasLogged("Shop.json:3: "));
}

TEST_F(ConfigTest, GivesEachRequestTheSameNode)
{
    SetBuiltIn(R"({"shop":{"limit":500,"price":{"money":1}},"other":{"shop":{"limit":7}}})");
    const auto config = ConfigTools::LoadConfig();
    const auto shop = config->GetConfigNode<ShopConfigNode>();
    EXPECT_EQ(shop->limit, 100) << "validated";
    EXPECT_EQ(shop->price.money, 1);
    EXPECT_EQ(shop->price.currency, "gold");
    EXPECT_EQ(config->GetConfigNode<ShopConfigNode>(), shop);
    EXPECT_EQ(config->GetConfigNode<ShopConfigNode>("other/shop")->limit, 7);
    // Both types have the key "shop", yet nodes are kept apart by type as well as by path.
    EXPECT_NE(config->GetConfigNode<FixedConfigNode>(), shop);
    EXPECT_TRUE(world.log.empty());

    // A path without data still gives a node, with the limit 3 of the class, and the same one on
    // the next request.
    const auto missing = config->GetConfigNode<ShopConfigNode>("missing");
    EXPECT_EQ(missing->limit, 3);
    EXPECT_EQ(config->GetConfigNode<ShopConfigNode>("missing"), missing);
    EXPECT_TRUE(world.HasLogged("Could not find property tree data under missing. Defaulting values!"));
}

TEST_F(ConfigTest, FindsANodeWithoutAKeyByTheNameOfItsClass)
{
    Engine::Types& types = Engine::Types::Registry();
    types.SetModule("Tests");
    types.Add<Prices>("Shop.Prices").Base<ConfigNode>().Field("bread", &Prices::bread);
    SetBuiltIn(R"({"Shop.Prices, Tests":{"bread":3}})");
    const auto prices = ConfigTools::LoadConfig()->GetConfigNode<Prices>();
    EXPECT_EQ(prices->bread, 3);
    // The node fetched before the patch is changed in place, so the pointer needn't be requested
    // again.
    ConfigTools::ApplyPatch(R"({"Shop.Prices, Tests":{"bread":4}})", false);
    EXPECT_EQ(prices->bread, 4);
}

TEST_F(ConfigTest, PatchesTheNamedMembersOfANode)
{
    world.ExpectProblem("from PropertyTree to Property is not supported");
    struct Case {
        const char *patch, *node;
    };
    // In each case the second text is what must be laid over Base to get the expected node. A
    // limit of 500 is written there as the validated 100, and null as the class's default 3 rather
    // than Base's 4. Lists are patched by index: [7] over [4,5,6] gives [7,5,6], and {"5":7} fills
    // the gap at 3 and 4 with zeros.
    for (const auto& [patch, node] : {
             Case{R"({"limit":5})", R"({"limit":5})"},
             {R"({"limit":500,"price":{"money":2}})", R"({"limit":100,"price":{"money":2}})"},
             {R"({"limit":null,"title":null})", R"({"limit":3,"title":"Shop"})"},
             {R"({"offers":[{"money":8},null,{"money":9}]})",
                 R"({"offers":[{"money":8,"currency":"a"},{},{"money":9}]})"},
             {R"({"levels":[7]})", R"({"levels":[7,5,6]})"},
             {R"({"levels":{"5":7}})", R"({"levels":[4,5,6,0,0,7]})"},
             {R"({"hours":{"9":"17"}})", R"({"hours":{"9":"17"}})"},
             {R"({"byName":{"x":{"money":2},"y":{}}})", R"({"byName":{"x":{"money":2,"currency":"c"},"y":{}}})"},
         }) {
        constexpr const char* Base =
            R"({"limit":4,"title":"t","offers":[{"money":1,"currency":"a"}],"levels":[4,5,6],"byName":{"x":{"currency":"c"}}})";
        // Doubled braces give single ones in the result, so only {0} is replaced.
        SetBuiltIn(Format(R"({{"shop":{0}}})", Base));
        const auto shop = Shop();
        // No case names this member, so the value set by code must survive the patch. It is set on
        // the wanted node too, to make the two texts comparable.
        shop->price.currency = "changed by code";
        int updates = 0;
        const auto subscription = shop->UpdatedExternally.Subscribe([&] { updates++; });
        ConfigTools::ApplyPatch(Format(R"({{"shop":{0},"other":1}})", patch), false);

        // Builds the expected node without ApplyPatch: Base is parsed, updated with the case's
        // second text and turned into a fresh ShopConfigNode.
        const auto expected = Json::GetPropertyTreeFromJson(Base);
        expected->Update(*Json::GetPropertyTreeFromJson(node));
        const auto wanted = Json::DeserializeFromPropertyTree<ShopConfigNode>(*expected);
        wanted->price.currency = "changed by code";
        EXPECT_EQ(Json::SerializeToString(*shop), Json::SerializeToString(*wanted)) << patch;
        EXPECT_EQ(updates, 1);
        // A text can't fill a node that needs a tree. The node keeps its values and raises no
        // update, so the count stays at 1.
        ConfigTools::ApplyPatch(R"({"shop":"a text for a tree","other":2})", false);
        EXPECT_EQ(updates, 1);
        EXPECT_EQ(shop->price.currency, "changed by code");
    }
}

TEST_F(ConfigTest, ReachesNodesOfMissingPartsAndLeavesFixedOnesAlone)
{
    world.ExpectProblem("mall/shop cannot be resolved");
    SetBuiltIn("{}");
    const auto config = ConfigTools::LoadConfig();
    const auto shop = config->GetConfigNode<ShopConfigNode>();
    // Not const, because the test lets go of this node further down to see when a new one is made.
    auto fixed = config->GetConfigNode<FixedConfigNode>();
    ConfigTools::ApplyPatch(R"({"shop":{"levels":[9]}})", false);
    EXPECT_EQ(shop->levels, (std::vector{9, 2})) << "laid over the list of the class";
    EXPECT_EQ(config->GetConfigNode<FixedConfigNode>()->levels, (std::vector{1, 2}));
    // As long as the node was held, a request returned it with its old levels. Once it is let go,
    // the next request makes one from the patched tree, where [9] over {1, 2} gives {9, 2}.
    fixed = nullptr;
    EXPECT_EQ(config->GetConfigNode<FixedConfigNode>()->levels, (std::vector{9, 2}));

    // The node is requested before its part exists. It is remembered by its path, so a later patch
    // that creates mall/shop still reaches it, and removing mall sets it back to the default 3.
    const auto inner = config->GetConfigNode<ShopConfigNode>("mall/shop");
    ConfigTools::ApplyPatch(R"({"mall":{"shop":{"limit":5}}})", false);
    EXPECT_EQ(inner->limit, 5);
    ConfigTools::ApplyPatch(R"({"mall":null})", false);
    EXPECT_EQ(inner->limit, 3);
}

TEST_F(ConfigTest, TellsAllOfAPatchWhenOneNodeThrows)
{
    for (const char* call : {"WantsExternalUpdates", "Validate", "OnContentExternallyUpdated"}) {
        SetBuiltIn("{}");
        const auto moody = ConfigTools::LoadConfig()->GetConfigNode<MoodyConfigNode>();
        const auto shop = Shop();
        // Set only now, so that loading the node above goes through and the exception comes during
        // the patch.
        moody->throwsIn = call;
        int updates = 0;
        Engine::Subscriptions subscriptions;
        // The casts give both pointers one type, without which the braced list has no element type
        // to deduce.
        for (ConfigNode* node : {static_cast<ConfigNode*>(moody.get()), static_cast<ConfigNode*>(shop.get())})
            node->UpdatedExternally.Subscribe(subscriptions, [&] { updates++; });
        ConfigTools::ApplyPatch(R"({"shop":{"limit":5}})", false);
        EXPECT_TRUE(world.HasLogged("Not today.")) << call;
        // Both nodes read "shop", so 5 + 5 shows that the one that threw was updated as well as
        // the other.
        EXPECT_EQ(moody->limit + shop->limit, 10) << call;
        EXPECT_EQ(updates, 2) << call;
        // Empties the log, so that the message expected below can't be the one from the patch
        // above.
        world.TakeLog();

        // For the length of one patch no MoodyConfigNode can be constructed, and the shop must get
        // its 6 all the same. The flag is taken back at once, as the next round needs a new node.
        MoodyConfigNode::cannotBeMade = true;
        ConfigTools::ApplyPatch(R"({"shop":{"limit":6}})", false);
        MoodyConfigNode::cannotBeMade = false;
        EXPECT_EQ(shop->limit, 6);
        EXPECT_TRUE(world.HasLogged("Not today."));
    }
}

TEST_F(ConfigTest, APermanentPatchReplacesTheOneBefore)
{
    SetBuiltIn(R"({"shop":{"limit":4}})");
    const auto shop = Shop();
    ConfigTools::ApplyPatch(R"({"shop":{"limit":5,"price":{"money":6}},"new":{"x":1}})", true);
    EXPECT_EQ(shop->limit, 5);
    // The counter patch holds what undoes the patch: null for the parts the built-in text didn't
    // have, and the former 4 for the limit.
    EXPECT_EQ(Stored("lastCounterPatch.json"), R"({"new":null,"shop":{"price":null,"limit":4}})");
    // The first patch is undone before this one is laid on, so limit and money return to 4 and 10
    // although this patch names neither.
    ConfigTools::ApplyPatch(R"({"shop":{"title":"b"}})", true);
    EXPECT_EQ(shop->limit, 4);
    EXPECT_EQ(shop->price.money, 10);
    EXPECT_EQ(shop->title, "b");
    EXPECT_FALSE(ConfigTools::LoadConfig()->ContainsKey("new"));

    world.TakeLog();
    ConfigTools::ApplyPatch(R"({"shop":{"title":"b"}})", true);
    EXPECT_EQ(world.log, std::vector<std::string>{"New patch is identical to currently applied one"});
    // Changes the running node but not the stored patch, which is why the restart below brings
    // back the title "b".
    ConfigTools::ApplyPatch(R"({"shop":{"title":"c"}})", false);
    EXPECT_EQ(shop->title, "c");
    EXPECT_EQ(Json::GetJsonFromPropertyTree(*Restart()), R"({"shop":{"limit":4,"title":"b"}})");

    // Neither an unfinished text nor an array may replace the patch that is stored.
    ConfigTools::ApplyPatch(R"({"shop":)", true);
    EXPECT_TRUE(world.HasLogged("Unable to apply patch. Invalid json format."));
    ConfigTools::ApplyPatch("[1,2]", true);
    EXPECT_TRUE(world.HasLogged("A patch must be an object."));
    EXPECT_EQ(Stored("lastPatch.json"), R"({"shop":{"title":"b"}})");

    // Stored patches belong to the built-in text they were made for. When that text changes, both
    // files are dropped and the title is the class's again.
    SetBuiltIn(R"({"shop":{"limit":5}})");
    EXPECT_EQ(Shop()->title, "Shop");
    EXPECT_EQ(Stored("lastPatch.json"), "(none)");
    EXPECT_EQ(Stored("lastCounterPatch.json"), "(none)");
}

// After each random patch the running node must equal one that is built anew from the files. This
// catches whatever an undone patch leaves behind.
TEST_F(ConfigTest, AfterAnySequenceOfPatchesTheNodesAreAsAfterARestart)
{
    const std::vector<std::string> members{R"("limit":6)", R"("limit":null)", R"("title":"t")",
        R"("price":{"money":2})", R"("price":{"currency":"b"})", R"("price":null)", R"("offers":[{"currency":"c"}])",
        R"("offers":null)", R"("offers":[{},{},{"money":3}])", R"("levels":[5,6,7])", R"("levels":[8])",
        R"("levels":{"4":1})", R"("byName":{"x":{"money":4}})", R"("byName":{"y":{"money":5}})",
        R"("special":{"currency":"s"})", R"("special":null)", R"("extras":[null,{"money":1}])"};
    // The fixed seed makes a failure repeatable. The numbers are used with % alone, since the
    // standard's distributions may give other results with another library.
    std::mt19937 random(1);
    const auto randomPatch = [&]() -> std::string {
        if (random() % 12 == 0)
            return random() % 2 ? R"({"shop":null})" : R"({"other":{"x":1}})";
        const std::string &first = members[random() % members.size()], &second = members[random() % members.size()];
        // The first four characters, such as "lim with its quote, tell the members apart. If both
        // picks concern the same member, the second is left out, so that no patch names a member
        // twice.
        return R"({"shop":{)" + first + (first.substr(0, 4) == second.substr(0, 4) ? "" : ',' + second) + "}}";
    };
    for (const char* builtIn : {"{}", R"({"shop":{}})", R"({"shop":null})",
             R"({"shop":{"limit":4,"price":{"money":1},"offers":[{"money":1},{"currency":"a"}],"byName":{"x":{}}}})"}) {
        SetBuiltIn(builtIn);
        auto shop = Shop();
        for (int i = 0; i < 150; i++) {
            // About one patch in eight follows a restart, so patches are also undone with nothing
            // but the stored files to go by.
            if (random() % 8 == 0)
                shop = Restart()->GetConfigNode<ShopConfigNode>();
            int updates = 0;
            const auto subscription = shop->UpdatedExternally.Subscribe([&] { updates++; });
            const std::string before = Json::SerializeToString(*shop);
            const std::string patch = randomPatch();
            ConfigTools::ApplyPatch(patch, true);

            const std::string running = Json::SerializeToString(*shop);
            // Reads the configuration from the files apart from the running one, which therefore
            // goes on through the sequence undisturbed.
            ASSERT_EQ(
                running, Json::SerializeToString(*ConfigTools::LoadConfigFromFile()->GetConfigNode<ShopConfigNode>()))
                << builtIn << patch;
            // One patch raises at most one update, and it may be missing only if the node's text
            // didn't change.
            ASSERT_TRUE(updates == 1 || (updates == 0 && running == before)) << updates << builtIn << patch;
        }
    }
}

TEST_F(ConfigTest, PlacesWhatAPatchNamesByIndexOrPathAndEmptiesNoPointer)
{
    SetBuiltIn(R"({"shop":{"limit":4}})");
    const auto shop = Shop();
    // The key "shop/limit" is taken as a path. Over {1, 2} the indexes 3 and 5 give six levels
    // with zeros at 2 and 4. Index 2 of the empty extras makes three entries, and those in between
    // are real objects, not null pointers.
    ConfigTools::ApplyPatch(
        R"({"shop/limit":9,"shop":{"levels":{"3":8,"5":9},"special":null,"extras":{"2":{}}}})", true);
    EXPECT_EQ(shop->limit, 9);
    EXPECT_EQ(shop->levels, (std::vector{1, 2, 0, 8, 0, 9}));
    EXPECT_EQ(shop->special->money, 99);
    EXPECT_EQ(shop->extras.at(1)->money, 10);

    // An index this large is reported instead of growing the list. The earlier patch is undone
    // nevertheless, so the limit is 4 again and the levels are {1, 2}.
    ConfigTools::ApplyPatch(R"({"shop":{"levels":{"4000000000":1},"special":{"currency":"s"}}})", true);
    EXPECT_TRUE(world.HasLogged("index 4000000000"));
    EXPECT_EQ(shop->limit, 4);
    EXPECT_EQ(shop->levels, (std::vector{1, 2}));
    EXPECT_EQ(shop->special->money, 99);
    EXPECT_TRUE(shop->extras.empty());
}

TEST_F(ConfigTest, TakesAPatchThatNamesAPartTwiceAndNoneThatIsTooLarge)
{
    SetBuiltIn(R"({"shop":{"limit":4}})");
    // Names shop/x first as a plain value and then as an object. The limit beside it must arrive
    // both in the running node and after a restart.
    ConfigTools::ApplyPatch(R"({"shop":{"x":1,"limit":5},"shop/x":{"y":2}})", true);
    EXPECT_EQ(Shop()->limit, 5);
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 5);

    // The title alone has 1,048,576 characters. A patch of this size is turned down as a whole: it
    // is neither applied nor stored.
    const std::string large = R"({"shop":{"title":")" + std::string(1 << 20, 'x') + R"("}})";
    ConfigTools::ApplyPatch(large, true);
    EXPECT_TRUE(world.HasLogged("A patch may have"));
    EXPECT_EQ(Shop()->title, "Shop");
    EXPECT_NE(Stored("lastPatch.json"), large);
}

TEST_F(ConfigTest, AnObjectLaidOverAPlainValueGivesItBack)
{
    world.ExpectProblem("Can't parse and match type for field: limit");
    SetBuiltIn(R"({"shop":{"limit":4}})");
    const auto shop = Shop();
    ConfigTools::ApplyPatch(R"({"shop":{"limit":{"x":1}}})", true);
    // An empty patch is a valid permanent one. It undoes the one before, which must bring back the
    // plain 4 where an object had been laid over it.
    ConfigTools::ApplyPatch("{}", true);
    EXPECT_EQ(shop->limit, 4);
}

TEST_F(ConfigTest, ADamagedPatchNeverKeepsTheGameFromStarting)
{
    world.ExpectProblem("The stored configuration patch is damaged.");
    SetBuiltIn(R"({"shop":{"limit":4}})");
    // The blank at the end is part of the test: the longest cut keeps 20 of 21 characters and is
    // still complete JSON, so the damage can't be found by parsing alone.
    const std::string patch = R"({"shop":{"limit":5}} )";
    for (std::size_t length = 0; length < patch.size(); length++) {
        ConfigTools::ApplyPatch(patch, true);
        ASSERT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 5);
        TestFolders::Write(folders.persistent / "lastPatch.json", patch.substr(0, length));
        EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 4) << length;
        EXPECT_FALSE(ConfigTools::HasStoredPatch());
    }
    ConfigTools::ApplyPatch(patch, true);
    // Without the counter patch the old patch can't be undone step by step, yet the limit must
    // return to 4 before the next one is laid on.
    std::filesystem::remove(folders.persistent / "lastCounterPatch.json");
    ConfigTools::ApplyPatch(R"({"shop":{"title":"next"}})", true);
    EXPECT_EQ(Shop()->limit, 4);
    EXPECT_EQ(Shop()->title, "next");

    // Clears the name first, as create_directories fails where a plain file stands. The folder,
    // which isn't empty, then keeps the patch from being written under that name.
    ConfigTools::DeleteLastConfigPatch();
    std::filesystem::create_directories(folders.persistent / "lastPatch.json/in the way");
    ConfigTools::ApplyPatch(R"({"shop":{"limit":7}})", true);
    EXPECT_EQ(Shop()->limit, 7);
    EXPECT_TRUE(world.HasLogged("Could not save patch on the disk because of I/O Exception"));
    // The patch held in the running game, but as it was never stored, the restart gives the
    // built-in 4.
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 4);
}

TEST_F(ConfigTest, ReadsTheCompressedTwin)
{
    world.ExpectProblem("Could not load local Config");
    world.ExpectProblem("Corrupted config file.");
    world.ExpectProblem("Core/config.json:1: ");
    // {"shop":{"limit":8}}
    constexpr unsigned char Compressed[] = {31, 139, 8, 0, 0, 0, 0, 0, 2, 3, 171, 86, 42, 206, 200, 47, 80, 178, 170,
        86, 202, 201, 204, 205, 44, 81, 178, 178, 168, 173, 5, 0, 42, 148, 31, 121, 20, 0, 0, 0};
    // The length is given because the data contains zero bytes, at the first of which a view made
    // from the pointer alone would end.
    const std::string_view bytes(reinterpret_cast<const char*>(Compressed), sizeof(Compressed));
    TestFolders::Write(folders.content / "Core/config.json", "");
    TestFolders::Write(folders.content / "Core/compressed_config.bytes", bytes);
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 8);
    // With its last nine bytes missing the compressed file can't be used, and the node falls back
    // to the default 3.
    TestFolders::Write(folders.content / "Core/compressed_config.bytes", bytes.substr(0, bytes.size() - 9));
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 3);
    // A plain text that is there but broken throws instead of giving defaults.
    SetBuiltIn("{");
    EXPECT_THROW(ConfigTools::LoadConfig(), InvalidJsonFormatException);
}
