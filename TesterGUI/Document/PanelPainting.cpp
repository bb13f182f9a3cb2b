/*
 * Draws the element tree and, while doing so, records what the pointer can meet. Paint goes from
 * parent to child with color and opacity handed down, lets PaintKind draw the parts special to a
 * kind, then paints the children over them. Targets and scrollables are filled in painting order,
 * so the last entry that holds a point is the topmost. The brush's clip is shared by all of this
 * and also cuts the targets, so whoever narrows it must set it back. Rows of a list and children
 * of a toggle are arranged here too, just before they are painted.
 */
#include "Engine/Base/Maths.h"
#include "TesterGUI/Document/Containers.h"
#include "TesterGUI/Document/Panel.h"
#include "TesterGUI/Document/UIStyles.h"

#include <fmt/format.h>

#include <algorithm>

namespace Halvern::TesterGUI {

using Engine::Color;
using Engine::Rect;
using Engine::Vector2;

namespace {

// Without an overlap the size comes out negative, which IsEmpty takes as empty: spans 0 to 10 and
// 20 to 30 give x 20 and width -10.
Rect Common(const Rect& a, const Rect& b)
{
    const float x = std::max(a.x, b.x);
    const float y = std::max(a.y, b.y);
    return {x, y, std::min(a.x + a.width, b.x + b.width) - x, std::min(a.y + a.height, b.y + b.height) - y};
}

bool IsEmpty(const Rect& area)
{
    return area.width <= 0 || area.height <= 0;
}

Rect Shrunk(const Rect& area, float x, float y)
{
    return {area.x + x, area.y + y, std::max(area.width - x * 2, 0.0f), std::max(area.height - y * 2, 0.0f)};
}

} // namespace

void Panel::AddTarget(Element& element, const Rect& area, int choice)
{
    // Only the part within the clip can be pressed, so a button scrolled halfway out answers on
    // its visible half.
    const Rect seen = Common(area, brush.Clip());
    if (!IsEmpty(seen))
        targets.push_back({element, seen, choice});
}

void Panel::PaintText(Engine::TextBlock& block, const std::string& text, const Engine::TextLook& look,
    const Color& color, const Rect& area)
{
    if (text.empty() || color.a <= 0)
        return;
    Engine::Shape shape;
    block.Draw(text, look, color, brush.ForText(area), brush.PixelsPerPoint(), shape);
    brush.Add(shape);
}

void Panel::Paint(Element& element, Inherited inherited)
{
    // The reference holds while places are added for children, as an unordered_map does not move
    // its elements on insertion. Removing this place during painting would break that.
    Place& place = PlaceOf(element);
    const Rect clip = brush.Clip();
    const Rect seen = Common(place.area, clip);
    if (!element.isVisible || IsEmpty(seen))
        return;
    // Opacity multiplies on the way down: a disabled element at 0.5 within a parent at 0.8 ends at
    // 0.18. Color is replaced instead, the element's own going before its look's and that before
    // the parent's.
    inherited.opacity *= element.opacity * place.look.opacity.value_or(1) * (element.isEnabled ? 1 : 0.45f);
    inherited.color = element.color.value_or(place.look.color.value_or(inherited.color));
    const float radius = place.look.radius.value_or(0);
    Color background = element.background.value_or(place.look.background.value_or(Color{0, 0, 0, 0}));
    const bool isHeld = isPressed && pressed == &element && (place.kind == Kind::Button || place.kind == Kind::Toggle);
    if (isHeld)
        background = Engine::Lerp(background, UIStyles::normalColor, 0.25f);
    brush.Fill(place.area, inherited.Faded(background), radius);
    if (place.look.border)
        brush.Frame(place.area, inherited.Faded(*place.look.border), place.look.borderWidth.value_or(1), radius);

    PaintKind(element, place, inherited);
    const bool clips = place.kind == Kind::Scroll || place.kind == Kind::List;
    if (clips) {
        // seen already lies within the outer clip, so a nested area cannot paint beyond the one
        // around it. The outer area is also recorded before the inner one, so ScrollableAt finds
        // the inner first.
        brush.SetClip(seen);
        scrollables.push_back({element, seen});
    }
    if (auto* list = dynamic_cast<ListView*>(&element))
        PaintRows(*list, place, inherited);
    if (place.kind != Kind::Foldout || static_cast<Foldout&>(element).Value()) {
        for (const auto& child : element.Children())
            Paint(*child, inherited);
    }
    if (clips) {
        brush.SetClip(clip);
        PaintScrollBar(element, place, inherited);
    }
}

void Panel::PaintRows(ListView& list, const Place& place, const Inherited& inherited)
{
    const Rect room = Shrunk(place.area, place.look.paddingX.value_or(0), place.look.paddingY.value_or(0));
    ArrangeList(list, room);
    // The offset counts from the top of the row numbered first, not from the start of the list.
    // Rows below the room are neither arranged nor painted.
    float y = room.y - list.offset;
    for (std::size_t i = list.first; i < list.Count() && y < room.y + room.height; i++) {
        const float height = Arrange(list.Row(i), {room.x, y}, room.width);
        Paint(list.Row(i), inherited);
        y += height;
    }
}

void Panel::PaintScrollBar(const Element& element, Place& place, const Inherited& inherited)
{
    // The part that is seen, of the whole, and how far that has come.
    float share = place.area.height / std::max(place.headHeight, 1.0f);
    float progress = 0;
    if (const auto* scroll = dynamic_cast<const ScrollArea*>(&element)) {
        progress = scroll->offset / std::max(place.headHeight - place.area.height, 1.0f);
    } else if (const auto* list = dynamic_cast<const ListView*>(&element)) {
        const auto count = static_cast<float>(list->Count());
        // An estimate of 20 points for a row. With 100 rows in a height of 200, 10 are seen: the
        // bar gets the least length, 24, and at row 45 stands halfway, 88 down.
        const float seen = place.area.height / 20;
        share = seen / std::max(count, 1.0f);
        progress = static_cast<float>(list->first) / std::max(count - seen, 1.0f);
    }
    // Cleared first, because BeginPress grips whatever bar is left here.
    place.bar = {};
    if (share >= 1)
        return;
    const float length = std::max(place.area.height * share, 24.0f);
    place.bar = {place.area.x + place.area.width - ScrollBarWidth - 1,
        place.area.y + (place.area.height - length) * std::min(progress, 1.0f), ScrollBarWidth, length};
    brush.Fill(place.bar, inherited.Faded(place.look.accent.value_or(UIStyles::dimColor)), ScrollBarWidth / 2);
}

void Panel::PaintKind(Element& element, Place& place, const Inherited& inherited)
{
    const Ink ink{inherited.Faded(inherited.color), inherited.Faded(place.look.accent.value_or(UIStyles::normalColor)),
        TextLookOf(place), Shrunk(place.area, place.look.paddingX.value_or(0), place.look.paddingY.value_or(0))};
    switch (place.kind) {
    case Kind::Label:
    case Kind::Button:
        PaintText(place.text, element.text, ink.text, ink.color, ink.area);
        break;
    case Kind::Toggle:
        PaintToggle(static_cast<Toggle&>(element), place, ink);
        break;
    case Kind::Slider:
        PaintSlider(static_cast<Slider&>(element), place, ink);
        break;
    case Kind::TextField:
    case Kind::Dropdown:
        PaintField(element, place, ink);
        break;
    case Kind::Foldout:
        PaintFoldout(static_cast<Foldout&>(element), place, ink, inherited);
        return;
    default:
        return;
    }
    // Labels let the pointer through to what lies under them. A disabled element is a target all
    // the same, and Activate turns it down.
    if (place.kind != Kind::Label)
        AddTarget(element, place.area);
}

void Panel::PaintToggle(Toggle& toggle, Place& place, const Ink& ink)
{
    const Rect& area = ink.area;
    const Rect box{area.x, area.y + (area.height - BoxSize) / 2, BoxSize, BoxSize};
    if (toggle.Value()) {
        brush.Fill(box, ink.accent, 4);
        brush.Fill(Shrunk(box, 5, 5), Color{1, 1, 1, ink.accent.a}, 2);
    } else {
        brush.Frame(box, ink.color, 1.5f, 4);
    }
    float x = box.x + BoxSize + 8;
    for (const auto& child : toggle.Children()) {
        const float width = NaturalWidth(*child, 40);
        // The first call finds the height, the second centers with it: 20 high in an area of 30
        // goes 5 down. Paint draws these children later, along with those of other kinds.
        const float height = Arrange(*child, {x, box.y}, width);
        Arrange(*child, {x, area.y + (area.height - height) / 2}, width);
        x += width + 8;
    }
    PaintText(place.text, toggle.text, ink.text, ink.color, {x, area.y, area.x + area.width - x, area.height});
}

void Panel::PaintSlider(const Slider& slider, Place& place, const Ink& ink)
{
    const Rect& area = ink.area;
    const float caption = area.width * 0.7f;
    // At least 1.36 times the font size, so the value has room beside an empty caption: 15 gives
    // 20.4.
    const float height = std::max(TextHeight(slider, place, caption), place.look.fontSize.value_or(15) * 1.36f);
    PaintText(place.text, slider.text, ink.text, ink.color, {area.x, area.y, caption, height});
    Engine::TextLook readout = ink.text;
    readout.alignment = Engine::Alignment::MiddleRight;
    readout.wraps = false;
    PaintText(place.secondText, fmt::format("{}", slider.Value()), readout, ink.color,
        {area.x + caption, area.y, area.width - caption, height});
    const float middle = area.y + area.height - KnobSize / 2;
    const float share = Engine::InverseLerp(slider.LowValue(), slider.HighValue(), slider.Value());
    // The knob's left edge. Its middle stays half a knob inside either end, which Follow relies on
    // when it turns a point into a value.
    const float x = area.x + (area.width - KnobSize) * share;
    brush.Fill({area.x, middle - 2, area.width, 4}, ink.color.WithAlpha(ink.color.a * 0.3f), 2);
    brush.Fill({area.x, middle - 2, x - area.x + KnobSize / 2, 4}, ink.accent, 2);
    brush.Fill({x, middle - KnobSize / 2, KnobSize, KnobSize}, ink.accent, KnobSize / 2);
}

Rect Panel::BoxOf(const Element& field, Place& place)
{
    const Rect area = Shrunk(place.area, place.look.paddingX.value_or(0), place.look.paddingY.value_or(0));
    const float caption = TextHeight(field, place, area.width);
    // Leaves 3 points above the box and 2 below: an area 60 high with a caption of 20 gives a box
    // from 23 to 58. TypedPlaces builds on the same box, which keeps the caret on the text.
    return {area.x, area.y + caption + 3, area.width, area.height - caption - 5};
}

// Both the drawing and the caret's places use this look; if they differed, the caret would stand
// beside its letter. Without wrapping, FollowCaret can reckon with widths alone.
Engine::TextLook Panel::ValueLookOf(const Place& place)
{
    Engine::TextLook look = TextLookOf(place);
    look.alignment = Engine::Alignment::MiddleLeft;
    look.wraps = false;
    look.isRich = false;
    return look;
}

void Panel::PaintField(Element& element, Place& place, const Ink& ink)
{
    const Rect box = BoxOf(element, place);
    PaintText(place.text, element.text, ink.text, ink.color, {box.x, ink.area.y, box.width, box.y - 3 - ink.area.y});
    const bool isTypedInto = typing.Get() == &element;
    brush.Fill(box, Color{0, 0, 0, 0.35f * ink.accent.a}, 5);
    brush.Frame(box, isTypedInto ? ink.accent : ink.color.WithAlpha(ink.color.a * 0.4f), isTypedInto ? 2.0f : 1.0f, 5);
    if (place.kind == Kind::Dropdown) {
        const float x = box.x + box.width - 16;
        const float y = box.y + box.height / 2;
        brush.Triangle({x - 5, y - 3}, {x + 5, y - 3}, {x, y + 4}, ink.color);
    }
    Rect content = Shrunk(box, FieldMargin, 2);
    const Rect clip = brush.Clip();
    const Rect seen = Common(clip, content);
    if (IsEmpty(seen))
        return;
    brush.SetClip(seen);
    if (isTypedInto) {
        // Before the marks and the text, since both are placed with the typedShift that this sets.
        FollowCaret(content.width);
        const Color color = editor.HasSelection() ? ink.accent.WithAlpha(ink.accent.a * 0.5f) : ink.accent;
        for (const Rect& mark : editor.Marks(TypedPlaces()))
            brush.Fill(brush.ForText(mark), color);
        content.x -= typedShift;
    }
    PaintText(place.secondText,
        place.kind == Kind::Dropdown ? static_cast<DropdownField&>(element).SelectedText()
                                     : static_cast<TextField&>(element).Value(),
        ValueLookOf(place), ink.color, content);
    brush.SetClip(clip);
}

void Panel::PaintFoldout(Foldout& foldout, Place& place, const Ink& ink, const Inherited& inherited)
{
    const Rect head{place.area.x, ink.area.y, place.area.width, place.headHeight};
    const Vector2 middle{ink.area.x + 5, head.y + head.height / 2};
    if (foldout.Value())
        brush.Triangle(middle + Vector2(-5, -3), middle + Vector2(5, -3), middle + Vector2(0, 4), ink.accent);
    else
        brush.Triangle(middle + Vector2(-3, -5), middle + Vector2(4, 0), middle + Vector2(-3, 5), ink.accent);
    PaintText(place.text, foldout.text, ink.text, ink.color,
        {ink.area.x + ArrowWidth, head.y, ink.area.width - ArrowWidth, head.height});
    // Presses on the contents do not fold it, as the target is the head alone. The header is
    // painted after, so what it holds is met first.
    AddTarget(foldout, head);
    if (!foldout.Header().Children().empty())
        Paint(foldout.Header(), inherited);
}

void Panel::PaintChoices(DropdownField& field)
{
    const Place& place = PlaceOf(field);
    Look look;
    if (const auto found = settings->styles.find("choices"); found != settings->styles.end())
        look = found->second;
    const float row = look.height.value_or(34);
    const Rect screen = brush.Clip();
    // More choices than fit are squeezed: 40 at 34 would need 1360, so on a screen of 1080 each
    // gets 27. The limit also keeps the upper bound of the clamp from falling below 0.
    const float length = std::min(row * static_cast<float>(field.choices.size()), screen.height);
    Rect area{place.area.x, place.area.y + place.area.height, place.area.width, length};
    // Moves up what would leave the screen: under a field ending at 900, a list of 340 on a screen
    // of 1080 begins at 740.
    area.y = std::clamp(area.y, 0.0f, screen.height - length);
    // Added before the choices, which are therefore found first, but over the targets recorded
    // until now. Its choice of -1 changes no value.
    targets.push_back({field, screen}); // A press beside the list closes it.
    brush.Fill(area, look.background.value_or(Color{0, 0.15f, 0.07f, 1}), 4);
    brush.Frame(area, look.border.value_or(Color{0.5f, 0.5f, 0.5f, 1}), 1, 4);
    Engine::TextLook text = TextLookOf(place);
    text.alignment = Engine::Alignment::MiddleLeft;
    const float height = length / static_cast<float>(std::max<std::size_t>(field.choices.size(), 1));
    for (std::size_t i = 0; i < field.choices.size(); i++) {
        const Rect choice{area.x, area.y + height * static_cast<float>(i), area.width, height};
        if (static_cast<int>(i) == field.Value())
            brush.Fill(Shrunk(choice, 2, 2), look.accent.value_or(UIStyles::dimColor), 4);
        Engine::TextBlock block;
        PaintText(block, field.choices[i], text, look.color.value_or(UIStyles::normalColor), Shrunk(choice, 10, 0));
        AddTarget(field, choice, static_cast<int>(i));
    }
}

} // namespace Halvern::TesterGUI
