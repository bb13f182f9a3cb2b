/*
 * Checks how a PropertyTree finds, adds, refuses, merges and announces its entries. Trees are
 * mostly built from JSON and compared by the JSON written back, while complaints are read from the
 * log of the test world.
 */
#include "Core/Exceptions/Exceptions.h"
#include "Core/Serialization/Json.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Halvern;

namespace {

struct PropertyTreeTest : testing::Test {
    // The switch is shared by the whole program. Resetting it here works even if a test ends
    // early, so later tests get log entries instead of exceptions.
    ~PropertyTreeTest() override { Exceptions::SetThrowsExceptions(false); }
    static std::shared_ptr<PropertyTree> Tree(std::string_view json) { return Json::GetPropertyTreeFromJson(json); }
    static std::string Text(const PropertyTree& tree) { return Json::GetJsonFromPropertyTree(tree); }

    TestWorld world;
};

} // namespace

TEST_F(PropertyTreeTest, FindsByPathAndByExactKey)
{
    const auto tree = Tree(R"({"a":{"b":"deep","c":{}},"x/y":{"z":"1"}})");
    EXPECT_EQ(tree->GetProperty("a/b")->Value(), "deep");
    EXPECT_TRUE(tree->ContainsPropertyKey("a/b"));
    EXPECT_TRUE(tree->ContainsPropertyTreeKey("a/c"));
    EXPECT_FALSE(tree->ContainsKey("a/d"));
    // A key that itself contains a slash is found whole by GetPropertyTree, but not by
    // ContainsPropertyTreeKey.
    EXPECT_TRUE(tree->GetPropertyTree("x/y"));
    EXPECT_FALSE(tree->ContainsPropertyTreeKey("x/y"));
    EXPECT_FALSE(tree->GetProperty("none/b"));
    EXPECT_FALSE(tree->GetPropertyTree("none"));
    // Failed lookups up to here are silent; GetPropertyTree below a missing parent is the one that
    // logs.
    EXPECT_TRUE(world.log.empty());
    EXPECT_FALSE(tree->GetPropertyTree("none/b"));
    EXPECT_EQ(world.TakeLog(), std::vector<std::string>{"Requested path none/b cannot be resolved in property tree "});
}

TEST_F(PropertyTreeTest, AddsWhatIsMissingOnce)
{
    PropertyTree tree;
    int changes = 0;
    const auto subscription = tree.ObjectChanged.Subscribe([&] { changes++; });
    // Creates both missing trees and the property, yet counts as a single change. The second call
    // finds the property and ignores its default.
    const auto property = tree.GetProperty("a/b/c", "d");
    EXPECT_EQ(Text(tree), R"({"a":{"b":{"c":"d"}}})");
    EXPECT_EQ(tree.GetProperty("a/b/c", "other"), property);
    EXPECT_EQ(changes, 1);
    tree.AddOrUpdateProperty("a/b/c", "e");
    EXPECT_EQ(property->Value(), "e");
    EXPECT_TRUE(tree.RemovePropertyTree("a"));
    EXPECT_FALSE(tree.RemovePropertyTree("a"));
    // The new value and the successful removal bring the count from 1 to 3; removing what is
    // already gone adds nothing.
    EXPECT_EQ(changes, 3);
}

TEST_F(PropertyTreeTest, RefusesAKeyInUse)
{
    const auto tree = Tree(R"({"value":"1","tree":{}})");
    EXPECT_FALSE(tree->AddProperty("value", "2"));
    // Properties and trees share one set of keys, so neither kind may take a key held by the
    // other.
    EXPECT_FALSE(tree->AddProperty("tree", "2"));
    EXPECT_FALSE(tree->AddPropertyTree("value", std::make_shared<PropertyTree>()));
    EXPECT_EQ(Text(*tree), R"({"value":"1","tree":{}})");
    EXPECT_EQ(world.TakeLog().size(), 3u);
    Exceptions::SetThrowsExceptions(true);
    EXPECT_THROW(tree->AddProperty("value", "2"), std::invalid_argument);
}

TEST_F(PropertyTreeTest, MergesAPatch)
{
    // Meant for the row with "gone": a text cannot replace a tree, so the tree stays, whereas null
    // does replace it.
    world.ExpectProblem("from PropertyTree to Property is not supported");
    struct Case {
        const char *base, *patch, *merged;
    };
    // Objects are merged key by key and lists by position: 2 replaces 1, the two objects are
    // joined and 3 is added. The word "null" and a real null are different values.
    for (const auto& [base, patch, merged] : {
             Case{R"({"a":1,"b":{"c":"x","d":2}})", R"({"b":{"c":"y","e":[1]},"f":{}})",
                 R"({"a":1,"b":{"c":"y","d":2,"e":[1]},"f":{}})"},
             Case{R"({"list":[1,{"a":1}]})", R"({"list":[2,{"b":2},3]})", R"({"list":[2,3,{"a":1,"b":2}]})"},
             Case{R"({"tree":{"a":1}})", R"({"tree":null})", R"({"tree":null})"},
             Case{R"({"tree":{"a":1}})", R"({"tree":"gone"})", R"({"tree":{"a":1}})"},
             Case{R"({"value":5})", R"({"value":{"a":1}})", R"({"value":{"a":1}})"},
             Case{R"({"value":5,"word":"null"})", R"({"value":"five","word":null})", R"({"value":"five","word":null})"},
         }) {
        const auto tree = Tree(base);
        int changes = 0;
        const auto subscription = tree->ObjectChanged.Subscribe([&] { changes++; });
        tree->Update(*Tree(patch));
        EXPECT_EQ(Text(*tree), Text(*Tree(merged)));
        // A patch gives one notice, however many keys it touches.
        EXPECT_EQ(changes, 1) << patch;
    }
}

TEST_F(PropertyTreeTest, TellsOfChangedValuesWhenAllAreIn)
{
    const auto tree = Tree(R"({"a":1,"b":1,"same":1})");
    std::vector<std::string> seen;
    Engine::Subscriptions subscriptions;
    // The key is captured by copy because the loop variable is gone when the handlers run.
    for (const char* key : {"a", "b", "same"})
        tree->GetProperty(key)->ValueChangedFrom().Subscribe(
            subscriptions, [&, key](auto&, auto& before) { seen.push_back(key + before + Text(*tree)); });
    tree->Update(*Tree(R"({"a":2,"b":3,"same":1})"));
    // The handler of "a" already sees 3 in "b", so notices go out after all values are stored. The
    // unchanged "same" is not announced.
    EXPECT_EQ(seen, (std::vector<std::string>{R"(a1{"a":2,"b":3,"same":1})", R"(b1{"a":2,"b":3,"same":1})"}));
}
