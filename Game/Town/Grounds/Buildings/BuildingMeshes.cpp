/*
 * Turns a building plan into meshes and keeps them with the current world, so that equal plans are
 * built once. BuildingMeshes::Of looks the plan up and calls Make when it finds none; Make fetches
 * the sheets and builds just what the form asks for. For parts and steps, CellsOf first divides
 * the sheets into cells sorted from the ground up, which MakeBlocks turns into a mesh each and
 * MakeSteps gathers into runs. Cells point into the vector of sheets, which therefore has to
 * outlive them.
 */
#include "Game/Town/Grounds/Buildings/BuildingMeshes.h"

#include "Engine/Meshes/MeshBuilder.h"
#include "Engine/Meshes/Outline.h"
#include "Engine/Objects/World.h"
#include "Game/Town/Grounds/Buildings/BuildingSheets.h"

#include <algorithm>
#include <list>

using Engine::MeshBuilder;

namespace {

// Far enough for everything that stands out beyond the edge of a sheet.
constexpr float Beyond = 10;
// Of blocks with their neighbours, in metres. Where they only touched, the dark behind them would shine through.
constexpr float Overlap = 0.01f;

struct MadeMeshes {
    // A list, because Of hands out references to its entries, and these must stay valid while
    // later plans are added.
    std::list<std::pair<BuildingPlan, BuildingMeshes>> all;
};

// A block that is yet to be cut out.
struct Cell {
    const Sheet* sheet = nullptr;
    Rect area;
    Vector3 middle; // In the sheet.
    Vector3 size;
    int chunk = 0;

