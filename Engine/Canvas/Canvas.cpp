/*
 * Turns the tree of objects below a canvas into one list of vertices, indices and batches, and
 * finds the object under a pointer. Refresh composes anew only if HasChanged finds a reason: an
 * unknown tree, a newer glyph atlas, another screen or a changed part. Compose fits the canvas to
 * the screen and walks the tree with Visit, which lays out each rectangle, draws its graphic and
 * passes opacity, clipping and pointer blocking down. Draw fills the batches and also the targets
 * that ObjectAt searches.
 */
#include "Engine/Canvas/Canvas.h"

#include "Engine/Base/Maths.h"
#include "Engine/Canvas/CanvasGroup.h"
#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/ClipMask.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Layout/LayoutGroup.h"
#include "Engine/Canvas/Layout/LayoutRect.h"
#include "Engine/Canvas/Text/GlyphAtlas.h"
#include "Engine/Display/Display.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Engine {

void DescribeCanvasComponent(Types& types)
{
    types.AddEnumeration<CanvasFit>(
        "CanvasFit", {{"Match", CanvasFit::Match}, {"Expand", CanvasFit::Expand}, {"Shrink", CanvasFit::Shrink}});
    types.Add<Canvas>("Canvas")
        .Base<Component>()
        .Field("order", &Canvas::order)
        .Field("referenceSize", &Canvas::referenceSize)
        .Field("fit", &Canvas::fit)
        .Field("matchWidthOrHeight", &Canvas::matchWidthOrHeight)
        .Field("takesPointer", &Canvas::takesPointer);
}

namespace {

// Rectangles that don't meet give a size of 0, never a negative one: spans 0 to 10 and 15 to 20
// give a width of max(0, 10 - 15). Draw skips what has such a clip.
Rect Overlap(const Rect& a, const Rect& b)
{
    const float x = std::max(a.x, b.x);
    const float y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.x + a.width, b.x + b.width) - x),
        std::max(0.0f, std::min(a.y + a.height, b.y + b.height) - y)};
}

// Multiplies packed colors.
class ColorFactor {
public:
    ColorFactor(const Color& tint, float opacity)
        : isOne(tint == Color() && opacity == 1)
        , parts{ToPart(tint.r), ToPart(tint.g), ToPart(tint.b), ToPart(tint.a * opacity)}
    {
    }
    std::uint32_t Apply(std::uint32_t color) const
    {
        if (isOne)
            return color;
        std::uint32_t result = 0;
        // Each byte is scaled by itself. A part of 256 stands for 1, so 255 * 256 >> 8 is still
        // 255, while a half, 128, takes 200 to 100.
        for (std::uint32_t i = 0; i < 4; i++)
            result |= ((color >> i * 8 & 255) * parts[i] >> 8) << i * 8;
        return result;
    }

private:
    static std::uint32_t ToPart(float value) { return static_cast<std::uint32_t>(Clamp01(value) * 256 + 0.5f); }

    bool isOne;
    std::uint32_t parts[4];
};

// The upright rectangle around it, in pixels.
Rect OnScreen(const LayoutRect& rect)
{
    const Rect area = rect.Rectangle();
    // All four corners count, since a turned rectangle may reach furthest with any of them.
    Bounds bounds{rect.Object().ToWorld({area.x, area.y, 0}), {}};
    for (const Vector2 corner : {Vector2{area.width, 0}, Vector2{0, area.height}, Vector2{area.width, area.height}})
        bounds = bounds.Including(rect.Object().ToWorld({area.x + corner.x, area.y + corner.y, 0}));
    return {bounds.Minimum().x, bounds.Minimum().y, bounds.extents.x * 2, bounds.extents.y * 2};
}

} // namespace

void Canvas::OnEnabled()
{
    // FitScreen uses the LayoutRect without checking for it, so it must exist before that call.
    if (!Object().GetComponent<LayoutRect>())
        Object().AddComponent<LayoutRect>();
    knowsTree = false;
    CanvasRoom::Current().Add(*this);
    FitScreen();
}

void Canvas::OnDisabled()
{
    CanvasRoom::Current().Remove(*this);
}

