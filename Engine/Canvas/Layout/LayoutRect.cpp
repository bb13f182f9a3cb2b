/*
 * Turns anchors, pivot, anchored position and size delta into the local position and size of an
 * object, and back. Setters change these values and call Place, which moves the object;
 * AnchoredPosition goes the other way and takes over a position that was set from outside. Whoever
 * changes anchors, pivot or size must therefore call AnchoredPosition first, or Place would undo
 * such a move. Layout comes in through Fit, which follows the content, and PutAt, which a layout
 * group calls. Sizes of stretched rectangles are worked out up through the parents on each call.
 */
#include "Engine/Canvas/Layout/LayoutRect.h"

#include "Engine/Base/Json.h"
#include "Engine/Canvas/CanvasRoom.h"
#include "Engine/Canvas/Graphic.h"
#include "Engine/Canvas/Layout/LayoutGroup.h"
#include "Engine/Objects/ObjectShorthand.h"
#include "Engine/Types/Types.h"

#include <algorithm>
#include <limits>

namespace Engine {

void DescribeLayoutRect(Types& types)
{
    ObjectShorthand shorthand;
    shorthand.key = "rect";
    shorthand.form = R"([width, height], [place, x, y, width, height], "Fill" or ["Fill", margins])";
    shorthand.read = &LayoutRect::ReadShort;
    types.Add<LayoutRect>("LayoutRect")
        .Base<Component>()
        .With(shorthand)
        .Field("anchorMin", &LayoutRect::anchorMin)
        .Field("anchorMax", &LayoutRect::anchorMax)
        .Field("pivot", &LayoutRect::pivot)
        .Field("anchoredPosition", &LayoutRect::anchoredPosition)
        .Field("sizeDelta", &LayoutRect::sizeDelta)
        .Field("fitsWidth", &LayoutRect::fitsWidth)
        .Field("fitsHeight", &LayoutRect::fitsHeight)
        .Field("ignoresLayout", &LayoutRect::ignoresLayout)
        .Field("placed", &LayoutRect::placed); // So that a copy knows whether it was given a position of its own.
}

namespace {

// Anchors under a name of the short form. The pivot is not stored, as ReadShort puts it midway
// between them.
struct Fastening {
    std::string_view name;
    Vector2 anchorMin;
    Vector2 anchorMax;
};

constexpr Fastening Stretched[] = {{"Top", {0, 1}, {1, 1}}, {"Bottom", {0, 0}, {1, 0}}, {"Left", {0, 0}, {0, 1}},
    {"Right", {1, 0}, {1, 1}}, {"Row", {0, 0.5f}, {1, 0.5f}}, {"Column", {0.5f, 0}, {0.5f, 1}}};

std::optional<Fastening> FindFastening(std::string_view name)
{
    // An Alignment gives both anchors the same point, so the rectangle does not stretch: UpperLeft
    // becomes (0, 1) twice.
    if (const EnumerationMember* member = TypeOf<Alignment>().MemberNamed(name)) {
        const Vector2 point = ShareOf(static_cast<Alignment>(member->value));
        return Fastening{name, point, point};
    }
    const auto* found = std::ranges::find(Stretched, name, &Fastening::name);
    return found == std::end(Stretched) ? std::nullopt : std::optional(*found);
}

} // namespace

// Collects the numbers and an optional leading word, then picks the form by their count. Returns
// false for any other form, and since set runs last, the rectangle is then unchanged.
bool LayoutRect::ReadShort(Component& component, const JsonValue& value)
{
    std::string_view place = value.IsText() ? std::string_view(value.text) : "";
    std::vector<float> numbers;
    for (const JsonValue& element : value.elements) {
        if (element.IsNumber())
            numbers.push_back(static_cast<float>(element.Number()));
        else if (element.IsText() && &element == &value.elements.front())
            place = element.text;
        else
            return false;
    }
    auto& rect = static_cast<LayoutRect&>(component);
    const auto set = [&rect](const Fastening& fastening, Vector2 position, Vector2 size) {
        rect.anchorMin = fastening.anchorMin;
        rect.anchorMax = fastening.anchorMax;
        rect.pivot = (fastening.anchorMin + fastening.anchorMax) / 2;
        rect.anchoredPosition = position;
        rect.sizeDelta = size;
        return true;
    };
    if (place.empty() && numbers.size() == 2)
        return set(*FindFastening("MiddleCenter"), {}, {numbers[0], numbers[1]});
    if (place == "Fill" && numbers.size() <= 1)
        numbers.assign(4, numbers.empty() ? 0 : float(numbers[0]));
    if (numbers.size() != 4)
        return false;
    const Vector2 first{numbers[0], numbers[1]};
    const Vector2 second{numbers[2], numbers[3]};
    // Margins of 10 left and 30 right give a size delta of -40 and a position of -10. In a parent
    // 400 wide that is a width of 360 around 190, so from 10 to 370.
    if (place == "Fill")
        return set({place, Vector2::Zero(), Vector2::One()}, (first - second) / 2, Vector2() - first - second);
    const auto fastening = FindFastening(place);
    return fastening && set(*fastening, first, second);
}

void LayoutRect::SetAnchors(Vector2 minimum, Vector2 maximum)
{
    if (anchorMin == minimum && anchorMax == maximum)
        return;
    // Called for its effect: a move from outside is taken over while the old anchors still hold.
    AnchoredPosition();
    anchorMin = minimum;
    anchorMax = maximum;
    Place();
}

void LayoutRect::SetPivot(Vector2 value)
{
    AnchoredPosition();
    pivot = value;
    Place();
}

Vector2 LayoutRect::AnchoredPosition() const
{
    const Vector3 local = Object().LocalPosition();
    const Vector2 now{local.x, local.y};
    // If the object was put at x 50 with an anchor point of 30 and has since been moved to 70, the
    // anchored position goes from 20 to 40.
    if (now != placed) {
        anchoredPosition = now - AnchorPoint();
        placed = now;
    }
    return anchoredPosition;
}

void LayoutRect::SetAnchoredPosition(Vector2 value)
{
    anchoredPosition = value;
    Place();
}

void LayoutRect::SetSizeDelta(Vector2 value)
{
    AnchoredPosition();
    sizeDelta = value;
    Place();
}

void LayoutRect::SetOffsets(Vector2 minimum, Vector2 maximum)
{
    if (OffsetMin() == minimum && OffsetMax() == maximum)
        return;
    sizeDelta = maximum - minimum;
    // From (10, 10) to (110, 60) the size delta is (100, 50), and with the pivot in the middle the
    // position is (60, 35).
    anchoredPosition = minimum + pivot * sizeDelta;
    Place();
}

void LayoutRect::Fill()
{
    SetAnchors(Vector2::Zero(), Vector2::One());
    SetOffsets({}, {});
}

Vector2 LayoutRect::Size() const
{
    // Ends the walk up the parents, since without a stretch their size does not matter.
    if (anchorMin == anchorMax)
        return sizeDelta;
    const LayoutRect* parent = ParentRect();
    return parent ? sizeDelta + (anchorMax - anchorMin) * parent->Size() : sizeDelta;
}

void LayoutRect::SetSize(Vector2 value)
{
    const Vector2 size = Size();
    // Only the difference goes into the size delta, as the share from the anchors stays. An equal
    // size must not reach Place, which would mark a change.
    if (size != value)
        SetSizeDelta(sizeDelta + value - size);
}

Rect LayoutRect::Rectangle() const
{
    const Vector2 size = Size();
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

Vector2 LayoutRect::ToLocalPoint(Vector2 screenPoint) const
{
    const Vector3 point = Object().ToLocal({screenPoint.x, screenPoint.y, Object().Position().z});
    return {point.x, point.y};
}

bool LayoutRect::Contains(Vector2 screenPoint, float margin) const
{
    const Vector3 scale = Object().Scale();
    const Rect area = Rectangle();
    // A scale of 0 has no inverse, so the point is not converted then.
    return scale.x != 0 && scale.y != 0
        && Rect{area.x - margin, area.y - margin, area.width + 2 * margin, area.height + 2 * margin}.Contains(
            ToLocalPoint(screenPoint));
}

Vector2 LayoutRect::PreferredSize(float width) const
{
    const CanvasNode node(Object());
    // The group goes before the graphic, so a background picture does not decide the size of an
    // object that arranges children.
    if (node.layout)
        return node.layout->PreferredSize(width);
    return node.graphic ? node.graphic->PreferredSize(width) : Size();
}

void LayoutRect::OnWake()
{
    // Takes over a position given before waking; Place alone would overwrite it.
    AnchoredPosition();
    Place();
}

void LayoutRect::Join(CanvasNode& node)
{
    node.rect = this;
}

bool LayoutRect::TakeChange()
{
    const std::array rules{fitsWidth, fitsHeight, ignoresLayout};
    const bool hasChanged = isChanged || seenPose != Object().PoseVersion() || seenRules != rules;
    seenRules = rules;
    isChanged = false;
    seenPose = Object().PoseVersion();
    return hasChanged;
}

LayoutRect* LayoutRect::ParentRect() const
{
    const SceneObject* parent = Object().Parent();
    return parent ? parent->GetComponent<LayoutRect>() : nullptr;
}

Vector2 LayoutRect::AnchorPoint() const
{
    const LayoutRect* parent = ParentRect();
    if (!parent)
        return {};
    const Rect area = parent->Rectangle();
    // Between anchors at 0 and 1, a pivot of 0.5 gives a share of 0.5, the middle of the stretch.
    const Vector2 share = anchorMin + (anchorMax - anchorMin) * pivot;
    return {area.x + area.width * share.x, area.y + area.height * share.y};
}

void LayoutRect::Place()
{
    // Set even if the position stays the same, because the size may have changed.
    isChanged = true;
    placed = AnchorPoint() + anchoredPosition;
    const Vector3 local = Object().LocalPosition();
    if (local.x != placed.x || local.y != placed.y)
        Object().SetLocalPosition({placed.x, placed.y, local.z});
}

void LayoutRect::Fit()
{
    Vector2 size = Size();
    // Infinite room asks for the width without wrapping; the height is then measured at the width
    // that results.
    if (fitsWidth)
        size.x = PreferredSize(std::numeric_limits<float>::infinity()).x;
    if (fitsHeight)
        size.y = PreferredSize(size.x).y;
    SetSize(size);
}

void LayoutRect::PutAt(const Rect& place)
{
    if (arrangedAt == place && arrangedIn == Object().Parent() && Size() == Vector2{place.width, place.height})
        return;
    arrangedAt = place;
    arrangedIn = Object().Parent();
    anchorMin = anchorMax = Vector2::Zero();
    sizeDelta = {place.width, place.height};
    // A place at (10, 20) of 100 by 50 with a middle pivot gives (60, 45) from the parent's lower
    // left corner.
    anchoredPosition = Vector2{place.x, place.y} + pivot * sizeDelta;
    Place();
}

} // namespace Engine
