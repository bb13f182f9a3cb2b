/*
 * Turns a list of nodes into pairs of arms and derives the net's shape from them. The constructor
 * stores both arms of every street, arranges them round their nodes and last closes dead ends,
 * which needs the finished rings of right links. After that the arms stay as they are. They refer
 * to each other by index, since the vector grows while it is filled.
 */
#include "Game/Town/Grounds/Streets/StreetPlan.h"

#include "Game/Town/Grounds/Pieces.h"

#include <algorithm>

using Pieces::RightOf;

namespace {

constexpr float KerbRadius = 4.5f;

} // namespace

Vector2 StreetPlan::Arm::At(float beyond, float aside) const
{
    return node + outwards * (reach + beyond) + RightOf(outwards) * aside;
}

StreetPlan::StreetPlan(const std::vector<StreetNode>& nodes, const std::string& source)
{
    std::vector<std::vector<std::size_t>> armsOf(nodes.size());
    for (std::size_t from = 0; from < nodes.size(); from++) {
        for (const std::string& name : nodes[from].to) {
            const auto to = std::ranges::find(nodes, name, &StreetNode::name);
            // Nodes at the same place are refused too, as there is no direction between them.
            if (to == nodes.end() || to->at == nodes[from].at) {
                Log::WarningFormat("{0}: no street can lead from \"{1}\" to \"{2}\".", source, nodes[from].name, name);
                continue;
            }
            const Vector2 way = (to->at - nodes[from].at).Normalized();
            const float halfWidth = std::min(nodes[from].width, to->width) / 2;
            const std::size_t first = arms.size();
            arms.push_back({.node = nodes[from].at, .outwards = way, .halfWidth = halfWidth, .other = first + 1});
            arms.push_back({.node = to->at, .outwards = -way, .halfWidth = halfWidth, .other = first});
            armsOf[from].push_back(first);
            armsOf[static_cast<std::size_t>(to - nodes.begin())].push_back(first + 1);
        }
    }
    for (std::size_t i = 0; i < nodes.size(); i++)
        Arrange(nodes[i], armsOf[i]);
    CloseDeadEnds();
}

void StreetPlan::Arrange(const StreetNode& node, std::vector<std::size_t> own)
{
    // Ascending angles run anticlockwise seen from above. One who comes in from the east has north
    // on his right, so the next arm in this order is the right one; the last wraps to the first.
    std::ranges::sort(own, {}, [&](std::size_t arm) { return std::atan2(arms[arm].outwards.y, arms[arm].outwards.x); });
    float reach = 0;
    for (std::size_t i = 0; i < own.size(); i++) {
        Arm& arm = arms[own[i]];
        arm.right = own[(i + 1) % own.size()];
        arm.armsAtNode = static_cast<int>(own.size());
        // At least 30 degrees, as a narrower angle would push the mouths far out. At a junction,
        // half-width 5 and a right angle give (5 + 4.5) / tan 45 degrees = 9.5 m; the largest
        // reach then holds for all arms of the node.
        const float between = std::max(Engine::Angle(arm.outwards, arms[arm.right].outwards), 30.0f);
        const float radius = arm.IsAtJunction() ? arm.halfWidth + KerbRadius : node.radius;
        if (own.size() > 1)
            reach = std::max(reach, radius / std::tan(between / 2 * DegreesToRadians));
    }
    for (const std::size_t arm : own)
        arms[arm].reach = reach;
}

void StreetPlan::CloseDeadEnds()
{
    const auto leadsOn = [&](const Arm& in) {
        for (const Arm* out = &arms[in.right]; out != &in; out = &arms[out->right]) {
            if (out->hasTraffic)
                return true;
        }
        return false;
    };
    // Closing a street can make the one before it a dead end, so this repeats until nothing
    // changes. Traffic is only taken away, so it ends.
    for (bool hasChanged = true; std::exchange(hasChanged, false);) {
        for (Arm& arm : arms) {
            if (arm.hasTraffic && !leadsOn(arm)) {
                arm.hasTraffic = arms[arm.other].hasTraffic = false;
                hasChanged = true;
            }
        }
    }
}

float StreetPlan::Length(const Arm& arm) const
{
    // Not below 0: nodes 15 m apart with reaches of 9.5 give 0, not -4.
    return std::max(Distance(arm.node, arms[arm.other].node) - arm.reach - arms[arm.other].reach, 0.0f);
}

StreetPlan::Line StreetPlan::Straight(const Arm& arm, const Aside& aside) const
{
    return {arm.At(0, aside(arm)), arm.At(Length(arm), aside(arm))};
}

StreetPlan::Line StreetPlan::Turn(const Arm& in, const Arm& out, const Aside& aside, int pieces)
{
    // At counts aside for one who leaves, so the right of one who comes in is negative.
    const Vector2 from = in.At(0, -aside(in));
    const Vector2 to = out.At(0, aside(out));
    const float slant = Dot(-in.outwards, RightOf(out.outwards));
    // The corner is where the lines of both arms cross; nearly parallel ones take the middle
    // between the ends.
    const Vector2 corner = std::abs(slant) < 0.01f
        ? (from + to) / 2
        : from - in.outwards * (Dot(to - from, RightOf(out.outwards)) / slant);
    // With this weight the curve is a circle wherever both ends are equally far from the corner.
    const float weight = std::sin(Engine::Angle(in.outwards, out.outwards) / 2 * DegreesToRadians);
    Line line;
    for (int i = 0; i <= pieces; i++) {
        const float done = static_cast<float>(i) / static_cast<float>(pieces);
        const Vector3 shares{(1 - done) * (1 - done), 2 * done * (1 - done) * weight, done * done};
        line.push_back((from * shares.x + corner * shares.y + to * shares.z) / (shares.x + shares.y + shares.z));
    }
    return line;
}

std::vector<StreetPlan::Line> StreetPlan::Roadway() const
{
    std::vector<Line> pieces;
    for (const Arm& arm : arms) {
        const float length = Length(arm);
        // Only the right half; the arm at the far end adds the other.
        pieces.push_back({arm.At(0, 0), arm.At(length, 0), arm.At(length, arm.halfWidth), arm.At(0, arm.halfWidth)});
        if (arm.armsAtNode == 1)
            continue;
        const Line kerb = Turn(arm, arms[arm.right], &Arm::halfWidth, KerbPieces);
        // At a junction the middle is the node repeated, so the pieces fan out from it and the
        // triangle below fills the rest up to the mouth. In a bend it is a curve like the kerb.
        const Line middle = arm.IsAtJunction()
            ? Line(kerb.size(), arm.node)
            : Turn(arm, arms[arm.right], [](const Arm&) { return 0.0f; }, KerbPieces);
        for (std::size_t i = 1; i < kerb.size(); i++)
            pieces.push_back({middle[i - 1], middle[i], kerb[i], kerb[i - 1]});
        if (arm.IsAtJunction())
            pieces.push_back({arm.node, arm.At(0, -arm.halfWidth), arm.At(0, arm.halfWidth)});
    }
    return pieces;
}
