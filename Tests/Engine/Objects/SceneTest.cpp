/*
 * Loads, adds and unloads the sample scenes and checks which scenes remain, which objects go with
 * them and which notices are sent. The fixture writes "+name" for a loaded scene and "-name" for
 * an unloaded one into a single list, so their order can be compared. Gate and Probe start scene
 * changes from inside the calls of objects, even while a scene is being loaded or is ending.
 */
#include "Engine/Objects/Scene.h"
#include "Engine/Types/Types.h"
#include "Probe.h"
#include "TestSupport/TestWorld.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using Engine::LoadMode;
using Engine::Scenes;
using testing::ElementsAre;

namespace {

// Loads another scene inside its own wake.
struct Gate : Component {
    // Has to be filled from the scene file before OnWake runs.
    std::string leadsTo;
    void OnWake() override { Scenes::Load(leadsTo); }
};

void DescribeGate(Engine::Types& types)
{
    types.Add<Probe>("TestProbe").Base<Component>();
    types.Add<Gate>("TestGate").Base<Component>().Field("leadsTo", &Gate::leadsTo);
}

struct SceneChanges : testing::Test {
    TestWorld world;
    std::vector<std::string> notices;
    // Both subscriptions are declared after the list they write into and so are destroyed before
    // it; the world goes last.
    Subscription loaded =
        Scenes::Loaded().Subscribe([this](Engine::Scene& scene) { notices.push_back("+" + scene.Name()); });
    Subscription unloaded =
        Scenes::Unloaded().Subscribe([this](const std::string& name) { notices.push_back("-" + name); });

    SceneChanges()
    {
        DescribeGate(Engine::Types::Registry());
        // The list is static and would still hold the calls of earlier tests.
        Probe::calls.clear();
    }
    std::vector<std::string> Take() { return std::exchange(notices, {}); }
    static std::vector<std::string> Names()
    {
        std::vector<std::string> names;
        for (const Engine::Scene* scene : Scenes::All())
            names.push_back(scene->Name());
        return names;
    }
};

} // namespace

TEST_F(SceneChanges, ReplaceOrAddAndKeepWhatLasts)
{
    Scenes::Load("Samples/Meadow");
    SceneObject& traveller = SceneObject::Create("Traveller", Scenes::FindObject("Tree"));
    traveller.AddComponent<Probe>();
    // Takes the traveller out of the meadow into the lasting scene, although it was made below the
    // tree; it would otherwise end with the meadow.
    traveller.Persist();
    EXPECT_EQ(traveller.Scene(), &Scenes::Lasting());
    Ref<SceneObject> tree = Scenes::FindObject("Tree");

    Scenes::Load("Samples/Harbour", LoadMode::Added);
    EXPECT_THAT(Names(), ElementsAre("Samples/Meadow", "Samples/Harbour"));
    EXPECT_EQ(Scenes::AtIndex(1), Scenes::Find("Samples/Harbour"));
    EXPECT_EQ(Scenes::AtIndex(2), nullptr);
    SceneObject& boat = *Scenes::FindObject("Boat");
    // An object belongs to the scene of its parent, so the boat moves from the harbour to the
    // meadow.
    boat.SetParent(tree.Get());
    EXPECT_EQ(boat.Scene(), Scenes::AtIndex(0));
    // New objects without a parent go to the active scene, so the gull is made in the harbour and
    // leaves with it.
    Scenes::SetActive(*Scenes::AtIndex(1));
    EXPECT_EQ(SceneObject::Create("Gull").Scene(), Scenes::AtIndex(1));

    // Unloading waits for the next frame, so the gull can still be found right after the call. The
    // first scene then becomes the active one.
    Scenes::Unload("Samples/Harbour");
    EXPECT_TRUE(Scenes::FindObject("Gull"));
    world.RunFrames(1);
    EXPECT_FALSE(Scenes::FindObject("Gull"));
    EXPECT_EQ(&Scenes::Active(), Scenes::AtIndex(0));

    // Replacing does not wait for a frame: the tree is gone when the call returns.
    Scenes::Load("Samples/Harbour");
    EXPECT_FALSE(tree);
    EXPECT_TRUE(Scenes::FindObject("Traveller"));
    EXPECT_EQ(Probe::Count("Traveller.destroyed") + Probe::Count("Traveller.disabled"), 0);
    EXPECT_THAT(Take(),
        ElementsAre("+Samples/Meadow", "+Samples/Harbour", "-Samples/Harbour", "-Samples/Meadow", "+Samples/Harbour"));
}

