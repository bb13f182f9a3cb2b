/*
 * Paints a wall sheet and puts doors, windows and ornaments on it. Dress is the way in: it lays
 * the ground coat, then timbers and trim, and then the openings that suit the front and the side.
 * Everything becomes a patch with a height above the wall, mostly a multiple of Layer, and the
 * greater height covers the lesser. Walls are centred on x = 0 with their foot at y = 0, and the
 * bays from BayCount and BayMiddle keep windows, door and timbers in line.
 */
#include "Game/Town/Grounds/Buildings/Facade.h"

#include "Game/Town/Grounds/Pieces.h"

using Pieces::Shaded;
using Relief = Sheet::Relief;

namespace Facade {
namespace {

constexpr Color Plinth{0.6f, 0.57f, 0.53f};
constexpr Color Timber{0.4f, 0.28f, 0.2f};
constexpr Color GlassLow{0.19f, 0.29f, 0.37f};
constexpr Color GlassHigh{0.47f, 0.64f, 0.74f};
constexpr Color Foliage{0.36f, 0.55f, 0.27f};
constexpr Color Blossoms[] = {{0.88f, 0.27f, 0.27f}, {0.96f, 0.62f, 0.7f}, {0.97f, 0.8f, 0.3f}};
constexpr float PlinthHeight = 0.5f;
// Shared by AddWindow and AddShutters, so that shutters begin where the frame ends.
constexpr float FrameWidth = 0.1f;
// Metres between what is painted over each other; less would flicker from afar.
constexpr float Layer = 0.02f;

Rect Grown(const Rect& area, float by)
{
    return {area.x - by, area.y - by, area.width + 2 * by, area.height + 2 * by};
}

Rect Centred(float middle, float bottom, float width, float height)
{
    return {middle - width / 2, bottom, width, height};
}

void AddRectangle(Sheet& wall, const Rect& area, const Color& color, float height, Relief relief = Relief::Flat)
{
    wall.Add(Sheet::Rectangle(area), color, height, relief);
}

void AddGlass(Sheet& wall, Sheet::Outline outline, float height)
{
    // Goes straight to the patches, because glass has two colours and is not limited to a
    // rectangle.
    wall.patches.push_back({std::move(outline), GlassLow, GlassHigh, height});
}

int BayCount(float length, const BuildingPlan& plan)
{
    // Rounded down, so that bays are not narrower than the spacing unless there is just one: 8
    // metres at 2.5 give 3 bays. The lower limit of 1.5 also keeps a spacing of zero from
    // dividing.
    return std::max(static_cast<int>(length / std::max(plan.windowSpacing, 1.5f)), 1);
}

float BayMiddle(int bay, int count, float length)
{
    // Measured from the middle of the wall. Three bays on 8 metres have their middles at about
    // -2.67, 0 and 2.67.
    return ((static_cast<float>(bay) + 0.5f) / static_cast<float>(count) - 0.5f) * length;
}

void PaintPlaster(Sheet& wall, const BuildingPlan& plan)
{
    const Rect all = wall.Extent();
    const Color color = plan.wallColor;
    // The wall gets four bands: plinth, a shaded foot up to here, plain colour, and a shaded last
    // metre. A height of 5.8 puts the bounds at 2.2 and 4.8. Below 2 metres the max keeps the
    // eaves from falling under this bound, and the plain band has no height.
    const float bright = std::min(2.2f, all.height / 2);
    const float eaves = std::max(all.height - 1, bright);
    wall.Fill({all.x, 0, all.width, PlinthHeight}, Shaded(Plinth, 0.75f), Plinth);
    wall.Fill({all.x, PlinthHeight, all.width, bright - PlinthHeight}, Shaded(color, 0.86f), color);
    wall.Fill({all.x, bright, all.width, eaves - bright}, color, color);
    wall.Fill({all.x, eaves, all.width, all.height - eaves}, color, Shaded(color, 0.8f));
}

void PaintPlanks(Sheet& wall, const BuildingPlan& plan)
{
    constexpr float Shades[] = {1, 0.93f, 1.03f, 0.9f, 0.98f, 0.94f, 1.05f};
    const Rect all = wall.Extent();
    // Rounds to whole planks and then fits their width to the wall: 8 metres give 18 planks of
    // about 0.44. The seven shades repeat along the wall.
    const int count = std::max(RoundToInt(all.width / 0.45f), 1);
    const float width = all.width / static_cast<float>(count);
    wall.Fill({all.x, 0, all.width, PlinthHeight}, Shaded(Plinth, 0.75f), Plinth);
    for (int i = 0; i < count; i++) {
        const Color color = Shaded(plan.wallColor, Shades[i % std::ssize(Shades)]);
        wall.Fill(
            {all.x + static_cast<float>(i) * width, PlinthHeight, width, all.height}, Shaded(color, 0.85f), color);
    }
}

void AddTimbers(Sheet& wall, const BuildingPlan& plan)
{
    constexpr float Width = 0.18f;
    const Rect all = wall.Extent();
    const int bays = BayCount(all.width, plan);
    // With several storeys the ground floor stays free of posts; a single storey has them from the
    // plinth up.
    const float first = plan.storeys > 1 ? plan.storeyHeight : PlinthHeight;
    for (int post = 0; post <= bays; post++) {
        // The left edge of the post. The last one ends flush with the wall, since -all.x is the
        // right end of a centred wall: on 8 metres the edges go from -4 to 3.82. Cutting with
        // Within lets posts follow the slope of a gable.
        const float x = Lerp(all.x, -all.x - Width, static_cast<float>(post) / static_cast<float>(bays));
        wall.Add(wall.Within({x, first, Width, all.height}), Timber, Layer);
    }
    for (int storey = 1; storey <= plan.storeys; storey++) {
        const float floor = static_cast<float>(storey) * plan.storeyHeight;
        wall.Add(wall.Within({all.x, floor - Width, all.width, Width * 1.5f}), Timber, Layer);
        // The last beam lies at the top of the wall, where no storey follows that could take
        // braces.
        if (storey == plan.storeys)
            break;
        for (int bay = 0; bay < bays; bay++) {
            const float middle = BayMiddle(bay, bays, all.width);
            const float half = all.width / static_cast<float>(bays) / 2 - Width;
            // Two braces lean together from the posts at the floor to a point 0.8 above it, below
            // the ordinary windows, which start at 1 metre.
            for (const float side : {-half, half})
                wall.Add(Sheet::Beam({middle + side, floor}, {middle, floor + 0.8f}, Width * 0.8f), Timber, Layer,
                    Relief::Fine);
        }
    }
}

// Corner boards, and ledges between the storeys.
void AddTrim(Sheet& wall, Side side, const BuildingPlan& plan)
{
    constexpr float Width = 0.22f;
    const Rect all = wall.Extent();
    if (plan.walls == WallKind::Planks || plan.front == FrontKind::Tower) {
        for (const float x : {all.x, -all.x - Width})
            wall.Add(wall.Within({x, PlinthHeight, Width, all.height}), plan.trimColor, Layer);
    }
    if (plan.walls != WallKind::Plaster || (side != Side::Front && plan.front != FrontKind::Tower))
        return;
    // The sign board of a shop hangs where the first ledge would run, so ledges start one storey
    // higher there.
    for (int storey = plan.front == FrontKind::Shop ? 2 : 1; storey < plan.storeys; storey++) {
        const float floor = static_cast<float>(storey) * plan.storeyHeight;
        AddRectangle(wall, {all.x, floor, all.width, 0.14f}, plan.trimColor, 3 * Layer, Relief::Solid);
    }
}

void AddFlowers(Sheet& wall, const Rect& window, int kind)
{
    constexpr float Depth = 0.26f;
    AddRectangle(wall, {window.x, window.y - 0.32f, window.width, 0.22f}, Timber, Depth, Relief::Solid);
    AddRectangle(
        wall, {window.x - 0.04f, window.y - 0.12f, window.width + 0.08f, 0.17f}, Foliage, Depth + Layer, Relief::Solid);
    for (int i = 0; i < 4; i++) {
        const Vector2 at{
            window.x + window.width * (0.12f + 0.25f * static_cast<float>(i)), window.y + (i % 2 ? 0.06f : -0.01f)};
        const Vector2 half{0.06f, 0.06f};
        // The beam is about as long as it is wide and runs diagonally, which makes each blossom a
        // small square on its corner. The kind picks one colour for all four.
        wall.Add(Sheet::Beam(at - half, at + half, 0.17f), Blossoms[kind % std::ssize(Blossoms)], Depth + 2 * Layer,
            Relief::Fine);
    }
}

void AddShutters(Sheet& wall, const Rect& window, const BuildingPlan& plan)
{
    constexpr float Width = 0.42f;
    for (const float x : {window.x - FrameWidth - Width, window.x + window.width + FrameWidth}) {
        const Sheet::Outline shutter = Sheet::Rectangle({x, window.y - 0.05f, Width, window.height + 0.1f});
        // Lower than the window frame at 3 layers, so the frame stands out between the shutters.
        wall.patches.push_back({shutter, Shaded(plan.accentColor, 0.88f), plan.accentColor, 2 * Layer});
    }
}

void AddDoor(Sheet& wall, float middle, const BuildingPlan& plan)
{
    // The door stands on the step added last, which is 0.2 high and reaches out 0.4, far enough to
    // cover the lower edge of the frame. The parts between them climb layer by layer: frame, leaf,
    // then glass and panel, then knob.
    const Rect door = Centred(middle, 0.2f, 1.05f, 2.05f);
    AddRectangle(wall, Grown(door, 0.13f), plan.trimColor, 3 * Layer, Relief::Solid);
    wall.patches.push_back({Sheet::Rectangle(door), Shaded(plan.accentColor, 0.75f), plan.accentColor, 4 * Layer});
    AddGlass(wall, Sheet::Rectangle(Centred(middle, 1.35f, 0.62f, 0.68f)), 5 * Layer);
    AddRectangle(wall, Centred(middle, 0.42f, 0.62f, 0.66f), Shaded(plan.accentColor, 0.68f), 5 * Layer, Relief::Fine);
    AddRectangle(wall, Centred(middle + 0.41f, 1.16f, 0.08f, 0.08f), Blossoms[2], 6 * Layer, Relief::Fine);
    AddRectangle(wall, Centred(middle, 0, 1.6f, 0.2f), Shaded(Plinth, 1.15f), 0.4f, Relief::Solid);
}

void AddSignBoard(Sheet& wall, float width, const BuildingPlan& plan)
{
    // SignHeight is the middle of the board, so half of its height of 0.66 goes below it. In a
    // shop with storeys of 2.9 it spans 2.97 to 3.63, just above the top of the awning at 2.95.
    AddRectangle(wall, Centred(0, SignHeight(plan) - 0.33f, width, 0.66f), Shaded(plan.accentColor, 0.7f), SignRelief,
        Relief::Solid);
}

void AddShopFront(Sheet& wall, const BuildingPlan& plan)
{
    constexpr Color Wares[] = {
        {0.89f, 0.69f, 0.3f}, {0.77f, 0.32f, 0.25f}, {0.93f, 0.89f, 0.78f}, {0.5f, 0.66f, 0.38f}};
    const float half = plan.size.x / 2 - 0.35f;
    AddRectangle(wall, {-half, 0, 2 * half, plan.storeyHeight - 0.2f}, Shaded(plan.accentColor, 0.8f), Layer);
    // Leaves 0.95 on either side of the middle for the door and 0.25 at the outer ends. On a front
    // of 8 metres, half is 3.65 and each pane 2.45 wide, from -3.4 to -0.95 and from 0.95 to 3.4.
    const float width = half - 1.2f;
    for (const float left : {-half + 0.25f, 0.95f}) {
        const Rect pane{left, 0.75f, width, 1.55f};
        AddRectangle(wall, Grown(pane, 0.07f), plan.trimColor, 3 * Layer, Relief::Solid);
        AddGlass(wall, Sheet::Rectangle(pane), 4 * Layer);
        // Each ware ends 0.01 before its half metre is over, so the condition keeps the last one
        // inside the pane: 4 fit into 2.45. Their heights repeat as 0.26, 0.5 and 0.38.
        for (int i = 0; static_cast<float>(i + 1) * 0.5f < width; i++) {
            const Rect ware{left + 0.15f + static_cast<float>(i) * 0.5f, pane.y, 0.34f,
                0.26f + 0.12f * static_cast<float>(i * 2 % 3)};
            AddRectangle(
                wall, ware, Shaded(Wares[(i + plan.storeys) % std::ssize(Wares)], 0.85f), 5 * Layer, Relief::Fine);
        }
    }
    AddDoor(wall, 0, plan);
    AddSignBoard(wall, 2 * half, plan);
}

void AddBarnDoor(Sheet& wall, const BuildingPlan& plan)
{
    // Limited by the wall as well as by fixed sizes, so that a low or narrow barn keeps wall above
    // and beside the door.
    const Rect door = Centred(0, 0, std::min(plan.size.x * 0.42f, 5.0f), std::min(plan.WallHeight() - 0.7f, 3.6f));
    AddRectangle(wall, Grown(door, 0.16f), plan.trimColor, 3 * Layer, Relief::Solid);
    for (const float side : {-1.0f, 1.0f}) {
        // Each leaf is 0.1 narrower than its half, which leaves a gap of 0.1 between the two and
        // 0.05 at the frame.
        const Rect leaf = Centred(side * door.width / 4, 0, door.width / 2 - 0.1f, door.height);
        wall.patches.push_back({Sheet::Rectangle(leaf), Shaded(plan.accentColor, 0.75f), plan.accentColor, 4 * Layer});
        wall.Add(Sheet::Beam({side * 0.1f, door.height - 0.05f}, {side * (door.width / 2 - 0.1f), 0.05f}, 0.14f),
            plan.trimColor, 5 * Layer);
    }
}

void AddGate(Sheet& wall, const BuildingPlan& plan)
{
    // IsTaken allows for this width and the border of 0.4 when it drops windows, so they have to
    // change together.
    const Rect gate = Centred(0, 0, std::min(plan.size.x * 0.45f, 5.5f), std::min(plan.WallHeight() - 0.8f, 4.6f));
    wall.Add(Sheet::Arch(Grown(gate, 0.4f)), Shaded(Plinth, 1.15f), 5 * Layer, Relief::Solid);
    wall.patches.push_back({Sheet::Arch(gate), Shaded(plan.accentColor, 0.7f), plan.accentColor, 6 * Layer});
    const Color iron = Shaded(plan.accentColor, 0.45f);
    AddRectangle(wall, Centred(0, 0, 0.08f, gate.height), iron, 7 * Layer);
    for (const float height : {0.6f, gate.height - gate.width / 2})
        AddRectangle(wall, Centred(0, height, gate.width, 0.14f), iron, 7 * Layer);
}

void AddClock(Sheet& wall, Vector2 center, const BuildingPlan& plan)
{
    constexpr float Radius = 1.1f;
    const Color dark = Shaded(plan.accentColor, 0.5f);
    wall.Add(Sheet::Disc(center, Radius + 0.15f), dark, 4 * Layer, Relief::Solid);
    wall.Add(Sheet::Disc(center, Radius), plan.trimColor, 6 * Layer);
    // The hands are given as shares of the radius, about 0.61 and 0.86 long, so both stay within
    // the face.
    for (const Vector2 hand : {Vector2{-0.5f, 0.35f}, {0.7f, 0.5f}})
        wall.Add(Sheet::Beam(center, center + hand * Radius, 0.13f), dark, 8 * Layer);
}

void DressTower(Sheet& wall, Side side, const BuildingPlan& plan)
{
    for (int storey = 1; storey < plan.storeys; storey++) {
        const float floor = static_cast<float>(storey) * plan.storeyHeight;
        // The clock replaces the slit on the top storey. A tower of one storey never enters the
        // loop and has neither.
        if (storey == plan.storeys - 1) {
            AddClock(wall, {0, floor + plan.storeyHeight / 2}, plan);
            continue;
        }
        const Rect slit = Centred(0, floor + 0.8f, 0.9f, plan.storeyHeight - 1.5f);
        wall.Add(Sheet::Arch(Grown(slit, 0.14f)), plan.trimColor, 3 * Layer, Relief::Solid);
        AddGlass(wall, Sheet::Arch(slit), 4 * Layer);
    }
    if (side == Side::Front) {
        // A copy cut to one storey, because AddGate measures by the height of the wall. With the
        // full height the gate could grow into the slit above.
        BuildingPlan groundFloor = plan;
        groundFloor.storeys = 1;
        AddGate(wall, groundFloor);
    }
}

// Whether a door or a shop window takes the place of a window.
bool IsTaken(float middle, int storey, Side side, const BuildingPlan& plan)
{
    // Roughly half the width of the gate, plus 0.4 for its border and 0.5 for half a window. On 8
    // metres this takes windows whose middle is within 2.74, so of bays at -2.67, 0 and 2.67 none
    // remains.
    const bool isInMiddle = std::abs(middle) < std::min(plan.size.x * 0.23f, 2.8f) + 0.9f;
    if (plan.front == FrontKind::Gate)
        return side != Side::End && storey < 2 && isInMiddle;
    if (side != Side::Front || storey > 0)
        return false;
    // DoorPlace is the middle of a bay by the same sums, so the small distance only has to absorb
    // rounding.
    if (plan.front == FrontKind::House)
        return std::abs(middle - DoorPlace(plan)) < 0.1f;
    return plan.front == FrontKind::Shop || isInMiddle;
}

void AddWindows(Sheet& wall, Side side, const BuildingPlan& plan)
{
    const float length = wall.Extent().width;
    // Ends count fewer bays but spread them over the whole length, which keeps windows further
    // from the corners: 8 metres give 2 bays instead of 3.
    const int bays = BayCount(side == Side::End ? length * 0.8f : length, plan);
    const bool isPlain = plan.front == FrontKind::Barn;
    for (int storey = 0; storey < plan.storeys; storey++) {
        const bool isAboveShop = storey == 1 && side == Side::Front && plan.front == FrontKind::Shop;
        const float floor = static_cast<float>(storey) * plan.storeyHeight;
        for (int bay = 0; bay < bays; bay++) {
            const float middle = BayMiddle(bay, bays, length);
            if (IsTaken(middle, storey, side, plan))
                continue;
            const Rect window = isPlain ? Centred(middle, floor + plan.storeyHeight * 0.48f, 1.1f, 0.8f)
                                        : Centred(middle, floor + 1, 1, 1.3f);
            AddWindow(wall, window, plan);
            if (plan.hasShutters)
                AddShutters(wall, window, plan);
            // Flower boxes hang from 0.32 below the window, where on the first floor of a shop
            // they would meet the sign board.
            if (plan.hasFlowers && side == Side::Front && storey < 2 && !isAboveShop)
                AddFlowers(wall, window, RoundToInt(plan.size.x * 10));
        }
    }
    const float gable = wall.Extent().height - plan.WallHeight();
    // Only a wall with a peak has room for the round window. A leaning roof also makes walls
    // higher than the storeys, but without a peak.
    if (gable > 2 && plan.roof != RoofKind::Lean) {
        const Vector2 center{0, plan.WallHeight() + gable * 0.38f};
        wall.Add(Sheet::Disc(center, 0.52f), plan.trimColor, 3 * Layer);
        AddGlass(wall, Sheet::Disc(center, 0.4f), 4 * Layer);
    }
}

} // namespace

float SignHeight(const BuildingPlan& plan)
{
    // For a shop, high enough that the board clears the awning. For other fronts it stays below
    // the top of the wall and never above 4.3.
    return plan.front == FrontKind::Shop ? plan.storeyHeight + 0.4f : std::min(plan.WallHeight() - 0.1f, 4.3f);
}

float DoorPlace(const BuildingPlan& plan)
{
    const int bays = BayCount(plan.size.x, plan);
    // With an even number of bays the door falls to the right of the middle: 4 bays on 10 metres
    // put it at 1.25.
    return BayMiddle(bays / 2, bays, plan.size.x);
}

void AddWindow(Sheet& wall, const Rect& area, const BuildingPlan& plan)
{
    const float middle = area.Center().x;
    // Frame, glass and bars lie at 3, 4 and 5 layers, so each covers the one before. The area is
    // that of the glass alone; the frame goes around it. Dormers use this as well as walls.
    AddRectangle(wall, Grown(area, FrameWidth), plan.trimColor, 3 * Layer, Relief::Solid);
    AddGlass(wall, Sheet::Rectangle(area), 4 * Layer);
    AddRectangle(wall, Centred(middle, area.y, 0.06f, area.height), plan.trimColor, 5 * Layer, Relief::Fine);
    AddRectangle(wall, Centred(middle, area.y + area.height * 0.62f, area.width, 0.06f), plan.trimColor, 5 * Layer,
        Relief::Fine);
}

void Dress(Sheet& wall, Side side, const BuildingPlan& plan)
{
    if (plan.walls == WallKind::Planks)
        PaintPlanks(wall, plan);
    else
        PaintPlaster(wall, plan);
    // A wall against a neighbour still gets its coat, but nothing that stands out or opens.
    if (side == Side::Blind)
        return;
    if (plan.walls == WallKind::HalfTimbered)
        AddTimbers(wall, plan);
    AddTrim(wall, side, plan);
    // Towers have their own openings, so neither the windows nor the fronts below apply to them.
    if (plan.front == FrontKind::Tower)
        return DressTower(wall, side, plan);
    AddWindows(wall, side, plan);
    // Comes before the return for other sides, because the back has a gate as well.
    if (plan.front == FrontKind::Gate && side != Side::End)
        AddGate(wall, plan);
    if (side != Side::Front)
        return;
    if (plan.front == FrontKind::House)
        AddDoor(wall, DoorPlace(plan), plan);
    else if (plan.front == FrontKind::Shop)
        AddShopFront(wall, plan);
    else if (plan.front == FrontKind::Barn)
        AddBarnDoor(wall, plan);
}

} // namespace Facade