    Vector3 Position() const { return sheet->position + sheet->rotation * middle; }
};

Matrix4x4 PoseOf(const Sheet& sheet)
{
    return Matrix4x4::FromPose(sheet.position, sheet.rotation, Vector3::One());
}

// The joints that part a length into pieces of about a size, with both of its ends.
std::vector<float> Joints(float from, float length, float size, bool isStaggered)
{
    const int count = std::max(RoundToInt(length / size), 1);
    // Staggered joints lie half a piece off, which leaves a half piece at both ends. A length of
    // 3.6 with size 0.9 gives 4 pieces with joints at 0.9, 1.8 and 2.7, or staggered 5 pieces with
    // joints at 0.45, 1.35, 2.25 and 3.15. A single piece is never split.
    const float shift = isStaggered && count > 1 ? 0.5f : 1;
    std::vector<float> joints{from};
    for (int i = 0; static_cast<float>(i) + shift < static_cast<float>(count); i++)
        joints.push_back(from + (static_cast<float>(i) + shift) * length / static_cast<float>(count));
    joints.push_back(from + length);
    return joints;
}

void AddCell(std::vector<Cell>& cells, const Sheet& sheet, Rect area, const BuildingPlan& plan)
{
    constexpr float ThinnestCollider = 0.12f;
    const Sheet::Outline solid = sheet.Within(area);
    if (solid.empty())
        return;
    // A box of the same area in the same place, so that slanted blocks leave room for their neighbours.
    const Rect extent = ExtentOf(solid);
    // Both sides shrink by the root of the filled share, so the box covers as much area as the
    // solid. A triangle fills half of its extent, so a box of 0.9 by 0.9 becomes about 0.64 by
    // 0.64.
    const float share = std::sqrt(Engine::Outline::Area(solid) / (extent.width * extent.height));
    Vector2 middle;
    for (const Vector2 corner : solid)
        middle += corner / static_cast<float>(solid.size());
    const auto atLeast = [&](float length) { return std::max(length, ThinnestCollider); };
    // A gable rises above the last storey, so its cells are capped to that storey; otherwise their
    // chunk numbers would run into those of the roof.
    const int storey = sheet.kind == Sheet::Kind::Wall
        ? std::min(static_cast<int>(middle.y / plan.storeyHeight), plan.storeys - 1)
        : 0;

    // The blocks at the edge take what stands out beyond it.
    const Rect all = sheet.Extent();
    // Joints begin after the yielded ends, so an edge cell starts that far in. The extra
    // centimetre absorbs rounding.
    const float edge = sheet.yieldedEnds + 0.01f;
    const float left = area.x - (area.x < all.x + edge ? Beyond : Overlap);
    const float right = area.x + area.width + (area.x + area.width > all.x + all.width - edge ? Beyond : Overlap);
    cells.push_back({&sheet, {left, area.y - Overlap, right - left, area.height + 2 * Overlap},
        {middle.x, middle.y, sheet.thickness / 2},
        {atLeast(extent.width * share), atLeast(extent.height * share), atLeast(sheet.thickness)},
        sheet.chunk + storey * ChunksPerStorey});
}

// In running bond, from the ground up.
std::vector<Cell> CellsOf(const std::vector<Sheet>& sheets, const BuildingPlan& plan)
{
    const float size = std::max(plan.blockSize, 0.3f);
    std::vector<Cell> cells;
    for (const Sheet& sheet : sheets) {
        const Rect all = sheet.Extent();
        const auto courses = Joints(all.y, all.height, sheet.kind == Sheet::Kind::Wall ? size * 0.8f : size, false);
        for (std::size_t row = 0; row + 1 < courses.size(); row++) {
            const auto joints =
                Joints(all.x + sheet.yieldedEnds, all.width - 2 * sheet.yieldedEnds, size, row % 2 == 1);
            for (std::size_t i = 0; i + 1 < joints.size(); i++)
                AddCell(cells, sheet,
                    {joints[i], courses[row], joints[i + 1] - joints[i], courses[row + 1] - courses[row]}, plan);
        }
    }
    // Heights are compared in steps of a quarter metre, so that cells of nearly the same height
    // count as level and keep the order of their sheets.
    std::ranges::stable_sort(cells, {}, [](const Cell& cell) { return RoundToInt(cell.Position().y * 4); });
    return cells;
}

Mesh& MakeWhole(const std::vector<Sheet>& sheets, bool isNear)
{
    MeshBuilder builder;
    for (const Sheet& sheet : sheets) {
        builder.Place(PoseOf(sheet));
        sheet.BuildWhole(builder, isNear);
    }
    return Resources::Keep(builder.Finish());
}

std::vector<BuildingMeshes::Block> MakeBlocks(std::vector<Cell> cells)
{
    // Stable, so that the order from the ground up survives within each chunk.
    std::ranges::stable_sort(cells, {}, &Cell::chunk);
    std::vector<BuildingMeshes::Block> blocks;
    for (const Cell& cell : cells) {
        MeshBuilder builder;
        // Moves the middle of the cell to the origin, which makes it the pivot that Position() and
        // the size refer to.
        builder.Place(Matrix4x4::FromPose(-cell.middle, {}, Vector3::One()));
        cell.sheet->BuildBlock(builder, cell.area);
        blocks.push_back(
            {Resources::Keep(builder.Finish()), cell.Position(), cell.sheet->rotation, cell.size, cell.chunk});
    }
    return blocks;
}

std::vector<Ref<Mesh>> MakeSteps(const std::vector<Cell>& cells, int wanted)
{
    const std::size_t count = std::min(static_cast<std::size_t>(std::max(wanted, 1)), cells.size());
    std::vector<Ref<Mesh>> steps;
    for (std::size_t step = 0; step < count; step++) {
        MeshBuilder builder;
        // Neighbouring runs share their bound, so no cell is lost or built twice: 10 cells in 4
        // steps give runs of 2, 3, 2 and 3. As count is at most the number of cells, no run is
        // empty, and without cells the loop never divides by zero.
        for (std::size_t i = step * cells.size() / count; i < (step + 1) * cells.size() / count; i++) {
            builder.Place(PoseOf(*cells[i].sheet));
            cells[i].sheet->BuildBlock(builder, cells[i].area);
        }
        steps.emplace_back(Resources::Keep(builder.Finish()));
    }
    return steps;
}

BuildingMeshes Make(const BuildingPlan& plan)
{
    const std::vector<Sheet> sheets = SheetsOf(plan);
    if (plan.form == BuildingForm::Steps)
        return {.steps = MakeSteps(CellsOf(sheets, plan), plan.stepCount)};
    Mesh& whole = MakeWhole(sheets, true);
    if (plan.form == BuildingForm::Parts)
        return {.whole = whole, .blocks = MakeBlocks(CellsOf(sheets, plan))};
    return {.whole = whole, .fromAfar = MakeWhole(sheets, false)};
}

} // namespace

const BuildingMeshes& BuildingMeshes::Of(const BuildingPlan& plan)
{
    auto& made = World::Current().Room<MadeMeshes>().all;
    const auto found = std::ranges::find_if(made, [&](const auto& entry) { return entry.first == plan; });
    return found != made.end() ? found->second : made.emplace_back(plan, Make(plan)).second;
}
