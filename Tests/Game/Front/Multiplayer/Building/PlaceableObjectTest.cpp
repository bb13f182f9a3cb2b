/*
 * Checks what a placed building piece consists of and how it behaves in a session: its snap
 * triggers, its serialized state, refusals, and the ground it gives the player. The tests place
 * pieces through the host's connection and read the resulting object tree. ExpectTree holds the
 * shared expectations on layers, child order and trigger boxes.
 */
#include "BuildingWorld.h"
#include "Engine/Network/NetworkManager.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Game/Town/Shell/Character/ThirdPersonController.h"

#include <gtest/gtest.h>

namespace {

struct Snap {
    const char* name;
    Vector3 position;
    float heading;
};

// Child 0 is the piece itself and the triggers follow from child 1 in the order of the list, so a
// changed order fails as much as a lost trigger. An empty list demands a piece with one child and
// no triggers.
void ExpectTree(const SceneObject& placed, std::string_view layer, const std::vector<Snap>& snaps)
{
    EXPECT_EQ(Layers::Name(placed.Layer()), layer);
    // A mismatch returns from here, before Child() is asked for triggers that do not exist.
    ASSERT_EQ(placed.ChildCount(), 1 + static_cast<int>(snaps.size()));
    EXPECT_EQ(Layers::Name(placed.Child(0).GetComponentInChildren<Collider>()->Layer()), layer);
    int child = 1;
    for (const auto& [name, position, heading] : snaps) {
        SCOPED_TRACE(name);
        const SceneObject& trigger = placed.Child(child++);
        // The end of the name picks the expected layer and box: floor triggers lie flat, the
        // others stand 4 high and 0.2 thick.
        const bool isForFloor = trigger.Name().ends_with("FloorTrigger");
        const auto& box = *trigger.GetComponent<BoxCollider>();
        EXPECT_EQ(trigger.Name(), name);
        EXPECT_EQ(Layers::Name(trigger.Layer()), isForFloor ? "FloorTrigger" : "WallTrigger");
        EXPECT_LT((trigger.LocalPosition() - position).Length(), 0.001f);
        // The angles are compared around the circle, so 270 and -90 count as equal.
        EXPECT_NEAR(DeltaAngle(trigger.LocalEulerAngles().y, heading), 0, 0.1f);
        EXPECT_TRUE(box.IsTrigger());
        EXPECT_LT(
            (box.Size() - (isForFloor ? Vector3(4.04f, 0.16f, 4.04f) : Vector3(4.04f, 4, 0.2f))).Length(), 0.001f);
    }
}

} // namespace

TEST(PlaceableObject, OffersItsNeighboursWhereToSnap)
{
    BuildingWorld world;
    // The piece is moved and turned by 90 degrees, yet the expected values are not, because they
    // are local to it. Neighbouring floors snap at 3.84 from the middle, walls at half of that,
    // 1.92.
    ExpectTree(world.Place("Wooden Floor", {3, 1, 2}, 90).Object(), "PlaceableFloor",
        {{"BackwardFloorTrigger", {0, 0, -3.84f}, 0}, {"LeftFloorTrigger", {-3.84f, 0, 0}, 90},
            {"ForwardFloorTrigger", {0, 0, 3.84f}, 180}, {"RightFloorTrigger", {3.84f, 0, 0}, 270},
            {"BackwardWallTrigger", {0, 2.08f, -1.92f}, 0}, {"LeftWallTrigger", {-1.92f, 2.08f, 0}, 90},
            {"ForwardWallTrigger", {0, 2.08f, 1.92f}, 180}, {"RightWallTrigger", {1.92f, 2.08f, 0}, 270}});
    ExpectTree(world.Place("Plain Wall", {}).Object(), "Placeable",
        {{"BackwardFloorTrigger", {0, 2.08f, -1.92f}, 0}, {"ForwardFloorTrigger", {0, 2.08f, 1.92f}, 180},
            {"BackwardWallTrigger", {0, 4, 0}, 0}});
    ExpectTree(world.Place("Bench", {}).Object(), "Placeable", {});
}

TEST(PlaceableObject, JoinsTheSessionAndIsRebuiltFromItsState)
{
    BuildingWorld world;
    const PlaceableObject& placed = world.Place("Plain Wall", {1, 2, 3});
    world.RunFrames(2);
    EXPECT_TRUE(placed.IsServer() && placed.IsClient());
    EXPECT_EQ(placed.Object().Name(), "Plain Wall");
    EXPECT_EQ(placed.Object().Position(), Vector3(1, 2, 3));

    Engine::ByteWriter state, expected;
    placed.WriteState(state);
    // The builder's id and then the unique name are the whole state, in this order.
    expected.Write(BuildingWorld::BuilderId, std::string("Plain Wall"));
    EXPECT_EQ(state.Bytes(), expected.Bytes());

    // The copy does not go through Place, so it learns what it is from ReadState alone. The frame
    // after that lets it build its four children, the wall and its three triggers.
    auto& copy = *world.Spawn(placed.Identity()->templateId).GetComponent<PlaceableObject>();
    Engine::ByteReader reader(state.Bytes());
    copy.ReadState(reader);
    world.RunFrames(1);
    EXPECT_EQ(copy.placeableSO, placed.placeableSO);
    EXPECT_EQ(copy.Object().ChildCount(), 4);
}

TEST(PlaceableObject, AnUnknownNameOrAMissingServerBuildsNothing)
{
    BuildingWorld world;
    // The unknown name is tried while the host still runs, so the name alone is the reason for the
    // refusal. Bench, a known name, then fails for want of a server.
    EXPECT_FALSE(PlaceableObject::Place(world.builder, "Moat", {}, {}));
    EXPECT_TRUE(world.HasLogged("'Moat' cannot be placed"));
    Engine::NetworkManager::singleton->StopHost();
    EXPECT_FALSE(PlaceableObject::Place(world.builder, "Bench", {}, {}));
    EXPECT_TRUE(world.HasLogged("without a server"));
    EXPECT_FALSE(Scenes::FindFirst<PlaceableObject>());

    SceneObject& fromNewerPeer = world.Spawn("Multiplayer/Building/Placed");
    // Sets the name directly, past the check in Place. The object must survive a name that it
    // cannot resolve, log it and stay without children.
    fromNewerPeer.GetComponent<PlaceableObject>()->placeableSOUniqueName = "Moat";
    world.RunFrames(1);
    EXPECT_TRUE(world.HasLogged("The placed 'Moat'"));
    EXPECT_EQ(fromNewerPeer.ChildCount(), 0);
}

TEST(PlaceableObject, AFloorIsGroundToThePlayer)
{
    BuildingWorld world;
    world.Place("Wooden Floor", {0, 3, 0});
    world.Spawn("Samples/Stage", {0, 3.2f, 0});
    // The player starts at 3.2 and has to come to rest on the floor laid at 3, near 3.08, instead
    // of falling through.
    world.RunFrames(50);
    const SceneObject& body = Player::Instance->Object();
    EXPECT_NEAR(body.Position().y, 3.08f, 0.1f);
    EXPECT_TRUE(body.GetComponent<ThirdPersonController>()->Grounded);
}
