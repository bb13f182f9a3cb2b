/*
 * Checks the geometry a canvas produces: vertex positions, texture coordinates, colors, clip
 * rectangles and batches. A test sets up pictures or labels, calls Refresh and reads the list from
 * Drawing, with no frame and no screen involved. Quads have four vertices, starting at the lower
 * left corner with the upper right one at index 2, and objects follow each other in the order they
 * were added. Where the exact triangles do not matter, the tests compare the covered area or the
 * outer bounds instead.
 */
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/Label.h"
#include "Engine/Canvas/Picture.h"
#include "TestCanvas.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using namespace Engine;

namespace {

// Adds up half the cross product of two sides for each triangle. The sign is dropped, so winding
// does not matter, but overlapping triangles count twice, which reveals pieces drawn over each
// other.
float AreaOf(const OverlayList& list)
{
    float area = 0;
    for (std::size_t i = 0; i < list.indices.size(); i += 3) {
        const Vector2 a = list.vertices[list.indices[i]].position;
        const Vector2 b = list.vertices[list.indices[i + 1]].position - a;
        const Vector2 c = list.vertices[list.indices[i + 2]].position - a;
        area += std::abs(b.x * c.y - b.y * c.x) / 2;
    }
    return area;
}

} // namespace

TEST(Canvas, DrawsPlainPicturesAndTextsAtOnce)
{
    TestCanvas test;
    test.Add<Picture>({100, 100, 50, 20});
    test.Add<Label>({100, 100, 300, 50}).text = "Two words";
    auto& turned = test.Add<Picture>({0, 0, 50, 20});
    turned.Object().SetLocalEulerAngles({0, 0, 90});
    test.canvas.Refresh();
    const OverlayList& drawing = test.canvas.Drawing();
    // Plain pictures and glyphs share one batch, even with the text between the two pictures.
    ASSERT_EQ(drawing.batches.size(), 1u);
    EXPECT_EQ(drawing.batches[0].indexCount, drawing.indices.size());
    // One quad for the first picture, eight for the letters without the space, one for the turned
    // picture. The last one therefore starts at vertex 4 * 9 = 36.
    EXPECT_EQ(drawing.vertices.size(), 4u * (1 + 8 + 1));
    EXPECT_EQ(drawing.vertices[0].position, (Vector2{100, 100}));
    EXPECT_EQ(drawing.vertices[2].position, (Vector2{150, 120}));
    // The middle is 25, 10 and the corner lies -25, -10 from it. A quarter turn makes that 10,
    // -25, which gives 35, -15.
    EXPECT_NEAR(drawing.vertices[36].position.x, 35, 0.01f); // Its lower left corner went to the lower right.
    EXPECT_NEAR(drawing.vertices[36].position.y, -15, 0.01f);
}

TEST(Canvas, GroupsFadeAndMasksClipWhatLiesBelow)
{
    TestCanvas test;
    auto& outer = test.Add<CanvasGroup>({0, 0, 100, 100});
    outer.opacity = 0.5f;
    auto& inner = test.Add<CanvasGroup>({0, 0, 100, 100}, &outer.Object());
    inner.Object().AddComponent<ClipMask>();
    auto& mask = test.Add<ClipMask>({50, 50, 100, 100}, &inner.Object());
    auto& picture = test.Add<Picture>({0, 0, 10, 10}, &mask.Object());
    picture.color = {1, 0, 0, 1};
    test.canvas.Refresh();
    // Half of 255 is 127.5 and is cut to 127, or 7F. The opacity comes from two levels up, through
    // the inner group.
    EXPECT_EQ(test.canvas.Drawing().vertices[0].color, 0x7F0000FFu);
    // The masks cover 0 to 100 and 50 to 150, and nested masks clip to what they share.
    EXPECT_EQ(test.canvas.Drawing().batches[0].clip, (Rect{50, 50, 50, 50}));
    inner.opacity = 0;
    test.canvas.Refresh();
    // A fully faded group leaves no vertices at all, rather than transparent ones.
    EXPECT_TRUE(test.canvas.Drawing().vertices.empty());
}

