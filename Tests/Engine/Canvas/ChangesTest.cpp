/*
 * Tests changes that reach a canvas after it was first laid out or drawn: a new glyph atlas,
 * another parent, resize handlers, moved children, and fields set on a rectangle at rest. The
 * tests build objects through TestCanvas, run a frame, change something and run another, because
 * the new state is checked after that frame. Places are in pixels from the lower left corner of an
 * 800 by 600 screen, so expected numbers follow from that size.
 */
#include "Engine/Canvas/Controls/ScrollArea.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Layout/LayoutGroup.h"
#include "Engine/Canvas/Picture.h"
#include "Engine/Canvas/Pointer.h"
#include "Engine/Canvas/Text/GlyphAtlas.h"
#include "TestCanvas.h"
#include "TestSupport/TestFolders.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(CanvasChanges, ShortRectanglesMeanWhatTheySay)
{
    TestCanvas test;
    TestFolders folders;
    // Two numbers are a centered size: (800 - 200) / 2 = 300 and (600 - 100) / 2 = 250. An anchor
    // name adds an offset from that edge, so UpperRight ends at 790 and 580. Bottom reads its -40
    // as 800 - 40 = 760, since the width stretches. Fill takes margins, and 1 and 3 leave 796. The
    // unknown name reports the expected problem and leaves a centered 100 by 100.
    const std::pair<std::string, Rect> cases[] = {{"[200, 100]", {300, 250, 200, 100}},
        {R"(["UpperRight", -10, -20, 200, 100])", {590, 480, 200, 100}},
        {R"(["Bottom", 0, 5, -40, 90])", {20, 5, 760, 90}}, {R"("Fill")", {0, 0, 800, 600}},
        {R"(["Fill", 8])", {8, 8, 784, 584}}, {R"(["Fill", 1, 2, 3, 4])", {1, 2, 796, 594}},
        {R"(["Nowhere", 1, 2, 3, 4])", {350, 250, 100, 100}}};
    test.world.ExpectProblem("\"rect\" must be");
    int number = 0;
    for (const auto& [rect, expected] : cases) {
        const std::string name = std::to_string(number++);
        TestFolders::Write(folders.content / "Templates" / (name + ".json"),
            R"({"name": "A", "rect": )" + rect + R"(, "components": [{"type": "LayoutRect", "ignoresLayout": true}]})");
        const SceneObject& copy = Clone(*Resources::Load<SceneObject>(name), {.parent = &test.canvas.Object()});
        // The short rectangle and the listed LayoutRect must end in one component, not two.
        ASSERT_EQ(copy.Components().size(), 1u);
        EXPECT_PLACE(*copy.GetComponent<LayoutRect>(), expected.x, expected.y, expected.width, expected.height);
    }
}

TEST(CanvasChanges, PlainColorSurvivesANewAtlas)
{
    TestCanvas test;
    test.Add<Picture>({0, 0, 10, 10});
    test.world.RunFrames(1);
    GlyphAtlas& atlas = GlyphAtlas::Current();
    // The version is read once before the loop, and large glyphs are requested until the atlas has
    // to be renewed. The picture itself is untouched, yet its vertices must move to the new white
    // point in the next frame.
    for (std::uint32_t glyph = 1, before = atlas.Version(); atlas.Version() == before; glyph++)
        atlas.Find(*Font::Default(), glyph, 200);
    test.world.RunFrames(1);
    EXPECT_EQ(test.canvas.Drawing().vertices.at(0).uv.x, atlas.WhitePoint().x);
}

TEST(CanvasChanges, AnObjectKeepsItsPlaceAndIsSeenOnAnotherCanvas)
{
    TestCanvas test;
    auto& picture = test.Add<Picture>({500, 300, 40, 40});
    auto& other = SceneObject::Create("Other").AddComponent<Canvas>();
    other.referenceSize = {800, 600};
    auto& holder = test.Add<LayoutRect>({100, 100, 100, 100}, &other.Object());
    test.world.RunFrames(1);
    // A new parent keeps the place on the screen, so the picture still covers 500 to 540 and is
    // found at 520, 320, now by the other canvas.
    picture.Object().SetParent(&holder.Object());
    test.world.RunFrames(1);
    EXPECT_EQ(other.ObjectAt({520, 320}), &picture.Object());
    EXPECT_TRUE(test.canvas.Drawing().vertices.empty());

    // A clone at a given position is centered there: 300 - 20 = 280 and 200 - 20 = 180.
    SceneObject& there = Clone(picture.Object(), {300, 200, 0}, {}, &test.canvas.Object());
    SceneObject& asleep = Clone(picture.Object(), {.parent = &test.canvas.Object(), .isActive = false});
    // A position set while the object sleeps must survive its activation. It counts from the
    // middle of the canvas: 300 - 80 = 220, less half the height gives 200.
    asleep.SetLocalPosition({0, -80, 0});
    asleep.SetActive(true);
    // Without a position the clone keeps its anchored offset. The picture lies 400, 200 from the
    // holder's lower left corner, so the copy lies as far from the canvas's corner.
    SceneObject& anchored = Clone(picture.Object(), {.parent = &test.canvas.Object()});
    test.world.RunFrames(1);
    EXPECT_PLACE(*there.GetComponent<LayoutRect>(), 280, 180, 40, 40);
    EXPECT_PLACE(*asleep.GetComponent<LayoutRect>(), 380, 200, 40, 40);
    EXPECT_PLACE(*anchored.GetComponent<LayoutRect>(), 400, 200, 40, 40);
}

