#include "Core/Configuration/ConfigTools.h"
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
    void Deserialize(const PropertyTree& tree) override
    {
        for (const auto& [key, property] : tree.Properties())
            from = key, to = property->Value();
    }
};

struct ShopConfigNode : ConfigNode {
    static constexpr const char* ConfigKey = "shop";
    int limit = 3;
    std::string title = "Shop";
    Price price;
    std::vector<Price> offers;
    std::vector<int> levels = {1, 2};
    std::map<std::string, Price> byName;
    Hours hours;

    bool Validate() override { return limit > 100 && (limit = 100); }
};

struct FixedConfigNode final : ShopConfigNode {
    bool WantsExternalUpdates() const override { return false; }
};

struct ConfigTest : testing::Test {
    ConfigTest()
    {
        Engine::Types& types = Engine::Types::Registry();
        types.SetModule("Tests");
        types.Add<Price>("Config.Price").Field("money", &Price::money).Field("currency", &Price::currency);
        types.Add<ICustomJsonSerialization>("Halvern.ICustomJsonSerialization").Interface();
        types.Add<Hours>("Config.Hours")
            .Base<ICustomJsonSerialization>()
            .Field("from", &Hours::from)
            .Field("to", &Hours::to);
        types.Add<ShopConfigNode>("Config.Shop")
            .Field("limit", &ShopConfigNode::limit)
            .Field("title", &ShopConfigNode::title)
            .Field("price", &ShopConfigNode::price)
            .Field("offers", &ShopConfigNode::offers)
            .Field("levels", &ShopConfigNode::levels)
            .Field("byName", &ShopConfigNode::byName)
            .Field("hours", &ShopConfigNode::hours);
        types.Add<FixedConfigNode>("Config.Fixed").Base<ShopConfigNode>();
    }
    ~ConfigTest() override { ConfigTools::ResetConfigCache(); }

    void SetBuiltIn(std::string_view text)
    {
        TestFolders::Write(folders.content / "Core/config.json", text);
        ConfigTools::ResetConfigCache();
    }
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

    ConfigTools::ApplyPatch(R"({"shop":{"price":{"currency":"file:Shop"}}})", true);
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->price.currency, "file:Shop");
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
    EXPECT_NE(config->GetConfigNode<FixedConfigNode>(), shop);
    EXPECT_TRUE(world.log.empty());

    const auto missing = config->GetConfigNode<ShopConfigNode>("missing");
    EXPECT_EQ(missing->limit, 3);
    EXPECT_EQ(config->GetConfigNode<ShopConfigNode>("missing"), missing);
    EXPECT_TRUE(world.HasLogged("Could not find property tree data under missing. Defaulting values!"));
}