TEST(Picture, FillsPartOfItsRectangle)
{
    struct Case {
        PictureKind kind;
        float amount;
        bool backwards;
        float area;
        Vector2 firstCorner;
    };
    TestCanvas test;
    auto& picture = test.Add<Picture>({0, 0, 100, 200});
    // The whole rectangle is 100 * 200 = 20000. A quarter is 5000 in any direction, and filling
    // backwards starts at 100 - 25 = 75 or 200 - 50 = 150. A radial fill begins with the middle.
    // Its 0.625 is two and a half quadrants, and the half one must end in the rectangle's corner
    // to give 12500. The amount 7 is held at 1.
    for (const auto& [kind, amount, backwards, area, firstCorner] :
        {Case{PictureKind::FilledHorizontally, 0.25f, false, 5000, {0, 0}},
            {PictureKind::FilledHorizontally, 0.25f, true, 5000, {75, 0}},
            {PictureKind::FilledVertically, 0.25f, false, 5000, {0, 0}},
            {PictureKind::FilledVertically, 0.25f, true, 5000, {0, 150}},
            {PictureKind::FilledRadially, 0.25f, false, 5000, {50, 100}},
            {PictureKind::FilledRadially, 0.625f, true, 12500, {50, 100}},
            {PictureKind::FilledRadially, 7, false, 20000, {50, 100}}}) {
        picture.kind = kind;
        picture.fillAmount = amount;
        picture.fillsBackwards = backwards;
        test.canvas.Refresh();
        EXPECT_NEAR(AreaOf(test.canvas.Drawing()), area, 1);
        EXPECT_EQ(test.canvas.Drawing().vertices[0].position, firstCorner);
    }
    picture.fillAmount = 0;
    test.canvas.Refresh();
    EXPECT_TRUE(test.canvas.Drawing().vertices.empty());
}

TEST(Picture, SlicedBordersKeepTheirSize)
{
    TestCanvas test;
    Texture texture(32, 16, std::vector<std::uint8_t>(32 * 16 * 4, 255));
    auto& picture = test.Add<Picture>({0, 0, 100, 100});
    picture.texture = texture;
    picture.kind = PictureKind::Sliced;
    picture.borders = {8, 4, 8, 4};
    test.canvas.Refresh();
    const OverlayList& drawing = test.canvas.Drawing();
    // Nine pieces with four vertices each.
    ASSERT_EQ(drawing.vertices.size(), 36u);
    EXPECT_EQ(drawing.batches[0].texture, &texture);
    const OverlayVertex& corner = drawing.vertices[2]; // Of the lower left piece, towards the middle.
    EXPECT_EQ(corner.position, (Vector2{8, 4}));
    // The border is 8 of 32 texels wide and 4 of 16 high. The vertical coordinate runs downwards,
    // so a quarter from the bottom is 0.75.
    EXPECT_EQ(corner.uv, (Vector2{0.25f, 0.75f}));

    picture.Object().GetComponent<LayoutRect>()->SetSize({8, 100}); // Too narrow for both borders.
    test.canvas.Refresh();
    // Two borders of 8 do not fit in a width of 8 and have to shrink. If they overlapped instead,
    // the area would exceed 8 * 100.
    EXPECT_NEAR(AreaOf(drawing), 800, 0.1f);
    picture.kind = PictureKind::Whole;
    picture.preservesAspect = true;
    test.canvas.Refresh();
    // The texture is twice as wide as high, so a width of 8 allows a height of 4.
    EXPECT_NEAR(AreaOf(drawing), 32, 0.1f);
}

TEST(Label, PlacesItsTextInTheRectangle)
{
    TestCanvas test;
    auto& label = test.Add<Label>({100, 100, 200, 100});
    label.text = "Hello";
    // Redraws and returns the bounds of all vertices, so the width and height read below are the
    // right and top edges.
    const auto extent = [&] {
        test.canvas.Refresh();
        Rect found{1e6f, 1e6f, -1e6f, -1e6f}; // Right and top in place of the size.
        for (const OverlayVertex& vertex : test.canvas.Drawing().vertices) {
            found = {std::min(found.x, vertex.position.x), std::min(found.y, vertex.position.y),
                std::max(found.width, vertex.position.x), std::max(found.height, vertex.position.y)};
        }
        return found;
    };
    label.alignment = Alignment::UpperLeft;
    const Rect upper = extent();
    // The tolerances leave room for the space around a glyph and within its line.
    EXPECT_NEAR(upper.x, 100, 5);
    EXPECT_NEAR(upper.height, 200, 12);
    label.alignment = Alignment::LowerRight;
    const Rect lower = extent();
    EXPECT_NEAR(lower.width, 300, 5);
    EXPECT_NEAR(lower.y, 100, 12);

    label.text = "A rather long text that does not fit into such a rectangle without becoming smaller";
    // The text is aligned to the bottom, so too many lines push it out over the top edge at 200.
    EXPECT_GT(extent().height, 200);
    label.shrinksToFit = true;
    const Rect fitted = extent();
    EXPECT_LT(fitted.height, 200);
    EXPECT_LT(fitted.width, 303);
    // Shrinking has to be off again, or there would be no overflow left to hide.
    label.shrinksToFit = false;
    label.hidesOverflow = true;
    EXPECT_LT(extent().height, 200);
}
