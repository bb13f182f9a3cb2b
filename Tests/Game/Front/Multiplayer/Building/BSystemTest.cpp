/*
 * Aims, turns, chooses and clicks in a building world and checks the ghost that shows where a
 * thing would go, the requests to place it and the menu. A test usually chooses a thing and aims,
 * then reads the ghost and the shared state of the building system. Pieces that the ghost has to
 * snap to are placed by the tests themselves, since a click only sends a request.
 */
#include "BuildingWorld.h"
#include "Engine/Physics/Colliders/Collider.h"
#include "Engine/Render/Renderer.h"
#include "Game/Base/TakesKeys.h"
#include "Game/Front/Multiplayer/Building/BSystemPreview.h"
#include "Game/Front/Multiplayer/Building/BSystemUI.h"

#include <gtest/gtest.h>

TEST(BSystem, SnapsFloorsAndWallsAndKnowsWhereTheyFit)
{
    struct Case {
        const char* what;
        const char* chosen;
        Vector3 aim;
        Vector3 fromThere;
        std::optional<Vector3> place; // None: it does not fit.
        // Without a value the heading is not checked.
        std::optional<float> heading = {};
    };
    const Vector3 above{0, 5, -3};
    // A floor is 3.84 wide and centred at 0.08, so its neighbour lies 3.84 away and a wall stands
    // on its edge at 1.92. The floor's top is at 0.16, which puts a bench at 0.16 + 0.45 = 0.61.
    // The offsets for out of reach and just in reach are about 17.3 and 16.8 long.
    const Case cases[] = {
        {"open ground", "Wooden Floor", {20, 0, 0}, above, Vector3(20, 0.08f, 0)},
        {"out of reach", "Wooden Floor", {20, 0, 0}, {0, 3, -17}, {}},
        {"just in reach", "Wooden Floor", {20, 0, 0}, {0, 3, -16.5f}, Vector3(20, 0.08f, 0)},
        {"beside a floor", "Wooden Floor", {-3, 0, 1}, above, Vector3(-3.84f, 0.08f, 0), 90},
        {"behind a wall", "Wooden Floor", {1, 0, 5}, {0, 5, 3}, Vector3(0, 0.08f, 3.84f), 180},
        {"where a floor lies", "Wooden Floor", {0, 0, 0}, above, {}},
        {"on top of a wall", "Wooden Floor", {0, 4.2f, 1}, above, Vector3(0, 4.24f, 0), 0},
        {"open ground", "Plain Wall", {20, 0, 0}, above, {}},
        {"the edge of a floor", "Plain Wall", {1, 1, -1.9f}, {0, 1, -6}, Vector3(0, 2.16f, -1.92f), 0},
        {"round a corner", "Plain Wall", {1.9f, 1, 0}, {6, 1, 0}, Vector3(1.92f, 2.16f, 0), 270},
        {"where a wall stands", "Plain Wall", {0, 1, 1.9f}, {0, 1, 6}, {}},
        {"on top of a wall", "Plain Wall", {0, 5, 1.9f}, {0, -2, 6}, Vector3(0, 6.16f, 1.92f), 180},
        {"on a floor", "Bench", {0, 0.16f, 0}, above, Vector3(0, 0.61f, 0)},
        {"in a wall", "Bench", {0, 0.16f, 1.8f}, above, {}},
    };
    BuildingWorld world;
    // These two stay the only pieces for the whole table, as aiming places nothing.
    world.Place("Wooden Floor", {0, 0.08f, 0});
    world.Place("Plain Wall", {0, 2.16f, 1.92f}, 180);
    for (const auto& [what, chosen, aim, fromThere, place, heading] : cases) {
        SCOPED_TRACE(Format("{0}: {1}", chosen, what));
        BuildingWorld::Choose(chosen);
        world.AimAt(aim, fromThere);
        // The ghost is hidden where the thing does not fit, but it remains a child, so it can be
        // looked up in either case.
        const SceneObject& ghost = BSystemPreview::Instance->Object().Child(0);
        EXPECT_EQ(BSystem::canPlace(), place.has_value());
        EXPECT_EQ(ghost.IsActive(), place.has_value());
        if (place)
            EXPECT_LT((ghost.Position() - *place).Length(), 0.01f);
        // Compares by the difference of angles, so 360 counts as 0.
        if (heading)
            EXPECT_NEAR(DeltaAngle(ghost.EulerAngles().y, *heading), 0, 0.1f);
    }
}

