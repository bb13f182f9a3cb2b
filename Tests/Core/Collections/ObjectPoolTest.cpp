/*
 * Checks the object pools and the list and hierarchy helpers beside them. The fixture's pool notes
 * in calls whenever it creates, resets or destroys an object, so a test can compare the exact
 * sequence. Objects go from Get() into use and come back through Release(); Count() covers both
 * those in use and those waiting. Engine objects can die while a pool still knows them, so several
 * tests destroy them behind its back.
 */
#include "Core/Collections/ExtensionMethods.h"
#include "Core/Collections/TemplateObjectPool.h"
#include "Engine/Names.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

#include <string>

using namespace Halvern;

namespace {

struct Lamp : Component { };

struct ObjectPoolTest : testing::Test {
    TestWorld world;
    std::string calls;
    // Declared after world and calls, so the pool is destroyed first and its functions can still
    // use both.
    ObjectPool<SceneObject> pool{[this] { return calls += "new ", &SceneObject::Create("Pooled"); },
        [this](SceneObject& object) { calls += "destroy ", Engine::Destroy(&object); },
        [this](SceneObject&) { calls += "reset "; }};
};

} // namespace

TEST_F(ObjectPoolTest, HandsOutWhatCameBackLast)
{
    pool.Populate(1);
    SceneObject* first = pool.Get();
    SceneObject* second = pool.Get();
    pool.Release(*first);
    // Releasing the same object twice must not put it into the pool twice. The second call does
    // nothing, which is why only two resets are noted.
    pool.Release(*first);
    pool.Release(*second);
    EXPECT_EQ(calls, "new new reset reset ");
    EXPECT_EQ(pool.Get(), second);
    EXPECT_EQ(pool.Count(), 2);
    EXPECT_EQ(pool.Active(), 1);
    // Populate fills up to three waiting objects and does not add three. One is waiting and one in
    // use, so two are made and the count is 2 + 2 = 4.
    pool.Populate(3);
    EXPECT_EQ(pool.Count(), 4);
    pool.Clear();
    EXPECT_EQ(pool.Count(), 0);
    // Clear() has also forgotten the object in use. Coming back later, it is taken in like any
    // other.
    pool.Release(*second);
    EXPECT_EQ(pool.Inactive(), 1);
}

TEST_F(ObjectPoolTest, DestroysMoreThanItMayKeep)
{
    pool.SetMaximumInactiveElements(1);
    SceneObject* first = pool.Get();
    SceneObject* second = pool.Get();
    pool.Release(*first);
    calls.clear();
    pool.Release(*second);
    // The one free place is taken, so the object is destroyed. It is still reset first.
    EXPECT_EQ(calls, "reset destroy ");
    EXPECT_EQ(pool.Inactive(), 1);
}

TEST_F(ObjectPoolTest, NeverHandsOutTheDead)
{
    SceneObject* first = pool.Get();
    pool.Release(*first);
    // The object dies while it waits in the pool. Get() has to drop it and make another, so the
    // count stays at one.
    Engine::DestroyNow(first);
    Ref<SceneObject> next = pool.Get();
    EXPECT_TRUE(next);
    EXPECT_EQ(pool.Count(), 1);
    EXPECT_EQ(pool.Active(), 1);
}

TEST_F(ObjectPoolTest, CopiesATemplateBelowAParent)
{
    world.ExpectProblem("No/Such/Template");
    SceneObject& original = SceneObject::Create("Lamp");
    original.AddComponent<Lamp>();
    original.SetLocalScale({3, 3, 3});
    SceneObject& parent = SceneObject::Create("Parent");
    parent.SetPosition({5, 0, 0});
    parent.SetLocalScale({2, 2, 2});
    TemplateObjectPool<Lamp> lamps(
        &original, {.parent = &parent, .applyTemplateScale = true, .objectTaken = [&](Lamp&) { calls += "taken"; }});
    Lamp* lamp = lamps.Get();
    EXPECT_EQ(lamp->Object().Parent(), &parent);
    // Neither the parent's place at x = 5 nor its scale of 2 moves the copy or changes its local
    // scale; both match the template.
    EXPECT_EQ(lamp->Object().Position(), Vector3());
    EXPECT_EQ(lamp->Object().LocalScale(), Vector3(3, 3, 3));
    EXPECT_EQ(calls, "taken");

    EXPECT_FALSE(TemplateObjectPool<>("No/Such/Template").Get());
    EXPECT_TRUE(world.HasLogged("The resource under No/Such/Template can't be found!"));
    // The parent object carries no Lamp, so it cannot serve as a template: the pool logs that and
    // hands out nothing.
    EXPECT_FALSE(TemplateObjectPool<Lamp>(&parent).Get());
    EXPECT_TRUE(world.HasLogged("attached to template. Validate "));
}

