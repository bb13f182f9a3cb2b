/*
 * Turns mouse, touch, wheel and keys into presses, drags, scrolling and typing on the elements
 * that painting has recorded in targets and scrollables. ReadInput drives a press through
 * BeginPress, MovePress and EndPress, which share pressed, scrolled, isScrolling and barGrip. A
 * press that turns into scrolling activates nothing; one released on the element it began on ends
 * in Activate. Typing goes through editor, whose text ReadKeys matches with the value of the
 * field.
 */
#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Display/Display.h"
#include "Engine/Input/Input.h"
#include "TesterGUI/Document/Containers.h"
#include "TesterGUI/Document/Panel.h"

#include <algorithm>
#include <cmath>

namespace Halvern::TesterGUI {

using Engine::Input;
using Engine::Rect;
using Engine::Vector2;

namespace {

constexpr float DragThreshold = 8; // Points.
constexpr float WheelStep = 60;

bool Contains(const Rect& area, Vector2 point)
{
    return point.x >= area.x && point.y >= area.y && point.x < area.x + area.width && point.y < area.y + area.height;
}

} // namespace

void Panel::ReadInput()
{
    const float scale = PixelsPerPoint();
    // Pixels count from the lower left corner, points from the upper left: at a scale of 2 on a
    // screen 1080 high, pixel (200, 880) becomes point (100, 100).
    const auto toPoints = [&](Vector2 pixels) {
        return Vector2(pixels.x, static_cast<float>(Engine::Display::Screen().height) - pixels.y) / scale;
    };
    bool isHeld = Input::IsHeld(Engine::MouseButton::Left);
    bool begins = Input::WasPressed(Engine::MouseButton::Left);
    Vector2 now = toPoints(Input::MousePosition());
    if (!Input::Touches().empty()) {
        const Engine::Touch& touch = Input::Touches().front();
        begins = touch.phase == Engine::TouchPhase::Began;
        isHeld = touch.phase != Engine::TouchPhase::Ended && touch.phase != Engine::TouchPhase::Cancelled;
        now = toPoints(touch.position);
    }
    if (const float steps = Input::Wheel().y; steps != 0)
        Scroll(ScrollableAt(now), -steps * WheelStep);

    // A pointer that rests for one frame loses its throw, so only a release out of movement goes
    // on scrolling.
    if (begins && !isPressed)
        BeginPress(now);
    else if (isPressed && now != pointer)
        MovePress(now);
    else if (isPressed)
        throwSpeed = 0;
    // After MovePress, which needs the previous position, and before EndPress, since Activate
    // reads pointer as the point of release.
    pointer = now;
    if (isPressed && !isHeld)
        EndPress(now);
    if (!isPressed && throwSpeed != 0) {
        Scroll(scrolled.Get(), throwSpeed * Engine::Clock::UnscaledFrameTime());
        // Leaves 5 percent of the speed after each second at any frame rate: 1000 points a second
        // become 50.
        throwSpeed *= std::pow(0.05f, Engine::Clock::UnscaledFrameTime());
        if (std::abs(throwSpeed) < 10)
            throwSpeed = 0;
    }
    ReadKeys();
}

const Panel::Target* Panel::TargetAt(Vector2 point) const
{
    const auto found = std::find_if(
        targets.rbegin(), targets.rend(), [&](const Target& target) { return Contains(target.area, point); });
    return found == targets.rend() || !found->element ? nullptr : &*found;
}

Element* Panel::ScrollableAt(Vector2 point) const
{
    const auto found = std::find_if(
        scrollables.rbegin(), scrollables.rend(), [&](const Target& target) { return Contains(target.area, point); });
    return found == scrollables.rend() ? nullptr : found->element.Get();
}

void Panel::Scroll(Element* scrollable, float points)
{
    if (auto* area = dynamic_cast<ScrollArea*>(scrollable))
        area->offset += points;
    else if (auto* list = dynamic_cast<ListView*>(scrollable))
        list->offset += points;
}

void Panel::BeginPress(Vector2 point)
{
    isPressed = true;
    isScrolling = false;
    throwSpeed = 0;
    pressedAt = point;
    scrolled = ScrollableAt(point);
    const Target* target = TargetAt(point);
    pressed = target ? target->element.Get() : nullptr;
    // Only a press on the typed field itself lets typing go on. The caret is then set here, as
    // Activate skips a field already typed into.
    if (typing && pressed != typing.Get())
        typing = nullptr;
    if (typing)
        MoveCaretTo(point, Input::IsHeld(Engine::Key::LeftShift) || Input::IsHeld(Engine::Key::RightShift));
    const Rect bar = scrolled ? PlaceOf(*scrolled).bar : Rect();
    // The bar is 4 wide but can be taken 20 further left. Without a bar the height is 0 and
    // nothing is gripped.
    const bool isOnBar = Contains({bar.x - ScrollBarReach, bar.y, bar.width + ScrollBarReach, bar.height}, point);
    barGrip = isOnBar ? std::optional(point.y - bar.y) : std::nullopt;
}

void Panel::MovePress(Vector2 point)
{
    const Vector2 way = point - pressedAt;
    if (!isScrolling) {
        // With something to scroll, the larger direction decides: a way of (6, 4) moves a slider,
        // (4, 6) does not, and (5, 7), 8.6 long, begins to scroll.
        const bool isAcross = !scrolled || std::abs(way.x) >= std::abs(way.y);
        if (auto* slider = dynamic_cast<Slider*>(pressed.Get()); slider && slider->isEnabled && isAcross)
            return Follow(*slider, point);
        if (typing && isAcross)
            return MoveCaretTo(point, true);
        if (way.Length() < DragThreshold || !scrolled)
            return;
        isScrolling = true;
        pressed = nullptr;
    }
    if (barGrip)
        return MoveScrollBar(point.y - *barGrip);
    // pointer still holds the last frame's position. 12 points within 1/60 second give a throw of
    // 720 a second.
    const float points = pointer.y - point.y;
    Scroll(scrolled.Get(), points);
    throwSpeed = points / std::max(Engine::Clock::UnscaledFrameTime(), 0.001f);
}

void Panel::EndPress(Vector2 point)
{
    isPressed = false;
    const Target* target = TargetAt(point);
    // A copy, since the pointer leads into targets and would dangle if a click's handler changed
    // that list.
    if (!isScrolling && pressed && target && target->element == pressed)
        Activate(Target(*target));
}

void Panel::Activate(const Target& target)
{
    Element& element = *target.element;
    if (!element.isEnabled)
        return;
    if (auto* field = dynamic_cast<DropdownField*>(&element)) {
        // A press on the field opens or closes its list; a choice, or the space beside the list,
        // always closes it.
        const bool wasOpen = openField == field;
        openField = wasOpen ? nullptr : field;
        if (target.choice >= 0)
            field->SetValue(target.choice);
    } else if (auto* button = dynamic_cast<Button*>(&element)) {
        button->Click();
    } else if (auto* toggle = dynamic_cast<Toggle*>(&element)) {
        toggle->SetValue(!toggle->Value());
    } else if (auto* foldout = dynamic_cast<Foldout*>(&element)) {
        foldout->SetValue(!foldout->Value());
    } else if (auto* slider = dynamic_cast<Slider*>(&element)) {
        Follow(*slider, pointer);
    } else if (auto* text = dynamic_cast<TextField*>(&element); text && typing != text) {
        typing = text;
        typedShift = 0;
        editor.Replace(text->Value());
        MoveCaretTo(pointer, false);
    }
}

void Panel::Follow(Slider& slider, Vector2 point)
{
    const auto place = places.find(&slider);
    if (place == places.end())
        return;
    const Rect& area = place->second.area;
    // PaintSlider lets the knob's middle run between these ends. In a slider at x 100, 218 wide
    // and without padding, they are 109 and 309, so 209 gives the half.
    const float margin = place->second.look.paddingX.value_or(0) + 9; // Half a knob.
    const float share = Engine::InverseLerp(area.x + margin, area.x + area.width - margin, point.x);
    slider.SetValue(Engine::Lerp(slider.LowValue(), slider.HighValue(), share));
}

void Panel::MoveScrollBar(float top)
{
    if (!scrolled)
        return;
    const Place& place = PlaceOf(*scrolled);
    const float progress = Engine::InverseLerp(place.area.y, place.area.y + place.area.height - place.bar.height, top);
    // headHeight is the height of the whole content here. In an area 200 high, a bar of 50 moved
    // down by 75 has gone half its 150; with 800 of content the offset becomes 300.
    if (auto* area = dynamic_cast<ScrollArea*>(scrolled.Get()))
        area->offset = progress * (place.headHeight - place.area.height);
    else if (auto* list = dynamic_cast<ListView*>(scrolled.Get()))
        list->ScrollToItem(static_cast<std::size_t>(progress * static_cast<float>(list->Count())));
}

void Panel::ReadKeys()
{
    if (!typing)
        return;
    if (editor.Text() != typing->Value()) // Somebody else has changed it.
        editor.Replace(typing->Value());
    if (editor.ReadKeys(TypedPlaces()))
        typing->SetValue(editor.Text());
    if (Input::WasPressed(Engine::Key::Return) || Input::WasPressed(Engine::Key::Escape))
        typing = nullptr;
}

Engine::TextEditor::Places Panel::TypedPlaces()
{
    Place& place = PlaceOf(*typing);
    Rect line = BoxOf(*typing, place);
    line.x += FieldMargin - typedShift;
    // Holds a reference into places, so it is for use at once, not for keeping.
    return [this, &place, area = brush.ForText(line)](
               std::size_t byte) { return place.secondText.CaretAt(editor.Text(), ValueLookOf(place), area, byte); };
}

void Panel::MoveCaretTo(Vector2 point, bool selects)
{
    const Rect place = brush.ForText({point.x, point.y, 0, 0});
    editor.MoveCaretTo({place.x, place.y}, selects, TypedPlaces());
}

void Panel::FollowCaret(float width)
{
    constexpr float caretWidth = 2;
    const auto places = TypedPlaces();
    const float start = places(0).x;
    const float caret = places(editor.Caret()).x - start;
    const float outgrown = places(editor.Text().size()).x - start + caretWidth - width;
    // Takes back shift that a shortened text no longer needs. With 200 of room and the caret at
    // the end of a text of 300, the next line gives 102; a caret then moved to 50 brings it down
    // to 50.
    const float wanted = std::min(typedShift, std::max(outgrown, 0.0f));
    typedShift = std::min(std::max(wanted, caret + caretWidth - width), caret);
}

} // namespace Halvern::TesterGUI
