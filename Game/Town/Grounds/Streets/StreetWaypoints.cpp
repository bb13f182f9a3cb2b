/*
 * Lays out the ways of cars and walkers as linked trigger spheres. Both builders feed lines into a
 * Graph, which turns points into waypoints, merges those that nearly coincide and links
 * neighbours: one way for cars, both ways for walkers. Lines therefore connect simply by ending at
 * the same place. The first line to reach a place decides the radius there, so the order of the
 * calls to Add matters.
 */
#include "Game/Town/Grounds/Streets/StreetWaypoints.h"

#include "Engine/Physics/Colliders/SphereCollider.h"
#include "Game/Town/Grounds/Pieces.h"
#include "Game/Town/People/AIWaypointSystem.h"

#include <algorithm>

using Arm = StreetPlan::Arm;
using Line = StreetPlan::Line;

namespace {

constexpr float LaneSpacing = 20;
constexpr float FootpathSpacing = 14;
// A waypoint gives every car that touches it a new goal, so it must stay clear of all other ways.
constexpr float LaneRadius = 2;
constexpr float CornerRadius = 0.8f;
constexpr float FootpathRadius = 1;

// The waypoints of one kind. Lines that meet share the one there.
class Graph {
public:
    Graph(const Streets& streets, const std::string& name, bool isForCars)
        : parent(streets.Object().Find(name))
        , isForCars(isForCars)
    {
        if (!parent)
            parent = &SceneObject::Create(name, &streets.Object());
        // Taken before this graph adds a waypoint, so that those placed straight below the parent
        // are not mistaken for districts.
        for (int i = 0; i < parent->ChildCount(); i++)
            districts.push_back(&parent->Child(i));
    }

    void Add(const Line& line, float radius)
    {
        for (std::size_t i = 1; i < line.size(); i++) {
            AIWaypointSystem& from = At(line[i - 1], radius);
            AIWaypointSystem& to = At(line[i], radius);
            Link(from, to);
            if (!isForCars)
                Link(to, from);
        }
    }

    Vector2 Nearest(Vector2 place) const
    {
        const auto distance = [&](const Point& point) { return Distance(point.place, place); };
        return points.empty() ? place : std::ranges::min(points, {}, distance).place;
    }

private:
    struct Point {
        Vector2 place;
        AIWaypointSystem* waypoint = nullptr;
    };

    static void Link(AIWaypointSystem& from, AIWaypointSystem& to)
    {
        // Neighbours nearer than SamePlace are one waypoint, which must not lead to itself; lines
        // that share a stretch must not link it twice.
        if (&from != &to && std::ranges::count(from.nextWaypoints, &to, &Ref<AIWaypointSystem>::Get) == 0)
            from.nextWaypoints.emplace_back(to);
    }

    SceneObject& DistrictAt(Vector3 place) const
    {
        const auto away = [&](const SceneObject* district) { return Distance(district->Position(), place); };
        return districts.empty() ? *parent : *std::ranges::min(districts, {}, away);
    }

    AIWaypointSystem& At(Vector2 place, float radius)
    {
        // Wide enough to absorb rounding where a street's line and a turn meet at a mouth.
        constexpr float SamePlace = 0.5f;
        const auto found =
            std::ranges::find_if(points, [&](const Point& point) { return Distance(point.place, place) < SamePlace; });
        if (found != points.end())
            return *found->waypoint;
        const Vector3 position = parent->ToWorld(Pieces::AtHeight(place, isForCars ? 0 : Streets::KerbHeight));
        SceneObject& object =
            SceneObject::Create("Waypoint " + std::to_string(points.size() + 1), &DistrictAt(position));
        object.SetPosition(position);
        auto& area = object.AddComponent<SphereCollider>();
        area.SetTrigger(true);
        area.SetRadius(radius);
        auto& waypoint = object.AddComponent<AIWaypointSystem>();
        waypoint.isCarWaypoint = isForCars;
        points.push_back({place, &waypoint});
        return waypoint;
    }

    SceneObject* parent;
    std::vector<SceneObject*> districts;
    bool isForCars;
    std::vector<Point> points;
};

Line Parted(const Line& straight, float spacing)
{
    // At least one piece, however short the line; 65 m at a spacing of 20 become 3 pieces and 4
    // points.
    const int pieces = std::max(RoundToInt(Distance(straight.front(), straight.back()) / spacing), 1);
    Line line;
    for (int i = 0; i <= pieces; i++)
        line.push_back(Lerp(straight.front(), straight.back(), static_cast<float>(i) / static_cast<float>(pieces)));
    return line;
}

float InLane(const Arm& arm)
{
    // The middle of the right half: 2.5 m from the centre line of a street 10 m wide.
    return arm.halfWidth / 2;
}

} // namespace

void BuildLanes(const Streets& streets, const StreetPlan& plan)
{
    constexpr int BendPieces = 3;
    Graph lanes(streets, "Lanes", true);
    const std::vector<Arm>& arms = plan.Arms();
    // The straight lanes come first, so the waypoints at the mouths have LaneRadius; the turns
    // then find them there and add only what lies between.
    for (const Arm& arm : arms) {
        if (arm.hasTraffic)
            lanes.Add(Parted(plan.Straight(arm, InLane), LaneSpacing), LaneRadius);
    }
    for (const Arm& in : arms) {
        // Goes round the other arms and stops before the arm itself, so no car is sent back where
        // it came from.
        for (const Arm* out = &arms[in.right]; in.hasTraffic && out != &in; out = &arms[out->right]) {
            if (!out->hasTraffic)
                continue;
            // Other ways across a junction would touch a waypoint in its middle; only the one round the kerb needs one.
            const bool turnsRight = Dot(out->outwards, Pieces::RightOf(-in.outwards)) > 0.5f;
            // Two pieces put one waypoint into the curve, one piece links the mouths directly. A
            // bend has no crossing ways and gets two wide waypoints.
            if (in.IsAtJunction())
                lanes.Add(StreetPlan::Turn(in, *out, InLane, turnsRight ? 2 : 1), CornerRadius);
            else
                lanes.Add(StreetPlan::Turn(in, *out, InLane, BendPieces), LaneRadius);
        }
    }
}

void BuildFootpaths(const Streets& streets, const StreetPlan& plan)
{
    Graph paths(streets, "Footpaths", false);
    const StreetPlan::Aside onPavement = [&](const Arm& arm) { return arm.halfWidth + streets.pavementWidth * 0.55f; };
    for (const Arm& arm : plan.Arms()) {
        paths.Add(Parted(plan.Straight(arm, onPavement), FootpathSpacing), FootpathRadius);
        if (arm.armsAtNode > 1)
            paths.Add(
                StreetPlan::Turn(arm, plan.Arms()[arm.right], onPavement, arm.IsAtJunction() ? 1 : 4), FootpathRadius);
        // Joins the two sides of the street at junctions and at dead ends; in a bend nobody is led
        // across.
        if (arm.armsAtNode != 2)
            paths.Add({arm.At(0, -onPavement(arm)), arm.At(0, onPavement(arm))}, FootpathRadius);
    }
    for (Line walk : streets.walks) {
        if (walk.empty())
            continue;
        // Both ends are looked up before the walk is added, so they join paths that were there
        // already, earlier walks among them.
        walk.insert(walk.begin(), paths.Nearest(walk.front()));
        walk.push_back(paths.Nearest(walk.back()));
        paths.Add(walk, FootpathRadius);
    }
}
