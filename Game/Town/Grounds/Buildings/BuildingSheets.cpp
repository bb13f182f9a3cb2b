/*
 * Lays a building out as sheets: flat outlines with a thickness, a pose, painted patches and a
 * chunk number. SheetsOf collects them from the plan, with Side supplying the measures and the
 * turn that walls and slopes share, and Facade painting the walls. A sheet's own frame has x to
 * the right, y up its face and z into its thickness, so floors and roofs are upright slabs tipped
 * over. Within a storey, chunk slot 0 belongs to the floor and 1 to 4 to the walls; the roof has a
 * storey of numbers to itself.
 */
#include "Game/Town/Grounds/Buildings/BuildingSheets.h"

#include "Game/Town/Grounds/Buildings/Facade.h"
#include "Game/Town/Grounds/Pieces.h"

using Pieces::Shaded;

namespace {

// Also sets how much the end walls yield at the corners and how far the floors stay inside, so
// that these fit together when it changes.
constexpr float WallThickness = 0.35f;
constexpr float RoofThickness = 0.18f;
constexpr float Eaves = 0.45f;
constexpr Color Brick{0.69f, 0.4f, 0.3f};
constexpr Color Boards{0.62f, 0.46f, 0.31f};

// One of the four sides, from the front over left and back to right.
struct Side {
    Side(int number, const BuildingPlan& plan)
        : number(number)
        , isEnd(number % 2 == 1)
        , length(isEnd ? plan.size.y : plan.size.x)
        , depth(isEnd ? plan.size.x : plan.size.y)
        , turn(Quaternion::Euler(0, 90 * static_cast<float>(number), 0))
        , hasNeighbour((number == 1 && plan.hasLeftNeighbour) || (number == 3 && plan.hasRightNeighbour))
        , hasGable(plan.roof == (isEnd ? RoofKind::Gable : RoofKind::FrontGable))
    {
    }

    // From the middle of the wall's foot: to the right, up and inwards.
    Vector3 At(float x, float y, float z = 0) const { return turn * Vector3(x, y, z - depth / 2); }
    float Overhang() const { return hasNeighbour ? 0 : Eaves; }