TEST_F(SceneChanges, TakeSeveralFramesWhenAskedTo)
{
    world.ExpectProblem("Samples/Nowhere");
    Scenes::Load("Samples/Harbour");
    const auto load = Scenes::LoadOverFrames("Samples/Meadow");
    const auto failed = Scenes::LoadOverFrames("Samples/Nowhere");
    EXPECT_FALSE(load->IsDone());
    world.RunFrames(3);
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(load->Progress(), 1);
    EXPECT_FALSE(load->HasFailed());
    EXPECT_TRUE(failed->IsDone());
    EXPECT_TRUE(failed->HasFailed());
    EXPECT_THAT(Names(), ElementsAre("Samples/Meadow"));
}

TEST_F(SceneChanges, OneThatWasToBeAddedGoesWithThoseThatAreReplaced)
{
    Scenes::Load("Samples/Harbour");
    const auto added = Scenes::LoadOverFrames("Samples/Meadow", LoadMode::Added);
    // Replaces the scenes before the meadow has arrived, so the load that is still under way fails
    // instead of adding the meadow to the new harbour.
    Scenes::Load("Samples/Harbour");
    world.RunFrames(3);
    EXPECT_TRUE(added->HasFailed());
    EXPECT_THAT(Names(), ElementsAre("Samples/Harbour"));
}

TEST_F(SceneChanges, HappenInsideTheCallsOfTheirObjects)
{
    // The gate in the passage loads the meadow while the passage is still waking. The outer call
    // therefore has no scene to return, the object behind the gate does not wake, and no "+"
    // notice is sent for the passage.
    EXPECT_EQ(Scenes::Load("Samples/Passage"), nullptr);
    EXPECT_THAT(Names(), ElementsAre("Samples/Meadow"));
    EXPECT_EQ(Probe::Count("Behind the gate.wake"), 0);
    EXPECT_THAT(Take(), ElementsAre("-Samples/Passage", "+Samples/Meadow"));

    SceneObject& bomb = SceneObject::Create("Bomb");
    // Runs while the harbour replaces the scene of the bomb. Which scene wins is left open; only
    // one may remain, and the smoke made during the change may not outlive it.
    bomb.AddComponent<Probe>().inside["destroyed"] = [] {
        SceneObject::Create("Smoke");
        Scenes::Load("Samples/Meadow");
    };
    Scenes::Load("Samples/Harbour");
    world.RunFrames(2);
    EXPECT_EQ(Names().size(), 1u);
    EXPECT_FALSE(Scenes::FindObject("Smoke"));
}

TEST(SceneEnd, MayLoadTheNextSceneFromAnObjectThatEnds)
{
    Engine::Scene* loaded = nullptr;
    {
        TestWorld world("Samples/Harbour");
        const auto createHero = [&] {
            SceneObject& hero = SceneObject::Create("Hero");
            hero.AddComponent<Probe>().inside["destroyed"] = [&] { loaded = Scenes::Load("Samples/Meadow"); };
            return &hero;
        };
        Destroy(createHero());
        world.RunFrames(1);
        EXPECT_TRUE(loaded);
        EXPECT_EQ(Scenes::AtIndex(0), loaded);
        EXPECT_EQ(Scenes::AtIndex(1), nullptr);
        // This hero lives until the world ends. Its call to Load then overwrites the pointer with
        // null, which is what the last check looks for.
        createHero();
    }
    EXPECT_EQ(loaded, nullptr) << "Nothing begins while the world ends.";
}
