/*
 * Checks what the builders of houses make: how much of a colour is seen, whether walls are closed,
 * whether copies stand alone and whether a terrace fills its line. Raise sets the form while the
 * clone is still inactive and then switches it on, because the building is made at that moment.
 * AreaIn measures drawn meshes, so forms that are cut up differently can be compared by their
 * surface.
 */
#include "Game/Town/Grounds/Building.h"
#include "Engine/Physics/Colliders/BoxCollider.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Render/Renderer.h"
#include "Game/Town/Grounds/Buildings/Terrace.h"
#include "GameWorld.h"

#include <gtest/gtest.h>

namespace {

// The place is passed on as a pointer to the parameter, which lives until the call ends. Without
// one the building stands at the origin, where several may overlap; that does not matter to a test
// that only measures meshes.
Building& Raise(const std::string& name, BuildingForm form, Vector3 place = {})
{
    SceneObject& object =
        Engine::Clone(*Resources::Load<SceneObject>("Town/Buildings/" + name), {.position = &place, .isActive = false});
    Building& building = *object.GetComponent<Building>();
    building.form = form;
    object.SetActive(true);
    return building;
}

// Square metres of wall, roof and so on in the colour, whichever way they are cut up.
float AreaIn(const Color& color, const Building& building)
{
    float area = 0;
    for (const MeshRenderer* renderer : building.Object().GetComponentsInChildren<MeshRenderer>()) {
        if (!renderer->IsEnabled())
            continue;
        const Mesh& mesh = *renderer->DrawnMesh();
        const auto& corners = mesh.parts.front();
        // Three indices make a triangle, and half the length of the cross product of two sides is
        // its area: sides of 2 and 3 at a right angle give 6 / 2 = 3. A triangle counts only if
        // all three corners have exactly this colour.
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            const Vector3 first = mesh.vertices[corners[i]];
            const Vector3 normal = Cross(mesh.vertices[corners[i + 1]] - first, mesh.vertices[corners[i + 2]] - first);
            const auto isIn = [&](std::size_t corner) { return mesh.colors[corners[i + corner]] == color; };
            area += isIn(0) && isIn(1) && isIn(2) ? normal.Length() / 2 : 0;
        }
    }
    return area;
}

} // namespace

TEST(Building, ShowsTheSameInEveryForm)
{
    GameWorld world;
    const Building& whole = Raise("Villa", BuildingForm::Whole);
    const float frames = AreaIn(whole.trimColor, whole);
    EXPECT_GT(frames, 20);
    const Building& steps = Raise("Villa", BuildingForm::Steps);
    EXPECT_EQ(steps.Object().ChildCount(), steps.stepCount);
    EXPECT_FALSE(steps.Object().GetComponentInChildren<Collider>());
    // Every cut through a frame adds its thin sides.
    for (const float area :
        {AreaIn(whole.trimColor, steps), AreaIn(whole.trimColor, Raise("Villa", BuildingForm::Parts))}) {
        // With frames of 30 square metres the other forms may show from 30 to just under 39.
        EXPECT_GE(area, frames);
        EXPECT_LT(area, frames * 1.3f);
    }
}

TEST(Building, ItsBlocksLeaveNoGapInAnyWall)
{
    GameWorld world;
    Vector3 place;
    for (const char* name : {"Shed", "Hut", "Townhouse", "Gatehouse"}) {
        // The houses stand 40 metres apart and the rays reach only 10, so a ray that slips through
        // a wall cannot hit the next house instead.
        const Building& building = Raise(name, BuildingForm::Parts, place += {40, 0, 0});
        const auto blocks = building.Object().GetComponentsInChildren<BoxCollider>();
        EXPECT_TRUE(blocks.size() > 100 && blocks.size() < 650) << name << " has " << blocks.size();
        for (const Vector3 outwards : {Vector3::Right(), -Vector3::Right(), Vector3::Forward(), -Vector3::Forward()}) {
            int hits = 0;
            for (int i = 0; i < 20; i++) {
                // The twenty starting points run along a slanting line from (0.2, 0.4, 0.2) to
                // about (1.2, 2.4, 1.2), so each wall is tried at different heights and widths.
                // Three of the twenty rays may go through a joint.
                const Vector3 inside = place + Vector3(1, 2, 1) * (0.2f + static_cast<float>(i) * 0.053f);
                hits += Physics::Raycast(inside, outwards, 10).has_value();
            }
            EXPECT_GE(hits, 17) << name; // The joints are a little open.
        }
    }
}

TEST(Building, ACopyIsNotBuiltAgainAndOutlivesItsOriginal)
{
    GameWorld world;
    SceneObject& original = Raise("Shed", BuildingForm::Parts).Object();
    const SceneObject& copy = Engine::Clone(original);
    // A copy that built itself a second time would have another number of children.
    EXPECT_EQ(copy.ChildCount(), original.ChildCount());
    Engine::DestroyNow(&original);
    // The copy must still have its mesh when the original and all that it owned are gone.
    EXPECT_TRUE(copy.GetComponentInChildren<MeshRenderer>()->DrawnMesh());
}

TEST(Terrace, FillsItsLineWallToWallWithUnlikeNeighbours)
{
    GameWorld world;
    SceneObject& object = SceneObject::Create("Street");
    object.SetActive(false);
    auto& terrace = object.AddComponent<Terrace>();
    // The line runs 50 metres along z from the object's own place, and everything is set before
    // the object is switched on.
    terrace.to = {0, 50};
    for (const char* name : {"Town/Buildings/Shop", "Town/Buildings/TallHouse"})
        terrace.houses.emplace_back(Resources::Load<SceneObject>(name));
    terrace.wallColors = {{1, 0, 0}, {0, 1, 0}};
    object.SetActive(true);

    float reached = 0;
    Color last;
    for (const Building* house : object.GetComponentsInChildren<Building>()) {
        const Bounds bounds = house->Object().GetComponentInChildren<BoxCollider>()->WorldBounds();
        // Each house has to begin where the one before it ended, within 5 centimetres, so gaps and
        // overlaps both show. This relies on the houses being listed in their order along the
        // street.
        EXPECT_NEAR(bounds.Minimum().z, reached, 0.05f);
        EXPECT_NEAR(bounds.Maximum().x, -0.2f, 0.25f);
        EXPECT_NE(house->wallColor, last);
        last = house->wallColor;
        reached = bounds.Maximum().z;
    }
    // Without any house reached would still be 0, so this also catches an empty street.
    EXPECT_NEAR(reached, 50, 0.05f);
}
