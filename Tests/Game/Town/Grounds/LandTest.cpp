/*
 * Tries the builders of fences, plants, hills and streets on small grounds made in the test
 * itself. Such a builder does its work when its object is switched on, so Unbuilt hands it out on
 * an inactive object, the test fills in its fields, and only then is it activated. Afterwards the
 * children it has made are measured.
 */
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Renderer.h"
#include "Game/Town/Grounds/Land/Landscape.h"
#include "Game/Town/Grounds/Land/Row.h"
#include "Game/Town/Grounds/Land/Scatter.h"
#include "Game/Town/Grounds/Streets/Streets.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

namespace {

// On an object that is still switched off.
template<class Builder>
Builder& Unbuilt()
{
    SceneObject& object = SceneObject::Create("Builder");
    object.SetActive(false);
    return object.AddComponent<Builder>();
}

// Returns the places of the bushes in the order they were made, so two results are equal only if
// the order agrees as well. The bushes stay in the world after the call.
std::vector<Vector3> Strew(int seed, Landscape* ground = nullptr)
{
    auto& scatter = Unbuilt<Scatter>();
    scatter.templates = {Resources::Load<SceneObject>("Town/Plants/Bush")};
    scatter.areas = {{-60, 12, 60, 48}};
    scatter.seed = seed;
    scatter.ground = ground;
    scatter.Object().SetActive(true);
    std::vector<Vector3> places;
    for (int i = 0; i < scatter.Object().ChildCount(); i++)
        places.push_back(scatter.Object().Child(i).Position());
    return places;
}

} // namespace

TEST(Row, AFenceReachesFromEndToEndWhateverItsLength)
{
    GameWorld world;
    auto& row = Unbuilt<Row>();
    row.templates = {Resources::Load<SceneObject>("Town/Country/Fence")};
    row.points = {{5, 0}, {5, 10}};
    // Ten metres cannot be divided into pieces of 3, so the fence has to fit its pieces to the
    // length to end at 10 without a gap or an overlap.
    row.spacing = 3;
    row.joins = true;
    row.Object().SetActive(true);
    float reached = 0;
    for (const BoxCollider* piece : row.Object().GetComponentsInChildren<BoxCollider>()) {
        EXPECT_NEAR(piece->WorldBounds().Minimum().z, reached, 0.02f);
        reached = piece->WorldBounds().Maximum().z;
    }
    EXPECT_NEAR(reached, 10, 0.02f);
}

TEST(Scatter, DependsOnItsSeedAloneAndStandsOnTheHillsAsTheyAreDrawn)
{
    GameWorld world;
    const std::vector<Vector3> first = Strew(1);
    // The shared random numbers are moved to another state between two calls with the same seed.
    // If Scatter drew from them, the places would differ.
    Random::SetSeed(77);
    EXPECT_EQ(Strew(1), first);
    EXPECT_NE(Strew(2), first);

    auto& hills = Unbuilt<Landscape>();
    // The flat part ends at z = 10 and the bushes begin at z = 12, so they stand where the ground
    // rises, by half a metre for each metre along the curve.
    hills.plains = {{-10, -10, 10, 10}};
    hills.rise = Curve::Linear(0, 0, 80, 40);
    hills.Object().SetActive(true);
    // The drawn triangles themselves become the colliders, so the rays below measure the ground as
    // it is seen.
    for (MeshRenderer* tile : hills.Object().GetComponentsInChildren<MeshRenderer>())
        tile->Object().AddComponent<Engine::MeshCollider>().SetSharedMesh(tile->DrawnMesh());
    const std::vector<Vector3> places = Strew(1, &hills);
    EXPECT_EQ(places.size(), 120u);
    for (const Vector3 place : places) {
        const auto hit = Physics::Raycast(place + Vector3(0, 50, 0), -Vector3::Up(), 100);
        ASSERT_TRUE(hit);
        EXPECT_NEAR(hit->point.y, place.y, 0.02f);
    }
}

TEST(Streets, AWrongNameIsToldAndADeadEndGetsNoLanes)
{
    GameWorld world;
    auto& streets = Unbuilt<Streets>();
    // "Harbour" is no node, and what remains is the chain Mill, Bend, Farm, which is open at both
    // ends.
    streets.nodes = {{"Mill", {0, 0}, {"Bend", "Harbour"}}, {"Bend", {50, 0}, {"Farm"}}, {"Farm", {80, 40}}};
    streets.Object().SetActive(true);
    // The middle between Bend at (50, 0) and Farm at (80, 40) is (65, 20), so this point lies just
    // beside the middle line of their street.
    EXPECT_TRUE(streets.IsRoad({65, 0, 21}));
    EXPECT_TRUE(world.HasLogged("no street can lead from \"Mill\" to \"Harbour\""));
    EXPECT_EQ(streets.Object().Find("Lanes")->ChildCount(), 0);
    EXPECT_GT(streets.Object().Find("Footpaths")->ChildCount(), 10);
}