TEST(CanvasChanges, AHandlerOfANewSizeMayMakeCanvases)
{
    TestCanvas test;
    const Subscription making = test.Add<LayoutRect>({0, 0, 10, 10}).Resized().Subscribe([&] {
        // The canvases appear while a frame is working through the existing ones, so that walk has
        // to bear their number growing under it.
        for (int i = 0; i < 20; i++)
            test.Add<Picture>({0, 0, 10, 10}, &SceneObject::Create("More").AddComponent<Canvas>().Object());
    });
    SceneObject::Create("Second").AddComponent<Canvas>();
    test.world.RunFrames(2);
    EXPECT_TRUE(Pointer::ObjectAt({1, 1}));
}

TEST(CanvasChanges, AChildOfAGroupCanBeMovedUntilItsPlaceChanges)
{
    TestCanvas test;
    auto& group = test.Add<LayoutGroup>({0, 0, 100, 100});
    auto& row = test.Add<LayoutRect>({0, 0, 100, 20}, &group.Object());
    test.world.RunFrames(1);
    // Moving the row does not make the group arrange it again. It stays at 200 until the padding
    // changes, which puts it back at x 0 and y 100 - 10 - 20 = 70.
    row.Object().SetLocalPosition(row.Object().LocalPosition() + Vector3{200, 0, 0});
    test.world.RunFrames(1);
    EXPECT_PLACE(row, 200, 80, 100, 20);
    group.padding.w = 10;
    test.world.RunFrames(1);
    EXPECT_PLACE(row, 0, 70, 100, 20);
}

TEST(CanvasChanges, AScrollAreaKeepsAWishAndHoldsItsContentInView)
{
    TestCanvas test;
    auto& area = test.Add<ScrollArea>({0, 0, 200, 300});
    area.Object().SetActive(false);
    SceneObject& list = test.Add<LayoutGroup>({0, 0, 200, 300}, &area.Object()).Object();
    area.content = list.GetComponent<LayoutRect>();
    area.content->fitsHeight = true;
    for (int i = 0; i < 10; i++)
        test.Add<LayoutRect>({0, 0, 200, 100}, &list);
    // No frame has run, so the content has not yet grown to its ten rows of 100. The area has to
    // remember the position until there is something to scroll.
    area.SetPosition({0, 0.25f});
    area.Object().SetActive(true);
    test.world.RunFrames(1);
    EXPECT_NEAR(area.Position().y, 0.25f, 0.001f);

    for (int i = 2; i < 10; i++)
        list.Child(i).SetActive(false);
    test.world.RunFrames(1);
    // Two rows remain, 200 high in a view of 300. Content that is too short sits at the top: 300 -
    // 200 = 100.
    EXPECT_PLACE(*area.content, 0, 100, 200, 200);
}

TEST(CanvasChanges, ALabelFadesWithItsOutlineShadowAndColoredWords)
{
    TestCanvas test;
    auto& label = test.Add<Label>({0, 0, 300, 100});
    label.text = "<color=red>A";
    test.world.RunFrames(1);
    ASSERT_EQ(test.canvas.Drawing().vertices.size(), 4u);
    // Alpha is in the highest byte and red in the lowest, which is why the loop below shifts by
    // 24.
    EXPECT_EQ(test.canvas.Drawing().vertices[0].color, 0xFF0000FFu);
    label.outlineWidth = 2;
    label.shadowOffset = {2, -2};
    label.color.a = 0;
    test.world.RunFrames(1);
    for (const OverlayVertex& vertex : test.canvas.Drawing().vertices)
        EXPECT_EQ(vertex.color >> 24, 0u);
}

TEST(CanvasChanges, ARectangleAtRestCanStillBeToldToFitOrToFill)
{
    TestCanvas test;
    auto& label = test.Add<Label>({0, 0, 200, 300});
    label.text = "One";
    auto& empty = test.Add<Picture>({0, 0, 0, 0});
    // A few frames without changes bring both rectangles to rest, so what follows has to wake them
    // by itself.
    test.world.RunFrames(3);

    auto& rect = *label.Object().GetComponent<LayoutRect>();
    rect.fitsHeight = true;
    test.world.RunFrames(1);
    EXPECT_NEAR(rect.Size().y, label.PreferredSize(200).y, 0.01f);

    empty.Object().GetComponent<LayoutRect>()->Fill();
    test.world.RunFrames(1);
    // The label ends at x 200, so this point can be hit just by the picture that grew from nothing
    // to the whole canvas.
    EXPECT_EQ(test.canvas.ObjectAt({700, 500}), &empty.Object());
}