TEST_F(ObjectPoolTest, PoolsComponentsOnOneHolder)
{
    ComponentObjectPool<Lamp> lamps("Tests.LampPool");
    lamps.Populate(2);
    EXPECT_EQ(lamps.HolderObject()->Name(), "Tests.LampPoolRoot");
    EXPECT_EQ(lamps.HolderObject()->GetComponents<Lamp>().size(), 2u);
    // The components share one object named after the pool, so taking one gives no object of its
    // own.
    EXPECT_EQ(&lamps.Get()->Object(), lamps.HolderObject());
}

TEST(ExtensionMethods, WorkOnLists)
{
    using namespace ExtensionMethods;
    std::vector<int> list{1, 2, 3, 4, 5, 6, 7, 8};
    const std::vector<int> sorted = list;
    Shuffle(list);
    EXPECT_NE(list, sorted);
    EXPECT_TRUE(std::ranges::is_permutation(list, sorted));
    EXPECT_TRUE(std::ranges::count(sorted, PickRandom(sorted)));
    EXPECT_EQ(PickRandom(std::vector<int>()), 0);
    // Replaces the random choice by the last index, which makes the results predictable: 8 is
    // picked, and a shuffle leaves the list as it is.
    const auto last = [](int count) { return count - 1; };
    EXPECT_EQ(PickRandom(sorted, last), 8);
    list = sorted;
    Shuffle(list, last);
    EXPECT_EQ(list, sorted);
    list = sorted;
    // Index 8 lies just beyond the eight elements, so nothing is swapped.
    Swap(list, 0, 8);
    EXPECT_EQ(list, sorted);
    // The first of each remainder is kept: 1, 2 and 3 leave 1, 2 and 0, and the later numbers
    // repeat these.
    EXPECT_EQ(DistinctBy(sorted, [](int number) { return number % 3; }), (std::vector{1, 2, 3}));
    EXPECT_EQ(Last(std::vector<int>()), 0);
}

TEST(ExtensionMethods, FindTheNearestComponentsBelow)
{
    TestWorld world;
    SceneObject& root = SceneObject::Create("Root");
    root.AddComponent<Lamp>();
    SceneObject& a = SceneObject::Create("A", &root);
    SceneObject& deep = SceneObject::Create("Deep", &SceneObject::Create("B", &root));
    Lamp& first = a.AddComponent<Lamp>();
    SceneObject::Create("Below", &a).AddComponent<Lamp>();
    Lamp& second = deep.AddComponent<Lamp>();
    // The search goes down each branch until it meets a Lamp. The root's own is not counted, the
    // one below A is hidden by A's, and B has none, so Deep is reached.
    EXPECT_EQ(ExtensionMethods::GetFirstComponents<Lamp>(root), (std::vector{&first, &second}));
}

TEST_F(ObjectPoolTest, NeedsNoFunctionsAndForgetsWhatEndedInUse)
{
    // Without a function to create objects, Get() gives null.
    EXPECT_FALSE(ObjectPool<SceneObject>({}, {}).Get());
    ObjectPool<SceneObject> bare([] { return &SceneObject::Create("Pooled"); }, {}, {}, 1);
    bare.Clear();
    for (int i = 0; i < 3; i++)
        Engine::DestroyNow(bare.Get());
    // Each Get() clears away objects that died in use. The last one has had no Get() after it and
    // is therefore still listed.
    EXPECT_EQ(bare.ObjectsInUse().size(), 1u);
}