TEST_F(ConfigTest, PatchesTheNamedMembersOfANode)
{
    world.ExpectProblem("from PropertyTree to Property is not supported");
    struct Case {
        const char *patch, *node;
    };
    for (const auto& [patch, node] : {
             Case{R"({"limit":5})", R"({"limit":5})"},
             {R"({"limit":500,"price":{"money":2}})", R"({"limit":100,"price":{"money":2}})"},
             {R"({"limit":null,"title":null})", R"({"limit":3,"title":"Shop"})"},
             {R"({"offers":[{"money":8},null,{"money":9}]})",
                 R"({"offers":[{"money":8,"currency":"a"},{},{"money":9}]})"},
             {R"({"levels":[7]})", R"({"levels":[7,5,6]})"},
             {R"({"levels":{"5":7}})", R"({"levels":[4,5,6,7]})"},
             {R"({"hours":{"9":"17"}})", R"({"hours":{"9":"17"}})"},
             {R"({"byName":{"x":{"money":2},"y":{}}})", R"({"byName":{"x":{"money":2,"currency":"c"},"y":{}}})"},
         }) {
        constexpr const char* Base =
            R"({"limit":4,"title":"t","offers":[{"money":1,"currency":"a"}],"levels":[4,5,6],"byName":{"x":{"currency":"c"}}})";
        SetBuiltIn(Format(R"({{"shop":{0}}})", Base));
        const auto shop = Shop();
        shop->price.currency = "changed by code";
        int updates = 0;
        const auto subscription = shop->UpdatedExternally.Subscribe([&] { updates++; });
        ConfigTools::ApplyPatch(Format(R"({{"shop":{0},"other":1}})", patch), false);

        const auto expected = Json::GetPropertyTreeFromJson(Base);
        expected->Update(*Json::GetPropertyTreeFromJson(node));
        const auto wanted = Json::DeserializeFromPropertyTree<ShopConfigNode>(*expected);
        wanted->price.currency = "changed by code";
        EXPECT_EQ(Json::SerializeToString(*shop), Json::SerializeToString(*wanted)) << patch;
        EXPECT_EQ(updates, 1);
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
    auto fixed = config->GetConfigNode<FixedConfigNode>();
    ConfigTools::ApplyPatch(R"({"shop":{"levels":[9]}})", false);
    EXPECT_EQ(shop->levels, std::vector{9});
    EXPECT_EQ(config->GetConfigNode<FixedConfigNode>()->levels, (std::vector{1, 2}));
    fixed = nullptr;
    EXPECT_EQ(config->GetConfigNode<FixedConfigNode>()->levels, std::vector{9});

    const auto inner = config->GetConfigNode<ShopConfigNode>("mall/shop");
    ConfigTools::ApplyPatch(R"({"mall":{"shop":{"limit":5}}})", false);
    EXPECT_EQ(inner->limit, 5);
    ConfigTools::ApplyPatch(R"({"mall":null})", false);
    EXPECT_EQ(inner->limit, 3);
}

TEST_F(ConfigTest, APermanentPatchReplacesTheOneBefore)
{
    SetBuiltIn(R"({"shop":{"limit":4}})");
    const auto shop = Shop();
    ConfigTools::ApplyPatch(R"({"shop":{"limit":5,"price":{"money":6}},"new":{"x":1}})", true);
    EXPECT_EQ(shop->limit, 5);
    EXPECT_EQ(Stored("lastCounterPatch.json"), R"({"new":null,"shop":{"price":null,"limit":4}})");
    ConfigTools::ApplyPatch(R"({"shop":{"title":"b"}})", true);
    EXPECT_EQ(shop->limit, 4);
    EXPECT_EQ(shop->price.money, 10);
    EXPECT_EQ(shop->title, "b");
    EXPECT_EQ(ConfigTools::LoadConfig()->GetProperty("new")->Value(), "null");

    world.TakeLog();
    ConfigTools::ApplyPatch(R"({"shop":{"title":"b"}})", true);
    EXPECT_EQ(world.log, std::vector<std::string>{"New patch is identical to currently applied one"});
    ConfigTools::ApplyPatch(R"({"shop":{"title":"c"}})", false);
    EXPECT_EQ(shop->title, "c");
    EXPECT_EQ(Json::GetJsonFromPropertyTree(*Restart()), R"({"shop":{"limit":4,"title":"b"}})");

    ConfigTools::ApplyPatch(R"({"shop":)", true);
    EXPECT_TRUE(world.HasLogged("Unable to apply patch. Invalid json format."));
    EXPECT_EQ(Stored("lastPatch.json"), R"({"shop":{"title":"b"}})");

    SetBuiltIn(R"({"shop":{"limit":5}})");
    EXPECT_EQ(Shop()->title, "Shop");
    EXPECT_EQ(Stored("lastPatch.json"), "(none)");
    EXPECT_EQ(Stored("lastCounterPatch.json"), "(none)");
}

TEST_F(ConfigTest, HeldNodesFollowAnySequenceOfPatchesAndRestarts)
{
    const std::string base =
        R"({"shop":{"limit":4,"price":{"money":1},"offers":[{"money":1},{"currency":"a"}],"byName":{"x":{}}}})";
    SetBuiltIn(base);
    const std::vector<std::string> members{R"("limit":6)", R"("limit":7)", R"("title":"t")", R"("price":{"money":2})",
        R"("price":{"currency":"b"})", R"("price":null)", R"("offers":[{"currency":"c"}])",
        R"("offers":[{},{},{"money":3}])", R"("levels":[5,6,7])", R"("levels":[8])", R"("byName":{"x":{"money":4}})",
        R"("byName":{"y":{"money":5}})"};
    std::mt19937 random(1);
    auto shop = Shop();
    int updates = 0;
    auto subscription = shop->UpdatedExternally.Subscribe([&] { updates++; });
    std::string before;
    for (int i = 0; i < 500; i++) {
        if (random() % 4 == 0) {
            Restart();
            shop = Shop();
            subscription = shop->UpdatedExternally.Subscribe([&] { updates++; });
        } else {
            std::string patch = R"({"shop":{)" + members[random() % members.size()];
            if (const std::string& second = members[random() % members.size()];
                second.substr(0, 4) != patch.substr(9, 4))
                patch += ',' + second;
            patch += "}}";
            updates = 0;
            ConfigTools::ApplyPatch(patch, true);
            EXPECT_EQ(updates, patch == before ? 0 : 1) << patch;
            before = patch;

            Config patched(*Json::GetPropertyTreeFromJson(base));
            patched.Update(*Json::GetPropertyTreeFromJson(patch));
            const auto wanted = patched.GetConfigNode<ShopConfigNode>();
            ASSERT_EQ(shop->limit, wanted->limit) << i;
            ASSERT_EQ(shop->title, wanted->title) << i;
            ASSERT_EQ(Json::SerializeToString(shop->price), Json::SerializeToString(wanted->price)) << i;
        }
        const auto tree = ConfigTools::LoadConfig()->GetPropertyTree("shop");
        ASSERT_EQ(Shop(), shop);
        ASSERT_EQ(Json::SerializeToString(*shop),
            Json::SerializeToString(*Json::DeserializeFromPropertyTree<ShopConfigNode>(*tree)))
            << i;
    }
}

TEST_F(ConfigTest, ADamagedPatchNeverKeepsTheGameFromStarting)
{
    world.ExpectProblem("The stored configuration patch is damaged.");
    SetBuiltIn(R"({"shop":{"limit":4}})");
    const std::string patch = R"({"shop":{"limit":5}} )";
    for (std::size_t length = 0; length < patch.size(); length++) {
        ConfigTools::ApplyPatch(patch, true);
        ASSERT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 5);
        TestFolders::Write(folders.persistent / "lastPatch.json", patch.substr(0, length));
        EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 4) << length;
        EXPECT_FALSE(ConfigTools::HasStoredPatch());
    }
    ConfigTools::ApplyPatch(patch, true);
    std::filesystem::remove(folders.persistent / "lastCounterPatch.json");
    ConfigTools::ApplyPatch(R"({"shop":{"limit":6}})", true);
    EXPECT_EQ(Shop()->limit, 5);
    EXPECT_TRUE(world.HasLogged("Can't load last patch's counter-patch."));

    ConfigTools::DeleteLastConfigPatch();
    std::filesystem::create_directories(folders.persistent / "lastPatch.json/in the way");
    ConfigTools::ApplyPatch(R"({"shop":{"limit":7}})", true);
    EXPECT_EQ(Shop()->limit, 7);
    EXPECT_TRUE(world.HasLogged("Could not save patch on the disk because of I/O Exception"));
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 4);
}

TEST_F(ConfigTest, ReadsTheCompressedTwin)
{
    world.ExpectProblem("Could not load local Config");
    world.ExpectProblem("Corrupted config file.");
    // {"shop":{"limit":8}}
    constexpr unsigned char Compressed[] = {31, 139, 8, 0, 0, 0, 0, 0, 2, 3, 171, 86, 42, 206, 200, 47, 80, 178, 170,
        86, 202, 201, 204, 205, 44, 81, 178, 178, 168, 173, 5, 0, 42, 148, 31, 121, 20, 0, 0, 0};
    const std::string_view bytes(reinterpret_cast<const char*>(Compressed), sizeof(Compressed));
    TestFolders::Write(folders.content / "Core/config.json", "");
    TestFolders::Write(folders.content / "Core/compressed_config.bytes", bytes);
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 8);
    TestFolders::Write(folders.content / "Core/compressed_config.bytes", bytes.substr(0, bytes.size() - 9));
    EXPECT_EQ(Restart()->GetConfigNode<ShopConfigNode>()->limit, 3);
    SetBuiltIn("{");
    EXPECT_THROW(ConfigTools::LoadConfig(), InvalidJsonFormatException);
}
