/*
 * Checks how rectangles get their place: the canvas scales to the screen, anchors and offsets
 * place a rectangle in its parent, and layout groups arrange their children. Sizes and offsets are
 * set in canvas units, while EXPECT_PLACE compares pixels on the screen, so the two differ as soon
 * as the canvas is scaled. Most tests change a value, call Refresh and compare with places that
 * can be worked out by hand.
 */
#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Layout/LayoutGroup.h"
#include "TestCanvas.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(Canvas, ScalesItsReferenceSizeToAnyScreen)
{
    struct Case {
        CanvasFit fit;
        float match;
        int width;
        int height;
        float scale;
    };
    TestCanvas test;
    // The reference size is 800 by 600, so a screen of 1600 by 600 offers the factors 2 and 1.
    // Expand takes the smaller and Shrink the larger. Match goes from the width at 0 to the height
    // at 1, and halfway between 4 and 1 it gives 2, the geometric mean, not 2.5.
    for (const auto& [fit, match, width, height, scale] :
        {Case{CanvasFit::Expand, 0, 1600, 600, 1}, {CanvasFit::Shrink, 0, 1600, 600, 2},
            {CanvasFit::Match, 0, 1600, 600, 2}, {CanvasFit::Match, 1, 1600, 600, 1},
            {CanvasFit::Match, 0.5f, 3200, 600, 2}, {CanvasFit::Expand, 0, 400, 300, 0.5f}}) {
        test.SetScreen(width, height);
        test.canvas.fit = fit;
        test.canvas.matchWidthOrHeight = match;
        test.canvas.Refresh();
        EXPECT_FLOAT_EQ(test.canvas.Scale(), scale);
        // Whatever the scale, the canvas covers the whole screen.
        EXPECT_PLACE(*test.canvas.Object().GetComponent<LayoutRect>(), 0, 0, width, height);
    }
}

TEST(LayoutRect, AnchorsHoldItInItsParent)
{
    TestCanvas test;
    auto& parent = test.Add<LayoutRect>({100, 100, 200, 100});
    auto& corner = test.Add<LayoutRect>({0, 0, 20, 10}, &parent.Object());
    corner.SetAnchors({1, 1});
    corner.SetPivot({1, 1});
    corner.SetAnchoredPosition({-5, -5});
    auto& margin = test.Add<LayoutRect>({}, &parent.Object());
    margin.Fill();
    margin.SetOffsets({10, 20}, {-30, -40});
    // The parent's upper right corner is 300, 200. The pivot lies 5 inside it at 295, 195, and the
    // size of 20 by 10 leads back to 275, 185.
    EXPECT_PLACE(corner, 275, 185, 20, 10);
    // The offsets are margins with the upper ones negative: 200 - 10 - 30 = 160 wide and 100 - 20
    // - 40 = 40 high.
    EXPECT_PLACE(margin, 110, 120, 160, 40);
    EXPECT_EQ(margin.OffsetMax(), (Vector2{-30, -40}));

    parent.SetSize({300, 200});
    test.canvas.Refresh();
    // The middle stays at 200, 150, so the parent now reaches from 50 to 350 and from 50 to 250.
    // Both children keep their distances to its edges.
    EXPECT_PLACE(parent, 50, 50, 300, 200); // Grows around its pivot.
    EXPECT_PLACE(corner, 325, 235, 20, 10);
    EXPECT_PLACE(margin, 60, 70, 260, 140);
}

TEST(LayoutRect, FollowsItsObjectAndKeepsThatPlace)
{
    TestCanvas test;
    auto& rect = test.Add<LayoutRect>({100, 100, 50, 50});
    rect.Object().SetPosition({200, 300, 0});
    EXPECT_EQ(rect.AnchoredPosition(), (Vector2{200, 300}));
    test.SetScreen(1600, 1200);
    test.world.RunFrames(1);
    EXPECT_EQ(rect.AnchoredPosition(), (Vector2{200, 300}));
    // The anchored position stays the same in canvas units, but the scale is now 2. The middle is
    // at 400, 600 and the size is 100, which gives 350, 550.
    EXPECT_PLACE(rect, 350, 550, 100, 100);

    const auto& copy = Clone(rect.Object(), {.parent = &test.canvas.Object()});
    EXPECT_PLACE(*copy.GetComponent<LayoutRect>(), 350, 550, 100, 100);
}

