/*
 * Builds the streets when the component wakes: one plan is worked out from the nodes and handed to
 * the surface, the lanes, the footpaths and the lamps. The plan is not kept, so later changes to
 * the nodes do not alter what was built.
 */
#include "Game/Town/Grounds/Streets/Streets.h"

#include "Engine/Meshes/Outline.h"
#include "Engine/Types/Types.h"
#include "Game/Town/Grounds/Pieces.h"
#include "Game/Town/Grounds/Streets/StreetSurface.h"
#include "Game/Town/Grounds/Streets/StreetWaypoints.h"

#include <algorithm>

namespace {

// Each side has its own, a quarter of a spacing from the middle of its part, so that the two sides take turns.
void StandLamps(const Streets& streets, const StreetPlan& plan)
{
    constexpr float FromKerb = 0.6f;
    SceneObject& lamps = SceneObject::Create("Lamps", &streets.Object());
    for (const StreetPlan::Arm& arm : plan.Arms()) {
        const float length = plan.Length(arm);
        // The spacing is held to at least 1, so that 0 does not divide. A length of 60 at 28 gives
        // 2 lamps, at 7.5 and 37.5 m; those of the far arm stand at 52.5 and 22.5, measured from
        // here.
        const int count = RoundToInt(length / std::max(streets.lampSpacing, 1.0f));
        for (int i = 0; i < count; i++) {
            const Vector2 place =
                arm.At(length * (static_cast<float>(i) + 0.25f) / static_cast<float>(count), arm.halfWidth + FromKerb);
            // The lamp stands to the right of the arm, so the road lies to its left.
            const Vector3 overRoad = Pieces::AtHeight(-Pieces::RightOf(arm.outwards), 0);
            SceneObject& lamp =
                Engine::Clone(*streets.lamp, lamps.ToWorld(Pieces::AtHeight(place, Streets::KerbHeight)),
                    lamps.Rotation() * Quaternion::LookRotation(overRoad), &lamps);
            lamp.SetName("Lamp " + std::to_string(lamps.ChildCount()));
        }
    }
}

} // namespace

bool Streets::IsRoad(Vector3 point) const
{
    // The plan is worked out anew in each call, which costs time and logs unknown names again.
    // Only x and z count, not the height.
    const Vector3 local = Object().ToLocal(point);
    return std::ranges::any_of(StreetPlan(nodes, Object().Path()).Roadway(),
        [&](const StreetPlan::Line& piece) { return Engine::Outline::Contains(piece, {local.x, local.z}); });
}

void Streets::OnWake()
{
    const StreetPlan plan(nodes, Object().Path());
    BuildStreetSurface(*this, plan);
    BuildLanes(*this, plan);
    if (pavementWidth > 0)
        BuildFootpaths(*this, plan);
    if (lamp)
        StandLamps(*this, plan);
}

void DescribeStreets(Engine::Types& types)
{
    types.Add<StreetNode>("StreetNode")
        .Field("name", &StreetNode::name)
        .Field("at", &StreetNode::at)
        .Field("to", &StreetNode::to)
        .Field("width", &StreetNode::width)
        .Field("radius", &StreetNode::radius);
    types.Add<Streets>("Streets")
        .Base<Component>()
        .Field("nodes", &Streets::nodes)
        .Field("pavementWidth", &Streets::pavementWidth)
        .Field("walks", &Streets::walks)
        .Field("lamp", &Streets::lamp)
        .Field("lampSpacing", &Streets::lampSpacing);
}
