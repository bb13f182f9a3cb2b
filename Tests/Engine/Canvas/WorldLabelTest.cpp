/*
 * Checks place, size and direction of the text that a WorldLabel shows in the scene, by the bounds
 * of its renderer. The label's fields are plain values that take effect when a frame runs, so each
 * change is followed by one before the bounds are read again.
 */
#include "Engine/Canvas/WorldLabel.h"
#include "Engine/Names.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/FacesCamera.h"
#include "Engine/Render/Renderer.h"
#include "TestSupport/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(WorldLabel, StandsInTheWorldAndFacesTheCamera)
{
    TestWorld world;
    auto& eye = SceneObject::Create("Camera");
    eye.SetTag("MainCamera");
    eye.AddComponent<Camera>();
    auto& object = SceneObject::Create("Price");
    object.SetPosition({0, 2, 10});
    auto& label = object.AddComponent<WorldLabel>();
    object.AddComponent<FacesCamera>();
    label.fontSize = 50;
    label.text = "$ 500";
    world.RunFrames(1);
    // The test adds no renderer itself: the label's object has one by now.
    const auto& renderer = *object.GetComponent<MeshRenderer>();
    Bounds bounds = renderer.WorldBounds();
    EXPECT_NEAR(bounds.center.x, 0, 0.05f);
    EXPECT_NEAR(bounds.center.y, 2, 0.1f);
    EXPECT_NEAR(bounds.extents.y * 2, 0.45f, 0.1f);
    const float width = bounds.extents.x * 2;
    EXPECT_GT(width, 1);

    label.text = "$ 500,000";
    label.alignment = Alignment::LowerLeft;
    // The camera now looks along x, and the label turns with it, so its width has to be read from
    // z.
    eye.SetEulerAngles({0, 90, 0});
    world.RunFrames(1);
    bounds = renderer.WorldBounds();
    EXPECT_GT(bounds.extents.z * 2, 1.4f * width); // The camera's right is the world's back.
    // Aligned to the lower left, the text begins at the object's z of 10 and runs towards smaller
    // z, with its lower edge near the object's height of 2.
    EXPECT_NEAR(bounds.Maximum().z, 10, 0.05f);
    EXPECT_GE(bounds.Minimum().y, 1.95f);
}

TEST(WorldLabel, ShrinksIntoItsBoxWithItsWordsWhole)
{
    TestWorld world;
    auto& label = SceneObject::Create("Sign").AddComponent<WorldLabel>();
    label.fontSize = 50;
    label.text = "Geschwindigkeitsbegrenzung";
    world.RunFrames(1);
    const auto& renderer = *label.Object().GetComponent<MeshRenderer>();
    const Vector3 free = renderer.WorldBounds().extents;

    // Extents are half sizes, so free.x is half the word's width already. Dividing by unitSize
    // turns it from world units into the label's own.
    label.width = label.height = free.x / label.unitSize; // Half of what the word needs.
    world.RunFrames(1);
    const Vector3 fitted = renderer.WorldBounds().extents;
    // The word has no place to break, so the letters shrink until it fits, and the height shrinks
    // with them.
    EXPECT_NEAR(fitted.x / free.x, 0.5f, 0.05f);
    EXPECT_LT(fitted.y, free.y);
}
