/*
 * Builds the visible streets as two meshes, one of the roads and one of the pavements. Both are
 * swept from the plan: a pair of lines at some offset from the kerb becomes a strip of faces,
 * along each street and round each corner. A Paint call holds for the faces that follow it, so it
 * must come before its strips.
 */
#include "Game/Town/Grounds/Streets/StreetSurface.h"

#include "Engine/Meshes/MeshBuilder.h"
#include "Engine/Physics/Colliders/MeshCollider.h"
#include "Engine/Render/Renderer.h"
#include "Game/Town/Grounds/Pieces.h"

using Engine::MeshBuilder;
using Pieces::AtHeight;
using Arm = StreetPlan::Arm;
using Line = StreetPlan::Line;

namespace {

constexpr Color Asphalt{0.396f, 0.404f, 0.416f};
constexpr Color Gutter{0.34f, 0.345f, 0.35f};
constexpr Color Paint{0.9f, 0.88f, 0.81f};
constexpr Color Kerb{0.76f, 0.73f, 0.68f};
// Just above the asphalt at height 0; in the same plane the two would flicker.
constexpr float PaintHeight = 0.012f;
constexpr float LineWidth = 0.18f;
constexpr float DashLength = 2.5f;
constexpr float DashSpacing = 6;
// Slots count the renderer's materials: AddDrawn puts the painted one first, and the builders
// below append the second.
constexpr int PlainSlot = 0;
constexpr int PavedSlot = 1;

// A line of the street's cross-section.
struct Level {
    float beyondKerb = 0;
    float height = 0;
};

void AddStrip(MeshBuilder& builder, const Line& left, float leftHeight, const Line& right, float rightHeight)
{
    // Both lines need equally many points. Left and right, seen along the way, give faces that are
    // clockwise from above; swapped, they would face down.
    for (std::size_t i = 1; i < left.size(); i++)
        builder.Face({AtHeight(left[i - 1], leftHeight), AtHeight(left[i], leftHeight), AtHeight(right[i], rightHeight),
            AtHeight(right[i - 1], rightHeight)});
}

// Along the right side of every street and round every corner.
void AddAlongKerbs(MeshBuilder& builder, const StreetPlan& plan, Level inner, Level outer)
{
    const StreetPlan::Aside left = [&](const Arm& arm) { return arm.halfWidth + inner.beyondKerb; };
    const StreetPlan::Aside right = [&](const Arm& arm) { return arm.halfWidth + outer.beyondKerb; };
    for (const Arm& arm : plan.Arms()) {
        AddStrip(builder, plan.Straight(arm, left), inner.height, plan.Straight(arm, right), outer.height);
        const Arm& out = plan.Arms()[arm.right];
        if (arm.armsAtNode > 1)
            AddStrip(builder, StreetPlan::Turn(arm, out, left, StreetPlan::KerbPieces), inner.height,
                StreetPlan::Turn(arm, out, right, StreetPlan::KerbPieces), outer.height);
    }
}

void AddStroke(MeshBuilder& builder, Vector2 from, Vector2 to, float width)
{
    const Vector2 aside = Pieces::RightOf((to - from).Normalized()) * (width / 2);
    AddStrip(builder, {from - aside, to - aside}, PaintHeight, {from + aside, to + aside}, PaintHeight);
}

void AddCrossing(MeshBuilder& builder, const Arm& arm)
{
    constexpr float Stripe = 0.55f;
    // Stripes and gaps are equally wide and keep clear of the kerbs: a half-width of 5 gives 4 /
    // 1.1, cut to 3, so 7 stripes with their middles from -3.3 to 3.3 m.
    const int half = static_cast<int>((arm.halfWidth - 1) / (2 * Stripe));
    for (int i = -half; i <= half; i++) {
        const float aside = static_cast<float>(i) * 2 * Stripe;
        AddStroke(builder, arm.At(-StreetPlan::CrossingWidth / 2, aside), arm.At(StreetPlan::CrossingWidth / 2, aside),
            Stripe);
    }
}

void AddMarkings(MeshBuilder& builder, const StreetPlan& plan, const Arm& arm)
{
    const Arm& far = plan.Arms()[arm.other];
    const Arm& out = plan.Arms()[arm.right];
    const auto clearance = [](const Arm& end) { return end.armsAtNode == 2 ? 0 : StreetPlan::CrossingWidth; };
    const float length = plan.Length(arm) - clearance(arm) - clearance(far);
    // Both arms of a street lie in one vector, so comparing addresses lets just one of them paint
    // the dashes. With 60 m between two junctions, 3 m go at each end and 54 / 6 gives 9 dashes. A
    // street that is too short gives 0 or less, and the loop does not run.
    const int dashes = &arm < &far ? RoundToInt(length / DashSpacing) : 0;
    for (int i = 0; i < dashes; i++) {
        const float middle = clearance(arm) + length * (static_cast<float>(i) + 0.5f) / static_cast<float>(dashes);
        AddStroke(builder, arm.At(middle - DashLength / 2, 0), arm.At(middle + DashLength / 2, 0), LineWidth);
    }
    // In a bend both arms would give the same middle line; one draws it, without gaps.
    if (arm.armsAtNode == 2 && &arm < &out) {
        const auto at = [&](float aside) {
            return StreetPlan::Turn(arm, out, [=](const Arm&) { return aside; }, StreetPlan::KerbPieces);
        };
        AddStrip(builder, at(-LineWidth / 2), PaintHeight, at(LineWidth / 2), PaintHeight);
    }
}

void BuildRoads(const Streets& streets, const StreetPlan& plan)
{
    MeshBuilder builder;
    builder.Paint(Paint);
    for (const Arm& arm : plan.Arms()) {
        AddMarkings(builder, plan, arm);
        if (arm.IsAtJunction() && streets.pavementWidth > 0)
            AddCrossing(builder, arm);
    }
    builder.Paint(Gutter);
    // The outer edge ends under the kerb, whose slant is already 0.014 m high at 0.02 m, so no gap
    // shows where there are pavements.
    AddAlongKerbs(builder, plan, {-0.35f, PaintHeight}, {0.02f, PaintHeight});
    builder.Paint(Asphalt, 1);
    for (const Line& piece : plan.Roadway()) {
        std::vector<Vector3> corners;
        for (const Vector2 corner : piece)
            corners.push_back(AtHeight(corner, 0));
        builder.Face(corners);
    }
    MeshRenderer& renderer = Pieces::AddDrawn(streets.Object(), "Roads", *builder.Finish());
    renderer.materials.emplace_back(Resources::Load<Material>("Materials/Town/Land"));
    renderer.castsShadows = false;
}

void BuildPavements(const Streets& streets, const StreetPlan& plan)
{
    // Both edges slant, so that wheels and blades ride up.
    constexpr float Slant = 0.14f;
    constexpr float KerbWidth = 0.38f;
    constexpr float Top = Streets::KerbHeight;
    const float width = streets.pavementWidth;
    MeshBuilder builder;
    builder.Paint(Kerb, PlainSlot);
    AddAlongKerbs(builder, plan, {0, 0}, {Slant, Top});
    AddAlongKerbs(builder, plan, {Slant, Top}, {KerbWidth, Top});
    // The outer slope ends below height 0, so that its edge does not stand open.
    AddAlongKerbs(builder, plan, {width, Top}, {width + 2 * Slant, -0.03f});
    for (const Arm& arm : plan.Arms()) {
        for (const float side : {-1.0f, 1.0f}) {
            const Line end{arm.At(0, side * arm.halfWidth), arm.At(0, side * (arm.halfWidth + width))};
            const Line foot{end[0] - arm.outwards * 2 * Slant, end[1] - arm.outwards * 2 * Slant};
            // At a dead end the pavement is cut off and needs a slope there too. On the left side
            // end and foot change places, or the face would look down.
            if (arm.armsAtNode == 1)
                side > 0 ? AddStrip(builder, end, Top, foot, -0.03f) : AddStrip(builder, foot, -0.03f, end, Top);
        }
    }
    builder.Paint({}, PavedSlot);
    AddAlongKerbs(builder, plan, {KerbWidth, Top}, {width, Top});

    MeshRenderer& renderer = Pieces::AddDrawn(streets.Object(), "Pavements", *builder.Finish());
    renderer.materials.emplace_back(Resources::Load<Material>("Materials/Pavement"));
    renderer.castsShadows = false;
    // The collider takes the renderer's own mesh, so what is touched has the same slanted edges as
    // what is seen.
    renderer.Object().AddComponent<Engine::MeshCollider>().SetSharedMesh(&renderer.OwnMesh());
}

} // namespace

void BuildStreetSurface(const Streets& streets, const StreetPlan& plan)
{
    BuildRoads(streets, plan);
    if (streets.pavementWidth > 0)
        BuildPavements(streets, plan);
}