    int number;
    bool isEnd;
    float length;
    float depth;
    Quaternion turn;
    bool hasNeighbour;
    bool hasGable;
};

int RoofChunk(const BuildingPlan& plan)
{
    return plan.storeys * ChunksPerStorey;
}

// Of one colour, standing on its position.
Sheet Slab(Vector3 position, Vector3 size, const Color& color, int chunk)
{
    Sheet slab{.position = position, .thickness = size.z, .edgeColor = color, .backColor = color, .chunk = chunk};
    slab.outline = Sheet::Rectangle({-size.x / 2, 0, size.x, size.y});
    slab.Add(slab.outline, color, 0);
    return slab;
}

Sheet Wall(const Side& side, const BuildingPlan& plan)
{
    const float half = side.length / 2;
    const float low = plan.WallHeight();
    const float high = low + plan.roofHeight;
    const bool leans = plan.roof == RoofKind::Lean;
    Sheet wall{.kind = Sheet::Kind::Wall, .position = side.At(0, 0), .rotation = side.turn, .thickness = WallThickness};
    // Corners run from the lower left over the right. Under a leaning roof the front is high at
    // both corners and the back at neither; the left wall is high on its right and the right wall
    // on its left, where each meets the front.
    wall.outline = {{-half, 0}, {half, 0}, {half, leans && side.number < 2 ? high : low}};
    if (side.hasGable)
        wall.outline.push_back({0, high});
    wall.outline.push_back({-half, leans && side.number % 3 == 0 ? high : low});
    wall.edgeColor = plan.walls == WallKind::Planks ? Boards : Brick;
    wall.backColor = Lerp(wall.edgeColor, plan.trimColor, 0.45f);
    wall.chunk = side.number + 1;
    // End walls leave the corners to the front and back walls, which run the full width; otherwise
    // blocks of both would fill the same space.
    wall.yieldedEnds = side.isEnd ? WallThickness : 0;
    using enum Facade::Side;
    Facade::Dress(wall, side.hasNeighbour ? Blind : side.isEnd ? End : side.number == 0 ? Front : Back, plan);
    return wall;
}

Sheet Floor(int storey, const BuildingPlan& plan)
{
    const Vector2 inner = plan.size - Vector2::One() * (2 * WallThickness);
    // Tipped by 90 degrees, the slab runs from here towards the back and its thickness points
    // down, so this height is the top of the floor.
    const Vector3 position{0, static_cast<float>(storey) * plan.storeyHeight, -inner.y / 2};
    Sheet floor = Slab(position, {inner.x, inner.y, 0.25f}, Boards, storey * ChunksPerStorey);
    floor.kind = Sheet::Kind::Inner;
    floor.rotation = Quaternion::Euler(90, 0, 0);
    return floor;
}

void LayTiles(Sheet& slope, const Color& color)
{
    const Rect all = slope.Extent();
    const int rows = std::max(RoundToInt(all.height / 0.55f), 1);
    const float height = all.height / static_cast<float>(rows);
    for (int row = 0; row < rows; row++) {
        const Color tile = Shaded(color, row % 3 == 1 ? 0.97f : 1.02f);
        slope.Fill({all.x, all.y + static_cast<float>(row) * height, all.width, height}, tile, Shaded(tile, 0.85f));
    }
}

// Rises from the top of a wall.
Sheet Slope(const Side& side, const BuildingPlan& plan)
{
    const bool isHip = plan.roof == RoofKind::Hip;
    const float run =
        plan.roof == RoofKind::Lean ? side.depth : (isHip ? std::min(side.length, side.depth) : side.depth) / 2;
    const float length = std::hypot(run, plan.roofHeight);
    // Metres along the slope for each metre across. With a run of 3.5 and a roof height of 2.6,
    // the length is about 4.36 and the stretch 1.25, so eaves of 0.45 take 0.56 along the slope.
    const float stretch = length / run;
    const float foot = -(isHip ? Eaves : side.Overhang()) * stretch;
    // Side numbers go from front over left, so the next number lies to the left of a side and the
    // one before it, written as plus 3, to the right. Their overhang is zero against a neighbour.
    const float left = -side.length / 2 - (isHip ? Eaves : Side((side.number + 1) % 4, plan).Overhang());
    const float right = side.length / 2 + (isHip ? Eaves : Side((side.number + 3) % 4, plan).Overhang());
    const float top = length + (plan.roof == RoofKind::Lean ? Eaves : 0);
    // Hip edges come in as fast as the slope goes back, and the eaves add to both. On 8 by 7
    // metres the run is 3.5, so the front slope narrows from 8.9 to a ridge of 1, and the end
    // slopes close to a point.
    const float drawnIn = isHip ? run + Eaves : 0;

    // Raised by the thickness as measured straight up, so that the underside, not the upper face,
    // meets the top of the wall.
    Sheet slope{.position = side.At(0, plan.WallHeight() + RoofThickness * stretch), .thickness = RoofThickness};
    slope.rotation = side.turn * Quaternion::Euler(std::atan2(run, plan.roofHeight) * RadiansToDegrees, 0, 0);
    slope.outline = {{left, foot}, {right, foot}, {right - drawnIn, top}, {left + drawnIn, top}};
    slope.edgeColor = Shaded(plan.roofColor, 0.72f);
    slope.backColor = Shaded(Boards, 0.9f);
    slope.chunk = RoofChunk(plan) + side.number;
    LayTiles(slope, plan.roofColor);
    return slope;
}

Sheet FlatRoof(const BuildingPlan& plan)
{
    constexpr float Ledge = 0.25f;
    constexpr float Thickness = 0.4f;
    const float left = plan.hasLeftNeighbour ? 0 : Ledge;
    const float right = plan.hasRightNeighbour ? 0 : Ledge;
    const Vector3 size{plan.size.x + left + right, plan.size.y + 2 * Ledge, Thickness};
    Sheet roof =
        Slab({(right - left) / 2, plan.WallHeight() + Thickness, -size.y / 2}, size, plan.trimColor, RoofChunk(plan));
    roof.rotation = Quaternion::Euler(90, 0, 0);
    roof.Add(Sheet::Rectangle({0.4f - size.x / 2, 0.4f, size.x - 0.8f, size.y - 0.8f}), plan.roofColor, 0.03f);
    return roof;
}

void AddRoof(std::vector<Sheet>& sheets, const BuildingPlan& plan)
{
    if (plan.roof == RoofKind::Flat)
        return sheets.push_back(FlatRoof(plan));
    for (int number = 0; number < 4; number++) {
        const Side side(number, plan);
        // A leaning roof is a single slope that rises from the back wall over the full depth.
        // Otherwise each side without a gable gets one: two for a gable roof, four for a hip.
        if (plan.roof == RoofKind::Lean ? number == 2 : !side.hasGable)
            sheets.push_back(Slope(side, plan));
    }
}

void AddChimney(std::vector<Sheet>& sheets, const BuildingPlan& plan)
{
    constexpr Vector3 Size{0.7f, 1.7f, 0.7f};
    // Thickness grows from the position inwards, so half of it is taken off to centre the chimney
    // on its top. Slot 4 is the one that the four slopes leave free.
    Sheet chimney = Slab(ChimneyTop(plan) - Vector3(0, Size.y, Size.z / 2), Size, Brick, RoofChunk(plan) + 4);
    sheets.push_back(chimney);
    sheets.push_back(Slab(chimney.position + Vector3(0, Size.y, -0.08f), {0.86f, 0.14f, 0.86f},
        Shaded(plan.trimColor, 0.7f), chimney.chunk));
}

void AddDormers(std::vector<Sheet>& sheets, const BuildingPlan& plan)
{
    constexpr Vector3 Size{1.3f, 1.2f, 1.7f};
    constexpr float SetBack = 0.6f;
    // The height of the front slope at SetBack behind the wall, plus a little. For a depth of 7
    // and a roof height of 2.6 that is 2.6 * 0.6 / 3.5 + 0.15, about 0.6 above the wall. It counts
    // on a ridge at half the depth, hence dormers on gable roofs only.
    const float foot = plan.WallHeight() + plan.roofHeight * SetBack / (plan.size.y / 2) + 0.15f;
    for (const float share : {-0.24f, 0.24f}) {
        Sheet dormer =
            Slab({share * plan.size.x, foot, SetBack - plan.size.y / 2}, Size, plan.wallColor, RoofChunk(plan));
        Facade::AddWindow(dormer, {-0.38f, 0.3f, 0.76f, 0.7f}, plan);
        Sheet cap = Slab(dormer.position + Vector3(0, Size.y, -0.2f), {1, 1, Size.z + 0.8f},
            Shaded(plan.roofColor, 0.92f), dormer.chunk);
        // Slab gave the face a patch of its own, so the triangle has to replace both outlines, or
        // the old rectangle would stay painted.
        cap.outline = cap.patches.front().outline = {{-0.9f, 0}, {0.9f, 0}, {0, 0.55f}};
        sheets.insert(sheets.end(), {dormer, cap});
    }
}

// Hangs from a height of the front wall, falling towards the street.
Sheet Canopy(float middle, float height, Vector2 size, const Color& color, const BuildingPlan& plan)
{
    const Quaternion tilt = Quaternion::Euler(70, 0, 0);
    // Starts one tilted length away from the wall point, so that the upper edge ends exactly
    // there. Chunk 1 is the front wall of the ground floor, with which the canopy belongs.
    Sheet canopy =
        Slab(Side(0, plan).At(middle, height) - tilt * Vector3(0, size.y, 0), {size.x, size.y, 0.08f}, color, 1);
    canopy.rotation = tilt;
    return canopy;
}

void AddAwning(std::vector<Sheet>& sheets, const BuildingPlan& plan)
{
    constexpr float Hem = 0.2f;
    const float width = plan.size.x - 0.7f;
    Sheet awning = Canopy(0, plan.storeyHeight + 0.05f, {width, 1.3f}, plan.accentColor, plan);
    Sheet hem = Slab(awning.position - Vector3(0, Hem, 0), {width, Hem, 0.04f}, plan.accentColor, 1);
    // An odd number, so that both outer stripes have the accent colour. A width of 7.3 gives 15
    // stripes.
    const int stripes = RoundToInt(width) * 2 + 1;
    const float stripe = width / static_cast<float>(stripes);
    for (Sheet* sheet : {&awning, &hem}) {
        sheet->patches.clear();
        for (int i = 0; i < stripes; i++) {
            const Color color = i % 2 ? plan.trimColor : plan.accentColor;
            sheet->Fill({static_cast<float>(i) * stripe - width / 2, 0, stripe, 2}, color, color);
        }
        sheets.push_back(*sheet);
    }
}

} // namespace