// Sets the scale, then gives the rectangle the screen's size in units, so that size times scale is
// the screen again.
void Canvas::FitScreen()
{
    const ScreenInfo& screen = Display::Screen();
    screenSize = {static_cast<float>(screen.width), static_cast<float>(screen.height)};
    const float wide = screenSize.x / std::max(referenceSize.x, 1.0f);
    const float high = screenSize.y / std::max(referenceSize.y, 1.0f);
    // For a reference of 1920 x 1080 on a screen of 3840 x 1080, wide is 2 and high is 1. Match at
    // 0.5 gives the root of 2, about 1.41. Expand takes 1 and has 3840 x 1080 units, Shrink takes
    // 2 and has 1920 x 540.
    switch (fit) {
    case CanvasFit::Match:
        scale = std::pow(wide, 1 - matchWidthOrHeight) * std::pow(high, matchWidthOrHeight);
        break;
    case CanvasFit::Expand:
        scale = std::min(wide, high);
        break;
    case CanvasFit::Shrink:
        scale = std::max(wide, high);
        break;
    }

    SceneObject& object = Object();
    // Dividing by the parent's scale makes the scale in the world come out as computed, whatever
    // the canvas hangs below.
    const Vector3 above = object.Parent() ? object.Parent()->Scale() : Vector3::One();
    const Vector3 localScale{scale / above.x, scale / above.y, scale / above.z};
    const Vector3 center{screenSize.x / 2, screenSize.y / 2, 0};
    if (object.LocalScale() != localScale)
        object.SetLocalScale(localScale);
    if (object.Position() != center || object.Rotation() != Quaternion::Identity())
        object.SetPose(center, Quaternion::Identity());
    object.GetComponent<LayoutRect>()->SetSize(screenSize / scale);
}

bool Canvas::HasChanged()
{
    if (!knowsTree || drawnAtlas != GlyphAtlas::Current().Version())
        return true;
    const float before = scale;
    const Vector2 screenBefore = screenSize;
    FitScreen();
    // The search stops at the first changed part; Compose then takes the changes of all parts.
    return scale != before || screenSize != screenBefore
        || std::any_of(parts.begin(), parts.end(), [](CanvasPart* part) { return part->TakeChange(); });
}

void Canvas::Refresh()
{
    if (!HasChanged())
        return;
    // An atlas that is full starts anew, and what was drawn before that shows other glyphs now. Those who hear of a new
    // size may change things too.
    for (int attempt = 0; attempt < 4; attempt++) {
        Compose();
        // The list is emptied before anyone is told, because a listener may call Refresh again and
        // fill it anew. An earlier listener may also have destroyed a rectangle, hence the check.
        for (const Ref<LayoutRect>& rect : std::exchange(resized, {})) {
            if (rect)
                rect->resized.Raise();
        }
        // A listener may have switched the canvas off.
        if (!IsActiveAndEnabled() || !HasChanged())
            return;
    }
}

void Canvas::Compose()
{
    FitScreen();
    // Noted before drawing: if a graphic makes the atlas start anew during the walk, the versions
    // differ and HasChanged asks for another pass.
    drawnAtlas = GlyphAtlas::Current().Version();
    parts.clear();
    targets.clear();
    drawing.Clear();
    Visit(Object(), {});
    // Drops the changes that were there before the walk or came from laying out, or the next check
    // would find them and compose again.
    for (CanvasPart* part : parts)
        part->TakeChange();
    knowsTree = true;
}

