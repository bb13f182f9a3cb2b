#include "TesterGUI/Document/Panel.h"

#include "Engine/Canvas/Text/GlyphAtlas.h"
#include "Engine/Display/Display.h"
#include "TesterGUI/Document/Containers.h"
#include "TesterGUI/Document/UIStyles.h"

#include <algorithm>
#include <array>
#include <utility>

namespace Halvern::TesterGUI {

using Engine::Rect;
using Engine::Vector2;

namespace {

constexpr float Endless = 1e6f;

} // namespace

Panel::Panel(std::unique_ptr<PanelSettings> settings)
    : settings(std::move(settings))
    , wantedDpi(this->settings->referenceDpi)
{
}

Panel::~Panel() = default;

float Panel::PixelsPerPoint() const
{
    // A desktop does not tell how large its pixels look, and neither does a simulated phone: such a screen counts as
    // three inches high, up to a density that suits a monitor.
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    const auto side = static_cast<float>(std::min(screen.width, screen.height));
    const float scale = std::max(screen.dotsPerInch, std::min(side / 3, 200.0f)) / settings->referenceDpi;
    // The header must stay on the screen, or nobody could make everything smaller again.
    constexpr float leastPoints = 240; // Of the shorter side.
    return std::min(scale, side / leastPoints);
}

Panel::Kind Panel::KindOf(const Element& element)
{
    if (dynamic_cast<const Label*>(&element))
        return Kind::Label;
    if (dynamic_cast<const Button*>(&element))
        return Kind::Button;
    if (dynamic_cast<const Toggle*>(&element))
        return Kind::Toggle;
    if (dynamic_cast<const Foldout*>(&element))
        return Kind::Foldout;
    if (dynamic_cast<const Slider*>(&element))
        return Kind::Slider;
    if (dynamic_cast<const TextField*>(&element))
        return Kind::TextField;
    if (dynamic_cast<const DropdownField*>(&element))
        return Kind::Dropdown;
    if (dynamic_cast<const ScrollArea*>(&element))
        return Kind::Scroll;
    return dynamic_cast<const ListView*>(&element) ? Kind::List : Kind::Container;
}

Panel::Place& Panel::PlaceOf(const Element& element)
{
    Place& place = places[&element];
    if (place.frame == frame)
        return place;
    if (place.element != &element) {
        place = {};
        place.element = &element;
        place.kind = KindOf(element);
        ReadLook(element, place);
    } else if (place.styleClasses != element.styleClasses || place.box != element.box) {
        ReadLook(element, place);
    }
    place.frame = frame;
    return place;
}

void Panel::ReadLook(const Element& element, Place& place) const
{
    static constexpr std::array names{"Container", "Label", "Button", "Toggle", "TextField", "Slider", "DropdownField",
        "Foldout", "ScrollArea", "ListView"};
    place.styleClasses = element.styleClasses;
    place.look = {};
    const auto apply = [&](std::string_view name) {
        if (const auto found = settings->styles.find(name); found != settings->styles.end())
            place.look.Apply(found->second);
    };
    apply(names[static_cast<std::size_t>(place.kind)]);
    for (const std::string& styleClass : element.styleClasses)
        apply(styleClass);
    const Element::Box& box = place.box = element.box;
    place.look.Apply({.border = box.border,
        .borderWidth = box.borderWidth,
        .radius = box.radius,
        .paddingX = box.paddingX,
        .paddingY = box.paddingY});
}

Engine::TextLook Panel::TextLookOf(const Place& place)
{
    const float ownSize = place.element->fontSize;
    Engine::TextLook look;
    look.fontSize = ownSize > 0 ? ownSize : place.look.fontSize.value_or(15);
    const bool isBold = place.look.isBold.value_or(false);
    const bool isItalic = place.look.isItalic.value_or(false);
    look.fontStyle = isBold ? (isItalic ? Engine::FontStyle::BoldItalic : Engine::FontStyle::Bold)
                            : (isItalic ? Engine::FontStyle::Italic : Engine::FontStyle::Normal);
    look.alignment =
        place.look.isCentered.value_or(false) ? Engine::Alignment::MiddleCenter : Engine::Alignment::MiddleLeft;
    return look;
}

float Panel::NaturalWidth(const Element& element, float room)
{
    Place& place = PlaceOf(element);
    if (place.look.width)
        return std::min(*place.look.width, room);
    float width = 0;
    const float gap = place.look.gap.value_or(0);
    for (const auto& child : element.Children()) {
        if (!child->isVisible)
            continue;
        const float childWidth = NaturalWidth(*child, room);
        if (element.isRow || place.look.isRow.value_or(false))
            width += childWidth + (width > 0 ? gap : 0);
        else
            width = std::max(width, childWidth);
    }
    switch (place.kind) {
    case Kind::Label:
    case Kind::Button:
    case Kind::Toggle:
        // The layout breaks a line that is as wide as its room to the last digit.
        width = std::max(width, place.text.SizeOf(element.text, TextLookOf(place), Endless).x + 0.5f);
        width += place.kind == Kind::Toggle ? BoxSize + 8 : 0;
        break;
    case Kind::Container:
        break;
    default:
        return room;
    }
    return std::min(width + (place.look.paddingX.value_or(0) + element.box.margin) * 2, room);
}

float Panel::Arrange(Element& element, Vector2 corner, float width, float roomHeight)
{
    Place& place = PlaceOf(element);
    const float margins = element.box.margin * 2;
    corner += Vector2(element.box.margin, element.box.margin);
    width -= margins;
    roomHeight = std::max(roomHeight - margins, 0.0f);
    const float paddingX = place.look.paddingX.value_or(0);
    const float paddingY = place.look.paddingY.value_or(0);
    const float gap = place.look.gap.value_or(0);
    const float inner = std::max(width - paddingX * 2, 1.0f);
    const float wantedHeight = element.height > 0 ? element.height : place.look.height.value_or(0);
    place.area = {corner.x, corner.y, width, std::max(wantedHeight, roomHeight)};

    const float definiteHeight = std::max(roomHeight, place.kind == Kind::Container ? wantedHeight : 0);
    Rect room{corner.x + paddingX, corner.y + paddingY, inner, std::max(definiteHeight - paddingY * 2, 0.0f)};
    if (auto* scroll = dynamic_cast<ScrollArea*>(&element); scroll && place.kind == Kind::Scroll) {
        room.width -= ScrollBarWidth + 3;
        ArrangeScroll(*scroll, room, gap);
        return place.area.height + margins;
    }
    if (place.kind == Kind::List)
        return place.area.height + margins; // Its rows come when it is painted.

    place.headHeight = ArrangeHead(element, place, inner);
    float height = place.headHeight;
    const bool isFolded = place.kind == Kind::Foldout && !static_cast<Foldout&>(element).Value();
    if (!element.Children().empty() && !isFolded && place.kind != Kind::Toggle) {
        const float before = height > 0 ? height + gap : 0;
        const Rect rest{room.x, room.y + before, room.width, std::max(room.height - before, 0.0f)};
        const bool isRow = element.isRow || place.look.isRow.value_or(false);
        const float held = isRow ? ArrangeRow(element, rest, gap) : ArrangeColumn(element, rest, gap);
        if (held > 0)
            height = before + held;
    }
    place.area.height = std::max({height + paddingY * 2, wantedHeight, roomHeight});
    return place.area.height + margins;
}

float Panel::TextHeight(const Element& element, Place& place, float width)
{
    return element.text.empty() ? 0 : place.text.SizeOf(element.text, TextLookOf(place), width).y;
}

float Panel::ArrangeHead(Element& element, Place& place, float width)
{
    const auto textHeight = [&](float room) { return TextHeight(element, place, room); };
    switch (place.kind) {
    case Kind::Label:
    case Kind::Button:
        return textHeight(width);
    case Kind::Toggle:
        return std::max(textHeight(width - BoxSize - 8), BoxSize);
    case Kind::Slider:
        return textHeight(width * 0.7f) + KnobSize + 6;
    case Kind::TextField:
    case Kind::Dropdown:
        return textHeight(width) + 36;
    case Kind::Foldout: {
        Element& header = static_cast<Foldout&>(element).Header();
        const float used = header.Children().empty() ? 0 : NaturalWidth(header, width / 2);
        const float height = std::max(textHeight(width - ArrowWidth - used) + 12, 30.0f);
        if (used > 0) {
            const Vector2 corner{place.area.x + place.area.width - used - 6, place.area.y + 4};
            Arrange(header, corner, used);
        }
        return height;
    }
    default:
        return 0;
    }
}

float Panel::ArrangeColumn(const Element& element, Rect room, float gap)
{
    const auto widthOf = [&](const Element& child) {
        return child.widthPercent > 0 ? room.width * std::min(child.widthPercent, 100.0f) / 100 : room.width;
    };
    const auto grows = [&](const Element& child) { return PlaceOf(child).look.grows.value_or(false); };
    float left = room.height;
    int growing = 0;
    if (room.height > 0) {
        for (const auto& child : element.Children()) {
            if (!child->isVisible)
                continue;
            left -= gap;
            if (grows(*child))
                growing++;
            else
                left -= Arrange(*child, {room.x, room.y}, widthOf(*child));
        }
    }
    float y = room.y;
    for (const auto& child : element.Children()) {
        if (!child->isVisible)
            continue;
        if (y > room.y)
            y += gap;
        const float given =
            growing > 0 && grows(*child) ? std::max((left + gap) / static_cast<float>(growing), 0.0f) : 0;
        y += Arrange(*child, {room.x, y}, widthOf(*child), given);
    }
    return y - room.y;
}

float Panel::ArrangeRow(const Element& element, Rect room, float gap)
{
    struct Item {
        Element* element;
        float width;
        bool grows;
    };
    std::vector<Item> line;
    float used = 0;
    float y = room.y;
    const auto count = std::ranges::count_if(element.Children(), [](const auto& child) { return child->isVisible; });
    const float shared = room.width - gap * static_cast<float>(std::max<std::ptrdiff_t>(count - 1, 0));
    const auto finishLine = [&] {
        if (line.empty())
            return;
        const auto growing = static_cast<float>(std::ranges::count_if(line, &Item::grows));
        const float spare = std::max(room.width - used, 0.0f);
        float height = room.height;
        for (Item& item : line) {
            item.width += item.grows ? spare / growing : 0;
            height = std::max(height, Arrange(*item.element, {room.x, y}, item.width, room.height));
        }
        float x = room.x;
        for (const Item& item : line) {
            const float own = PlaceOf(*item.element).area.height + item.element->box.margin * 2;
            Arrange(*item.element, {x, y + (height - own) / 2}, item.width, room.height);
            x += item.width + gap;
        }
        y += height;
        line.clear();
        used = 0;
    };
    for (const auto& child : element.Children()) {
        if (!child->isVisible)
            continue;
        const bool grows = PlaceOf(*child).look.grows.value_or(false) && child->widthPercent <= 0;
        const float width = child->widthPercent > 0 ? shared * std::min(child->widthPercent, 100.0f) / 100
            : grows                                 ? std::min(40.0f, room.width)
                                                    : NaturalWidth(*child, room.width);
        if (!line.empty() && used + gap + width > room.width + 0.5f) {
            finishLine();
            y += gap;
        }
        used += width + (line.empty() ? 0 : gap);
        line.push_back({child.get(), width, grows});
    }
    finishLine();
    return y - room.y;
}

void Panel::ArrangeScroll(ScrollArea& area, const Rect& room, float gap)
{
    float height = ArrangeColumn(area, {room.x, room.y - area.offset, room.width, 0}, gap);
    float offset = area.offset;
    if (const Element* sought = std::exchange(area.sought, nullptr).Get())
        offset += PlaceOf(*sought).area.y - room.y;
    offset = std::clamp(offset, 0.0f, std::max(height - room.height, 0.0f));
    if (offset != area.offset) {
        area.offset = offset;
        height = ArrangeColumn(area, {room.x, room.y - offset, room.width, 0}, gap);
    }
    PlaceOf(area).headHeight = height; // For the bar.
}

void Panel::ArrangeList(ListView& list, const Rect& room)
{
    const std::size_t count = list.Count();
    if (count == 0)
        return;
    const auto place = [&](std::size_t index, float y) { return Arrange(list.Row(index), {room.x, y}, room.width); };
    list.first = std::min(list.first, count - 1);
    while (list.offset < 0 && list.first > 0)
        list.offset += place(--list.first, 0);
    list.offset = std::max(list.offset, 0.0f);
    for (float height = place(list.first, 0); list.offset >= height && list.first + 1 < count;
        height = place(list.first, 0)) {
        list.offset -= height;
        list.first++;
    }
    // Where the list ends above the lower edge, everything moves down.
    float y = -list.offset;
    std::size_t index = list.first;
    for (; index < count && y < room.height; index++)
        y += place(index, 0);
    if (index == count && y < room.height) {
        list.offset -= room.height - y;
        while (list.offset < 0 && list.first > 0)
            list.offset += place(--list.first, 0);
        list.offset = std::max(list.offset, 0.0f);
    }
}

void Panel::Draw(Element& document)
{
    frame++;
    if (!isPressed)
        settings->referenceDpi = wantedDpi;
    const Engine::ScreenInfo& screen = Engine::Display::Screen();
    const float scale = PixelsPerPoint();
    const Vector2 size = Vector2(static_cast<float>(screen.width), static_cast<float>(screen.height)) / scale;
    const Rect safe{screen.safeArea.x / scale, size.y - (screen.safeArea.y + screen.safeArea.height) / scale,
        screen.safeArea.width / scale, screen.safeArea.height / scale};
    // A glyph atlas that is full starts anew, which spoils what was drawn before.
    for (int attempt = 0; attempt < 3; attempt++) {
        const std::uint32_t atlas = Engine::GlyphAtlas::Current().Version();
        targets.clear();
        scrollables.clear();
        brush.Begin(static_cast<float>(screen.height), scale);
        brush.SetClip({0, 0, size.x, size.y});
        Arrange(document, {safe.x, safe.y}, safe.width, safe.height);
        PlaceOf(document).area = {0, 0, size.x, size.y}; // Its background also lies beside a notch.
        Paint(document, {UIStyles::normalColor, 1});
        if (openField)
            PaintChoices(*openField);
        if (atlas == Engine::GlyphAtlas::Current().Version())
            break;
    }
    brush.Finish();
    if (frame % 256 == 0)
        std::erase_if(places, [this](const auto& entry) { return entry.second.frame < frame - 1; });
}

std::optional<Vector2> Panel::PointOn(const Element& element, int choice) const
{
    const auto found = std::ranges::find_if(
        targets, [&](const Target& target) { return target.element == &element && target.choice == choice; });
    if (found == targets.end())
        return std::nullopt;
    const float scale = brush.PixelsPerPoint();
    const Rect& area = found->area;
    return Vector2((area.x + area.width / 2) * scale,
        static_cast<float>(Engine::Display::Screen().height) - (area.y + area.height / 2) * scale);
}

} // namespace Halvern::TesterGUI