TEST(LayoutRect, TellsOfItsNewSizeBeforeItIsDrawn)
{
    TestCanvas test;
    auto& parent = test.Add<LayoutRect>({0, 0, 100, 100});
    auto& rect = test.Add<LayoutRect>({}, &parent.Object());
    rect.Fill();
    auto& follower = test.Add<LayoutRect>({0, 0, 10, 10});
    int calls = 0;
    const Subscription subscription = rect.Resized().Subscribe([&] {
        calls++;
        // Changes another rectangle from within the refresh. The new size has to arrive in that
        // same refresh, which is what the check after the second one shows.
        follower.SetSize(rect.Size());
    });
    test.canvas.Refresh();
    parent.SetSize({300, 200});
    test.canvas.Refresh();
    EXPECT_EQ(follower.Size(), (Vector2{300, 200}));
    test.canvas.Refresh();
    rect.SetAnchoredPosition({5, 5});
    test.canvas.Refresh();
    // The first layout and the parent's new size make two calls. A refresh without changes and a
    // mere move must not add any.
    EXPECT_EQ(calls, 2);
}

TEST(LayoutGroup, ArrangesItsChildren)
{
    struct Case {
        LayoutRules rules;
        Rect places[3];
    };
    LayoutRules column{.padding = {10, 0, 10, 10}, .spacing = {5, 5}};
    LayoutRules centered{
        .direction = LayoutDirection::Horizontal, .spacing = {10, 0}, .alignment = Alignment::MiddleCenter};
    LayoutRules shared{.direction = LayoutDirection::Horizontal, .sharesWidth = true, .sharesHeight = true};
    LayoutRules grid{.direction = LayoutDirection::Grid,
        .spacing = {20, 10},
        .alignment = Alignment::LowerRight,
        .cellSize = {100, 50}};
    // Column: 300 - 10 - 20 = 270, then 25 less each time. Centered: three widths and two gaps
    // make 200, leaving 50 on each side. Shared: 300 / 3 = 100. Grid: two cells and a gap take 220
    // and a third would not fit, so the rows start at 80, and the last row is filled from its left
    // cell.
    const Case cases[] = {
        {column, {{10, 270, 60, 20}, {10, 245, 60, 20}, {10, 220, 60, 20}}},
        {centered, {{50, 140, 60, 20}, {120, 140, 60, 20}, {190, 140, 60, 20}}},
        {shared, {{0, 0, 100, 300}, {100, 0, 100, 300}, {200, 0, 100, 300}}},
        {grid, {{80, 60, 100, 50}, {200, 60, 100, 50}, {80, 0, 100, 50}}},
    };
    for (const auto& [rules, places] : cases) {
        TestCanvas test;
        auto& group = test.Add<LayoutGroup>({0, 0, 300, 300});
        // Copies the rules alone into the group and leaves its other state as it is.
        static_cast<LayoutRules&>(group) = rules;
        std::vector<LayoutRect*> children;
        for (int i = 0; i < 3; i++)
            children.push_back(&test.Add<LayoutRect>({0, 0, 60, 20}, &group.Object()));
        auto& switchedOff = test.Add<LayoutRect>({0, 0, 60, 20}, &group.Object());
        // Stands first among the children but is inactive, so it must not take a place or a share
        // from the others.
        switchedOff.Object().SetSiblingIndex(0);
        switchedOff.Object().SetActive(false);
        test.canvas.Refresh();
        for (std::size_t i = 0; i < 3; i++)
            EXPECT_PLACE(*children[i], places[i].x, places[i].y, places[i].width, places[i].height);
    }
}

TEST(LayoutGroup, GrowsWithTheTextBelowIt)
{
    TestCanvas test;
    auto& group = test.Add<LayoutGroup>({0, 0, 200, 10});
    group.sharesWidth = true;
    group.padding = {0, 10, 0, 10};
    auto* rect = group.Object().GetComponent<LayoutRect>();
    rect->fitsHeight = true;
    auto& label = test.Add<Label>({0, 0, 10, 10}, &group.Object());
    label.Object().GetComponent<LayoutRect>()->fitsHeight = true;
    label.text = "One";
    // A single refresh has to carry the text's height to the label and from there to the group.
    test.canvas.Refresh();
    const float line = label.PreferredSize(200).y;
    // The lower and upper padding add 10 each to the line.
    EXPECT_NEAR(rect->Size().y, line + 20, 0.01f);
    label.text = "One\nand two";
    test.canvas.Refresh();
    EXPECT_NEAR(rect->Size().y, 2 * line + 20, 0.01f);
    // The width comes from the group, which shares its 200 with this one child, and the height
    // from the label's own text.
    EXPECT_EQ(label.Object().GetComponent<LayoutRect>()->Size(), (Vector2{200, 2 * line}));
}