Vector3 ChimneyTop(const BuildingPlan& plan)
{
    const bool isFlat = plan.roof == RoofKind::Flat;
    const float aside = plan.roof == RoofKind::Gable || isFlat ? plan.size.x * 0.32f : 0.6f;
    const float behind = plan.roof == RoofKind::FrontGable ? plan.size.y * 0.25f : 0.6f;
    // On a flat roof the 1.7 equals the height of the chimney in AddChimney, so its foot is level
    // with the top of the wall; change both together. The place is given whether or not the plan
    // has a chimney.
    return {aside, plan.WallHeight() + (isFlat ? 1.7f : plan.roofHeight + 0.8f), behind};
}

std::vector<Sheet> SheetsOf(const BuildingPlan& plan)
{
    std::vector<Sheet> sheets;
    if (plan.front == FrontKind::Shop)
        AddAwning(sheets, plan);
    if (plan.front == FrontKind::House)
        sheets.push_back(Canopy(Facade::DoorPlace(plan), 2.75f, {1.8f, 0.75f}, plan.roofColor, plan));
    for (int number = 0; number < 4; number++)
        sheets.push_back(Wall(Side(number, plan), plan));
    // Starts at 1, as the ground floor has no sheet. The order in which sheets are added also
    // decides which of their blocks comes first at the same height.
    for (int storey = 1; storey < plan.storeys; storey++)
        sheets.push_back(Floor(storey, plan));
    AddRoof(sheets, plan);
    if (plan.hasDormers && plan.roof == RoofKind::Gable)
        AddDormers(sheets, plan);
    if (plan.hasChimney)
        AddChimney(sheets, plan);
    return sheets;
}
