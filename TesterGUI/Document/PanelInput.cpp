#include "Engine/Base/Clock.h"
#include "Engine/Base/Maths.h"
#include "Engine/Base/Text.h"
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

    if (begins && !isPressed)
        BeginPress(now);
    else if (isPressed && now != pointer)
        MovePress(now);
    else if (isPressed)
        throwSpeed = 0;
    pointer = now;
    if (isPressed && !isHeld)
        EndPress(now);
    if (!isPressed && throwSpeed != 0) {
        Scroll(scrolled.Get(), throwSpeed * Engine::Clock::UnscaledFrameTime());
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
    if (typing && pressed != typing.Get())
        typing = nullptr;
}

void Panel::MovePress(Vector2 point)
{
    const Vector2 way = point - pressedAt;
    if (!isScrolling) {
        auto* slider = dynamic_cast<Slider*>(pressed.Get());
        if (slider && slider->isEnabled && (!scrolled || std::abs(way.x) >= std::abs(way.y)))
            return Follow(*slider, point);
        if (way.Length() < DragThreshold || !scrolled)
            return;
        isScrolling = true;
        pressed = nullptr;
    }
    const float points = pointer.y - point.y;
    Scroll(scrolled.Get(), points);
    throwSpeed = points / std::max(Engine::Clock::UnscaledFrameTime(), 0.001f);
}

void Panel::EndPress(Vector2 point)
{
    isPressed = false;
    const Target* target = TargetAt(point);
    if (!isScrolling && pressed && target && target->element == pressed)
        Activate(Target(*target));
}

void Panel::Activate(const Target& target)
{
    Element& element = *target.element;
    if (!element.isEnabled)
        return;
    if (auto* field = dynamic_cast<DropdownField*>(&element)) {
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
    } else if (auto* text = dynamic_cast<TextField*>(&element)) {
        typing = text;
        caret = text->Value().size();
    }
}

void Panel::Follow(Slider& slider, Vector2 point)
{
    const auto place = places.find(&slider);
    if (place == places.end())
        return;
    const Rect& area = place->second.area;
    const float margin = place->second.look.paddingX.value_or(0) + 9; // Half a knob.
    const float share = Engine::InverseLerp(area.x + margin, area.x + area.width - margin, point.x);
    slider.SetValue(Engine::Lerp(slider.LowValue(), slider.HighValue(), share));
}

void Panel::ReadKeys()
{
    TextField* field = typing.Get();
    if (!field)
        return;
    std::string text = field->Value();
    caret = std::min(caret, text.size());
    const auto before = [&text](std::size_t place) {
        while (place > 0 && (static_cast<unsigned char>(text[--place]) & 0xC0) == 0x80) { }
        return place;
    };
    const auto after = [&text](std::size_t place) {
        if (place < text.size())
            Engine::ReadUtf8(text, place);
        return place;
    };
    const bool hasControl = Input::IsHeld(Engine::Key::LeftControl) || Input::IsHeld(Engine::Key::RightControl);
    std::string typed = hasControl ? "" : Input::TypedText();
    if (hasControl && Input::WasPressed(Engine::Key::V))
        typed = Input::Clipboard();
    if (hasControl && Input::WasPressed(Engine::Key::C))
        Input::SetClipboard(text);
    std::erase_if(typed, [](char c) { return static_cast<unsigned char>(c) < ' '; });
    text.insert(caret, typed);
    caret += typed.size();
    if (Input::WasPressed(Engine::Key::Backspace)) {
        const std::size_t from = before(caret);
        text.erase(from, caret - from);
        caret = from;
    }
    if (Input::WasPressed(Engine::Key::Delete))
        text.erase(caret, after(caret) - caret);
    if (Input::WasPressed(Engine::Key::Left))
        caret = before(caret);
    if (Input::WasPressed(Engine::Key::Right))
        caret = after(caret);
    if (Input::WasPressed(Engine::Key::Home))
        caret = 0;
    if (Input::WasPressed(Engine::Key::End))
        caret = text.size();
    if (Input::WasPressed(Engine::Key::Return) || Input::WasPressed(Engine::Key::Escape))
        typing = nullptr;
    field->SetValue(std::move(text));
}

} // namespace Halvern::TesterGUI