// What is inherited comes as a copy, so a group or mask affects its own subtree but not its
// siblings. A parent is drawn before its children and thus lies under them.
void Canvas::Visit(SceneObject& object, Inherited inherited)
{
    const CanvasNode node(object);
    for (CanvasPart* part :
        std::initializer_list<CanvasPart*>{node.rect, node.graphic, node.group, node.mask, node.layout}) {
        if (part)
            parts.push_back(part);
    }
    if (node.group) {
        inherited.opacity *= node.group->opacity;
        inherited.blocksPointer &= node.group->blocksPointer;
    }
    if (node.rect) {
        LayoutRect& rect = *node.rect;
        rect.AnchoredPosition();
        rect.Place();
        // A rectangle placed by its parent's layout group keeps that place; others fit themselves.
        if (!inherited.isArranged || rect.ignoresLayout) {
            rect.arrangedAt.reset();
            rect.Fit();
        }
        if (const Vector2 size = rect.Size(); size != rect.seenSize) {
            rect.seenSize = size;
            // Only collected here, as listeners could change the tree in the middle of the walk.
            resized.emplace_back(rect);
        }
        if (node.graphic)
            Draw(*node.graphic, rect, inherited);
        // Comes after Draw, so a mask clips its children but not its own graphic.
        if (node.mask) {
            const Rect area = OnScreen(rect);
            inherited.clip = inherited.isClipped ? Overlap(inherited.clip, area) : area;
            inherited.isClipped = true;
        }
        if (node.layout)
            node.layout->Arrange();
    }
    // Replaced, not combined: only direct children of a layout group count as arranged.
    inherited.isArranged = node.layout;
    for (int i = 0; i < object.ChildCount(); i++) {
        if (object.Child(i).IsActive())
            Visit(object.Child(i), inherited);
    }
}

void Canvas::Draw(Graphic& graphic, const LayoutRect& rect, const Inherited& inherited)
{
    const Shape& shape = graphic.Update(rect.Rectangle(), scale);
    const Rect clip = inherited.clip;
    if (inherited.isClipped && (clip.width <= 0 || clip.height <= 0))
        return;
    // Stands before the test for opacity, so a graphic that is fully transparent or has no
    // vertices still takes the pointer.
    if (inherited.blocksPointer)
        targets.push_back({&graphic, &rect, clip, inherited.isClipped});
    if (shape.vertices.empty() || inherited.opacity <= 0)
        return;

    const Texture* texture = shape.texture ? shape.texture : &GlyphAtlas::Current().Picture();
    // Only the last batch can be continued, which keeps the order of drawing: textures A, B, A
    // make three batches.
    if (drawing.batches.empty() || drawing.batches.back().texture != texture || drawing.batches.back().clip != clip)
        drawing.batches.push_back({texture, clip, static_cast<std::uint32_t>(drawing.indices.size()), 0});

    const SceneObject& object = rect.Object();
    const Vector3 origin = object.Position();
    const Vector3 size = object.Scale();
    const Vector3 right = object.Right() * size.x;
    const Vector3 up = object.Up() * size.y;
    // Text stays sharp when its lines begin on a whole pixel.
    const bool isUpright = right.y == 0 && up.x == 0;
    const ColorFactor factor(graphic.tint, inherited.opacity);
    const Vector2 start{origin.x, shape.isText && isUpright ? std::round(origin.y) : origin.y};
    auto first = static_cast<std::uint32_t>(drawing.vertices.size());
    drawing.vertices.insert(drawing.vertices.end(), shape.vertices.begin(), shape.vertices.end());
    for (std::size_t i = first; i < drawing.vertices.size(); i++) {
        OverlayVertex& vertex = drawing.vertices[i];
        const Vector2 local = vertex.position;
        vertex.position = {start.x + right.x * local.x + up.x * local.y, start.y + right.y * local.x + up.y * local.y};
        vertex.color = factor.Apply(vertex.color);
    }
    // Vertices come in pieces of four, and each piece gets its own indices.
    for (; first < drawing.vertices.size(); first += 4)
        AddPieceIndices(drawing.indices, first);
    // Counted from the start of the batch, so it includes graphics that joined it earlier.
    drawing.batches.back().indexCount =
        static_cast<std::uint32_t>(drawing.indices.size()) - drawing.batches.back().firstIndex;
}

SceneObject* Canvas::ObjectAt(Vector2 screenPoint, bool isWithinReach)
{
    if (!takesPointer)
        return nullptr;
    // Targets hold plain pointers into the tree, so they are brought up to date before the search.
    // It runs backwards because what was drawn last lies on top.
    Refresh();
    const auto found = std::find_if(targets.rbegin(), targets.rend(), [=](const Target& target) {
        return target.graphic->blocksPointer && (!target.isClipped || target.clip.Contains(screenPoint))
            && target.rect->Contains(screenPoint, isWithinReach ? target.graphic->fingerReach : 0);
    });
    return found == targets.rend() ? nullptr : &found->rect->Object();
}

} // namespace Engine