TEST(BSystem, TheGhostFollowsTheChoiceAndHasNoBody)
{
    BuildingWorld world;
    const BSystemPreview& preview = *BSystemPreview::Instance;
    for (const bool edits : {false, true}) {
        BSystem::editMode() = edits;
        BuildingWorld::Choose("Bench");
        world.AimAt({});
        // Still one in the second round: a new choice replaces the ghost and does not add another.
        ASSERT_EQ(preview.Object().ChildCount(), 1);
        EXPECT_FALSE(preview.Object().GetComponentInChildren<Collider>()->IsEnabled());
        EXPECT_EQ(preview.Object().GetComponentInChildren<MeshRenderer>()->materials,
            std::vector{edits ? preview._materialEdit : preview._material});
    }
    BSystemDebug::Choose(nullptr);
    EXPECT_EQ(preview.Object().ChildCount(), 0);
}

TEST(BSystem, RTurnsWhatIsChosen)
{
    BuildingWorld world;
    world.AimAt({});
    // The turn is carried from the floor to the bench, 90 and then 180, but a wall ends at 0 and
    // not at 270. With nothing chosen the key does nothing.
    for (const auto& [chosen, heading] :
        {std::pair("", 0.0f), {"Wooden Floor", 90}, {"Bench", 180}, {"Plain Wall", 0}}) {
        BuildingWorld::Choose(chosen);
        world.Press(Key::R);
        EXPECT_NEAR(DeltaAngle(BSystem::rotation().EulerAngles().y, heading), 0, 0.1f) << chosen;
    }
}

TEST(BSystem, AClickAsksForAPlacementOnlyWhereItFitsAndOutsideTheMenu)
{
    BuildingWorld world;
    int requests = 0;
    const Subscription counting = BSystem::OnPlaceRequestAction().Subscribe([&] { requests++; });
    world.AimAt({});
    BuildingWorld::Choose("Plain Wall");
    world.ClickAt({100, 400});
    EXPECT_EQ(requests, 0);
    BuildingWorld::Choose("Bench");
    world.ClickAt({100, 400});
    EXPECT_EQ(requests, 1);
    // The same click on the same spot now belongs to the open menu.
    world.Press(Key::X);
    world.ClickAt({100, 400});
    EXPECT_EQ(requests, 1);
    // The request alone builds nothing; that is left to whoever listens.
    EXPECT_FALSE(Scenes::FindFirst<PlaceableObject>());
}

TEST(BSystem, EPicksWhatIsAimedAtWhileNothingIsChosen)
{
    BuildingWorld world;
    PlaceableObject& bench = world.Place("Bench", {0, 0.45f, 0});
    world.AimAt({0, 0.5f, 0});
    // While a thing is chosen, E must not pick the bench, although it is aimed at.
    BuildingWorld::Choose("Bench");
    world.Press(Key::E);
    EXPECT_FALSE(BSystem::EditTarget());
    BSystemDebug::Choose(nullptr);
    world.Press(Key::E);
    EXPECT_EQ(BSystem::EditTarget(), &bench);
}

TEST(BSystem, XOpensAndClosesTheMenuWhichTakesTheKeys)
{
    BuildingWorld world;
    // Presses the key and tells whether the menu is open then, so the lines below read as one
    // sequence.
    const auto isOpenAfterX = [&world] {
        world.Press(Key::X);
        EXPECT_EQ(BSystemUI::Instance->Active(), BSystem::inMenu());
        return BSystem::inMenu();
    };
    EXPECT_TRUE(isOpenAfterX());
    EXPECT_FALSE(TakesKeys::Reach(KeyTaker::Play));
    EXPECT_FALSE(isOpenAfterX());
    EXPECT_TRUE(isOpenAfterX());
    // The second Escape finds the menu closed and must not open it.
    for (int i = 0; i < 2; i++) {
        world.Press(Key::Escape);
        EXPECT_FALSE(BSystemUI::Instance->Active());
    }
    EXPECT_TRUE(isOpenAfterX());

    BSystem::editMode() = true;
    EXPECT_FALSE(isOpenAfterX());
    // Pressed twice, since a menu that was open before would also be closed by a single press.
    EXPECT_FALSE(isOpenAfterX());

    BSystem::editMode() = false;
    // Another taker of the keys is in the scene now, so X no longer reaches the menu.
    SceneObject::Create("Sheet").AddComponent<TakesKeys>();
    EXPECT_FALSE(isOpenAfterX());
}

TEST(BSystem, ASecondOneIsAnErrorButASuccessorIsNot)
{
    BuildingWorld world;
    // Leaves the menu open on purpose: the next scene must not inherit that.
    world.Press(Key::X);
    Scenes::Load("BuildingPlot");
    world.RunFrames(2);
    EXPECT_FALSE(BSystem::inMenu());
    EXPECT_TRUE(world.TakeProblems().empty());

    world.Spawn("Multiplayer/Building/BuildingMode");
    EXPECT_EQ(world.TakeProblems().size(), 3u);
    // The surplus one must not answer the key as well, or the menu would close again at once.
    world.Press(Key::X);
    EXPECT_TRUE(BSystem::inMenu());
}
